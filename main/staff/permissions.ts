import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import { readUser } from "./users.ts";

/** One refusal for every cause, so that it tells nothing about the staff. */
export class LocalPermissionError extends Error {
  override readonly name = "LocalPermissionError";
  readonly code = "LOCAL_PERMISSION_DENIED";
  readonly permission: string;

  constructor(permission: string) {
    super(`This account cannot ${permission} on this counter`);
    this.permission = permission;
  }
}

/** Reads the rights afresh each time: a change on the server holds from the next pull on, also for who is signed in. */
export function assertLocalPermission(db: Database, userId: string | null, permission: string): void {
  const user = userId === null ? null : readUser(db, userId);
  if (!user?.permissions.includes(permission)) throw new LocalPermissionError(permission);
}

/** The server takes a counter's documents only from people of its branch. */
export function assertWorksHere(db: Database, userId: string | null): void {
  const branchId = readEnrolment(db)?.branchId;
  const branchIds = (userId !== null && readUser(db, userId)?.branchIds) || [];
  if (!branchId || branchIds.length === 0 || branchIds.includes(branchId)) return;
  throw new Error(
    "You work at another branch. Somebody of this one must sign in to bill here without the server.",
  );
}
