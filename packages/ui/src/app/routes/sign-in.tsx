/*
 * Holds the routes for signing in and for making a shop; only the signup needs a phone check
 * first.
 */
import type { RouteObject } from "react-router";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { RequirePhoneAuth } from "#ui/session/guards.tsx";
import { screen } from "./screen.tsx";

/** For who has no shop open yet. */
export const signInRoutes: RouteObject[] = [
  screen(AUTH_PATHS.login, () => import("#ui/auth/login-screen.tsx")),
  {
    Component: RequirePhoneAuth,
    children: [screen(AUTH_PATHS.signup, () => import("#ui/auth/signup-screen.tsx"))],
  },
];

/**
 * Kept apart, as it is placed under neither the signed-out redirect nor the session guard.
 */
export const counterSignInRoute: RouteObject = screen(
  AUTH_PATHS.counterSignIn,
  () => import("#ui/auth/counter-sign-in-route.tsx"),
);

/**
 * Placed behind the session but before the guard that requires a shop.
 */
export const createShopRoute: RouteObject = screen(
  AUTH_PATHS.createShop,
  () => import("#ui/auth/create-shop-screen.tsx"),
  "CreateShopScreen",
);
