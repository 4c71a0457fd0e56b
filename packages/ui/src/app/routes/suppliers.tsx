import type { RouteObject } from "react-router";
import { screen } from "./screen.tsx";

const loadForm = () => import("#ui/suppliers/form/supplier-form.tsx");
const loadBulk = () => import("#ui/bulk/suppliers/pages.tsx");

export const supplierRoutes: RouteObject[] = [
  screen("/suppliers", () => import("#ui/suppliers/list/suppliers-list-screen.tsx"), "SuppliersListScreen"),
  screen("/suppliers/ledger", () => import("#ui/ledgers/supplier-ledger-page.tsx"), "SupplierLedgerPage"),
  screen("/suppliers/new", loadForm, "SupplierForm"),
  screen("/suppliers/import", loadBulk, "SupplierImportPage"),
  screen("/suppliers/bulk-add", loadBulk, "SupplierBulkAddPage"),
  screen("/suppliers/bulk-edit", loadBulk, "SupplierBulkEditPage"),
  screen("/suppliers/:id", loadForm, "SupplierForm"),
];
