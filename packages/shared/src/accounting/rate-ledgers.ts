/*
 * Turns a line's GST rate and kind of supply into a compact text tag, reads such tags back, and
 * words them for pickers and ledger rows. The tag is the rate and the kind joined by a bar, and a
 * row key may add a third part for returns. Options for an account are built with the same tag
 * writer, so a picked value can be read by the tag parser. The caller supplies the words, which
 * keeps the labels free of any fixed language.
 */
import { z } from "zod";
import { GST_SLABS, type GstRate, gstSlabOf, MORE_GST_SLABS } from "#shared/money/gst.ts";
import type { AccountResponse } from "./accounts.ts";

/** The kinds of supply that carry no rate. */
export const RATE_BUCKET_KINDS = ["nil", "exempt", "non_gst"] as const;
export const LINE_SUPPLY_KINDS = ["intra", "inter", ...RATE_BUCKET_KINDS] as const;
export const LineSupplyKindSchema = z.enum(LINE_SUPPLY_KINDS);
export type LineSupplyKind = z.infer<typeof LineSupplyKindSchema>;

/**
 * A null kind is not a bucket, so such a row is still treated as one that may have a rate.
 */
const isBucket = (kind: LineSupplyKind | null) => RATE_BUCKET_KINDS.some((bucket) => bucket === kind);

/** The row that a posted line sums into, on accounts that split by rate. */
export const RateRowSchema = z.object({
  rate: z.string().nullable(),
  kind: LineSupplyKindSchema.nullable(),
  returns: z.boolean(),
  untagged: z.boolean(),
});
export type RateRow = z.infer<typeof RateRowSchema>;

/** The texts under `RATE_LEDGER_KEY_PREFIX`, looked up by the caller. */
export type RateWords = Record<LineSupplyKind | "returns" | "noRate", string>;
export const RATE_LEDGER_KEY_PREFIX = "accounting.rateLedger";

const SPLIT_TYPES = ["income", "cogs", "direct_expense", "indirect_expense"];

/**
 * An account with a tax head splits whatever its type. Others split only by type, so an asset
 * without a head gets no rate options.
 */
export function accountSplitsByRate(account: Pick<AccountResponse, "type" | "taxHead">): boolean {
  return account.taxHead !== null || SPLIT_TYPES.includes(account.type);
}

/** "18|intra", or "|exempt" for a kind without a rate. */
export function rateTagValue(
  rate: string | null | undefined,
  kind: LineSupplyKind | null | undefined,
): string {
  // Without a kind the rate is dropped too: "18" with null gives "", which reads back as no tag.
  if (!kind) return "";
  // `Number` brings equal rates to one spelling, so "18.00" and "18" give the same "18|intra" and
  // don't end up as two tags.
  return `${rate ? Number(rate) : ""}|${kind}`;
}

/**
 * Text that is no known kind becomes undefined here, so the parsers treat it as missing and do not
 * throw.
 */
const supplyKindOf = (text: string | undefined) => LINE_SUPPLY_KINDS.find((kind) => kind === text);

export function parseRateTagValue(value: string | null | undefined): {
  gstRate?: GstRate;
  supplyKind?: LineSupplyKind;
} {
  const [rate, kind] = (value ?? "").split("|");
  const supplyKind = supplyKindOf(kind);
  // Empty parts add no key at all, so "" gives {} and "|exempt" gives only the kind. A rate
  // outside the slabs throws: "17|intra" does not parse.
  return { ...(rate && { gstRate: gstSlabOf(rate) }), ...(supplyKind && { supplyKind }) };
}

/** Reads "18|intra", and "18|intra|r" for the returns row. */
export function parseRateRowKey(key: string): RateRow {
  const [rate, kind, returns] = key.split("|");
  // Unlike the tag parser, this leaves the rate as text and does not check it against the slabs.
  // An empty rate becomes null.
  return { rate: rate || null, kind: supplyKindOf(kind) ?? null, returns: returns === "r", untagged: false };
}

export interface RateOption {
  value: string;
  gstRate?: GstRate;
  supplyKind: LineSupplyKind;
  /** Half the rate on a CGST or SGST account. */
  shownRate: string | null;
  /** One of the less-used rates, which pickers show apart. */
  more: boolean;
}

/**
 * Zero is left out because supplies without tax are offered as kinds without a rate.
 */
const RATES = GST_SLABS.filter((rate) => rate !== "0");

export function taxHeadRateOptions(account: Pick<AccountResponse, "type" | "taxHead">): RateOption[] {
  if (!accountSplitsByRate(account)) return [];
  const rateOption = (gstRate: GstRate, supplyKind: LineSupplyKind, shownRate: string) => ({
    value: rateTagValue(gstRate, supplyKind),
    gstRate,
    supplyKind,
    shownRate,
    more: MORE_GST_SLABS.some((rate) => rate === gstRate),
  });
  if (account.taxHead) {
    const isIgst = account.taxHead.endsWith("_igst");
    // On CGST and SGST accounts only the shown rate is halved. The 18 slab is shown as 9, but its
    // value stays "18|intra", so the tag always holds the full slab.
    return RATES.map((rate) =>
      isIgst ? rateOption(rate, "inter", rate) : rateOption(rate, "intra", String(Number(rate) / 2)),
    );
  }
  const rates = RATES.flatMap((rate) => [rateOption(rate, "intra", rate), rateOption(rate, "inter", rate)]);
  const buckets = RATE_BUCKET_KINDS.map((supplyKind) => ({
    value: rateTagValue(null, supplyKind),
    supplyKind,
    shownRate: null,
    more: false,
  }));
  // Filtering twice keeps the slab order within both groups and places the kinds without a rate
  // between them.
  return [...rates.filter(({ more }) => !more), ...buckets, ...rates.filter(({ more }) => more)];
}

/** "18% CGST/SGST", "Returns 5% IGST" or "(Exempt)". */
export function rateTagLabel(row: Pick<RateRow, "rate" | "kind" | "returns">, words: RateWords): string {
  const rate = isBucket(row.kind) ? null : `${row.rate ?? ""}%`;
  // Parts that don't apply are false or null, and the filter removes them before joining, so no
  // stray spaces remain.
  return [row.returns && words.returns, rate, row.kind && words[row.kind]].filter(Boolean).join(" ");
}

export function rateOptionLabel(
  option: Pick<RateOption, "shownRate" | "supplyKind">,
  hasTaxHead: boolean,
  words: RateWords,
): string {
  // On an account with a tax head the kind follows from the head, so the label is just "9%".
  // Elsewhere it has to be named to tell "18% CGST/SGST" from "18% IGST".
  const kind = hasTaxHead ? null : option.supplyKind;
  return rateTagLabel({ rate: option.shownRate, kind, returns: false }, words);
}

/** "Sales @18% CGST/SGST", "Sales Returns @5% IGST" or "Sales (no rate)". */
export function rateRowLabel(accountName: string, row: RateRow, words: RateWords): string {
  // An untagged row shows the "no rate" words in place of both rate and kind, whatever those two
  // fields hold.
  const tag = row.untagged
    ? [words.noRate]
    : [row.rate !== null && !isBucket(row.kind) && `@${row.rate}%`, row.kind && words[row.kind]];
  return [accountName, row.returns && words.returns, ...tag].filter(Boolean).join(" ");
}
