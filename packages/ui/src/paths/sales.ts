/** Opens the invoice picker on the list of returns. */
export const RETURN_NEW_PARAM = "new";

export const RETURN_ROUTES = {
  list: "/returns",
  new: "/returns/new/:billId",
  newFor: (billId: string) => `/returns/new/${billId}`,
  edit: "/returns/:returnId/edit",
  editFor: (returnId: string) => `/returns/${returnId}/edit`,
  /** The list with this return open. */
  detailFor: (returnId: string) => `/returns?return=${returnId}`,
  pickInvoice: `/returns?${RETURN_NEW_PARAM}=1`,
} as const;

/** Opens an estimate on the list. */
export const ESTIMATE_DRAWER_PARAM = "estimate";

export const ESTIMATE_ROUTES = {
  list: "/estimates",
  estimate: (id: string) => `/estimates?${ESTIMATE_DRAWER_PARAM}=${id}`,
} as const;
