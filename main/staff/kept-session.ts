import type { Database } from "better-sqlite3";
import { META_KEYS, readMeta, writeMeta } from "#main/mirror/meta.ts";
import type { ServerApi } from "#main/server/api.ts";
import type { ShopClock } from "#main/server/shop-clock.ts";
import { listLocalUsers } from "./pin.ts";
import { buildLocalSession, type StaffOnDuty } from "./session.ts";

/** For the next start. */
export function noteSignedIn(db: Database, userId: string | null): void {
  try {
    writeMeta(db, META_KEYS.signedInUserId, userId ?? "");
  } catch (error) {
    // A full disk stops nobody who signs in or out.
    console.error("[staff] who is signed in could not be noted", error);
  }
}

export const readKeptUser = (db: Database) => readMeta(db, META_KEYS.signedInUserId) || null;

interface KeptSession {
  db: Database;
  api: Pick<ServerApi, "apiCookieHeader" | "sendToApi">;
  staff: Pick<StaffOnDuty, "beginLocalSession" | "currentLocalSession">;
  clock: ShopClock;
}

/**
 * Where nobody has a PIN, a page that opens while the server is away would let nobody in. Whoever has stayed signed
 * in goes on from its copy then; true when somebody does.
 */
export async function goOnWithoutServer({ db, api, staff, clock }: KeptSession): Promise<boolean> {
  const userId = readKeptUser(db);
  const isSignedIn = () => api.apiCookieHeader() !== null;
  if (!userId || !isSignedIn() || listLocalUsers(db, clock.steady()).some(({ hasPin }) => hasPin))
    return false;
  const isThere = await api.sendToApi({ method: "GET", path: "/api/v1/me" }).then(
    ({ judgement }) => judgement !== "no answer",
    () => false,
  );
  // Somebody may have signed out, or in, meanwhile.
  if (isThere || !isSignedIn() || staff.currentLocalSession()) return false;
  const session = buildLocalSession(db, userId, clock());
  if (session) staff.beginLocalSession(session);
  return session !== null;
}
