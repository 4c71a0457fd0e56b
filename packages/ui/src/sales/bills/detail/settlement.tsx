/*
 * Shows what became of a bill's money: the full reckoning after payments and returns, and a box
 * with just the balance due. BillSettlement reads a settlement worked out beforehand, whereas
 * BalanceDueBox takes the balance from the bill itself and so needs no returns. Both leave out
 * what is zero, save for a few rows that explain the rest.
 */
import type { ReturnsSettlement } from "#shared/documents/settlement.ts";
import type { ViewedBill } from "#ui/data/bills.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { isAboveZero, settlementNote } from "./figures.ts";

/** How a bill stands after its payments and returns. */
export function BillSettlement({ settlement }: { settlement: ReturnsSettlement }) {
  const { hasReturns, balanceDue, otherCredit } = settlement;
  // Colours the balance and helps decide whether it is shown. A balance of zero still gets its row
  // after returns or other credit, since the reader then wants to see how the sum came out.
  const isOwed = isAboveZero(balanceDue);
  // Without returns this is false, which React draws as nothing.
  const note = hasReturns && settlementNote(settlement);
  const row = (name: "invoiceTotal" | "paid" | "creditApplied", amount: string) => (
    <FigureRow label={translate(`billing.bills.settle.${name}`)} amount={formatRupees(amount)} />
  );
  // For amounts that lower the bill or leave the till again. The minus is added here, so the
  // amount must come without one.
  const taken = (
    name: "returned" | "refunded" | "toAccount" | "kept",
    amount: string,
    className?: string,
  ) => (
    <FigureRow
      label={translate(`billing.bills.settle.${name}`)}
      amount={`-${formatRupees(amount)}`}
      className={className}
    />
  );
  return (
    <div {...guideId("billing.bills.settlement")}>
      {hasReturns && (
        <>
          {row("invoiceTotal", settlement.total)}
          {taken("returned", settlement.returned, "text-danger-ink")}
          <FigureRow
            isSum
            label={translate("billing.bills.settle.netTotal")}
            amount={formatRupees(settlement.netTotal)}
          />
        </>
      )}
      {row("paid", settlement.paid)}
      {isAboveZero(settlement.refunded) && taken("refunded", settlement.refunded)}
      {isAboveZero(settlement.toAccount) && taken("toAccount", settlement.toAccount)}
      {isAboveZero(settlement.kept) && taken("kept", settlement.kept)}
      {isAboveZero(otherCredit) && row("creditApplied", otherCredit)}
      {(isOwed || hasReturns || isAboveZero(otherCredit)) && (
        <FigureRow
          isSum
          label={translate("billing.bills.settle.balanceDue")}
          amount={formatRupees(balanceDue)}
          className={isOwed ? "text-danger-ink" : ""}
        />
      )}
      {note && <p className="mt-2 text-label text-ink-3">{note}</p>}
    </div>
  );
}

/** What the bill still wants, before anything else is read. */
export function BalanceDueBox({ bill: { status, balanceDue } }: { bill: ViewedBill }) {
  // A bill that is not finalized asks for no money, whatever balance it carries.
  if (status !== "finalized" || !isAboveZero(balanceDue)) return null;
  return (
    <div className="mb-3" {...guideId("billing.bills.balance-due")}>
      <p className="text-label text-ink-2">{translate("billing.bills.settle.balanceDue")}</p>
      <p className="text-figure font-semibold text-danger-ink">{formatRupees(balanceDue)}</p>
    </div>
  );
}
