import type { RouteObject } from "react-router";
import { screen, toCome } from "./screen.tsx";

const loadForm = () => import("#ui/suppliers/form/supplier-form.tsx");

export const supplierRoutes: RouteObject[] = [
  screen("/suppliers", () => import("#ui/suppliers/list/suppliers-list-screen.tsx"), "SuppliersListScreen"),
  screen("/suppliers/ledger", () => import("#ui/ledgers/supplier-ledger-page.tsx"), "SupplierLedgerPage"),
  screen("/suppliers/new", loadForm, "SupplierForm"),
  toCome("/suppliers/import", "Import suppliers"),
  toCome("/suppliers/bulk-add", "Add suppliers in bulk"),
  toCome("/suppliers/bulk-edit", "Edit suppliers in bulk"),
  screen("/suppliers/:id", loadForm, "SupplierForm"),
];
