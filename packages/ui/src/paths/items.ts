/** Opens an item over the list. */
export const ITEM_VIEW_PARAM = "item";

export const ITEM_ROUTES = {
  list: "/items",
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
