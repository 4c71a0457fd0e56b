/*
 * Finds icons whose label contains the search text or whose keyword begins with it, in the order
 * of CATEGORY_ICONS.
 */
import { CATEGORY_ICONS, type CategoryIconKey } from "#shared/commerce/category-icons.ts";
import { normalizeName } from "#ui/lib/names.ts";

/** Null while nothing is searched for. */
export function searchCategoryIcons(typed: string): CategoryIconKey[] | null {
  const wanted = normalizeName(typed);
  // An empty text would otherwise match every label.
  if (!wanted) return null;
  return CATEGORY_ICONS.filter(
    ({ label, keywords }) =>
      label.toLowerCase().includes(wanted) || keywords.some((keyword) => keyword.startsWith(wanted)),
  ).map(({ key }) => key);
}
