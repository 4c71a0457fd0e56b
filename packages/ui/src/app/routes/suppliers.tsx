/*
 * Pairs the supplier paths with their screens, in the same shape as the customers.
 */
import type { RouteObject } from "react-router";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { screen } from "./screen.tsx";

/**
 * Serves the new and the edit path, each under its own key.
 */
const loadForm = () => import("#ui/suppliers/form/supplier-form.tsx");
/**
 * Three pages come from this module, so a route without a name would throw when opened.
 */
const loadBulk = () => import("#ui/bulk/suppliers/pages.tsx");

export const supplierRoutes: RouteObject[] = [
  screen(SUPPLIER_ROUTES.list, () => import("#ui/suppliers/list/suppliers-list-screen.tsx")),
  screen(SUPPLIER_ROUTES.ledger, () => import("#ui/party-ledgers/supplier-ledger-page.tsx")),
  screen(SUPPLIER_ROUTES.new, loadForm),
  screen(SUPPLIER_ROUTES.import, loadBulk, "SupplierImportPage"),
  screen(SUPPLIER_ROUTES.bulkAdd, loadBulk, "SupplierBulkAddPage"),
  screen(SUPPLIER_ROUTES.bulkEdit, loadBulk, "SupplierBulkEditPage"),
  screen(SUPPLIER_ROUTES.editPattern, loadForm),
];
