export const APP_SCHEME = "tobrenk";
export const APP_HOST = "app";

/** The origin of every page of the main window, as the shop's server sees it too. */
export const APP_ORIGIN = `${APP_SCHEME}://${APP_HOST}`;
export const APP_ENTRY_URL = `${APP_ORIGIN}/`;

/** A request below it goes to the shop's server. */
export const API_PATH_PREFIX = "/api/";
