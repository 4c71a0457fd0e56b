import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import type { CategoryCount } from "#shared/commerce/categories.ts";
import { api } from "#ui/api/endpoints.ts";
import { categoryPath } from "#ui/lib/category-path.ts";
import { shows } from "./once-write.ts";
import { readOf, useRead } from "./reads.ts";
import { useSaveOnce } from "./writes.ts";

export const useBrands = () => useRead(api.brands.list);
export const useUnits = () => useRead(api.units.list);
export const useTags = () => useRead(api.tags.list);
export const categoriesQuery = readOf(api.categories.list);
export const useCategories = () => useRead(api.categories.list);

/** To choose from: each is called by its whole path, since two may have a sub-category of the same name. */
export function useCategoriesByPath() {
  const { data } = useCategories();
  return useMemo(
    () =>
      (data ?? [])
        .map((category) => ({ ...category, name: categoryPath(category.id, data ?? []) }))
        .sort((a, b) => a.name.localeCompare(b.name)),
    [data],
  );
}

/** How many items each category holds, by its id. */
export const useCategoryCounts = () => useQuery({ ...readOf(api.categories.counts), select: countsById });

const countsById = (counts: readonly CategoryCount[]) =>
  new Map(counts.map(({ categoryId, itemCount }) => [categoryId, itemCount]));

/** From a form that adds one. A list of names is made with the `useCreate…` below. */
function useNamedOnce<Input extends { name: string }, Row extends { name: string }>(
  kind: string,
  create: (input: Input) => Promise<Row>,
  list: () => Promise<readonly Row[]>,
) {
  return useSaveOnce<Input, Row>({
    send: (input) => create(input),
    about: ({ name }) => `new ${kind} ${name}`,
    madeBefore: async (input) => (await list()).find((row) => shows(row, input)) ?? null,
    nameOf: ({ name }) => name,
  });
}
export const useNewBrand = () => useNamedOnce("brand", api.brands.create, api.brands.list);
export const useNewUnit = () => useNamedOnce("unit", api.units.create, api.units.list);
export const useNewTag = () => useNamedOnce("tag", api.tags.create, api.tags.list);
export const useNewCategory = () => useNamedOnce("category", api.categories.create, api.categories.list);
