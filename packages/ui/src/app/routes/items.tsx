import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const itemRoutes: RouteObject[] = [
  toCome("/items", "Items"),
  toCome("/items/new", "New item"),
  toCome("/items/:id/edit", "Edit item"),
  toCome("/properties", "Properties"),
  toCome("/items/transfers", "Stock transfers"),
  toCome("/items/bulk-add", "Add items in bulk"),
  toCome("/items/bulk-edit", "Edit items in bulk"),
  toCome("/items/bulk-stock", "Bulk stock update"),
  toCome("/items/labels", "Barcode labels"),
];
