import type { RouteObject } from "react-router";
import { screen } from "./screen.tsx";

const loadForm = () => import("#ui/expenses/form/expense-form-screen.tsx");

export const expenseRoutes: RouteObject[] = [
  screen("/expenses", () => import("#ui/expenses/list/expense-list-screen.tsx"), "ExpenseListScreen"),
  screen("/expenses/new", loadForm, "ExpenseFormScreen"),
  screen(
    "/expenses/categories",
    () => import("#ui/expenses/categories/categories-screen.tsx"),
    "ExpenseCategoriesScreen",
  ),
  screen("/expenses/:id", loadForm, "ExpenseFormScreen"),
];
