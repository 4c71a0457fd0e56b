import type { BillStatus } from "#shared/commerce/bills.ts";

/** Query parameters that open the point of sale with something in it. */
export const POS_DUPLICATE_PARAM = "duplicate";
export const POS_CONVERT_PARAM = "convert";
export const POS_EDIT_ESTIMATE_PARAM = "editEstimate";

export const BILLING_ROUTES = {
  pos: "/billing",
  invoice: "/billing/invoice",
  quickPos: "/billing/quick",
  bills: "/bills",
  /** The list with this bill open. */
  bill: (id: string) => `/bills?bill=${id}`,
  posDuplicate: (id: string) => `/billing?${POS_DUPLICATE_PARAM}=${id}`,
  /** Turns an estimate into an invoice. */
  posConvert: (id: string) => `/billing?${POS_CONVERT_PARAM}=${id}`,
  posEditEstimate: (id: string) => `/billing?${POS_EDIT_ESTIMATE_PARAM}=${id}&type=estimate`,
  openDraft: (id: string) => `/billing/drafts/${id}`,
  openDraftPattern: "/billing/drafts/:id",
  openEdit: (id: string) => `/billing/edit/${id}`,
  openEditPattern: "/billing/edit/:id",
} as const;

export const billEditPath = ({ id, status }: { id: string; status: BillStatus }) =>
  status === "draft" ? BILLING_ROUTES.openDraft(id) : BILLING_ROUTES.openEdit(id);
