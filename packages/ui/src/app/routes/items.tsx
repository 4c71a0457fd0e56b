import type { RouteObject } from "react-router";
import { screen, toCome } from "./screen.tsx";

const itemForm = () => import("#ui/items/form/item-form-screen.tsx");

export const itemRoutes: RouteObject[] = [
  screen("/items", () => import("#ui/items/list/item-list-screen.tsx"), "ItemListScreen"),
  screen("/items/new", itemForm, "ItemFormScreen"),
  screen("/items/:id/edit", itemForm, "ItemFormScreen"),
  screen("/properties", () => import("#ui/properties/properties-screen.tsx"), "PropertiesScreen"),
  toCome("/items/transfers", "Stock transfers"),
  toCome("/items/bulk-add", "Add items in bulk"),
  toCome("/items/bulk-edit", "Edit items in bulk"),
  toCome("/items/bulk-stock", "Bulk stock update"),
  toCome("/items/labels", "Barcode labels"),
];
