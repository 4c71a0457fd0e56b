import type { RouteObject } from "react-router";
import { BILLING_ROUTES } from "#ui/billing/routes.ts";
import { screen, toCome } from "./screen.tsx";

const loaders = () => import("#ui/billing/handoff/loaders.tsx");

export const billingRoutes: RouteObject[] = [
  screen(BILLING_ROUTES.pos, () => import("#ui/billing/pos/pos-screen.tsx"), "PosScreen"),
  toCome(BILLING_ROUTES.invoice, "Invoice"),
  toCome(BILLING_ROUTES.quickPos, "Quick bill"),
  screen(BILLING_ROUTES.openDraftPattern, loaders, "OpenDraftFromRoute"),
  screen(BILLING_ROUTES.openEditPattern, loaders, "OpenEditFromRoute"),
];
