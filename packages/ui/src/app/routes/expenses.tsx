import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const expenseRoutes: RouteObject[] = [
  toCome("/expenses", "Expenses"),
  toCome("/expenses/new", "New expense"),
  toCome("/expenses/categories", "Expense categories"),
  toCome("/expenses/:id", "Edit expense"),
];
