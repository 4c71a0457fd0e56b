const joined = (ids: readonly string[]) => [...ids].sort().join(",");

/** Every key begins with "items", so that one call refreshes them all. */
export const ITEM_QUERY_KEYS = {
  all: ["items"],
  lists: ["items", "list"],
  list: (filters: object) => ["items", "list", filters],
  detail: (id: string | null | undefined) => ["items", "detail", id ?? "missing"],
  /** Begins with the detail's key: what refreshes one refreshes both. */
  view: (id: string | null | undefined) => ["items", "detail", id ?? "missing", "view"],
  lookup: (ids: readonly string[]) => ["items", "lookup", joined(ids)],
  toChange: (id: string) => ["items", "to-change", id],
  counterSearch: (text: string) => ["items", "counter-search", text],
  counts: ["items", "counts"],
  activeCount: ["items", "counts", "active"],
  group: (kind: string, id: string) => ["items", "group", kind, id],
} as const;
