import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { usePermission } from "#ui/session/permissions.ts";

interface DeleteRecordButtonProps {
  section: "customers" | "suppliers" | "salespersons";
  /** "customers.customer-form" */
  guide: string;
  id: string;
  remove: { mutateAsync: (id: string) => Promise<unknown> };
  disabled: boolean;
  onDeleted: () => void;
}

/** In the head of a record's form, for those who may. */
export function DeleteRecordButton(props: DeleteRecordButtonProps) {
  const { section, guide, id, remove, disabled, onDeleted } = props;
  if (!usePermission(`${section}.edit`)) return null;
  const askDelete = async () => {
    const isDone = await askDeed({
      title: translate(`${section}.form.deleteTitle`),
      text: translate(`${section}.form.deleteBody`),
      run: () => remove.mutateAsync(id),
      moves: "nothing",
      done: translate(`${section}.form.deleted`),
      guide: `${guide}.confirm-delete-btn`,
    });
    if (isDone) onDeleted();
  };
  return (
    <Button
      variant="danger"
      disabled={disabled}
      onClick={() => void askDelete()}
      guide={`${guide}.delete-btn`}
    >
      {translate("common.delete")}
    </Button>
  );
}
