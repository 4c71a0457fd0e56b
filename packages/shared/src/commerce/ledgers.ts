import { z } from "zod";
import { listQueryFields, Uuid } from "./fields.ts";

export const LEDGER_AGE_BANDS = ["settled", "days0To30", "days31To60", "days60Plus"] as const;
export const LedgerAgeBandSchema = z.enum(LEDGER_AGE_BANDS);
export type LedgerAgeBand = z.infer<typeof LedgerAgeBandSchema>;

export const LEDGER_PARTY_SORT_FIELDS = ["balance", "name", "recent"] as const;
export const LedgerPartySortSchema = z.enum(LEDGER_PARTY_SORT_FIELDS);
export type LedgerPartySort = z.infer<typeof LedgerPartySortSchema>;

export const LedgerPartyRowSchema = z.object({
  customerId: Uuid,
  name: z.string(),
  phone: z.string().nullable(),
  priceTierName: z.string().nullable(),
  /** Signed: below zero the customer is in credit. */
  balance: z.string(),
  ageBand: LedgerAgeBandSchema,
});
export type LedgerPartyRow = z.infer<typeof LedgerPartyRowSchema>;

/** `from` and `to` choose who is listed; the balance shown is always that of now. */
export const LedgerPartiesQuerySchema = z
  .object({
    ...listQueryFields,
    sort: LedgerPartySortSchema.nullish(),
    from: z.iso.date().nullish(),
    to: z.iso.date().nullish(),
  })
  .omit({ order: true });
export type LedgerPartiesQuery = z.infer<typeof LedgerPartiesQuerySchema>;
