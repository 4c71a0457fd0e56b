import type { RouteObject } from "react-router";
import { screen, toCome } from "./screen.tsx";

const loadForm = () => import("#ui/customers/form/customer-form-page.tsx");

export const customerRoutes: RouteObject[] = [
  screen("/customers", () => import("#ui/customers/list/customers-list-screen.tsx"), "CustomersListScreen"),
  toCome("/customers/ledger", "Customer ledger"),
  toCome("/customers/loyalty", "Loyalty"),
  screen("/customers/new", loadForm, "CustomerFormPage"),
  toCome("/customers/import", "Import customers"),
  toCome("/customers/bulk-add", "Add customers in bulk"),
  toCome("/customers/bulk-edit", "Edit customers in bulk"),
  screen("/customers/:id/edit", loadForm, "CustomerFormPage"),
];
