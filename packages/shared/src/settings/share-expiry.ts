/** How long a shared link lives: one week, one, three or six months, one year. */
export const SHARE_EXPIRY_OPTIONS = ["1w", "1m", "3m", "6m", "1y"] as const;
export type ShareExpiry = (typeof SHARE_EXPIRY_OPTIONS)[number];
