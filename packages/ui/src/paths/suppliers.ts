export const SUPPLIER_ROUTES = {
  list: "/suppliers",
  new: "/suppliers/new",
  import: "/suppliers/import",
  bulkAdd: "/suppliers/bulk-add",
  bulkEdit: "/suppliers/bulk-edit",
  ledger: "/suppliers/ledger",
  ledgerOf: (id: string) => `/suppliers/ledger?supplier=${encodeURIComponent(id)}`,
  edit: (id: string) => `/suppliers/${id}`,
  editPattern: "/suppliers/:id",
} as const;
