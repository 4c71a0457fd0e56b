/*
 * Calls for bills, estimates and sales returns. A bill starts at `create`, can be changed or
 * deleted as a draft, is finalized with its payments, and from then on is changed through
 * `editIssued` or ended with `void`. Returns start from a bill, by way of the reads that tell what
 * can come back. Some reads name an HTTP method after the filters: they are asked for the branch
 * that such a request would go to, not the one in view.
 */
import type { BillEditability, EditIssuedBillSchema } from "#shared/commerce/bill-edits.ts";
import type { RecordBillPaymentRequestSchema } from "#shared/commerce/bill-payments.ts";
import type {
  BillDetailResponse,
  BillListSummary,
  BillListSummaryQuery,
  BillNextNumberQuery,
  BillResponse,
  CreateBillSchema,
  FinalizeBillSchema,
  ListBillsQuery,
  UpdateDraftBillSchema,
  VoidBillSchema,
} from "#shared/commerce/bills.ts";
import type { DeleteDocumentSchema, DocumentEditability } from "#shared/commerce/edit-blocks.ts";
import type {
  CreateEstimateSchema,
  EstimateDetailResponse,
  EstimateResponse,
  ListEstimatesQuery,
  UpdateEstimateSchema,
} from "#shared/commerce/estimates.ts";
import type {
  CreateReturnSchema,
  EditReturnSchema,
  ListReturnsQuery,
  ReturnableBill,
  ReturnableInvoice,
  ReturnableInvoicesQuery,
  ReturnResponse,
  VoidReturnSchema,
} from "#shared/commerce/sales-returns.ts";
import type { NextDocumentNumber } from "#shared/rules/numbering.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import {
  end,
  type Filters,
  get,
  type Items,
  type Page,
  patch,
  path,
  post,
  remove,
  restore,
  type Sent,
} from "../calls.ts";

export const bills = {
  list: (filters?: Filters<ListBillsQuery>) => get<Page<BillResponse>>(path`/bills`, filters),
  summary: (filters?: Filters<BillListSummaryQuery>) => get<BillListSummary>(path`/bills/summary`, filters),
  get: (id: string) => get<BillDetailResponse>(path`/bills/${id}`),
  // Takes filters, unlike the estimates' call of the same name, and puts `next-number` where `get`
  // has the bill's id.
  nextNumber: (filters?: Filters<BillNextNumberQuery>) =>
    get<NextDocumentNumber>(path`/bills/next-number`, filters),
  create: (bill: Sent<typeof CreateBillSchema>) => post<BillDetailResponse>(path`/bills`, bill),
  // For drafts only, as a PATCH on the bill itself. An issued bill goes through `editIssued`,
  // which posts to /edit with a schema of its own.
  updateDraft: (id: string, changes: Sent<typeof UpdateDraftBillSchema>) =>
    patch<BillDetailResponse>(path`/bills/${id}`, changes),
  finalize: (id: string, payments: Sent<typeof FinalizeBillSchema>) =>
    post<BillDetailResponse>(path`/bills/${id}/finalize`, payments),
  // Names an answer type, which the two endings of a return don't, so the caller gets the bill
  // back and needs no second read. `restore` answers in the same type.
  void: (id: string, reason: Sent<typeof VoidBillSchema>) =>
    end<BillDetailResponse>(path`/bills/${id}`, "void", reason),
  restore: (id: string) => restore<BillDetailResponse>(path`/bills/${id}`),
  editability: (id: string) => get<BillEditability>(path`/bills/${id}/editability`),
  editIssued: (id: string, edit: Sent<typeof EditIssuedBillSchema>) =>
    post<BillDetailResponse>(path`/bills/${id}/edit`, edit),
  // Answers with the whole bill, not the payment alone, so the result can replace the bill on
  // screen.
  recordPayment: (id: string, payment: Sent<typeof RecordBillPaymentRequestSchema>) =>
    post<BillDetailResponse>(path`/bills/${id}/payments`, payment),
  // Removes the address that `get` reads. A bill that is no longer a draft is ended with `void`,
  // which takes a reason.
  deleteDraft: (id: string) => remove(path`/bills/${id}`),
};

export const estimates = {
  list: (filters?: Filters<ListEstimatesQuery>) => get<Page<EstimateResponse>>(path`/estimates`, filters),
  get: (id: string) => get<EstimateDetailResponse>(path`/estimates/${id}`),
  nextNumber: () => get<NextDocumentNumber>(path`/estimates/next-number`),
  create: (estimate: Sent<typeof CreateEstimateSchema>) =>
    post<EstimateDetailResponse>(path`/estimates`, estimate),
  update: (id: string, changes: Sent<typeof UpdateEstimateSchema>) =>
    patch<EstimateDetailResponse>(path`/estimates/${id}`, changes),
  delete: (id: string) => remove(path`/estimates/${id}`),
};

/**
 * `returnable` chooses its branch by whether a return is being edited. `returnable("b1")` asks as
 * a POST would, for the branch a new return lands in; `returnable("b1", "r1")` asks as a GET. The
 * test is for truth, so null, undefined and an empty id all count as a new return.
 */
export const returns = {
  list: (filters?: Filters<ListReturnsQuery>) => get<Page<ReturnResponse>>(path`/returns`, filters),
  get: (id: string) => get<ReturnResponse>(path`/returns/${id}`),
  /** Every return of a bill, oldest first, whichever branch took it back. */
  ofBill: (billId: string) =>
    get<Page<ReturnResponse>>(path`/returns`, { billId, sort: "date", order: "asc" }, ALL_BRANCHES),
  /** Those that can come back to the branch in which the return would land. */
  returnableInvoices: (filters?: Filters<ReturnableInvoicesQuery>) =>
    get<Items<ReturnableInvoice>>(path`/returns/returnable-invoices`, filters, "POST"),
  /** Editing a return, its own quantities count as returnable again, and it stays in its branch. */
  returnable: (billId: string, forReturn?: string | null) =>
    get<ReturnableBill>(path`/returns/returnable/${billId}`, { forReturn }, forReturn ? "GET" : "POST"),
  create: (goods: Sent<typeof CreateReturnSchema>) => post<ReturnResponse>(path`/returns`, goods),
  editability: (id: string) => get<DocumentEditability>(path`/returns/${id}/editability`),
  edit: (id: string, changes: Sent<typeof EditReturnSchema>) =>
    post<ReturnResponse>(path`/returns/${id}/edit`, changes),
  // Shares its address with `void`; only the word passed to `end` and the type of the reason tell
  // the two endings apart.
  remove: (id: string, reason: Sent<typeof DeleteDocumentSchema>) =>
    end(path`/returns/${id}`, "delete", reason),
  void: (id: string, reason: Sent<typeof VoidReturnSchema>) => end(path`/returns/${id}`, "void", reason),
};
