/*
 * Defines the shapes in which vouchers are created, edited, voided, listed and read back, together
 * with the rules that their lines must meet. A line is checked first by itself, for its debit or
 * credit side and its tax tag; the voucher is then checked as a whole for balance. Creating and
 * editing share the same fields and the same balance rule, so a change to either reaches both. The
 * TypeScript types are inferred from the schemas.
 */
import { z } from "zod";
import { dayRangeFields, optionalText, pageQueryFields, reasonText, Uuid } from "#shared/commerce/fields.ts";
import { GstRateSchema } from "#shared/money/gst.ts";
import {
  DEBIT_OR_CREDIT,
  isDebitOrCredit,
  JournalLineResponseSchema,
  type LedgerSides,
  ledgerLineFields,
  MUST_BALANCE,
  sidesTotal,
} from "./journal-lines.ts";
import { type LineSupplyKind, LineSupplyKindSchema } from "./rate-ledgers.ts";

/**
 * The schema and the type derive from this list. A type added here would be posted as a payment by
 * voucherJournalLines until it gets its own branch there.
 */
export const VOUCHER_TYPES = ["receipt", "payment", "contra", "journal"] as const;
export const VoucherTypeSchema = z.enum(VOUCHER_TYPES);
export type VoucherType = z.infer<typeof VoucherTypeSchema>;

export const VOUCHER_STATUSES = ["posted", "void"] as const;
export const VoucherStatusSchema = z.enum(VOUCHER_STATUSES);

/** Why a voucher may not be edited now. */
export const VOUCHER_EDIT_BLOCKS = ["disabled", "void", "outside-window"] as const;
export const VoucherEditBlockSchema = z.enum(VOUCHER_EDIT_BLOCKS);
export type VoucherEditBlock = z.infer<typeof VoucherEditBlockSchema>;

/**
 * Intra and inter lines need a rate above zero; with any other kind, or none, there must be no
 * rate. So "18" fits "intra", while "18" without a kind is refused. Even "0" is refused there,
 * because a non-empty string counts as a rate.
 */
export function voucherTagFits(
  rate: string | null | undefined,
  kind: LineSupplyKind | null | undefined,
): boolean {
  return kind === "intra" || kind === "inter" ? Number(rate ?? 0) > 0 : !rate;
}

/**
 * Equal sides are not enough: lines that are all zero would match at 0 = 0, so the total must be
 * positive too.
 */
export function voucherBalanced(lines: readonly LedgerSides[]): boolean {
  const { debit, credit } = sidesTotal(lines);
  return debit === credit && debit > 0n;
}

/**
 * The tag rule reports its error on gstRate, even when the missing part is supplyKind.
 */
export const VoucherLineInputSchema = z
  .object({
    ...ledgerLineFields,
    /** The supply's rate: 18 on a CGST line of an 18 % sale. */
    gstRate: GstRateSchema.optional(),
    supplyKind: LineSupplyKindSchema.optional(),
  })
  .refine(isDebitOrCredit, DEBIT_OR_CREDIT)
  .refine(({ gstRate, supplyKind }) => voucherTagFits(gstRate, supplyKind), {
    path: ["gstRate"],
    error: "a rate needs Local or Interstate; nil-rated, exempt and non-GST lines carry no rate",
  });
export type VoucherLineInput = z.infer<typeof VoucherLineInputSchema>;

/** An edit keeps the voucher's type, number and date. */
const editFields = {
  narration: optionalText(1000),
  lines: z.array(VoucherLineInputSchema).min(2, "a voucher needs at least two lines").max(50),
  idempotencyKey: Uuid.optional(),
};
/**
 * Expects parsed lines and looks only at their two sides, which lets both input schemas use it.
 */
const isBalanced = ({ lines }: { lines: LedgerSides[] }) => voucherBalanced(lines);

/**
 * The date must be a calendar date such as 2024-04-01, without a time.
 */
export const VoucherCreateInputSchema = z
  .object({ type: VoucherTypeSchema, voucherDate: z.iso.date(), ...editFields })
  .refine(isBalanced, MUST_BALANCE);
export type VoucherCreateInput = z.infer<typeof VoucherCreateInputSchema>;

/**
 * A type or date sent along with an edit is dropped by the parse, not refused.
 */
export const VoucherEditInputSchema = z.object(editFields).refine(isBalanced, MUST_BALANCE);
export type VoucherEditInput = z.infer<typeof VoucherEditInputSchema>;

/**
 * The reason is mandatory, and the text given here is the message for a missing one.
 */
export const VoucherVoidInputSchema = z.object({
  reason: reasonText("A reason is required to void a voucher"),
});
export type VoucherVoidInput = z.infer<typeof VoucherVoidInputSchema>;

/**
 * Reuses the journal's line without its id and position. Rate and supply kind are null on an
 * untagged line, where the input leaves them out.
 */
export const VoucherLineResponseSchema = JournalLineResponseSchema.omit({ id: true, position: true }).extend({
  partyName: z.string().nullable(),
  gstRate: z.string().nullable(),
  supplyKind: LineSupplyKindSchema.nullable(),
});
export type VoucherLineResponse = z.infer<typeof VoucherLineResponseSchema>;

/**
 * Carries a single amount and no lines, which keeps a list light; the full voucher below adds
 * them.
 */
export const VoucherListRowSchema = z.object({
  id: Uuid,
  type: VoucherTypeSchema,
  number: z.string(),
  voucherDate: z.string(),
  narration: z.string().nullable(),
  amount: z.string(),
  status: VoucherStatusSchema,
  voidReason: z.string().nullable(),
  branchId: Uuid,
  journalEntryId: Uuid.nullable(),
  voidEntryId: Uuid.nullable(),
  createdByName: z.string().nullable(),
  createdAt: z.string(),
});
export type VoucherListRow = z.infer<typeof VoucherListRowSchema>;

/**
 * Extends the list row, so a field added to the row appears here as well.
 */
export const VoucherResponseSchema = VoucherListRowSchema.extend({
  lines: z.array(VoucherLineResponseSchema),
  editCount: z.int().min(0),
  editBlockedReason: VoucherEditBlockSchema.nullable(),
});
export type VoucherResponse = z.infer<typeof VoucherResponseSchema>;

export const VoucherListQuerySchema = z.object({
  ...pageQueryFields,
  type: VoucherTypeSchema.nullish(),
  ...dayRangeFields,
});
export type VoucherListQuery = z.infer<typeof VoucherListQuerySchema>;
