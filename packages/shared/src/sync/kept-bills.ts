import { z } from "zod";
import { BillItemResponseSchema } from "#shared/commerce/bill-lines.ts";
import { BillDetailResponseSchema } from "#shared/commerce/bills.ts";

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
  customerEmail: true,
  customerGstin: true,
  billingAddressLine1: true,
  billingAddressLine2: true,
  billingArea: true,
  billingCity: true,
  billingState: true,
  billingPincode: true,
  shippingSameAsBilling: true,
  shippingAddressLine1: true,
  shippingAddressLine2: true,
  shippingArea: true,
  shippingCity: true,
  shippingState: true,
  shippingPincode: true,
  ewayBillNumber: true,
  transporterName: true,
  vehicleNumber: true,
  lrNumber: true,
  bankName: true,
  bankAccountName: true,
  bankAccountNumber: true,
  bankIfsc: true,
  showBankDetails: true,
}).extend({ status: z.literal("finalized"), items: z.array(KeptLineSchema) });
export type KeptBill = z.infer<typeof KeptBillSchema>;
