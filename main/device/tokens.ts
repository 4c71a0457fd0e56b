import type { Database } from "better-sqlite3";
import { z } from "zod";
import type { ServerApi } from "#main/server/api.ts";
import { readUser } from "#main/staff/users.ts";
import type { SecretBox } from "#shell/types.ts";

/** A token that expires sooner is replaced; the server rotates by the same number. */
export const DEVICE_TOKEN_ROTATE_WITHIN_DAYS = 30;
export const DEVICE_TOKEN_ISSUE_ROUTE = "/api/v1/devices/token";
export const DEVICE_SESSION_EXCHANGE_ROUTE = "/api/auth/device-session/exchange";
const DAY_MS = 86_400_000;

export const DeviceTokenSchema = z.object({
  /** Signs its user in from this counter; the server keeps only a digest of it. */
  token: z.string(),
  deviceId: z.string(),
  userId: z.string(),
  expiresAt: z.string(),
});
export type DeviceToken = z.infer<typeof DeviceTokenSchema>;
type StoredToken = Pick<DeviceToken, "userId" | "token" | "expiresAt">;

/** The tokens of this counter's staff. On the disk they are readable only to this account on this computer. */
export interface TokenStore {
  db: Database;
  secrets: SecretBox;
}

/** Null also for somebody who is no longer on the staff list, and for a token that has expired. */
export function readDeviceToken({ db, secrets }: TokenStore, userId: string, now: Date): StoredToken | null {
  const row = db
    .prepare<[string], { sealed: string; expiresAt: string }>(
      "SELECT token AS sealed, expires_at AS expiresAt FROM device_tokens WHERE user_id = ?",
    )
    .get(userId);
  if (!row || !(Date.parse(row.expiresAt) > now.getTime()) || !readUser(db, userId)) return null;
  const token = secrets.decrypt(row.sealed);
  return token === null ? null : { userId, token, expiresAt: row.expiresAt };
}

/** False when the system offers no protection: the token is then not kept at all. */
export function writeDeviceToken({ db, secrets }: TokenStore, issued: DeviceToken, now: Date): boolean {
  const sealed = secrets.encrypt(issued.token);
  if (sealed === null) return false;
  db.prepare(
    `INSERT INTO device_tokens (user_id, token, expires_at, updated_at) VALUES (?, ?, ?, ?)
     ON CONFLICT (user_id) DO UPDATE
     SET token = excluded.token, expires_at = excluded.expires_at, updated_at = excluded.updated_at`,
  ).run(issued.userId, sealed, issued.expiresAt, now.toISOString());
  return true;
}

export function clearDeviceToken({ db }: Pick<TokenStore, "db">, userId: string): void {
  db.prepare("DELETE FROM device_tokens WHERE user_id = ?").run(userId);
}

/** Whoever works by PIN then signs in by password once. */
export function forgetDeviceTokens(db: Database): void {
  db.exec("DELETE FROM device_tokens");
}

export function needsFreshToken(stored: StoredToken | null, now: Date): boolean {
  if (!stored) return true;
  return !(Date.parse(stored.expiresAt) - now.getTime() >= DEVICE_TOKEN_ROTATE_WITHIN_DAYS * DAY_MS);
}

interface TokenRequest extends TokenStore {
  deviceId: string;
  userId: string;
  now: Date;
}

/** Sees to it that the user can be signed in again without a password. False when the server gave no token. */
export async function ensureDeviceToken(
  request: TokenRequest & { issue: (deviceId: string) => Promise<DeviceToken> },
): Promise<boolean> {
  const { deviceId, userId, now, issue } = request;
  if (!needsFreshToken(readDeviceToken(request, userId, now), now)) return true;
  try {
    return writeDeviceToken(request, await issue(deviceId), now);
  } catch {
    // The old token serves until it expires, and every pull asks again.
    return false;
  }
}

export type ResumeOutcome =
  { status: "no-token" | "offline" | "refused" } | { status: "resumed"; userId: string };

/** Turns a staff member's token into a session on the server. */
export async function resumeServerSession(
  request: TokenRequest & {
    /** Null for a refused token; throws when the server cannot be reached. */
    exchange: (pair: { deviceId: string; token: string }) => Promise<{ userId: string } | null>;
  },
): Promise<ResumeOutcome> {
  const { deviceId, userId, now, exchange } = request;
  const stored = readDeviceToken(request, userId, now);
  if (!stored) return { status: "no-token" };
  let accepted: { userId: string } | null;
  try {
    accepted = await exchange({ deviceId, token: stored.token });
  } catch {
    return { status: "offline" };
  }
  if (accepted?.userId === userId) return { status: "resumed", userId };
  clearDeviceToken(request, userId);
  return { status: "refused" };
}

export async function issueDeviceToken(
  api: Pick<ServerApi, "callApi">,
  deviceId: string,
): Promise<DeviceToken> {
  return DeviceTokenSchema.parse(await api.callApi("POST", DEVICE_TOKEN_ISSUE_ROUTE, { deviceId }));
}
