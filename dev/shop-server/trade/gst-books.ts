import type { GstReconciliationRow } from "#shared/accounting/gst-periods.ts";
import type { GstSettleHeads } from "#shared/accounting/gst-settlements.ts";
import { GST_HEADS, type GstHead, type GstHeadAmounts } from "#shared/documents/gst-setoff.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { Entry } from "../books.ts";
import type { Call } from "../call.ts";
import type { Shop } from "../store.ts";
import { accountFor } from "./postings.ts";

const SIDES = ["output", "input"] as const;
type Side = (typeof SIDES)[number];

const isSettlement = ({ source }: Entry) => source.type.startsWith("gst_settlement");

/** The tax that some entries put on the books: what is owed, and what comes back as credit. */
export function taxIn(
  shop: Shop,
  branchIds: readonly string[],
  isMeant: (entry: Entry) => boolean,
): Record<Side, GstHeadAmounts> {
  const tax = { output: { igst: 0n, cgst: 0n, sgst: 0n }, input: { igst: 0n, cgst: 0n, sgst: 0n } };
  const accounts = SIDES.flatMap((side) => [
    ...GST_HEADS.map((head) => [accountFor(shop, `${side}_${head}`), { side, head }] as const),
    [accountFor(shop, `${side}_utgst`), { side, head: "sgst" }] as const,
  ]);
  const headOf = new Map<string, { side: Side; head: GstHead }>(accounts);
  for (const entry of shop.books.all()) {
    if (!branchIds.includes(entry.branchId) || !isMeant(entry)) continue;
    for (const { accountId, paise } of entry.lines) {
      const known = headOf.get(accountId);
      if (known) tax[known.side][known.head] += known.side === "output" ? -paise : paise;
    }
  }
  return tax;
}

/**
 * What the documents of some days booked, as the ledgers show it; paying the tax is no part of it. A return holds the
 * invoices as they are now: one that is cancelled or corrected in a later month differs in both, and the return says so.
 */
export const taxBooked = ({ shop }: Call, branchIds: readonly string[], from: string, to: string) =>
  taxIn(shop, branchIds, (entry) => entry.date >= from && entry.date <= to && !isSettlement(entry));

/** What is open at the end of a month, after the settlements up to that month, whenever they were paid. */
export const taxOpen = (shop: Shop, branchIds: readonly string[], period: string, to: string) =>
  taxIn(shop, branchIds, (entry) =>
    isSettlement(entry)
      ? (shop.gstSettlements.get(entry.source.id)?.period ?? "") <= period
      : entry.date <= to,
  );

export const headTexts = ({ igst, cgst, sgst }: GstHeadAmounts): GstSettleHeads => ({
  igst: toRupees(igst),
  cgst: toRupees(cgst),
  sgst: toRupees(sgst),
});

/** A return's figures beside those of the books. */
export const reconciled = (
  side: Side,
  report: GstSettleHeads,
  booked: GstHeadAmounts,
): GstReconciliationRow[] =>
  (["cgst", "sgst", "igst"] as const).map((head) => ({
    side,
    head,
    report: report[head],
    books: toRupees(booked[head]),
    difference: toRupees(toPaiseSigned(report[head]) - booked[head]),
  }));
