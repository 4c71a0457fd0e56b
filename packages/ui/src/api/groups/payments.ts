/*
 * Calls for receipts and payments, with the voiding and deleting of both sent through `end`. That
 * verb gets the document's address, the word for how it ends and the reason. For payments it also
 * gets a function that reads back a status, built either from the bill's payments or from the
 * payment's editability.
 */
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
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
import { end, type Filters, get, type Page, path, post, type Sent } from "../calls.ts";

export const receipts = {
  /** Whatever branch is in view: a receipt whose answer was lost is looked for here. */
  list: (filters?: Filters<ListReceiptsQuery>) =>
    get<Page<ReceiptResponse>>(path`/receipts`, filters, ALL_BRANCHES),
  get: (id: string) => get<ReceiptResponse>(path`/receipts/${id}`),
  /** Names the branch of what is owed elsewhere than where the money is taken. */
  suggest: (filters: Filters<ReceiptSuggestionQuery>) =>
    get<ReceiptSuggestion>(path`/receipts/suggest`, filters, "POST"),
  create: (receipt: Sent<typeof CreateReceiptSchema>) => post<ReceiptResponse>(path`/receipts`, receipt),
  void: (id: string, reason: Sent<typeof VoidReceiptSchema>) => end(path`/receipts/${id}`, "void", reason),
};

/**
 * `supplier_payment` becomes `supplier-payments`, as in /payments/supplier-payments/{id}/edit. A
 * new PaymentEditKind needs an entry here, because `editability`, `edit` and `remove` all index
 * this object.
 */
const PATH_SEGMENTS = { receipt: "receipts", supplier_payment: "supplier-payments" };

const editability = (kind: PaymentEditKind, id: string) =>
  get<PaymentEditability>(path`/payments/${PATH_SEGMENTS[kind]}/${id}/editability`);

/** A single payment has no route of its own that would tell. */
const lookAtPayment = (kind: PaymentEditKind, id: string) => async () => {
  // Read when the returned function is called, not when the void or delete is set up, so the
  // answer is as fresh as the check.
  const { deleteBlockedReason } = await editability(kind, id);
  // With no blocking reason the status is an empty string, never null; a reason is passed on
  // unchanged.
  return { status: deleteBlockedReason ?? "" };
};

export const payments = {
  list: (filters?: Filters<ListPaymentsQuery>) => get<Page<PaymentRow>>(path`/payments`, filters),
  voidCollection: (id: string, billId: string | null, reason: Sent<typeof VoidPaymentSchema>) =>
    end(path`/payments/collections/${id}`, "void", reason, async () => {
      const bill = await get<BillDetailResponse>(path`/bills/${billId ?? ""}`);
      // The bill lists its payments, so absence stands for voided: with p1 and p2 on the bill,
      // looking for p3 gives "void" and looking for p1 gives "".
      return { status: bill.payments.some((payment) => payment.id === id) ? "" : "void" };
    }),
  voidSupplierPayment: (id: string, reason: Sent<typeof VoidPaymentSchema>) =>
    end(path`/payments/supplier-payments/${id}`, "void", reason, lookAtPayment("supplier_payment", id)),
  editability,
  edit: (kind: PaymentEditKind, id: string, changes: Sent<typeof EditPaymentSchema>) =>
    post(path`/payments/${PATH_SEGMENTS[kind]}/${id}/edit`, changes),
  remove: (kind: PaymentEditKind, id: string, request: Sent<typeof DeletePaymentSchema>) =>
    end(path`/payments/${PATH_SEGMENTS[kind]}/${id}`, "delete", request, lookAtPayment(kind, id)),
};
