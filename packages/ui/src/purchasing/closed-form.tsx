import { useNavigate } from "react-router";
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";

interface ClosedFormProps {
  title: string;
  hint?: string;
  /** Given when the record could not be read. */
  retry?: () => void;
  /** The path of the list. */
  back: string;
}

/** In place of a form that cannot be opened: why, and the ways on. */
export function ClosedForm({ title, hint, retry, back }: ClosedFormProps) {
  const navigate = useNavigate();
  return (
    <ListNotice icon={retry ? undefined : "ban"} failed={retry !== undefined} title={title} hint={hint}>
      {retry && (
        <Button type="button" onClick={retry}>
          {translate("common.retry")}
        </Button>
      )}
      <Button type="button" variant="ghost" autoFocus={!retry} onClick={() => void navigate(back)}>
        {translate("common.back")}
      </Button>
    </ListNotice>
  );
}

/** An order that could not be read opens no form of its own and no delivery. */
export const UnreadOrder = ({ error, retry }: { error: Error; retry: () => void }) => (
  <ClosedForm
    title={translate("purchasing.form.loadError")}
    hint={errorText(error)}
    retry={retry}
    back={PURCHASE_ORDER_ROUTES.list}
  />
);
