import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";

export const COUNTERPARTY_MATCH_REASONS = ["gstin", "phone"] as const;
export const CounterpartyMatchReasonSchema = z.enum(COUNTERPARTY_MATCH_REASONS);

export const CounterpartyPartySchema = z.object({
  id: Uuid,
  name: z.string(),
  phone: z.string().nullable(),
  gstin: z.string().nullable(),
});

export const CounterpartySuggestionSchema = CounterpartyPartySchema.extend({
  match: CounterpartyMatchReasonSchema,
});

/** A customer who is a supplier too, seen from either side. */
export const CounterpartyLinkResponseSchema = z.object({
  linked: CounterpartyPartySchema.nullable(),
  receivable: z.string(),
  payable: z.string(),
  /** Above zero, the business owes the shop. Only shown: setting one off against the other is an entry. */
  net: z.string(),
  suggestions: z.array(CounterpartySuggestionSchema),
});
export type CounterpartyLinkResponse = z.infer<typeof CounterpartyLinkResponseSchema>;

/** Null unlinks. */
export const CustomerCounterpartyInputSchema = z.object({ supplierId: Uuid.nullable() });
export type CustomerCounterpartyInput = z.infer<typeof CustomerCounterpartyInputSchema>;
export const SupplierCounterpartyInputSchema = z.object({ customerId: Uuid.nullable() });
export type SupplierCounterpartyInput = z.infer<typeof SupplierCounterpartyInputSchema>;
