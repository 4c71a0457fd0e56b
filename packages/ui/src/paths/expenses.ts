export const EXPENSE_ROUTES = {
  list: "/expenses",
  new: "/expenses/new",
  edit: (id: string) => `/expenses/${id}`,
  editPattern: "/expenses/:id",
  categories: "/expenses/categories",
} as const;
