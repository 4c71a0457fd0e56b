/*
 * Defines what can be searched, who may search it, and the form of query and answer. A scope
 * stands for one or more entity types, and each type needs one permission. searchTypesForScope
 * joins the two tables, and searchScopesFor asks it about every scope, so the scopes on offer and
 * the types searched follow one rule.
 */
import { z } from "zod";

export const SEARCH_ENTITY_TYPES = ["invoice", "item", "customer", "supplier", "expense"] as const;
export const SearchEntityTypeSchema = z.enum(SEARCH_ENTITY_TYPES);
export type SearchEntityType = z.infer<typeof SearchEntityTypeSchema>;

export const SEARCH_SCOPES = ["all", "invoices", "customers", "items", "suppliers", "expenses"] as const;
export const SearchScopeSchema = z.enum(SEARCH_SCOPES);
export type SearchScope = z.infer<typeof SearchScopeSchema>;

export const SEARCH_MIN_QUERY_LENGTH = 2;
export const SEARCH_MAX_QUERY_LENGTH = 100;

/**
 * The satisfies clause makes a new entity type without a permission a type error, while as const
 * keeps the exact permission names in the type.
 */
export const SEARCH_TYPE_PERMISSIONS = {
  invoice: "billing.view",
  customer: "customers.view",
  item: "inventory.view",
  supplier: "suppliers.view",
  expense: "expenses.view",
} as const satisfies Record<SearchEntityType, string>;

export const SEARCH_SCOPE_TYPES: Record<SearchScope, readonly SearchEntityType[]> = {
  all: SEARCH_ENTITY_TYPES,
  invoices: ["invoice"],
  customers: ["customer"],
  items: ["item"],
  suppliers: ["supplier"],
  expenses: ["expense"],
};

type PermissionKeys = ReadonlySet<string> | readonly string[];

/**
 * Copying the keys into a Set lets arrays and sets be asked in the same way. An empty result means
 * that nothing in this scope may be seen.
 */
export function searchTypesForScope(scope: SearchScope, permissionKeys: PermissionKeys): SearchEntityType[] {
  const held = new Set(permissionKeys);
  return SEARCH_SCOPE_TYPES[scope].filter((type) => held.has(SEARCH_TYPE_PERMISSIONS[type]));
}

export const searchScopesFor = (permissionKeys: PermissionKeys): SearchScope[] =>
  SEARCH_SCOPES.filter((scope) => searchTypesForScope(scope, permissionKeys).length > 0);

/**
 * Trimming comes before the length checks, so " a " counts as one character and is refused, while
 * " ab " passes as "ab".
 */
export const SearchQuerySchema = z.object({
  q: z.string().trim().min(SEARCH_MIN_QUERY_LENGTH).max(SEARCH_MAX_QUERY_LENGTH),
  scope: SearchScopeSchema.default("all"),
});
/**
 * The input type, so a caller may leave out scope; parsing fills in "all".
 */
export type SearchQuery = z.input<typeof SearchQuerySchema>;

export const SearchResultSchema = z.object({
  type: SearchEntityTypeSchema,
  id: z.string(),
  title: z.string(),
  subtitle: z.string().nullable(),
  code: z.string().nullable(),
  amount: z.string().nullable(),
  stock: z.string().nullable(),
  date: z.string().nullable(),
  status: z.string().nullable(),
  branch: z.string().nullish(),
});
export type SearchResult = z.infer<typeof SearchResultSchema>;

export const SearchGroupSchema = z.object({
  type: SearchEntityTypeSchema,
  results: z.array(SearchResultSchema),
});

export const SearchResponseSchema = z.object({
  /** Echoed, so that an answer to what was typed before can be dropped. */
  query: z.string(),
  scope: SearchScopeSchema,
  groups: z.array(SearchGroupSchema),
  count: z.number().int(),
  truncated: z.boolean(),
});
export type SearchResponse = z.infer<typeof SearchResponseSchema>;
