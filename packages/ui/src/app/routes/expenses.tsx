/*
 * Pairs the expense paths with their screens.
 */
import type { RouteObject } from "react-router";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { screen } from "./screen.tsx";

/**
 * Shared by the new and the edit path. The fixed "/expenses/categories" is matched before any
 * parameter in its place.
 */
const loadForm = () => import("#ui/expenses/form/expense-form-screen.tsx");

export const expenseRoutes: RouteObject[] = [
  screen(EXPENSE_ROUTES.list, () => import("#ui/expenses/list/expense-list-screen.tsx")),
  screen(EXPENSE_ROUTES.new, loadForm),
  screen(EXPENSE_ROUTES.categories, () => import("#ui/expenses/categories/categories-screen.tsx")),
  screen(EXPENSE_ROUTES.editPattern, loadForm),
];
