/*
 * Describes goods that a customer brings back against a bill: which bills and lines can be
 * returned, the request, its edit and voiding, and the responses. A client can search for
 * invoices, read one bill with its returnable lines, then send the chosen `billItemId` values with
 * quantities. Creating extends the edit schema, so lines, reason, note and date obey the same
 * rules in both. The reasons accepted from a request are narrower than those a response may carry.
 */
import { z } from "zod";
import { QtyString } from "#shared/money/text-forms.ts";
import { IdList, integerFromText, listQueryFields, reasonText, Uuid, UuidList } from "./fields.ts";

/**
 * The choices open to a request. A value added here also reaches `RETURN_REASONS` through the
 * spread; one added there alone can appear in responses but is refused on input.
 */
export const RETURN_REASON_OPTIONS = [
  "defective",
  "wrong",
  "changed-mind",
  "excess",
  "quality",
  "other",
] as const;
/** "amend" marks the credit note that makes room for a corrected invoice; nobody can choose it. */
export const RETURN_REASONS = [...RETURN_REASON_OPTIONS, "amend"] as const;
/**
 * For reading, not for input: it accepts "amend", which the edit and create schemas refuse.
 */
export const ReturnReasonSchema = z.enum(RETURN_REASONS);
export type ReturnReason = z.infer<typeof ReturnReasonSchema>;

export const REFUND_METHODS = ["original", "cash", "credit"] as const;
export const RefundMethodSchema = z.enum(REFUND_METHODS);

/**
 * Says where a return stands, separately from the refund method, so "credit" occurs in both lists
 * and must not be compared across them.
 */
export const RETURN_STATUSES = ["refunded", "adjusted", "credit", "pending", "voided", "deleted"] as const;
export const ReturnStatusSchema = z.enum(RETURN_STATUSES);
export type ReturnStatus = z.infer<typeof ReturnStatusSchema>;

export const RETURN_SORT_FIELDS = ["date", "amount", "returnNumber"] as const;
export const ReturnSortSchema = z.enum(RETURN_SORT_FIELDS);

/**
 * Names the line of the bill and not the item, so two lines of the same item on one bill stay
 * distinct.
 */
export const ReturnLineInputSchema = z.object({ billItemId: Uuid, quantity: QtyString });
export type ReturnLineInput = z.infer<typeof ReturnLineInputSchema>;

/**
 * `itemId` may be null while the name and unit may not, so a line can be shown even when it has no
 * catalog item.
 */
export const ReturnLineResponseSchema = z.object({
  id: Uuid,
  billItemId: Uuid,
  itemId: Uuid.nullable(),
  itemName: z.string(),
  uom: z.string(),
  quantity: z.string(),
  unitPrice: z.string(),
  gstRate: z.string(),
  taxableValue: z.string(),
  taxAmount: z.string(),
  lineTotal: z.string(),
});
export type ReturnLineResponse = z.infer<typeof ReturnLineResponseSchema>;

/**
 * Carries neither the bill nor the refund method, so an edit cannot change them through this
 * schema. `reason` is checked against the choosable options, which leaves "amend" out.
 */
export const EditReturnSchema = z.object({
  lines: z.array(ReturnLineInputSchema).min(1, "Select at least one item to return"),
  reason: z.enum(RETURN_REASON_OPTIONS),
  note: z.string().max(500).nullish(),
  returnDate: z.iso.date().nullish(),
});
export type EditReturn = z.infer<typeof EditReturnSchema>;

/**
 * Adds to the edit what is settled when the return is made. `creditUse` may be left out but not
 * sent as null, unlike `moneyAccountId` and `idempotencyKey`, which accept both.
 */
export const CreateReturnSchema = z.object({
  billId: Uuid,
  ...EditReturnSchema.shape,
  refundMethod: RefundMethodSchema,
  /** Of store credit only: settle the customer's other open invoices, or keep it on account. */
  creditUse: z.enum(["settle", "keep"]).optional(),
  moneyAccountId: Uuid.nullish(),
  idempotencyKey: Uuid.nullish(),
});

/**
 * The message goes to `reasonText`, so the refusal names voiding a return and not a generic
 * missing text.
 */
export const VoidReturnSchema = z.object({ reason: reasonText("A reason is required to void a return") });

/**
 * `roundOff` can be missing altogether, while a field such as `voidReason` is present and null
 * when it has no value; readers need to treat the two differently. `creditAllocations` and `lines`
 * are lists in any case, possibly empty.
 */
