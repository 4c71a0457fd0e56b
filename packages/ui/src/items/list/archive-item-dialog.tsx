/*
 * Asks for confirmation, then archives one item by updating its status, and reports the outcome in
 * a toast. The dialog holds no open state of its own: its owner draws it and takes it away.
 */
import { errorText } from "#ui/api/errors.ts";
import { useUpdateItem } from "#ui/data/item-writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

interface ArchiveItemDialogProps {
  itemId: string;
  onClose: () => void;
  onArchived: () => void;
}

/** Draw it while it is open. */
export function ArchiveItemDialog({ itemId, onClose, onArchived }: ArchiveItemDialogProps) {
  const toast = useToast();
  const { mutate, isPending } = useUpdateItem(itemId);
  const confirm = () =>
    mutate(
      { status: "archived" },
      {
        // onClose is not called here, so the owner has to take the dialog away in onArchived.
        // After a failure neither is called, and only the toast tells of it.
        onSuccess: () => {
          toast({ tone: "success", message: translate("inventory.list.archived") });
          onArchived();
        },
        onError: (error) => toast({ tone: "error", message: errorText(error) }),
      },
    );
  return (
    <ConfirmDialog
      open
      onClose={onClose}
      onConfirm={confirm}
      title={translate("inventory.list.archiveTitle")}
      confirmLabel={translate("common.record.archive")}
      loading={isPending}
      guide="inventory.item-list.row-confirm-btn"
    >
      {translate("inventory.list.archiveBody")}
    </ConfirmDialog>
  );
}
