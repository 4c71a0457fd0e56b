/** What a category can be marked with; one from elsewhere keeps its own colour until another is chosen. */
export const EXPENSE_CATEGORY_COLORS = [
  "#6366f1",
  "#0ea5e9",
  "#8b5cf6",
  "#f59e0b",
  "#10b981",
  "#64748b",
  "#14b8a6",
  "#ef4444",
  "#ec4899",
  "#f97316",
] as const;
