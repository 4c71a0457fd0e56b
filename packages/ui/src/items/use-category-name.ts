/*
 * Looks up category names by id; a null or unknown id, or categories not yet read, give the
 * uncategorized text.
 */
import { useMemo } from "react";
import { useCategories } from "#ui/data/properties.ts";
import { translate } from "#ui/i18n/translate.ts";

/** Gives the name of an item's category. */
export function useCategoryName(): (id: string | null) => string {
  const { data: categories } = useCategories();
  // The returned function stays the same one until the categories change.
  return useMemo(() => {
    const names = new Map(categories?.map(({ id, name }) => [id, name]));
    return (id) => (id && names.get(id)) || translate("inventory.list.uncategorized");
  }, [categories]);
}
