/** How long a shared link lives: one week, one, three or six months, one year. */
export const SHARE_EXPIRY_OPTIONS = ["1w", "1m", "3m", "6m", "1y"] as const;
export type ShareExpiry = (typeof SHARE_EXPIRY_OPTIONS)[number];

const DAY_MS = 24 * 60 * 60_000;
/** Months have no fixed length: the choice that a link was made with is the nearest one. */
const ABOUT_DAYS = { "1w": 7, "1m": 30, "3m": 91, "6m": 182, "1y": 365 } as const satisfies Record<
  ShareExpiry,
  number
>;

export function expiryOfLink({
  createdAt,
  expiresAt,
}: {
  createdAt: string;
  expiresAt: string;
}): ShareExpiry {
  const days = (Date.parse(expiresAt) - Date.parse(createdAt)) / DAY_MS;
  const distance = (choice: ShareExpiry) => Math.abs(ABOUT_DAYS[choice] - days);
  return SHARE_EXPIRY_OPTIONS.reduce((best, choice) => (distance(choice) < distance(best) ? choice : best));
}
