/*
 * Pairs the two home dashboards and the insights with their screens; the detail path is a pattern,
 * so one route serves all the insights.
 */
import type { RouteObject } from "react-router";
import { INSIGHT_DETAIL_PATTERN, INSIGHTS_PATH } from "#ui/paths/insights.ts";
import { HOME_PATHS } from "#ui/paths/session.ts";
import { screen } from "./screen.tsx";

export const dashboardRoutes: RouteObject[] = [
  screen(HOME_PATHS.owner, () => import("#ui/dashboard/owner-dashboard-screen.tsx")),
  screen(HOME_PATHS.shift, () => import("#ui/dashboard/shift-dashboard-screen.tsx")),
  screen(INSIGHTS_PATH, () => import("#ui/insights/insights-home-screen.tsx")),
  screen(INSIGHT_DETAIL_PATTERN, () => import("#ui/insights/detail-screen.tsx")),
];
