/*
 * Pairs the customer paths with their screens, several of which share a module.
 */
import type { RouteObject } from "react-router";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { screen } from "./screen.tsx";

/**
 * Serves both a new customer and an existing one. The two paths have different keys, so the form
 * starts afresh between them.
 */
const loadForm = () => import("#ui/customers/form/customer-form-page.tsx");
/**
 * One module holds the three bulk pages, so each route picks its page by name.
 */
const loadBulk = () => import("#ui/bulk/customers/pages.tsx");

export const customerRoutes: RouteObject[] = [
  screen(CUSTOMER_PATHS.list, () => import("#ui/customers/list/customers-list-screen.tsx")),
  screen(CUSTOMER_PATHS.ledger, () => import("#ui/party-ledgers/customer-ledger-page.tsx")),
  screen(CUSTOMER_PATHS.loyalty, () => import("#ui/loyalty/dashboard-screen.tsx")),
  screen(CUSTOMER_PATHS.new, loadForm),
  screen(CUSTOMER_PATHS.import, loadBulk, "CustomerImportPage"),
  screen(CUSTOMER_PATHS.bulkAdd, loadBulk, "CustomerBulkAddPage"),
  screen(CUSTOMER_PATHS.bulkEdit, loadBulk, "CustomerBulkEditPage"),
  screen(CUSTOMER_PATHS.editPattern, loadForm),
];
