import { useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";

function WayBack({ autoFocus }: { autoFocus?: boolean }) {
  const navigate = useNavigate();
  return (
    <Button variant="ghost" autoFocus={autoFocus} onClick={() => void navigate(PURCHASE_ORDER_ROUTES.list)}>
      {translate("common.back")}
    </Button>
  );
}

/** In place of a form that cannot be opened: why, and the way back. */
export const ClosedForm = ({ title, hint }: { title: string; hint: string }) => (
  <ListNotice icon="ban" title={title} hint={hint}>
    <WayBack autoFocus />
  </ListNotice>
);

/** An order that could not be read opens no form of its own and no delivery. */
export const UnreadOrder = ({ error, retry }: { error: Error; retry: () => void }) => (
  <LoadFailed error={error} title={translate("purchasing.form.loadError")} refetch={retry}>
    <WayBack />
  </LoadFailed>
);
