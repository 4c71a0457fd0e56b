import { z } from "zod";

/** Sent in lower case, as written here. */
export const DEVICE_ID_HEADER = "x-tobrenk-device-id";
export const APP_VERSION_HEADER = "x-tobrenk-app-version";
export const CLIENT_SURFACE_HEADER = "x-tobrenk-client";
export const BRANCH_HEADER = "x-tobrenk-branch";

/**
 * Stands on what the main process answers for the shop's server, when a request of the page never left the counter. A
 * request that left and found no answer fails like any lost connection.
 */
export const NEVER_SENT_HEADER = "x-tobrenk-never-sent";

/** The value of the branch header that stands for every branch of the shop. */
export const ALL_BRANCHES = "all";

export const CLIENT_SURFACES = ["desktop", "mobile", "web"] as const;
export const ClientSurfaceSchema = z.enum(CLIENT_SURFACES);
export type ClientSurface = z.infer<typeof ClientSurfaceSchema>;

/** The code, with HTTP status 426, by which the server refuses a version it no longer supports. */
export const UPGRADE_REQUIRED = "UPGRADE_REQUIRED";

export const SEMVER = /^\d+\.\d+\.\d+/;
export const AppVersionSchema = z.string().regex(SEMVER, "expected major.minor.patch");
