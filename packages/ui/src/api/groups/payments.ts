import type {
  DeletePaymentSchema,
  EditPaymentSchema,
  ListPaymentsQuery,
  PaymentEditability,
  PaymentEditKind,
  PaymentRow,
  VoidPaymentSchema,
} from "#shared/commerce/payments.ts";
import type {
  CreateReceiptSchema,
  ListReceiptsQuery,
  ReceiptResponse,
  ReceiptSuggestion,
  ReceiptSuggestionQuery,
  VoidReceiptSchema,
} from "#shared/commerce/receipts.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { type Filters, get, type Page, path, post, type Sent } from "../calls.ts";

export const receipts = {
  /** Whatever branch is in view: a receipt whose answer was lost is looked for here. */
  list: (filters?: Filters<ListReceiptsQuery>) =>
    get<Page<ReceiptResponse>>(path`/receipts`, filters, ALL_BRANCHES),
  get: (id: string) => get<ReceiptResponse>(path`/receipts/${id}`),
  /** Names the branch of what is owed elsewhere than where the money is taken. */
  suggest: (filters: Filters<ReceiptSuggestionQuery>) =>
    get<ReceiptSuggestion>(path`/receipts/suggest`, filters, "POST"),
  create: (receipt: Sent<typeof CreateReceiptSchema>) => post<ReceiptResponse>(path`/receipts`, receipt),
  void: (id: string, reason: Sent<typeof VoidReceiptSchema>) => post(path`/receipts/${id}/void`, reason),
};

const PATH_SEGMENTS = { receipt: "receipts", supplier_payment: "supplier-payments" };

export const payments = {
  list: (filters?: Filters<ListPaymentsQuery>) => get<Page<PaymentRow>>(path`/payments`, filters),
  voidCollection: (id: string, reason: Sent<typeof VoidPaymentSchema>) =>
    post(path`/payments/collections/${id}/void`, reason),
  voidSupplierPayment: (id: string, reason: Sent<typeof VoidPaymentSchema>) =>
    post(path`/payments/supplier-payments/${id}/void`, reason),
  editability: (kind: PaymentEditKind, id: string) =>
    get<PaymentEditability>(path`/payments/${PATH_SEGMENTS[kind]}/${id}/editability`),
  edit: (kind: PaymentEditKind, id: string, changes: Sent<typeof EditPaymentSchema>) =>
    post(path`/payments/${PATH_SEGMENTS[kind]}/${id}/edit`, changes),
  remove: (kind: PaymentEditKind, id: string, request: Sent<typeof DeletePaymentSchema>) =>
    post(path`/payments/${PATH_SEGMENTS[kind]}/${id}/delete`, request),
};
