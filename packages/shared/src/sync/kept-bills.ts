/*
 * Derives a slimmer bill from the detail response's own schemas, so that each picked field is
 * checked by the same rule as there. The lines are slimmed separately and take the place of the
 * original ones, and a bill whose status is not `finalized` does not parse.
 */
import { z } from "zod";
import { BillItemResponseSchema } from "#shared/commerce/bill-lines.ts";
import { BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import { paperResponseFields } from "#shared/commerce/document-fields.ts";

/**
 * Carries no quantity, price or tax of the line.
 */
const KeptLineSchema = BillItemResponseSchema.pick({
  id: true,
  itemCode: true,
  description: true,
  hsnCode: true,
  customFields: true,
});

/** What an issued bill says beside the goods and the sums that the server sends to every counter. */
export const KeptBillSchema = BillDetailResponseSchema.pick({
  id: true,
  total: true,
  amountPaid: true,
  payments: true,
  charges: true,
  chargesTotal: true,
  customFields: true,
  notes: true,
  terms: true,
  dueDate: true,
  poReference: true,
  salespersonName: true,
  bankName: true,
  bankAccountName: true,
  bankAccountNumber: true,
  bankIfsc: true,
  showBankDetails: true,
}).extend({ ...paperResponseFields, status: z.literal("finalized"), items: z.array(KeptLineSchema) });
export type KeptBill = z.infer<typeof KeptBillSchema>;
