import type { PinLength } from "#shared/staff/pin.ts";

/** Who works at the counter by PIN; stands in for the server's session record while that cannot be asked. */
export type LocalSession = {
  userId: string;
  name: string;
  tenantId: string;
  roleName: string | null;
  branchIds: string[];
  permissions: string[];
  signedInAt: string;
  /** The shop's stored "modules" and "security" sections as they are. */
  modules: Record<string, unknown>;
  security: Record<string, unknown> | null;
};

/** One entry of the staff list on the sign-in screen. */
export type CounterUser = {
  id: string;
  name: string;
  hasPin: boolean;
  /** Nobody signs in by PIN in this shop, whether they have one or not. */
  isPinOff?: boolean;
  /** Set only while the lock still lasts. */
  lockedUntil: string | null;
  roleName: string | null;
};

export type CounterContext = {
  shopName: string | null;
  seriesCode: string | null;
  displayName: string | null;
  pinLength: PinLength;
  lastSyncedAt: string | null;
  /** Whole days until PINs are refused because the staff list is too old. */
  daysUntilCutoff: number | null;
};

export type PinVerifyResult =
  | { ok: true; session: LocalSession }
  | { ok: false; reason: "stale-device"; lastSyncedAt: string | null }
  | { ok: false; reason: "unknown-user" }
  | { ok: false; reason: "locked"; lockedUntil: string; secondsRemaining: number }
  | { ok: false; reason: "no-pin" }
  | { ok: false; reason: "wrong-pin"; attemptsRemaining: number };
