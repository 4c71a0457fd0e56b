import type { Stranger } from "#shared/server/candidates.ts";
import type { CounterNotice } from "./counter-notices.ts";

/** A document that the server refused; it is tried again at each start and each sync by hand. */
export type SetAsideDocument = {
  /** Null for a customer. */
  number: string | null;
  reason: string;
};

/** What was sold for a shop to which this counter belonged before; it goes there when the counter does. */
export type FormerShopDocuments = { shop: string; numbers: string[] };

export type OutboxStats = {
  /** Entries waiting or on their way. */
  pending: number;
  quarantined: number;
  oldestPendingAt: string | null;
  /** Why the server does not take the first waiting one from who is signed in; absent when that is not the reason. */
  heldBack?: string;
  /** The first of the quarantined ones; absent when there are none. */
  setAside?: SetAsideDocument[];
  forFormerShops?: FormerShopDocuments[];
};

export type SyncStatus = {
  phase: "idle" | "syncing" | "error";
  /** The table being pulled, or the last one pulled, with its place in the pass. */
  table: string | null;
  tableIndex: number;
  tableCount: number;
  rows: number;
  lastCompletedAt: string | null;
  error: string | null;
  /** The server no longer lets this counter sign in whoever works by PIN: nothing syncs until a password is typed. */
  signInNeeded?: boolean;
  /** The server is there, and would give a number that somebody holds: until it knows better, it numbers nothing made here. */
  isBehind?: boolean;
  outbox: OutboxStats;
};

/** This computer's clock, or that of the shop's server. */
export type ClockName = "computer" | "server";

/** The day that each of two clocks would print, an hour or more apart, and the one that somebody has said is right. */
export type TwoClocks = Record<ClockName, string> & {
  /** So far the server's clock is ahead of this computer's. */
  serverAheadMs: number;
  believed?: ClockName;
};

/** What every window knows of its counter; the enrolment's fields are null until the counter is enrolled. */
export type DeviceState = {
  enrolled: boolean;
  deviceId: string | null;
  tenantId: string | null;
  seriesCode: string | null;
  displayName: string | null;
  branchId: string | null;
  /**
   * It was activated before and has to be again: the shop's server does not know it or has switched it off, or this data was
   * copied from another computer, where a counter may still sell under the same letter; of a "twin" that has shown itself.
   */
  activateAgain?: "unknown" | "revoked" | "copied" | "damaged" | "twin";
  /** So far the shop's time is ahead of this computer's clock. */
  clockAheadMs?: number;
  /** Absent when it makes no difference whose clock is believed. */
  clocks?: TwoClocks;
  /** Its server counts as away as long as this one answers in its place. */
  stranger?: Stranger;
  /** What somebody has still to deal with; absent when there is nothing. */
  notices?: CounterNotice[];
  sync: SyncStatus;
};
