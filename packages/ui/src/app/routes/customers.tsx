import type { RouteObject } from "react-router";
import { screen, toCome } from "./screen.tsx";

const loadForm = () => import("#ui/customers/form/customer-form-page.tsx");

export const customerRoutes: RouteObject[] = [
  screen("/customers", () => import("#ui/customers/list/customers-list-screen.tsx"), "CustomersListScreen"),
  screen("/customers/ledger", () => import("#ui/ledgers/customer-ledger-page.tsx"), "CustomerLedgerPage"),
  screen("/customers/loyalty", () => import("#ui/loyalty/dashboard-screen.tsx"), "LoyaltyDashboardScreen"),
  screen("/customers/new", loadForm, "CustomerFormPage"),
  toCome("/customers/import", "Import customers"),
  toCome("/customers/bulk-add", "Add customers in bulk"),
  toCome("/customers/bulk-edit", "Edit customers in bulk"),
  screen("/customers/:id/edit", loadForm, "CustomerFormPage"),
];
