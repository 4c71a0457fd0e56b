import { queryOptions, useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { api } from "#ui/api/endpoints.ts";
import { categoryPath } from "#ui/lib/category-path.ts";
import { shows } from "./once-write.ts";
import { useSaveOnce, useUpdate, useWrite } from "./writes.ts";

export const INVENTORY_QUERY_KEYS = {
  brands: ["inventory", "brands"],
  units: ["inventory", "units"],
} as const;
export const TAG_QUERY_KEYS = { tags: ["inventory", "tags"] } as const;
export const CATEGORY_QUERY_KEYS = { all: ["categories"], counts: ["categories", "counts"] } as const;

const ONE_MINUTE = 60_000;
const FIVE_MINUTES = 5 * ONE_MINUTE;

export const useBrands = () =>
  useQuery({ queryKey: INVENTORY_QUERY_KEYS.brands, queryFn: api.brands.list, staleTime: ONE_MINUTE });
export const useUnits = () =>
  useQuery({ queryKey: INVENTORY_QUERY_KEYS.units, queryFn: api.units.list, staleTime: FIVE_MINUTES });
export const useTags = () =>
  useQuery({ queryKey: TAG_QUERY_KEYS.tags, queryFn: api.tags.list, staleTime: ONE_MINUTE });
export const categoriesQuery = queryOptions({
  queryKey: CATEGORY_QUERY_KEYS.all,
  queryFn: api.categories.list,
  staleTime: FIVE_MINUTES,
});
export const useCategories = () => useQuery(categoriesQuery);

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
export function useCategoryCounts() {
  return useQuery({
    queryKey: CATEGORY_QUERY_KEYS.counts,
    staleTime: ONE_MINUTE,
    queryFn: async () => {
      const counts = await api.categories.counts();
      return new Map(counts.map(({ categoryId, itemCount }) => [categoryId, itemCount]));
    },
  });
}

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

export const useCreateBrand = () => useWrite(api.brands.create);
export const useUpdateBrand = () => useUpdate(api.brands.update);

export const useUpdateUnit = () => useUpdate(api.units.update);

export const useCreateTag = () => useWrite(api.tags.create);
export const useUpdateTag = () => useUpdate(api.tags.update);

export const useCreateCategory = () => useWrite(api.categories.create);
export const useUpdateCategory = () => useUpdate(api.categories.update);
