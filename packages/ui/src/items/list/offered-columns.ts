export const ITEM_COLUMNS = ["price", "margin", "stock", "category", "brand"] as const;
export type ItemColumn = (typeof ITEM_COLUMNS)[number];

/** The form fields that they show: a shop that hides one has no such column. */
const FIELDS: Partial<Record<ItemColumn, string>> = {
  margin: "purchasePrice",
  category: "categoryId",
  brand: "brand",
};

/** What this person in this shop can choose from. */
export const offeredColumns = (
  order: readonly ItemColumn[],
  { seesCost, hiddenFields }: { seesCost: boolean; hiddenFields: readonly string[] },
): ItemColumn[] =>
  order.filter((column) => (column !== "margin" || seesCost) && !hiddenFields.includes(FIELDS[column] ?? ""));
