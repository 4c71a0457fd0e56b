/*
 * Works out how input GST credit is set off against GST owed, and checks a proposed set-off. A
 * set-off holds one amount for each permitted pair of credit and liability, and summing the pairs
 * by either side gives what was used and what was paid. The validator and the functions for what
 * remains build on those two sums.
 */
import type { Paise } from "#shared/money/paise.ts";

export const GST_HEADS = ["igst", "cgst", "sgst"] as const;
export type GstHead = (typeof GST_HEADS)[number];
export type GstHeadAmounts = Record<GstHead, Paise>;

/** Whose input credit pays which liability. CGST never pays SGST, nor SGST CGST. */
export const GST_SETOFF_PAIRS = [
  "igst_igst",
  "igst_cgst",
  "igst_sgst",
  "cgst_cgst",
  "cgst_igst",
  "sgst_sgst",
  "sgst_igst",
] as const;
export type GstSetoffPair = (typeof GST_SETOFF_PAIRS)[number];
export type GstSetoff = Record<GstSetoffPair, Paise>;

type Amount = (head: GstHead) => Paise;

const perHead = (amount: Amount): GstHeadAmounts => ({
  igst: amount("igst"),
  cgst: amount("cgst"),
  sgst: amount("sgst"),
});
/**
 * The key of a pair names the credit first and the liability second, so its start selects the
 * credit used and its end the liability paid. New pairs must keep that form.
 */
const sumOfPairs = (setoff: GstSetoff, isWanted: (pair: GstSetoffPair) => boolean) =>
  GST_SETOFF_PAIRS.filter(isWanted).reduce((sum, pair) => sum + setoff[pair], 0n);
const atLeastZero = (amount: Paise) => (amount > 0n ? amount : 0n);

export const setoffUsedByCredit = (setoff: GstSetoff): GstHeadAmounts =>
  perHead((head) => sumOfPairs(setoff, (pair) => pair.startsWith(head)));

export const setoffPaidByHead = (setoff: GstSetoff): GstHeadAmounts =>
  perHead((head) => sumOfPairs(setoff, (pair) => pair.endsWith(head)));

export function gstPayableAfterSetoff(liability: GstHeadAmounts, setoff: GstSetoff): GstHeadAmounts {
  const paid = setoffPaidByHead(setoff);
  return perHead((head) => atLeastZero(liability[head] - paid[head]));
}

export function creditLeftAfterSetoff(credit: GstHeadAmounts, setoff: GstSetoff): GstHeadAmounts {
  const used = setoffUsedByCredit(setoff);
  return perHead((head) => atLeastZero(credit[head] - used[head]));
}

/** The first rule of the law that the set-off breaks, or null when it may be booked. */
export function validateGstSetoff(
  owed: GstHeadAmounts,
  available: GstHeadAmounts,
  setoff: GstSetoff,
): string | null {
  // Checked before any sum, because a negative amount could offset an excess in another pair.
  if (GST_SETOFF_PAIRS.some((pair) => setoff[pair] < 0n)) return "A set-off amount cannot be negative.";
  const liability = perHead((head) => atLeastZero(owed[head]));
  const credit = perHead((head) => atLeastZero(available[head]));
  const used = setoffUsedByCredit(setoff);
  const paid = setoffPaidByHead(setoff);

  for (const head of GST_HEADS) {
    const name = head.toUpperCase();
    if (used[head] > credit[head]) return `More ${name} credit is used than is available.`;
    if (paid[head] > liability[head]) return `More ${name} is set off than is owed.`;
  }
  // True while both IGST credit and IGST liability remain. With 60 owed, 100 of credit and 50 set
  // off, 10 could still be paid, so none may go to CGST or SGST yet.
  const igstLeft = setoff.igst_igst < credit.igst && setoff.igst_igst < liability.igst;
  if (setoff.igst_cgst + setoff.igst_sgst > 0n && igstLeft) {
    return "IGST credit pays IGST first, then CGST and SGST.";
  }
  const wholeLiability = liability.igst + liability.cgst + liability.sgst;
  // IGST credit may be left over only once it has covered the liability of all three heads.
  if (used.cgst + used.sgst > 0n && used.igst < credit.igst && used.igst < wholeLiability) {
    return "Use all the IGST credit before CGST or SGST credit.";
  }
  if (setoff.cgst_igst > 0n && paid.cgst < liability.cgst) return "CGST credit pays CGST first, then IGST.";
  if (setoff.sgst_igst > 0n && paid.sgst < liability.sgst) return "SGST credit pays SGST first, then IGST.";
  return null;
}
