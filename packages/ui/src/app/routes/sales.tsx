import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const salesRoutes: RouteObject[] = [
  toCome("/bills", "Invoices"),
  toCome("/returns", "Sales returns"),
  toCome("/returns/new/:billId", "New sales return"),
  toCome("/returns/:returnId/edit", "Edit sales return"),
  toCome("/estimates", "Estimates"),
];
