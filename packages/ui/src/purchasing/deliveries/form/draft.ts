import type { PurchaseReceiptResponse } from "#shared/commerce/deliveries.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { PurchaseTaxType } from "#shared/money/gst.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { isSameValue } from "#ui/lib/same-value.ts";
import { quotedLine } from "#ui/purchasing/lines.ts";
import type { ChosenSupplier } from "#ui/purchasing/supplier-card.tsx";
import { type ReceiptLineDraft, receiptLineFromOrderLine } from "./lines.ts";
import { NO_PAYMENT, type ReceivePayment } from "./payment.ts";

const PAPER_FIELDS = [
  "supplierInvoiceNumber",
  "supplierInvoiceDate",
  "lrNumber",
  "shippingAddress",
  "notes",
] as const;
type PaperField = (typeof PAPER_FIELDS)[number];

/** A delivery as it is typed. */
export interface DeliveryDraft extends Record<PaperField, string> {
  /** As it was when its lines were taken over. */
  order: PurchaseOrderResponse | null;
  supplier: ChosenSupplier | null;
  receivedAt: string;
  /** Null as long as nobody has said. */
  taxType: PurchaseTaxType | null;
  lines: readonly ReceiptLineDraft[];
  files: readonly File[];
  payment: ReceivePayment;
  /** Set once the goods are in the books, though the payment may still be missing. */
  posted: PurchaseReceiptResponse | null;
}

/** What is outstanding on an order. */
export const proposedBy = (order: PurchaseOrderResponse | null): readonly ReceiptLineDraft[] =>
  order?.lines.map(receiptLineFromOrderLine) ?? [];

export const newDelivery = (order: PurchaseOrderResponse | null): DeliveryDraft => ({
  ...{ supplierInvoiceNumber: "", supplierInvoiceDate: "", lrNumber: "", shippingAddress: "", notes: "" },
  ...{ order, supplier: null, taxType: null, receivedAt: businessToday() },
  ...{ lines: proposedBy(order), files: [], payment: NO_PAYMENT, posted: null },
});

/** The papers' fields that the shop uses and somebody has filled. */
const toldOf = (draft: DeliveryDraft, rules: FieldRules) =>
  PAPER_FIELDS.filter((field) => rules.isShown(field) && draft[field].trim() !== "");

/** Proposed costs follow the supplier by themselves. */
const asOrdered = (line: ReceiptLineDraft) => quotedLine(line, "exclusive");

/** Whether it would be missed: who delivered, and on which order, is chosen again in a moment. */
export const isWorthKeeping = (draft: DeliveryDraft, rules: FieldRules): boolean =>
  draft.posted
    ? draft.payment.isOn || draft.files.length > 0
    : toldOf(draft, rules).length > 0 ||
      draft.files.length > 0 ||
      !isSameValue(draft.lines.map(asOrdered), proposedBy(draft.order).map(asOrdered));

export const lackingPapers = (draft: DeliveryDraft, rules: FieldRules): readonly string[] => [
  ...(draft.receivedAt === "" ? ["receivedAt"] : []),
  ...PAPER_FIELDS.filter(
    (field) => rules.isShown(field) && rules.isRequired(field) && draft[field].trim() === "",
  ),
];

/** What the papers say, as it is sent. */
export const papersOf = (draft: DeliveryDraft, rules: FieldRules) => ({
  receivedAt: draft.receivedAt,
  ...Object.fromEntries(toldOf(draft, rules).map((field) => [field, draft[field].trim()])),
  ...(draft.taxType && { taxType: draft.taxType }),
});
