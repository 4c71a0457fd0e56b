import argon2 from "argon2";
import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import { readSetting, readShopName } from "#main/mirror/tables/settings.ts";
import { readLastPullAt } from "#main/mirror/tables/sync-state.ts";
import type { CounterContext, CounterUser, PinVerifyResult } from "#shared/staff/local-session.ts";
import { PIN_LENGTH_DEFAULT, PinLengthSchema } from "#shared/staff/pin.ts";
import { readManagers } from "./managers.ts";
import { buildLocalSession } from "./session.ts";
import {
  countWrongPin,
  forgetWrongPins,
  lockUser,
  readUser,
  readUsers,
  type StaffUser,
  shortenLocks,
} from "./users.ts";

export const DAY_MS = 86_400_000;
/** PINs hold so long without a fresh staff list from the server. */
export const PIN_CHECKIN_GRACE_MS = 7 * DAY_MS;
/** By the number of wrong PINs in a row; each one after the last entry locks as long as that. */
export const LOCKOUT_LADDER_SECONDS = [0, 0, 5, 30, 60, 300] as const;

export function lockoutSeconds(wrongPins: number): number {
  return LOCKOUT_LADDER_SECONDS[Math.min(wrongPins, LOCKOUT_LADDER_SECONDS.length) - 1] ?? 0;
}

export function attemptsBeforeLockout(wrongPins: number): number {
  const firstLock = LOCKOUT_LADDER_SECONDS.findIndex((seconds) => seconds > 0) + 1;
  return Math.max(0, firstLock - wrongPins - 1);
}

export const isLocked = (lockedUntil: string | null, moment: Date) =>
  Date.parse(lockedUntil ?? "") > moment.getTime();

/** The clock was set back since, or was ahead when the lock began: it lasts as long as any from now on. */
function endLongLocks(db: Database, moment: Date): void {
  shortenLocks(db, new Date(moment.getTime() + Math.max(...LOCKOUT_LADDER_SECONDS) * 1000));
}

/**
 * Infinite when the staff list was never pulled. By `steady` too: a server whose clock has jumped ahead has been away for no
 * time at all.
 */
function staffListAge(lastPull: string | null, moment: Date, steady = moment): number {
  const pulledAt = Date.parse(lastPull ?? "");
  return Number.isNaN(pulledAt)
    ? Number.POSITIVE_INFINITY
    : Math.min(moment.getTime(), steady.getTime()) - pulledAt;
}

/** Whole days until PINs are refused; null while the list is fresh and when there is none. */
export function daysUntilCutoff(lastPull: string | null, moment: Date, steady = moment): number | null {
  const age = staffListAge(lastPull, moment, steady);
  if (!Number.isFinite(age) || age < DAY_MS) return null;
  return Math.max(0, Math.ceil((PIN_CHECKIN_GRACE_MS - age) / DAY_MS));
}

/** The shop may stop PIN sign-in without taking anybody's PIN away. */
const isPinLoginOn = (db: Database) => readSetting(db, "security")?.pinLoginEnabled !== false;

export function listLocalUsers(db: Database, moment = new Date()): CounterUser[] {
  // A copy of another counter's data opens for nobody before it is activated.
  if (!readEnrolment(db)) return [];
  const isOn = isPinLoginOn(db);
  endLongLocks(db, moment);
  return readUsers(db).map(({ id, name, roleName, pinHash, lockedUntil }) => ({
    id,
    name,
    hasPin: isOn && pinHash !== null,
    ...(!isOn && { isPinOff: true }),
    lockedUntil: isLocked(lockedUntil, moment) ? lockedUntil : null,
    roleName,
  }));
}

export function readCounterContext(db: Database, moment = new Date(), steady = moment): CounterContext {
  const enrolment = readEnrolment(db);
  const pinLength = PinLengthSchema.safeParse(readSetting(db, "security")?.pinLength);
  const lastSyncedAt = readLastPullAt(db, "users");
  return {
    shopName: readShopName(db),
    seriesCode: enrolment?.seriesCode ?? null,
    displayName: enrolment?.displayName ?? null,
    pinLength: pinLength.data ?? PIN_LENGTH_DEFAULT,
    lastSyncedAt,
    daysUntilCutoff: daysUntilCutoff(lastSyncedAt, moment, steady),
  };
}

async function fits(hash: string, typed: string): Promise<boolean> {
  try {
    return await argon2.verify(hash, typed);
  } catch {
    // A verifier that cannot be read fits nothing.
    return false;
  }
}

/** The PINs under comparison, by person: a second one is not looked at before the first is counted. */
const underComparison = new Map<string, Promise<unknown>>();

/** Checks a PIN against the mirror alone. Locks last by `steady`, which nobody sets. */
export async function verifyPin(
  db: Database,
  userId: string,
  pin: string,
  moment = new Date(),
  steady = moment,
): Promise<PinVerifyResult> {
  // Decided before the user is looked up: a stale counter says nothing about anybody.
  const lastSyncedAt = readLastPullAt(db, "users");
  if (staffListAge(lastSyncedAt, moment, steady) > PIN_CHECKIN_GRACE_MS) {
    return { ok: false, reason: "stale-device", lastSyncedAt };
  }
  const refusal = await pinRefusal(db, userId, pin, steady);
  const session = refusal ? null : buildLocalSession(db, userId, moment);
  return session ? { ok: true, session } : (refusal ?? { ok: false, reason: "unknown-user" });
}

type Refusal = Extract<PinVerifyResult, { ok: false }>;

/**
 * Null when it fits, however old the staff list is. What is typed may be held against another secret of theirs than the PIN.
 */
export function pinRefusal(...given: Parameters<typeof comparePin>): Promise<Refusal | null> {
  const [, userId] = given;
  const compare = () => comparePin(...given);
  const result = (underComparison.get(userId) ?? Promise.resolve()).then(compare, compare);
  underComparison.set(userId, result);
  const forget = () => underComparison.get(userId) === result && underComparison.delete(userId);
  void result.then(forget, forget);
  return result;
}

/** Somebody whom the staff list does not name here has a password at most. */
function readManager(db: Database, userId: string) {
  const manager = readManagers(db).find(({ id }) => id === userId);
  return manager && { ...manager, pinHash: null };
}

async function comparePin(
  db: Database,
  userId: string,
  typed: string,
  moment: Date,
  hashOf = ({ pinHash }: Pick<StaffUser, "pinHash">) => (isPinLoginOn(db) ? pinHash : null),
): Promise<Refusal | null> {
  endLongLocks(db, moment);
  const user = readUser(db, userId) ?? readManager(db, userId);
  if (!user) return { ok: false, reason: "unknown-user" };
  if (user.lockedUntil && isLocked(user.lockedUntil, moment)) {
    const secondsRemaining = Math.ceil((Date.parse(user.lockedUntil) - moment.getTime()) / 1000);
    return { ok: false, reason: "locked", lockedUntil: user.lockedUntil, secondsRemaining };
  }
  const hash = hashOf(user);
  if (hash === null) return { ok: false, reason: "no-pin" };

  if (await fits(hash, typed)) {
    forgetWrongPins(db, userId);
    return null;
  }

  const wrongPins = countWrongPin(db, userId);
  const seconds = lockoutSeconds(wrongPins);
  const lockedUntil = seconds > 0 ? new Date(moment.getTime() + seconds * 1000).toISOString() : null;
  lockUser(db, userId, lockedUntil);
  return lockedUntil
    ? { ok: false, reason: "locked", lockedUntil, secondsRemaining: seconds }
    : { ok: false, reason: "wrong-pin", attemptsRemaining: attemptsBeforeLockout(wrongPins) };
}
