/*
 * Asks for confirmation before an item is deleted, then runs the deletion and reports how it went
 * in a toast. The parent decides when the dialog is there, because it is drawn as open from the
 * start. While the deletion is pending the confirm dialog is told that it is loading.
 */
import { errorText } from "#ui/api/errors.ts";
import { useDeleteItem } from "#ui/data/item-writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

interface DeleteItemDialogProps {
  itemId: string;
  onClose: () => void;
  onDeleted: () => void;
  guide: string;
}

/** Draw it while it is open. */
export function DeleteItemDialog({ itemId, onClose, onDeleted, guide }: DeleteItemDialogProps) {
  const toast = useToast();
  const { mutate, isPending } = useDeleteItem();
  const confirm = () =>
    mutate(itemId, {
      onSuccess: () => {
        toast({ tone: "success", message: translate("inventory.form.deleted") });
        // Success calls onDeleted and not onClose, so the parent has to take the dialog away there
        // too.
        onDeleted();
      },
      // After a failure neither callback is called from here; the user gets the error's text in a
      // toast.
      onError: (error) => toast({ tone: "error", message: errorText(error) }),
    });
  return (
    <ConfirmDialog
      open
      onClose={onClose}
      onConfirm={confirm}
      title={translate("inventory.form.deleteTitle")}
      confirmLabel={translate("common.delete")}
      loading={isPending}
      guide={guide}
    >
      <p>{translate("inventory.form.deleteBody")}</p>
      <p className="mt-2 text-body text-ink-3">{translate("inventory.form.deleteNote")}</p>
    </ConfirmDialog>
  );
}
