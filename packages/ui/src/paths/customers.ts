/** Opens a customer's profile on the list. */
export const CUSTOMER_VIEW_PARAM = "view";

export const CUSTOMER_PATHS = {
  list: "/customers",
  new: "/customers/new",
  import: "/customers/import",
  bulkAdd: "/customers/bulk-add",
  bulkEdit: "/customers/bulk-edit",
  edit: (id: string) => `/customers/${id}/edit`,
  editPattern: "/customers/:id/edit",
  ledger: "/customers/ledger",
  ledgerOf: (id: string) => `/customers/ledger?customer=${encodeURIComponent(id)}`,
  loyalty: "/customers/loyalty",
  view: (id: string) => `/customers?${CUSTOMER_VIEW_PARAM}=${encodeURIComponent(id)}`,
} as const;
