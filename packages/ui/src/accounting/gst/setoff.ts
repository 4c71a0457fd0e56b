import type { GstSetoffResponse, GstSettleHeads } from "#shared/accounting/gst-settlements.ts";
import {
  GST_HEADS,
  GST_SETOFF_PAIRS,
  type GstHead,
  type GstHeadAmounts,
  type GstSetoff,
  type GstSetoffPair,
} from "#shared/documents/gst-setoff.ts";
import { type Paise, paiseOrZero, toPaiseSigned, toRupees } from "#shared/money/paise.ts";

/** What is typed for each pair; empty for nothing. */
export type SetoffEntries = Record<GstSetoffPair, string>;

export const headsToPaise = (heads: GstSettleHeads): GstHeadAmounts => ({
  igst: paiseOrZero(heads.igst),
  cgst: paiseOrZero(heads.cgst),
  sgst: paiseOrZero(heads.sgst),
});

const perPair = <Amount>(amountOf: (pair: GstSetoffPair) => Amount): Record<GstSetoffPair, Amount> => ({
  igst_igst: amountOf("igst_igst"),
  igst_cgst: amountOf("igst_cgst"),
  igst_sgst: amountOf("igst_sgst"),
  cgst_cgst: amountOf("cgst_cgst"),
  cgst_igst: amountOf("cgst_igst"),
  sgst_sgst: amountOf("sgst_sgst"),
  sgst_igst: amountOf("sgst_igst"),
});

export const setoffToPaise = (entries: GstSetoffResponse): GstSetoff =>
  perPair((pair) => paiseOrZero(entries[pair]));

export const setoffToRupees = (setoff: GstSetoff): GstSetoffResponse =>
  perPair((pair) => toRupees(setoff[pair]));

/** A proposal as it stands in the fields: a pair without an amount is an empty field. */
export const setoffEntriesOf = (setoff: GstSetoffResponse): SetoffEntries =>
  perPair((pair) => (paiseOrZero(setoff[pair]) === 0n ? "" : setoff[pair]));

export const sumOfHeads = (heads: GstSettleHeads) =>
  toRupees(GST_HEADS.reduce((sum, head) => sum + toPaiseSigned(heads[head]), 0n));

export const headTotal = (amounts: GstHeadAmounts): Paise =>
  GST_HEADS.reduce((sum, head) => sum + amounts[head], 0n);

/** The pair in which one head's credit pays another's tax, where the law knows it. */
export const setoffPair = (credit: GstHead, liability: GstHead): GstSetoffPair | null =>
  GST_SETOFF_PAIRS.find((pair) => pair === `${credit}_${liability}`) ?? null;
