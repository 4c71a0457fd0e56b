import { useBillActions } from "../use-bill-actions.tsx";
import { BillDetailModal } from "./bill-modal.tsx";

/** Opens one bill over any screen, with all that can be done with it. */
export function BillDetailHost({ id, onClose }: { id: string; onClose: () => void }) {
  const actions = useBillActions(onClose);
  return (
    <>
      <BillDetailModal id={id} actions={actions} onClose={onClose} />
      {actions.dialogs}
    </>
  );
}
