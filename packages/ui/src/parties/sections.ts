/** The two lists of parties, by the section of their texts. */
export type PartySection = "customers" | "suppliers";

export const PARTY_LISTS = {
  customers: { guide: "customers.customer-list", one: "customer", nameLabel: "customers.list.colCustomer" },
  suppliers: { guide: "suppliers.supplier-list", one: "supplier", nameLabel: "suppliers.list.colSupplier" },
} as const satisfies Record<PartySection, object>;
