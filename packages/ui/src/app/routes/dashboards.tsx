import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const dashboardRoutes: RouteObject[] = [
  toCome("/dashboard", "Dashboard"),
  toCome("/my-dashboard", "My dashboard"),
  toCome("/insights", "Insights"),
  toCome("/insights/:detail", "Insight"),
];
