import type { CategoryResponse } from "#shared/commerce/categories.ts";

/** The categories that are worth a place: those with goods, and the chosen one. Without counts, all of them. */
export function railCategories<Category extends Pick<CategoryResponse, "id" | "isActive">>(
  categories: readonly Category[],
  counts: ReadonlyMap<string, number> | undefined,
  selectedId: string | null,
): Category[] {
  return categories.filter(
    ({ id, isActive }) => isActive && (!counts || (counts.get(id) ?? 0) > 0 || id === selectedId),
  );
}
