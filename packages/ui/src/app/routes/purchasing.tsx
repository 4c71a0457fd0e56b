import type { RouteObject } from "react-router";
import { PURCHASE_ORDER_ROUTES, PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { screen } from "./screen.tsx";

const orderForm = () => import("#ui/purchasing/orders/form/form-screen.tsx");
const goodsReceipt = () => import("#ui/purchasing/deliveries/receipt-screen.tsx");
const returnComposer = () => import("#ui/purchasing/returns/composer.tsx");

export const purchasingRoutes: RouteObject[] = [
  screen(
    PURCHASE_ORDER_ROUTES.list,
    () => import("#ui/purchasing/orders/list-screen.tsx"),
    "PurchaseOrderListScreen",
  ),
  screen(PURCHASE_ORDER_ROUTES.new, orderForm, "PurchaseOrderFormScreen"),
  screen(PURCHASE_ORDER_ROUTES.receive, goodsReceipt, "GoodsReceiptRoute"),
  screen(PURCHASE_ORDER_ROUTES.receiveOnPattern, goodsReceipt, "GoodsReceiptRoute"),
  screen(PURCHASE_ORDER_ROUTES.editPattern, orderForm, "PurchaseOrderFormScreen"),
  screen(
    PURCHASE_ORDER_ROUTES.purchases,
    () => import("#ui/purchasing/purchases/list-screen.tsx"),
    "PurchasesListScreen",
  ),
  screen(
    PURCHASE_RETURN_ROUTES.list,
    () => import("#ui/purchasing/returns/list-screen.tsx"),
    "PurchaseReturnListScreen",
  ),
  screen(PURCHASE_RETURN_ROUTES.new, returnComposer, "PurchaseReturnComposer"),
  screen(PURCHASE_RETURN_ROUTES.edit, returnComposer, "PurchaseReturnEditRoute"),
];
