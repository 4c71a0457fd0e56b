import type { RouteObject } from "react-router";
import { screen } from "./screen.tsx";

const loadForm = () => import("#ui/customers/form/customer-form-page.tsx");
const loadBulk = () => import("#ui/bulk/customers/pages.tsx");

export const customerRoutes: RouteObject[] = [
  screen("/customers", () => import("#ui/customers/list/customers-list-screen.tsx"), "CustomersListScreen"),
  screen("/customers/ledger", () => import("#ui/ledgers/customer-ledger-page.tsx"), "CustomerLedgerPage"),
  screen("/customers/loyalty", () => import("#ui/loyalty/dashboard-screen.tsx"), "LoyaltyDashboardScreen"),
  screen("/customers/new", loadForm, "CustomerFormPage"),
  screen("/customers/import", loadBulk, "CustomerImportPage"),
  screen("/customers/bulk-add", loadBulk, "CustomerBulkAddPage"),
  screen("/customers/bulk-edit", loadBulk, "CustomerBulkEditPage"),
  screen("/customers/:id/edit", loadForm, "CustomerFormPage"),
];
