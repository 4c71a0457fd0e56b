/** Search palette. */
export const search = {
  palette: {
    hint: "Type at least 2 characters to search.",
    truncated: "Showing the top matches. Keep typing to narrow the search.",
    offline: "Without the server, only the bills that this counter knows are searched.",
    title: "Search",
    placeholder: "Search bills, items, customers...",
    esc: "Esc",
    scopeLabel: "Search scope",
    resultsLabel: "Search results",
  },
  empty: {
    hint: "Try a different spelling, a phone number, or a bill number.",
  },
  scope: {
    all: "All",
    invoices: "Bills",
    items: "Items",
    customers: "Customers",
    suppliers: "Suppliers",
    expenses: "Expenses",
  },
  group: {
    invoices: "Bills",
    recent: "Recent searches",
  },
  status: {
    finalized: "Issued",
    pending: "Pending",
    void: "Void",
    archived: "Archived",
  },
  row: {
    inStock: "in stock",
    sku: "SKU:",
  },
};
