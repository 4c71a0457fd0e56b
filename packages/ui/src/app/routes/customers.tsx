import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const customerRoutes: RouteObject[] = [
  toCome("/customers", "Customers"),
  toCome("/customers/ledger", "Customer ledger"),
  toCome("/customers/loyalty", "Loyalty"),
  toCome("/customers/new", "New customer"),
  toCome("/customers/import", "Import customers"),
  toCome("/customers/bulk-add", "Add customers in bulk"),
  toCome("/customers/bulk-edit", "Edit customers in bulk"),
  toCome("/customers/:id/edit", "Edit customer"),
];
