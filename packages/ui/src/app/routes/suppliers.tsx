import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const supplierRoutes: RouteObject[] = [
  toCome("/suppliers", "Suppliers"),
  toCome("/suppliers/ledger", "Supplier ledger"),
  toCome("/suppliers/new", "New supplier"),
  toCome("/suppliers/import", "Import suppliers"),
  toCome("/suppliers/bulk-add", "Add suppliers in bulk"),
  toCome("/suppliers/bulk-edit", "Edit suppliers in bulk"),
  toCome("/suppliers/:id", "Edit supplier"),
];
