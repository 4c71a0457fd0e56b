import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";

/** The two lists of parties, by the section of their texts. */
export type PartySection = "customers" | "suppliers";

/** Who has a record of his own, and a form for it. */
export type PartyKindName = PartySection | "salespersons";

export const PARTY_LISTS = {
  customers: {
    guide: "customers.customer-list",
    one: "customer",
    nameLabel: "words.customer",
    paths: CUSTOMER_PATHS,
  },
  suppliers: {
    guide: "suppliers.supplier-list",
    one: "supplier",
    nameLabel: "words.supplier",
    paths: SUPPLIER_ROUTES,
  },
} as const satisfies Record<PartySection, object>;
