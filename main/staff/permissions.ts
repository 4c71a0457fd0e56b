import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import { META_KEYS, readMeta } from "#main/mirror/meta.ts";
import { closedBranchName } from "#main/mirror/tables/branches.ts";
import { NO_OFFLINE_ACCESS } from "#shared/settings/security.ts";
import { readUser } from "./users.ts";

/** What the rights are for that a counter asks for most. */
const WORK: Record<string, string> = {
  "billing.invoice.create": "make bills",
  "estimates.create": "make estimates",
  "customers.create": "add customers",
};

/** Whoever has just signed in on the server, before the counter's copy has them; or nobody at all. */
const UNKNOWN_HERE =
  "This counter does not know yet what you may do here. It hears so from the shop's server: sign in again when that answers.";

/** Signed in, if at all, by the word of a server that nobody has confirmed. */
export const NOT_RECOGNISED =
  "This counter does not know you by that password yet. Let somebody who may manage the shop press “It is our server”, or a colleague sign in who has worked here before.";

/** One refusal for every cause, so that it tells nothing about the staff. */
export class LocalPermissionError extends Error {
  override readonly name = "LocalPermissionError";
  readonly code = "LOCAL_PERMISSION_DENIED";
  readonly permission: string;

  constructor(permission: string, isKnown: boolean) {
    super(
      isKnown
        ? `This account cannot ${WORK[permission] ?? "see this"} on this counter. The owner can change its role in Settings → Users & Access.`
        : UNKNOWN_HERE,
    );
    this.permission = permission;
  }
}

/**
 * Reads the rights afresh each time: a change on the server holds from the next pull on, also for who is signed in. Null asks
 * only that it is somebody who works here.
 */
export function assertLocalPermission(db: Database, userId: string | null, permission: string | null): void {
  const user = userId === null ? null : readUser(db, userId);
  if (user && (permission === null || user.permissions.includes(permission))) return;
  if (!user && readMeta(db, META_KEYS.billsOnlineOnly)) throw new Error(NO_OFFLINE_ACCESS);
  throw new LocalPermissionError(permission ?? "work", user !== null);
}

/** The server takes a counter's documents only from people of its branch, and none for a branch that is closed. */
export function assertWorksHere(db: Database, userId: string | null): void {
  const branchId = readEnrolment(db)?.branchId;
  const closed = branchId && closedBranchName(db, branchId);
  if (closed)
    throw new Error(
      `${closed}, the branch of this counter, has been closed. An owner can open it again in Settings → Branches.`,
    );
  const branchIds = (userId !== null && readUser(db, userId)?.branchIds) || [];
  if (!branchId || branchIds.length === 0 || branchIds.includes(branchId)) return;
  throw new Error(
    "You work at another branch. Somebody of this one must sign in to bill here without the server.",
  );
}
