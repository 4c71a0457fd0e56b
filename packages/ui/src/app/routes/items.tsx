/*
 * Pairs the item paths with their screens, which come from the item, property, stock and bulk
 * modules but share this one list.
 */
import type { RouteObject } from "react-router";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { screen } from "./screen.tsx";

/**
 * Both form routes name the export, so the module may export other things beside the form without
 * either path failing.
 */
const itemForm = () => import("#ui/items/form/item-form-screen.tsx");

export const itemRoutes: RouteObject[] = [
  screen(ITEM_ROUTES.list, () => import("#ui/items/list/item-list-screen.tsx")),
  screen(ITEM_ROUTES.new, itemForm, "ItemFormScreen"),
  screen(ITEM_ROUTES.editPattern, itemForm, "ItemFormScreen"),
  screen(ITEM_ROUTES.properties, () => import("#ui/properties/properties-screen.tsx")),
  screen(ITEM_ROUTES.transfers, () => import("#ui/stock/transfers/transfers-panel.tsx")),
  screen(ITEM_ROUTES.bulkAdd, () => import("#ui/bulk/items/add-page.tsx")),
  screen(ITEM_ROUTES.bulkEdit, () => import("#ui/bulk/items/edit-page.tsx")),
  screen(ITEM_ROUTES.bulkStock, () => import("#ui/stock/bulk/bulk-stock-screen.tsx")),
  screen(ITEM_ROUTES.labels, () => import("#ui/stock/labels/barcode-labels-screen.tsx")),
];
