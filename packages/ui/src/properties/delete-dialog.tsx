import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useWriteReport } from "./use-write-report.ts";

interface DeletePropertyDialogProps<Input> {
  title: string;
  deletion: {
    mutate: (input: Input, then: { onSuccess: () => void; onError: (error: unknown) => void }) => void;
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
  const { onSuccess, onError } = report(
    done,
    () => {
      onDeleted?.();
      onClose();
    },
    onClose,
  );
  return (
    <ConfirmDialog
      open
      title={title}
      confirmLabel={translate("common.delete")}
      onClose={onClose}
      onConfirm={() => deletion.mutate(input, { onSuccess: () => onSuccess(undefined), onError })}
      loading={deletion.isPending}
      guide={guide}
    >
      {children}
    </ConfirmDialog>
  );
}
