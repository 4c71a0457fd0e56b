import { APP_ORIGIN } from "#shell/private-origin.ts";

export const APP_ENTRY_URL = `${APP_ORIGIN}/`;

/** A request below it goes to the shop's server. */
export const API_PATH_PREFIX = "/api/";
