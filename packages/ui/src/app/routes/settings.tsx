import { Navigate, type RouteObject } from "react-router";
import { screen, toCome } from "./screen.tsx";

/** The settings have a frame of their own. */
export const settingsRoutes: RouteObject[] = [
  toCome("/settings", "Settings"),
  { path: "/settings/templates", element: <Navigate to="/templates" replace /> },
  toCome("/settings/:panel", "Settings"),
];

/** Beside the settings, inside the application's own frame. */
export const shopRoutes: RouteObject[] = [
  toCome("/templates", "Print layouts"),
  screen("/profile", () => import("#ui/profile/profile-screen.tsx"), "ProfileScreen"),
];
