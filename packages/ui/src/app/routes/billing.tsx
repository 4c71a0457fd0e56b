/*
 * Pairs the billing paths with their screens; a draft and an edit are opened through two exports
 * of one module.
 */
import type { RouteObject } from "react-router";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { screen } from "./screen.tsx";

/**
 * Since this module exports both openers, each route must name its own.
 */
const loaders = () => import("#ui/billing/opening/loaders.tsx");

export const billingRoutes: RouteObject[] = [
  screen(BILLING_ROUTES.pos, () => import("#ui/billing/pos/pos-screen.tsx")),
  screen(BILLING_ROUTES.invoice, () => import("#ui/billing/invoice/invoice-editor-screen.tsx")),
  screen(BILLING_ROUTES.quickPos, () => import("#ui/billing/quick/quick-pos-screen.tsx")),
  screen(BILLING_ROUTES.openDraftPattern, loaders, "OpenDraftFromRoute"),
  screen(BILLING_ROUTES.openEditPattern, loaders, "OpenEditFromRoute"),
];
