/*
 * Shows a bill's number and total inside a dialog; the narrow type lets callers pass just these
 * fields and the id.
 */
import type { BillResponse } from "#shared/commerce/bills.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

export type QuestionedBill = Pick<BillResponse, "id" | "billNumber" | "total">;

/** Which bill a dialog asks about. */
export function BillInQuestion({ bill: { billNumber, total } }: { bill: QuestionedBill }) {
  return (
    <p>
      <b className="font-semibold">{billNumber}</b> · {formatRupees(total)}
    </p>
  );
}
