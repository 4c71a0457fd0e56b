import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const purchasingRoutes: RouteObject[] = [
  toCome("/purchase-orders", "Purchase orders"),
  toCome("/purchase-orders/new", "New purchase order"),
  toCome("/purchase-orders/receive", "Receive goods"),
  toCome("/purchase-orders/:id/receive", "Receive goods"),
  toCome("/purchase-orders/:id", "Purchase order"),
  toCome("/purchases", "Purchases"),
  toCome("/purchase-returns", "Purchase returns"),
  toCome("/purchase-returns/new", "New purchase return"),
  toCome("/purchase-returns/:returnId/edit", "Edit purchase return"),
];
