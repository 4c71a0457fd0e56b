import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useWriteReport } from "./use-write-report.ts";

interface DeletePropertyDialogProps<Input> {
  title: string;
  deletion: {
    mutateAsync: (input: Input, then: { onSuccess: () => void; onError: () => void }) => Promise<unknown>;
    isPending: boolean;
  };
  input: Input;
  /** Said once it is gone. */
  done: string;
  onClose: () => void;
  onDeleted?: () => void;
  guide: string;
  children: ReactNode;
}

/** Asks before an entry goes. Draw it while it is open. */
export function DeletePropertyDialog<Input>(props: DeletePropertyDialogProps<Input>) {
  const { title, deletion, input, done, onClose, onDeleted, guide, children } = props;
  const report = useWriteReport();
  const remove = () => {
    const onSuccess = () => {
      onDeleted?.();
      onClose();
    };
    void report(() => deletion.mutateAsync(input, { onSuccess, onError: onClose }), done);
  };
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
