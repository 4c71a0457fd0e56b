import { useMemo } from "react";
import {
  useBrands,
  useCategories,
  useCreateBrand,
  useCreateCategory,
  useUnits,
} from "#ui/data/properties.ts";
import type { ReferenceOptions } from "../columns.ts";
import type { CreateReferences } from "../import/references.ts";

/** The categories, brands and units that an item may have. */
export function useItemReferences(): ReferenceOptions {
  const { data: categories } = useCategories();
  const { data: brands } = useBrands();
  const { data: units } = useUnits();
  return useMemo(() => {
    const names = new Map(categories?.map(({ id, name }) => [id, name]));
    const named = ({ id, name }: { id: string; name: string }) => ({ id, label: name });
    return {
      categoryId: (categories ?? []).map(({ id, name, parentId }) => ({
        id,
        label: parentId ? `${names.get(parentId) ?? ""} - ${name}` : name,
      })),
      brand: (brands ?? []).map(named),
      uom: (units ?? []).map(named),
    };
  }, [categories, brands, units]);
}

/** Makes the categories and brands that an import names and the shop doesn't have. */
export function useCreateItemReferences(): CreateReferences {
  const { mutateAsync: createBrand } = useCreateBrand();
  const { mutateAsync: createCategory } = useCreateCategory();
  return async (requests) => {
    const created = new Map<string, Map<string, string>>();
    for (const { columnKey, names } of requests) {
      const ids = new Map<string, string>();
      created.set(columnKey, ids);
      for (const name of names) {
        try {
          const record = await (columnKey === "brand"
            ? createBrand({ name })
            : createCategory({ name, parentId: null }));
          ids.set(name.toLowerCase(), record.id);
        } catch {
          // A name without an id is marked in the rows that have it.
        }
      }
    }
    return created;
  };
}
