import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { DocumentFieldsSchema } from "#shared/commerce/document-fields.ts";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import { shows } from "#ui/data/once-write.ts";

/** What a save writes beside the goods: a colleague may have changed nothing else. */
const HEAD_FIELDS = [
  ...["editCount", "total", "amountPaid", "notes", "salespersonId"],
  ...["customerId", "customerName", "customerPhone"],
  ...Object.keys(DocumentFieldsSchema.shape),
];

const LINE_FIELDS = [
  "itemId",
  "itemName",
  "description",
  "uom",
  "quantity",
  "unitPrice",
  "discountAmount",
] as const;

interface WithOwnFields {
  customFields?: readonly DocumentCustomField[];
}

export type MarkedDocument = (BillDetailResponse | EstimateDetailResponse) & {
  payments?: readonly { method: string; amount: string }[];
};

const ownFieldsOf = ({ customFields = [] }: WithOwnFields) =>
  customFields.map(({ key, value }) => [
    key,
    Array.isArray(value) ? value.map((part) => part.value) : String(value),
  ]);

/**
 * Tells what a colleague may have changed on a saved document: a draft and a payment raise no count. It is short, since
 * open bills are written down with every key.
 */
export function markOf(document: MarkedDocument): string {
  const { items, payments = [], ...head } = document;
  const told = new Map(Object.entries(head).filter(([, value]) => typeof value !== "object"));
  const contents = JSON.stringify([
    ownFieldsOf(document),
    HEAD_FIELDS.map((field) => told.get(field) || ""),
    items.map((line) => [ownFieldsOf(line), LINE_FIELDS.map((field) => line[field] || "")]),
    payments.map(({ method, amount }) => [method, amount]),
  ]);
  let mark = 0;
  for (let at = 0; at < contents.length; at++) mark = Math.imul(mark, 31) + contents.charCodeAt(at);
  return `${contents.length} ${mark >>> 0}`;
}

/** What the server fills in where nothing is said. */
const FILLED_IN: readonly string[] = [
  "customerName",
  "customerPhone",
  "priceTierId",
  "salespersonId",
  "dueDate",
];

/** Whether a document holds what a request says, and nothing where that leaves a text empty. */
export function isMadeFrom(document: MarkedDocument, request: object): boolean {
  const stored = { ...document, lines: document.items, roundOff: !document.roundOffWaived };
  const holds = new Map<string, unknown>(Object.entries(stored));
  const isEmpty = ([field, said]: [string, unknown]) =>
    said !== null || FILLED_IN.includes(field) || !holds.get(field);
  return Object.entries(request).every(isEmpty) && shows(stored, request);
}
