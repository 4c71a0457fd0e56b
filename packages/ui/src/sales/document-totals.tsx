/*
 * Draws the rows that lead from the subtotal to the total. The discount and the round-off appear
 * only when they are not zero, and a caller can put its own rows in place of the tax and the
 * total.
 */
import type { ReactNode } from "react";
import type { BillResponse } from "#shared/commerce/bills.ts";
import { billDiscountSummary } from "#shared/documents/money.ts";
import { billDiscountLabel } from "#ui/data/bill-texts.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";

interface DocumentTotalsProps {
  /**
   * Asks only for what the two discount helpers and the rows below read, so any document with
   * these fields fits.
   */
  document: Parameters<typeof billDiscountSummary>[0] &
    Parameters<typeof billDiscountLabel>[0] &
    Pick<BillResponse, "taxAmount" | "roundOff" | "total">;
  /** Its name, or the rows that stand in its place. */
  gst?: string | ReactNode;
  /**
   * Null or undefined gives the standard total row; any other value takes its place.
   */
  total?: ReactNode;
}

/** How the total of a bill or an estimate comes about. */
export function DocumentTotals({ document, gst, total }: DocumentTotalsProps) {
  // A string in gst labels a row with the document's taxAmount; without gst no tax row is drawn.
  const { subtotal, discount } = billDiscountSummary(document);
  return (
    <>
      <FigureRow label={translate("billing.pos.subtotal")} amount={formatRupees(subtotal)} />
      {!isZeroAmount(discount) && (
        <FigureRow label={billDiscountLabel(document)} amount={`-${formatRupees(discount)}`} />
      )}
      {typeof gst === "string" ? <FigureRow label={gst} amount={formatRupees(document.taxAmount)} /> : gst}
      {!isZeroAmount(document.roundOff) && (
        <FigureRow label={translate("billing.pos.roundOff")} amount={formatRupees(document.roundOff)} />
      )}
      {total ?? (
        <FigureRow isSum label={translate("billing.pos.total")} amount={formatRupees(document.total)} />
      )}
    </>
  );
}
