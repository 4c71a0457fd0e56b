/** Where a person signs in, signs up or names a new shop. */
export const AUTH_PATHS = {
  login: "/login",
  signup: "/signup",
  createShop: "/create-shop",
  counterSignIn: "/counter-signin",
} as const;

export const PROFILE_PATH = "/profile";

/** The first screen after signing in: for those who see the shop's figures, and for everybody else. */
export const HOME_PATHS = { owner: "/dashboard", shift: "/my-dashboard" } as const;
