import type { Database } from "better-sqlite3";
import type { ReportedReply } from "#main/server/api.ts";
import {
  candidates,
  counterOf,
  markRetry,
  markSending,
  markSent,
  markUnsent,
  mustWait,
  type OutboxEntry,
  quarantine,
  readEntry,
  recoverInterrupted,
} from "./outbox.ts";
import { describe, isPermanent, isSuccess, NotNowError } from "./sending.ts";

/** The failed delivery that sets an entry aside. */
export const OUTBOX_MAX_ATTEMPTS = 5;
/** When so many in a row are lost on their way, it is not the documents. */
const MOST_LOST_IN_A_ROW = 3;

interface DrainOptions {
  /** Throws only when the server could not be reached. */
  send: (entry: OutboxEntry) => Promise<ReportedReply>;
  /** Asked after a failed `send`: true when the server answers, and only that document fails on its way. */
  isReachable?: () => Promise<boolean>;
  onQuarantine?: (entry: OutboxEntry, reason: string, reply: ReportedReply) => void;
  /** Runs in the transaction that marks the entry delivered. */
  onDelivered?: (entry: OutboxEntry, reply: ReportedReply) => void;
  now?: () => Date;
}

export interface DrainResult {
  sent: number;
  quarantined: number;
  deferred: number;
  /** Ended early: the server could not be reached. */
  offline: boolean;
}

/** What this process is sending, whichever drain does. Anything else that is marked so lost its result. */
const onTheirWay = new Set<string>();

/** Delivers what is due, in the order of the queue. Two drains may run side by side. */
export async function drainOutbox(db: Database, options: DrainOptions): Promise<DrainResult> {
  const { send, isReachable, onQuarantine, onDelivered, now = () => new Date() } = options;
  const result: DrainResult = { sent: 0, quarantined: 0, deferred: 0, offline: false };

  function setAside(entry: OutboxEntry, reply: ReportedReply, reason: string, refusedWith: string | null) {
    quarantine(db, entry.id, reason, refusedWith);
    onQuarantine?.(entry, reason, reply);
    result.quarantined += 1;
  }

  function applyDelivered(entry: OutboxEntry, reply: ReportedReply) {
    db.transaction(() => {
      markSent(db, entry, now());
      try {
        onDelivered?.(entry, reply);
      } catch (error) {
        console.error(`[outbox] delivered ${entry.url} but could not apply the reply`, error);
      }
    })();
    result.sent += 1;
  }

  /** It may have been another one before, in another branch. */
  const heldCounters = new Set<string | null>();
  let lost = 0;
  function applyReply(entry: OutboxEntry, reply: ReportedReply) {
    lost = 0;
    if (isSuccess(reply)) applyDelivered(entry, reply);
    else if (isPermanent(reply)) setAside(entry, reply, describe(reply), reply.code);
    else if (entry.attempts + 1 >= OUTBOX_MAX_ATTEMPTS) {
      setAside(entry, reply, `gave up after ${OUTBOX_MAX_ATTEMPTS} attempts — ${describe(reply)}`, null);
    } else {
      markRetry(db, entry, describe(reply), now());
      result.deferred += 1;
    }
  }

  /** The server did not judge it. A document over which the server falls must not hold up all others. */
  async function putBack(entry: OutboxEntry, error: unknown) {
    const { id } = entry;
    const isForLater = error instanceof NotNowError;
    if (!isForLater) lost += 1;
    const reason = error instanceof Error ? error.message : String(error);
    markUnsent(db, id, isForLater ? reason : `transport: ${reason}`, isForLater ? error.refusedWith : null);
    if (isForLater && error.holds === "of this counter") heldCounters.add(counterOf(entry));
    const isAlone = isForLater ? error.holds !== "all" : lost < MOST_LOST_IN_A_ROW && (await isReachable?.());
    if (isAlone) result.deferred += 1;
    else result.offline = true;
  }

  recoverInterrupted(db, onTheirWay);
  for (const id of candidates(db, now())) {
    // Another drain may have taken it meanwhile. Nothing may wait between this look and "sending".
    const entry = readEntry(db, id);
    if (entry?.status !== "pending") continue;
    if (mustWait(db, entry) || heldCounters.has(counterOf(entry))) {
      result.deferred += 1;
      continue;
    }
    markSending(db, id);
    onTheirWay.add(id);
    await send(entry)
      .then(
        (reply) => applyReply(entry, reply),
        (error: unknown) => putBack(entry, error),
      )
      .finally(() => onTheirWay.delete(id));
    if (result.offline) break;
  }
  return result;
}
