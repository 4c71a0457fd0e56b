/*
 * Describes journal entries as they are returned, written by hand and searched, along with the
 * financial periods that can be locked. A manual entry is checked in two stages: each line must be
 * a debit or a credit, then the totals of the lines must agree. Entry input carries no totals,
 * source or number; those appear only in the response.
 */
import { z } from "zod";
import { dayRangeFields, optionalText, pageQueryFields, Uuid } from "#shared/commerce/fields.ts";
import { InvoiceSeriesFilterSchema } from "#shared/commerce/invoice-series.ts";
import {
  JournalLineResponseSchema,
  ManualJournalLineSchema,
  MUST_BALANCE,
  sidesTotal,
} from "./journal-lines.ts";
import { JournalOriginSchema, JournalSourceTypeSchema } from "./journal-sources.ts";
import { VoucherTypeSchema } from "./vouchers.ts";

export const JournalEntryResponseSchema = z.object({
  id: Uuid,
  entryNumber: z.string(),
  /** The day in the books, which need not be the day it was written. */
  entryDate: z.string(),
  sourceType: JournalSourceTypeSchema,
  sourceId: Uuid.nullable(),
  sourceLabel: z.string().nullable(),
  narration: z.string().nullable(),
  reversesEntryId: Uuid.nullable(),
  totalDebit: z.string(),
  totalCredit: z.string(),
  lines: z.array(JournalLineResponseSchema),
  createdAt: z.string(),
});
export type JournalEntryResponse = z.infer<typeof JournalEntryResponseSchema>;

/**
 * The key may be left out but not sent as null. A malformed amount ends the parsing before the
 * totals are added, so they are never computed from text that isn't a number.
 */
export const ManualJournalEntryInputSchema = z
  .object({
    entryDate: z.iso.date(),
    narration: optionalText(1000),
    lines: z.array(ManualJournalLineSchema).min(2, "a journal entry needs at least two lines"),
    idempotencyKey: Uuid.optional(),
  })
  .refine(({ lines }) => {
    const { debit, credit } = sidesTotal(lines);
    // Compares whole paise, so debits of 100.10 and 200.20 match a credit of 300.30 exactly, with
    // no rounding tolerance.
    return debit === credit;
  }, MUST_BALANCE);
export type ManualJournalEntryInput = z.infer<typeof ManualJournalEntryInputSchema>;

export const JournalEntryListQuerySchema = z.object({
  ...pageQueryFields,
  sourceType: JournalSourceTypeSchema.nullish(),
  accountId: Uuid.nullish(),
  ...dayRangeFields,
  invoiceSeries: InvoiceSeriesFilterSchema.nullish(),
  voucherType: VoucherTypeSchema.nullish(),
  /** Entry number, narration, source, or the amount: "1000" or "1,000.00". */
  search: optionalText(100),
  origin: JournalOriginSchema.nullish(),
});
export type JournalEntryListQuery = z.infer<typeof JournalEntryListQuerySchema>;

/**
 * The time and the person of the lock are null when there is none to tell.
 */
export const FinancialPeriodResponseSchema = z.object({
  id: Uuid,
  startDate: z.string(),
  endDate: z.string(),
  isLocked: z.boolean(),
  lockedAt: z.string().nullable(),
  lockedBy: z.string().nullable(),
});
export type FinancialPeriodResponse = z.infer<typeof FinancialPeriodResponseSchema>;

/**
 * Only the two dates are taken; a lock flag sent along is dropped by the parse.
 */
export const FinancialPeriodInputSchema = z.object({ startDate: z.iso.date(), endDate: z.iso.date() });
export type FinancialPeriodInput = z.infer<typeof FinancialPeriodInputSchema>;
