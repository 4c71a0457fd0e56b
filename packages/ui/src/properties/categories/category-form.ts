import type { CategoryResponse } from "#shared/commerce/categories.ts";
import type { CategoryIconKey } from "#shared/commerce/category-icons.ts";
import { findGstSlab, type GstRate } from "#shared/money/gst.ts";

/** What the dialog was opened for. */
export type CategoryTask =
  { kind: "create"; parentId: string | null } | { kind: "edit"; category: CategoryResponse };

interface CategoryForm {
  name: string;
  defaultGstRate: GstRate | null;
  /** Null at the top level, and it stays so: a category does not change its level here. */
  parentId: string | null;
  /** Null lets the server pick one from the name. */
  icon: CategoryIconKey | null;
}

export function categoryForm(task: CategoryTask): CategoryForm {
  if (task.kind === "create") {
    return { name: "", defaultGstRate: null, parentId: task.parentId, icon: null };
  }
  const { name, defaultGstRate, parentId, icon } = task.category;
  return { name, defaultGstRate: defaultGstRate ? findGstSlab(defaultGstRate) : null, parentId, icon };
}
