/*
 * Pairs the settings paths with one shell, and sends the templates panel to a page outside it.
 */
import { Navigate, type RouteObject } from "react-router";
import { PROFILE_PATH } from "#ui/paths/session.ts";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { screen } from "./screen.tsx";

/**
 * Both paths get the key "settings", so going from the home to a panel keeps the same shell and
 * its state. With the default key it would be mounted anew.
 */
const settingsScreen = (path: string) =>
  screen(path, () => import("#ui/settings/shell/settings-shell.tsx"), "SettingsShell", "settings");

/** The settings have a frame of their own. */
export const settingsRoutes: RouteObject[] = [
  settingsScreen(SETTINGS_PATHS.home),
  { path: SETTINGS_PATHS.panel("templates"), element: <Navigate to={SETTINGS_PATHS.templates} replace /> },
  settingsScreen(SETTINGS_PATHS.panel(":panel")),
];

/** Beside the settings, inside the application's own frame. */
export const shopRoutes: RouteObject[] = [
  screen(SETTINGS_PATHS.templates, () => import("#ui/settings/print-layouts/print-layouts-page.tsx")),
  screen(PROFILE_PATH, () => import("#ui/profile/profile-screen.tsx")),
];
