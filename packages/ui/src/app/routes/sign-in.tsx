import type { RouteObject } from "react-router";
import { RequirePhoneAuth } from "#ui/session/guards.tsx";
import { AUTH_PATHS } from "#ui/session/paths.ts";
import { screen, toCome } from "./screen.tsx";

/** For who has no shop open yet. */
export const signInRoutes: RouteObject[] = [
  screen(AUTH_PATHS.login, () => import("#ui/auth/login-screen.tsx"), "LoginScreen"),
  toCome(AUTH_PATHS.signup, "Sign up"),
];

export const counterSignInRoute: RouteObject = screen(
  AUTH_PATHS.counterSignIn,
  () => import("#ui/auth/counter-sign-in-route.tsx"),
  "CounterSignInRoute",
);

export const createShopRoute: RouteObject = toCome(AUTH_PATHS.createShop, "Create shop");
