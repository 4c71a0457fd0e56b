import type { RouteObject } from "react-router";
import { screen } from "./screen.tsx";

const itemForm = () => import("#ui/items/form/item-form-screen.tsx");

export const itemRoutes: RouteObject[] = [
  screen("/items", () => import("#ui/items/list/item-list-screen.tsx"), "ItemListScreen"),
  screen("/items/new", itemForm, "ItemFormScreen"),
  screen("/items/:id/edit", itemForm, "ItemFormScreen"),
  screen("/properties", () => import("#ui/properties/properties-screen.tsx"), "PropertiesScreen"),
  screen("/items/transfers", () => import("#ui/stock/transfers/transfers-panel.tsx"), "TransfersPanel"),
  screen("/items/bulk-add", () => import("#ui/bulk/items/add-page.tsx"), "ItemBulkAddPage"),
  screen("/items/bulk-edit", () => import("#ui/bulk/items/edit-page.tsx"), "ItemBulkEditPage"),
  screen("/items/bulk-stock", () => import("#ui/stock/bulk/bulk-stock-screen.tsx"), "BulkStockScreen"),
  screen("/items/labels", () => import("#ui/stock/labels/barcode-labels-screen.tsx"), "BarcodeLabelsScreen"),
];
