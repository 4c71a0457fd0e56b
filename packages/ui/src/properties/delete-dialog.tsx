/*
 * Confirms a deletion, runs it and tells the outcome in a toast. The dialog closes on success and
 * on failure alike.
 */
import type { ReactNode } from "react";
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

interface DeletePropertyDialogProps<Input> {
  title: string;
  /**
   * The part of a mutation that is used here, so any hook whose result has this shape will fit.
   */
  deletion: {
    mutate: (input: Input, then: { onSuccess: () => void; onError: (error: Error) => void }) => void;
    isPending: boolean;
  };
  input: Input;
  /** Said once it is gone. */
  done: string;
  onClose: () => void;
  /**
   * Runs on success only.
   */
  onDeleted?: () => void;
  guide: string;
  children: ReactNode;
}

/** Asks before an entry goes. Draw it while it is open. */
export function DeletePropertyDialog<Input>(props: DeletePropertyDialogProps<Input>) {
  const { title, deletion, input, done, onClose, onDeleted, guide, children } = props;
  const toast = useToast();
  const remove = () =>
    deletion.mutate(input, {
      // onDeleted comes before onClose, so the owner can react, for example by moving its
      // selection, before it is told to close.
      onSuccess() {
        toast({ tone: "success", message: done });
        onDeleted?.();
        onClose();
      },
      // Closing here too means that a retry starts by opening the dialog again.
      onError(error) {
        toast({ tone: "error", message: errorText(error) });
        onClose();
      },
    });
  return (
    <ConfirmDialog
      open
      title={title}
      confirmLabel={translate("common.delete")}
      onClose={onClose}
      onConfirm={remove}
      loading={deletion.isPending}
      guide={guide}
    >
      {children}
    </ConfirmDialog>
  );
}