export const ReturnResponseSchema = z.object({
  id: Uuid,
  returnNumber: z.string(),
  billId: Uuid,
  billNumber: z.string().nullable(),
  customerId: Uuid.nullable(),
  customerName: z.string().nullable(),
  returnDate: z.string(),
  reason: ReturnReasonSchema,
  note: z.string().nullable(),
  refundMethod: RefundMethodSchema,
  status: ReturnStatusSchema,
  unitCount: z.string(),
  subtotal: z.string(),
  taxAmount: z.string(),
  afterTaxDiscount: z.string(),
  roundOff: z.string().optional(),
  total: z.string(),
  /** The part of `total` that relieved the invoice's own balance; the rest is `refunded`. */
  appliedToInvoice: z.string(),
  refunded: z.string(),
  voidReason: z.string().nullable(),
  editCount: z.number().int(),
  createdByName: z.string().nullable(),
  voidedAt: z.string().nullable(),
  voidedByName: z.string().nullable(),
  rebillBillId: Uuid.nullable(),
  rebillBillNumber: z.string().nullable(),
  creditAllocations: z.array(
    z.object({ billId: Uuid, billNumber: z.string().nullable(), amount: z.string() }),
  ),
  lines: z.array(ReturnLineResponseSchema),
  createdAt: z.string(),
});
export type ReturnResponse = z.infer<typeof ReturnResponseSchema>;

/**
 * Carries the shares of discounts beside the unit price, since the price alone does not tell what
 * the customer paid for the line. `pointsShare` may be absent, so a reader must not take it for a
 * string unchecked.
 */
export const ReturnableLineSchema = z.object({
  billItemId: Uuid,
  itemId: Uuid.nullable(),
  itemName: z.string(),
  uom: z.string(),
  description: z.string().nullable(),
  unitPrice: z.string(),
  discountAmount: z.string(),
  billDiscountShare: z.string(),
  pointsShare: z.string().optional(),
  gstRate: z.string(),
  gstType: z.string(),
  quantitySold: z.string(),
  quantityReturned: z.string(),
  quantityReturnable: z.string(),
});
export type ReturnableLine = z.infer<typeof ReturnableLineSchema>;

/**
 * `customerId` is null for a bill without a known customer, and `billNumber` and `invoiceDate` may
 * be null too.
 */
export const ReturnableBillSchema = z.object({
  billId: Uuid,
  branchName: z.string().optional(),
  billNumber: z.string().nullable(),
  invoiceDate: z.string().nullable(),
  customerId: Uuid.nullable(),
  customerName: z.string().nullable(),
  paidVia: z.array(z.string()),
  total: z.string(),
  balanceDue: z.string(),
  /** What the customer owes on other invoices: above zero, store credit has somewhere to go. */
  otherDues: z.string(),
  lines: z.array(ReturnableLineSchema),
  discountAfterTax: z.boolean(),
  roundOff: z.string().optional(),
  hasReturnableLines: z.boolean(),
});
export type ReturnableBill = z.infer<typeof ReturnableBillSchema>;

/**
 * Accepts one customer through `customerId` or several through `customerIds`; the schema lets both
 * stand together. `sort` comes after the spread, so the values allowed here win over a shared
 * field of that name.
 */
export const ListReturnsQuerySchema = z.object({
  ...listQueryFields,
  status: ReturnStatusSchema.nullish(),
  customerId: Uuid.nullish(),
  customerIds: UuidList.nullish(),
  createdByIds: IdList.nullish(),
  billId: Uuid.nullish(),
  from: z.iso.date().nullish(),
  to: z.iso.date().nullish(),
  sort: ReturnSortSchema.nullish(),
});
export type ListReturnsQuery = z.infer<typeof ListReturnsQuerySchema>;

/**
 * Borrows just the search field from the shared list fields and sets its own limit of 1 to 50, so
 * it offers no cursor or sort.
 */
export const ReturnableInvoicesQuerySchema = z.object({
  search: listQueryFields.search,
  limit: integerFromText(1, 50).nullish(),
});
export type ReturnableInvoicesQuery = z.infer<typeof ReturnableInvoicesQuerySchema>;

/**
 * A light row for picking an invoice: it has a count of items but no lines, which come with
 * `ReturnableBillSchema`.
 */
export const ReturnableInvoiceSchema = z.object({
  billId: Uuid,
  branchName: z.string().optional(),
  billNumber: z.string().nullable(),
  invoiceDate: z.string().nullable(),
  customerName: z.string().nullable(),
  total: z.string(),
  itemCount: z.number().int(),
});
export type ReturnableInvoice = z.infer<typeof ReturnableInvoiceSchema>;
