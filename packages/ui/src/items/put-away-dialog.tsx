/*
 * Asks for confirmation, then archives or deletes one item. The way prop picks both the texts and
 * the write; success ends in a toast and onGone, failure in a toast alone.
 */
import { errorText } from "#ui/api/errors.ts";
import { useDeleteItem, useUpdateItem } from "#ui/data/item-writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

/**
 * A null note leaves out the second paragraph, so archiving shows the body text only.
 */
const WAYS = {
  archive: {
    title: "inventory.list.archiveTitle",
    body: "inventory.list.archiveBody",
    note: null,
    confirm: "common.record.archive",
    done: "inventory.list.archived",
  },
  delete: {
    title: "inventory.form.deleteTitle",
    body: "inventory.form.deleteBody",
    note: "inventory.form.deleteNote",
    confirm: "common.delete",
    done: "inventory.form.deleted",
  },
} as const;

interface PutAwayDialogProps {
  way: keyof typeof WAYS;
  itemId: string;
  onClose: () => void;
  /**
   * Called after a successful write. onClose is not called then, so the parent has to take the
   * dialog away here.
   */
  onGone: () => void;
  guide: string;
}

/** Asks before an item is archived or deleted. Draw it while it is open. */
export function PutAwayDialog({ way, itemId, onClose, onGone, guide }: PutAwayDialogProps) {
  const toast = useToast();
  // Both hooks run whichever way is chosen, because hooks may not be called conditionally; just
  // one of them is set going.
  const archive = useUpdateItem(itemId);
  const remove = useDeleteItem();
  const texts = WAYS[way];
  const then = {
    onSuccess() {
      toast({ tone: "success", message: translate(texts.done) });
      onGone();
    },
    // Closes nothing, so the question stays and can be confirmed again.
    onError: (error: Error) => toast({ tone: "error", message: errorText(error) }),
  };
  return (
    <ConfirmDialog
      open
      onClose={onClose}
      onConfirm={() =>
        way === "archive" ? archive.mutate({ status: "archived" }, then) : remove.mutate(itemId, then)
      }
      title={translate(texts.title)}
      confirmLabel={translate(texts.confirm)}
      loading={archive.isPending || remove.isPending}
      guide={guide}
    >
      <p>{translate(texts.body)}</p>
      {texts.note && <p className="mt-2 text-body text-ink-3">{translate(texts.note)}</p>}
    </ConfirmDialog>
  );
}
