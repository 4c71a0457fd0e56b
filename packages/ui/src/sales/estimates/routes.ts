/** Opens an estimate on the list. */
export const ESTIMATE_DRAWER_PARAM = "estimate";

export const ESTIMATE_ROUTES = {
  list: "/estimates",
  estimate: (id: string) => `/estimates?${ESTIMATE_DRAWER_PARAM}=${id}`,
} as const;
