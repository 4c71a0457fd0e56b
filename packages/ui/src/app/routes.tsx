/*
 * Joins the route lists of all areas into the one table that the router matches against. Gates and
 * frames are routes without a path: they add nothing to the address, but a visitor goes through
 * them from the outside in. The helper that nests them starts at the last gate, so gates A and B
 * around a list give A holding B holding the list. Creating a shop needs a session but no shop, so
 * its route stands outside that chain. The settings pass all the gates but not the application's
 * layout, and "*" takes only what no other path matches.
 */
import type { ComponentType } from "react";
import type { RouteObject } from "react-router";
import { AppLayout } from "#ui/frame/app-layout.tsx";
import { BranchView } from "#ui/frame/branch-selection-sync.tsx";
import { IdleSignOut } from "#ui/frame/idle-sign-out.tsx";
import { FullScreenSpinner } from "#ui/session/full-screen-spinner.tsx";
import {
  PinSetupGate,
  RedirectHome,
  RedirectIfShop,
  RequireSession,
  RequireShop,
} from "#ui/session/guards.tsx";
import { DeviceActivationGate } from "#ui/setup/device-activation-gate.tsx";
import { SettingsGate } from "./gates/settings-gate.tsx";
import { RouteErrorScreen } from "./route-error-screen.tsx";
import { accountingRoutes } from "./routes/accounting.tsx";
import { billingRoutes } from "./routes/billing.tsx";
import { customerRoutes } from "./routes/customers.tsx";
import { dashboardRoutes } from "./routes/dashboards.tsx";
import { expenseRoutes } from "./routes/expenses.tsx";
import { itemRoutes } from "./routes/items.tsx";
import { purchasingRoutes } from "./routes/purchasing.tsx";
import { reportRoutes } from "./routes/reports.tsx";
import { salesRoutes } from "./routes/sales.tsx";
import { salesTeamRoutes } from "./routes/sales-team.tsx";
import { settingsRoutes, shopRoutes } from "./routes/settings.tsx";
import { counterSignInRoute, createShopRoute, signInRoutes } from "./routes/sign-in.tsx";
import { supplierRoutes } from "./routes/suppliers.tsx";

/**
 * The order of these lists does not decide between a fixed path and a parameter: React Router
 * ranks the more specific path first, wherever it stands.
 */
const applicationRoutes: RouteObject[] = [
  ...itemRoutes,
  ...billingRoutes,
  ...salesRoutes,
  ...dashboardRoutes,
  ...customerRoutes,
  ...supplierRoutes,
  ...salesTeamRoutes,
  ...expenseRoutes,
  ...purchasingRoutes,
  ...accountingRoutes,
  ...shopRoutes,
];

/** What stands in for a screen while it is loaded first, and when it fails. */
const around = { HydrateFallback: FullScreenSpinner, ErrorBoundary: RouteErrorScreen };

/**
 * Loaded lazily, so the rail's code is fetched only when a report is opened. The reports get the
 * same layout as the other screens, with the rail added.
 */
const reportsFrame = async () => {
  const { ReportsRail } = await import("#ui/reports/hub/reports-rail.tsx");
  return { element: <AppLayout rail={<ReportsRail />} /> };
};

/** Puts routes inside one component after another, the outermost first. */
const behind = (gates: ComponentType[], routes: RouteObject[]): RouteObject[] =>
  gates.reduceRight((children, Component) => [{ Component, children }], routes);

/** Which path shows which screen, and what a visitor has to pass on the way, from the outside in. */
export const routeTable: RouteObject[] = [
  { Component: RedirectIfShop, ...around, children: signInRoutes },
  { ...counterSignInRoute, ...around },
  {
    Component: RequireSession,
    ...around,
    children: [
      createShopRoute,
      ...behind(
        [RequireShop, IdleSignOut, DeviceActivationGate, PinSetupGate, BranchView, SettingsGate],
        [
          ...settingsRoutes,
          { Component: AppLayout, children: applicationRoutes },
          { lazy: reportsFrame, children: reportRoutes },
        ],
      ),
    ],
  },
  { path: "/", Component: RedirectHome },
  { path: "*", Component: RedirectHome },
];
