/** Opens an item over the list. */
export const ITEM_VIEW_PARAM = "item";

/** Whose form was left: the list stands again as it did, with that row marked. */
export const ITEM_BACK_PARAM = "back";

export const ITEM_ROUTES = {
  list: "/items",
  backFrom: (id = "") => `/items?${ITEM_BACK_PARAM}=${id}`,
  new: "/items/new",
  /** The list with this item open. */
  view: (id: string) => `/items?${ITEM_VIEW_PARAM}=${id}`,
  edit: (id: string) => `/items/${id}/edit`,
  editPattern: "/items/:id/edit",
  properties: "/properties",
  bulkAdd: "/items/bulk-add",
  bulkEdit: "/items/bulk-edit",
  bulkStock: "/items/bulk-stock",
  labels: "/items/labels",
  transfers: "/items/transfers",
  itemFields: "/settings/item-fields",
} as const;
