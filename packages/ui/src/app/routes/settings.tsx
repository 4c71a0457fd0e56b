import { Navigate, type RouteObject } from "react-router";
import { screen } from "./screen.tsx";

const settingsScreen = (path: string) =>
  screen(path, () => import("#ui/settings/shell/settings-shell.tsx"), "SettingsShell", "settings");

/** The settings have a frame of their own. */
export const settingsRoutes: RouteObject[] = [
  settingsScreen("/settings"),
  { path: "/settings/templates", element: <Navigate to="/templates" replace /> },
  settingsScreen("/settings/:panel"),
];

/** Beside the settings, inside the application's own frame. */
export const shopRoutes: RouteObject[] = [
  screen("/templates", () => import("#ui/settings/print-layouts/print-layouts-page.tsx"), "PrintLayoutsPage"),
  screen("/profile", () => import("#ui/profile/profile-screen.tsx"), "ProfileScreen"),
];
