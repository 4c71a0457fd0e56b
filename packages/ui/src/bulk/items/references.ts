import { useMemo } from "react";
import type { UnitResponse } from "#shared/commerce/units.ts";
import { api } from "#ui/api/endpoints.ts";
import { useBrands, useCategories, useUnits } from "#ui/data/properties.ts";
import { useWrite } from "#ui/data/writes.ts";
import { isSameName } from "#ui/lib/names.ts";
import type { ReferenceOptions } from "../columns.ts";
import type { CreateReferences } from "../import/references.ts";
import { otherNamesOfUnit } from "./unit-names.ts";

type Named = { id: string; name: string };

/** What the cells of an item may point to. */
export function itemReferences(
  categories: readonly (Named & { parentId: string | null })[],
  brands: readonly Named[],
  units: readonly UnitResponse[],
): ReferenceOptions {
  const names = new Map(categories.map(({ id, name }) => [id, name]));
  const named = ({ id, name }: Named) => ({ id, label: name });
  return {
    categoryId: categories.map(({ id, name, parentId }) => ({
      id,
      label: parentId ? `${names.get(parentId) ?? ""} - ${name}` : name,
      otherNames: [name],
    })),
    brand: brands.map(named),
    uom: units.map((unit) => ({ ...named(unit), otherNames: otherNamesOfUnit(unit, units) })),
  };
}

/**
 * The categories, brands and units that an item may have. None before all were read: against half a list, a file's
 * names would count as new and its kilograms as pieces.
 */
export function useItemReferences() {
  const lists = [useCategories(), useBrands(), useUnits()] as const;
  const [{ data: categories }, { data: brands }, { data: units }] = lists;
  const references = useMemo(
    () => (categories && brands && units ? itemReferences(categories, brands, units) : undefined),
    [categories, brands, units],
  );
  const missing = lists.filter(({ data }) => !data);
  return {
    references,
    hasFailed: missing.some(({ isError }) => isError),
    retry: () => {
      for (const list of missing) void list.refetch();
    },
  };
}

/** Makes the categories and brands that an import names and the shop doesn't have. */
export function useCreateItemReferences(): CreateReferences {
  const { mutateAsync: createBrand } = useWrite(api.brands.create);
  const { mutateAsync: createCategory } = useWrite(api.categories.create);
  const { refetch: readBrands } = useBrands();
  const { refetch: readCategories } = useCategories();

  async function create(columnKey: string, names: readonly string[]): Promise<Map<string, string>> {
    const ids = new Map<string, string>();
    const failed: string[] = [];
    for (const name of names) {
      try {
        const record = await (columnKey === "brand"
          ? createBrand({ name })
          : createCategory({ name, parentId: null }));
        ids.set(name.toLowerCase(), record.id);
      } catch {
        failed.push(name);
      }
    }
    if (failed.length === 0) return ids;
    // It may be there all the same: the answer was lost, or someone else was faster.
    const known =
      columnKey === "brand"
        ? (await readBrands()).data
        : (await readCategories()).data?.filter(({ parentId }) => !parentId);
    for (const name of failed) {
      const record = known?.find((candidate) => isSameName(candidate.name, name));
      // A name without an id is marked in the rows that have it.
      if (record) ids.set(name.toLowerCase(), record.id);
    }
    return ids;
  }

  return async (requests) => {
    const created = new Map<string, ReadonlyMap<string, string>>();
    for (const { columnKey, names } of requests) created.set(columnKey, await create(columnKey, names));
    return created;
  };
}
