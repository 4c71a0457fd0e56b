import { z } from "zod";
import { optionalText, pageQueryFields, reasonText, Uuid } from "#shared/commerce/fields.ts";
import type { GstSetoffPair } from "#shared/documents/gst-setoff.ts";
import { GstRegistrationRefSchema, MONTH_RE } from "./gst-periods.ts";
import { LedgerAmountString } from "./journal-lines.ts";

/** Only months are settled, and one registration at a time. */
export const GstSettlementPeriodSchema = z.string().regex(MONTH_RE, "a month like 2026-09");

export const GstSettleHeadsSchema = z.object({ igst: z.string(), cgst: z.string(), sgst: z.string() });
export type GstSettleHeads = z.infer<typeof GstSettleHeadsSchema>;

/** The credit used and the liability it pays. There is no pair of CGST with SGST. */
export const setoffShape = <Amount extends z.ZodType>(amount: Amount) =>
  ({
    igst_igst: amount,
    igst_cgst: amount,
    igst_sgst: amount,
    cgst_cgst: amount,
    cgst_igst: amount,
    sgst_sgst: amount,
    sgst_igst: amount,
  }) satisfies Record<GstSetoffPair, Amount>;
export const GstSetoffInputSchema = z.object(setoffShape(LedgerAmountString.default("0")));
export const GstSetoffResponseSchema = z.object(setoffShape(z.string()));
export type GstSetoffResponse = z.infer<typeof GstSetoffResponseSchema>;

export const GST_SETTLEMENT_STATUSES = ["posted", "void"] as const;
export const GstSettlementStatusSchema = z.enum(GST_SETTLEMENT_STATUSES);

/** Why a month can't be settled. Months settle in order, so a later one has to be voided first. */
export const GST_SETTLEMENT_BLOCKS = ["composition", "unregistered", "laterSettled"] as const;
export const GstSettlementBlockSchema = z.enum(GST_SETTLEMENT_BLOCKS);

export const CreateGstSettlementSchema = z.object({
  registrationId: Uuid,
  period: GstSettlementPeriodSchema,
  /** The day the challan was paid, which dates the journal entry. */
  paymentDate: z.iso.date(),
  setoff: GstSetoffInputSchema.prefault({}),
  interest: LedgerAmountString.default("0"),
  lateFee: LedgerAmountString.default("0"),
  /** Required by the server as soon as any cash is paid. */
  paidFromAccountId: Uuid.nullish(),
  challanCpin: optionalText(20),
  challanCin: optionalText(20),
  narration: optionalText(1000),
  idempotencyKey: Uuid.nullish(),
});

export const VoidGstSettlementSchema = z.object({
  reason: reasonText("A reason is required to void a settlement"),
});

export const GstSettlementResponseSchema = z.object({
  id: Uuid,
  number: z.string(),
  registrationId: Uuid,
  gstin: z.string().nullable(),
  period: z.string(),
  paymentDate: z.string(),
  liability: GstSettleHeadsSchema,
  credit: GstSettleHeadsSchema,
  setoff: GstSetoffResponseSchema,
  cash: GstSettleHeadsSchema,
  interest: z.string(),
  lateFee: z.string(),
  /** What left the money account: the cash of the three heads, the interest and the late fee. */
  totalPaid: z.string(),
  paidFromAccountId: Uuid.nullable(),
  paidFromName: z.string().nullable(),
  challanCpin: z.string().nullable(),
  challanCin: z.string().nullable(),
  narration: z.string().nullable(),
  status: GstSettlementStatusSchema,
  voidReason: z.string().nullable(),
  branchId: Uuid,
  journalEntryId: Uuid.nullable(),
  voidEntryId: Uuid.nullable(),
  createdByName: z.string().nullable(),
  createdAt: z.string(),
});
export type GstSettlementResponse = z.infer<typeof GstSettlementResponseSchema>;

export const GstSettlementPositionSchema = z.object({
  period: z.string(),
  from: z.string(),
  to: z.string(),
  registration: GstRegistrationRefSchema,
  registrations: z.array(GstRegistrationRefSchema),
  /** What is still owed, and the credit held, at the month's end. */
  liability: GstSettleHeadsSchema,
  credit: GstSettleHeadsSchema,
  /** What the month itself booked. */
  monthOutput: GstSettleHeadsSchema,
  monthInput: GstSettleHeadsSchema,
  proposed: GstSetoffResponseSchema,
  proposedCash: GstSettleHeadsSchema,
  blocked: GstSettlementBlockSchema.nullable(),
  settlement: GstSettlementResponseSchema.nullable(),
});
export type GstSettlementPosition = z.infer<typeof GstSettlementPositionSchema>;

export const GstSettlementPositionQuerySchema = z.object({
  registrationId: Uuid.nullish(),
  period: GstSettlementPeriodSchema.nullish(),
});
export type GstSettlementPositionQuery = z.infer<typeof GstSettlementPositionQuerySchema>;

export const GstSettlementListQuerySchema = z.object({ ...pageQueryFields, registrationId: Uuid.nullish() });
export type GstSettlementListQuery = z.infer<typeof GstSettlementListQuerySchema>;
