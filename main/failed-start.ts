/*
 * Turns a failed start into advice that the shop can follow, by gathering the codes of the error
 * and its causes and looking them up in two sets.
 */
import { HangingCounterError } from "#shell/instance-lock.ts";

const NOT_ALLOWED = new Set(["EACCES", "EPERM", "SQLITE_CANTOPEN", "SQLITE_READONLY"]);
const FULL = new Set(["ENOSPC", "EDQUOT", "SQLITE_FULL", "SQLITE_IOERR_WRITE", "SQLITE_IOERR_SHMSIZE"]);

function codesOf(error: unknown): string[] {
  if (!(error instanceof Error)) return [];
  // Takes the error's own code, then those of its cause; the walk ends at the first cause that is
  // no Error.
  return [...("code" in error ? [String(error.code)] : []), ...codesOf(error.cause)];
}

/** What keeps the counter from starting and can be put right in the shop; undefined for all else. */
export function explainFailedStart(error: unknown, userDataDir: string): string | undefined {
  if (error instanceof HangingCounterError) return error.message;
  const codes = codesOf(error);
  // Asked first, so a chain with both kinds of code speaks of the full disk.
  if (codes.some((code) => FULL.has(code))) {
    return "The disk of this computer is full. Make room on it, then start Tobrenk again.";
  }
  if (codes.some((code) => NOT_ALLOWED.has(code))) {
    return `The folder ${userDataDir} belongs to another account of this computer. Sign in to the computer with that account, or have the folder given to this one.`;
  }
}
