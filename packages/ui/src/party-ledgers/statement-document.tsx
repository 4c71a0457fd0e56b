import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import type { StatementTarget } from "./statement.ts";

// Statements also open over the counter, which has no need of them.
const BillDetailHost = onDemand(
  async () => (await import("#ui/sales/bills/detail/bill-detail-host.tsx")).BillDetailHost,
);
const ReturnDetailModal = onDemand(
  async () => (await import("#ui/sales/returns/detail.tsx")).ReturnDetailModal,
);

interface StatementDocumentProps {
  opened: StatementTarget | null;
  onClose: () => void;
}

/** The document that was opened from a customer's statement. */
export const StatementDocument = ({ opened, onClose }: StatementDocumentProps) => (
  <>
    {opened?.kind === "bill" && <BillDetailHost id={opened.id} onClose={onClose} />}
    {opened?.kind === "return" && <ReturnDetailModal returnId={opened.id} onClose={onClose} />}
  </>
);
