/*
 * Splits a flat list of categories into its two levels by parentId.
 */
import type { CategoryResponse } from "#shared/commerce/categories.ts";

export const topLevel = (categories: readonly CategoryResponse[]) =>
  categories.filter(({ parentId }) => !parentId);

/**
 * Top-level entries are ruled out first, so an undefined id gives an empty list.
 */
export const subCategoriesOf = (id: string | undefined, categories: readonly CategoryResponse[]) =>
  categories.filter(({ parentId }) => parentId && parentId === id);
