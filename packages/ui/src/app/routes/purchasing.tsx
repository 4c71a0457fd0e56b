/*
 * Pairs the paths of orders, deliveries and purchase returns with their screens.
 */
import type { RouteObject } from "react-router";
import { PURCHASE_ORDER_ROUTES, PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { screen } from "./screen.tsx";

/**
 * The same form writes a new order and edits one.
 */
const orderForm = () => import("#ui/purchasing/orders/form/form-screen.tsx");
/**
 * Goods are received with or without a given order through this one form; the pattern carries the
 * order.
 */
const deliveryForm = () => import("#ui/purchasing/deliveries/form/form-screen.tsx");
/**
 * New and edit are two exports here, so both routes must give a name.
 */
const returnComposer = () => import("#ui/purchasing/returns/composer.tsx");

export const purchasingRoutes: RouteObject[] = [
  screen(PURCHASE_ORDER_ROUTES.list, () => import("#ui/purchasing/orders/list-screen.tsx")),
  screen(PURCHASE_ORDER_ROUTES.new, orderForm),
  screen(PURCHASE_ORDER_ROUTES.receive, deliveryForm),
  screen(PURCHASE_ORDER_ROUTES.receiveOnPattern, deliveryForm),
  screen(PURCHASE_ORDER_ROUTES.editPattern, orderForm),
  screen(PURCHASE_ORDER_ROUTES.purchases, () => import("#ui/purchasing/deliveries/list-screen.tsx")),
  screen(PURCHASE_RETURN_ROUTES.list, () => import("#ui/purchasing/returns/list-screen.tsx")),
  screen(PURCHASE_RETURN_ROUTES.new, returnComposer, "PurchaseReturnComposer"),
  screen(PURCHASE_RETURN_ROUTES.edit, returnComposer, "PurchaseReturnEditRoute"),
];
