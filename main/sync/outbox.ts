import { randomUUID } from "node:crypto";
import type { Database } from "better-sqlite3";
import type { OutboxStats } from "#shared/sync/device-state.ts";

export const OUTBOX_BACKOFF_BASE_MS = 30_000;
export const OUTBOX_BACKOFF_MAX_MS = 15 * 60_000;

/** How the reasons begin for which an entry is set aside only for the time being. */
export const GAVE_UP = "gave up after ";
export const BLOCKED_BY = "blocked by quarantined entry ";

/** What an entry delivers; each is stamped when the server has it. */
const SYNCED_AT_SQL = {
  bills: "UPDATE bills SET synced_at = ? WHERE id = ?",
  payments: "UPDATE payments SET synced_at = ? WHERE id = ?",
  customers: "UPDATE customers SET synced_at = ? WHERE id = ?",
  estimates: "UPDATE local_estimates SET synced_at = ? WHERE id = ?",
} as const;
export type OutboxEntity = keyof typeof SYNCED_AT_SQL;

export interface OutboxEntry {
  id: string;
  /** The place in the queue: a counter, so that a clock that steps back reorders nothing. */
  sortKey: number;
  idempotencyKey: string;
  method: string;
  url: string;
  body: string | null;
  status: "pending" | "sending" | "done" | "quarantined";
  /** Failed deliveries so far. */
  attempts: number;
  /** Null when it is due. */
  nextAttemptAt: string | null;
  lastError: string | null;
  dependsOn: string | null;
  entityTable: OutboxEntity | null;
  entityId: string | null;
  createdAt: string;
}

export interface OutboxDraft {
  /** Where the server takes such documents. */
  url: string;
  table: OutboxEntity;
  /** The request's body. */
  document: { id: string; idempotencyKey: string };
  /** The entry that the server must have first. */
  dependsOn?: string | null;
}

const SELECT_ENTRY = `
  SELECT id, sort_key AS sortKey, idempotency_key AS idempotencyKey, method, url, body, status, attempts,
    next_attempt_at AS nextAttemptAt, last_error AS lastError, depends_on AS dependsOn,
    entity_table AS entityTable, entity_id AS entityId, created_at AS createdAt
  FROM outbox`;

/** Queues a document for the server, inside the transaction that stores it. */
export function enqueue(
  db: Database,
  { url, table, document, dependsOn = null }: OutboxDraft,
  at = new Date(),
): void {
  db.prepare(
    `INSERT INTO outbox (id, sort_key, idempotency_key, method, url, body, depends_on, entity_table, entity_id, created_at)
     VALUES (?, (SELECT COALESCE(MAX(sort_key), 0) + 1 FROM outbox), ?, 'POST', ?, ?, ?, ?, ?, ?)`,
  ).run(
    randomUUID(),
    document.idempotencyKey,
    url,
    JSON.stringify(document),
    dependsOn,
    table,
    document.id,
    at.toISOString(),
  );
}

export function readEntry(db: Database, id: string): OutboxEntry | null {
  return db.prepare<[string], OutboxEntry>(`${SELECT_ENTRY} WHERE id = ?`).get(id) ?? null;
}

/**
 * The entry that has yet to deliver this document, or null. One that was given up counts: it is tried again, and a
 * bill that went ahead of it would be refused for good.
 */
export function pendingEntryFor(
  db: Database,
  table: OutboxEntity,
  id: string | null | undefined,
): string | null {
  if (!id) return null;
  return (
    db
      .prepare<unknown[], string>(
        `SELECT id FROM outbox WHERE entity_table = ? AND entity_id = ? AND (
           status IN ('pending', 'sending')
           OR status = 'quarantined' AND (last_error LIKE ? || '%' OR last_error LIKE ? || '%')
         ) ORDER BY sort_key DESC LIMIT 1`,
      )
      .pluck()
      .get(table, id, GAVE_UP, BLOCKED_BY) ?? null
  );
}

/** Delivered entries stay in the table for good, so that each figure must come from the index on the status. */
export function outboxStats(db: Database): OutboxStats {
  const open = db
    .prepare<[], { pending: number; first: number | null }>(
      "SELECT count(*) AS pending, min(sort_key) AS first FROM outbox WHERE status IN ('pending', 'sending')",
    )
    .get();
  const createdAt = db.prepare<[number | null], string>("SELECT created_at FROM outbox WHERE sort_key = ?");
  const quarantined = db.prepare<[], number>("SELECT count(*) FROM outbox WHERE status = 'quarantined'");
  return {
    pending: open?.pending ?? 0,
    quarantined: quarantined.pluck().get() ?? 0,
    oldestPendingAt: createdAt.pluck().get(open?.first ?? null) ?? null,
  };
}

/** The ids of the entries that are due, in the order of the queue. */
export function candidates(db: Database, now: Date): string[] {
  // No rest is longer: the clock was wrong when it began.
  const longestRest = new Date(now.getTime() + OUTBOX_BACKOFF_MAX_MS);
  return db
    .prepare<[string, string], string>(
      `SELECT id FROM outbox
       WHERE status = 'pending' AND (next_attempt_at IS NULL OR next_attempt_at <= ? OR next_attempt_at > ?)
       ORDER BY sort_key`,
    )
    .pluck()
    .all(now.toISOString(), longestRest.toISOString());
}

/** Whether the entry that must come first lets this one go. */
export function parentState(db: Database, { dependsOn }: OutboxEntry): "clear" | "wait" | "blocked" {
  const parent = dependsOn === null ? null : readEntry(db, dependsOn);
  if (!parent || parent.status === "done") return "clear";
  return parent.status === "quarantined" ? "blocked" : "wait";
}

export function backoffMs(attempts: number): number {
  return Math.min(OUTBOX_BACKOFF_BASE_MS * 2 ** (Math.max(1, attempts) - 1), OUTBOX_BACKOFF_MAX_MS);
}

export function markSending(db: Database, id: string): void {
  db.prepare("UPDATE outbox SET status = 'sending' WHERE id = ?").run(id);
}

/** Back in the queue as it was: the server was not reached. */
export function markUnsent(db: Database, id: string, reason: string): void {
  db.prepare("UPDATE outbox SET status = 'pending', last_error = ? WHERE id = ?").run(reason, id);
}

export function markSent(db: Database, { id, entityTable, entityId }: OutboxEntry, at: Date): void {
  db.transaction(() => {
    db.prepare("UPDATE outbox SET status = 'done', last_error = NULL WHERE id = ?").run(id);
    if (entityTable && entityId) db.prepare(SYNCED_AT_SQL[entityTable]).run(at.toISOString(), entityId);
  })();
}

export function markRetry(db: Database, entry: OutboxEntry, reason: string, at: Date): void {
  const attempts = entry.attempts + 1;
  db.prepare(
    "UPDATE outbox SET status = 'pending', attempts = ?, next_attempt_at = ?, last_error = ? WHERE id = ?",
  ).run(attempts, new Date(at.getTime() + backoffMs(attempts)).toISOString(), reason, entry.id);
}

/** Sets an entry aside for a person to resolve, with everything that waits for it; gives their number. */
export function quarantine(db: Database, id: string, reason: string): number {
  return db.transaction(() => {
    db.prepare("UPDATE outbox SET status = 'quarantined', last_error = ? WHERE id = ?").run(reason, id);
    const dependents = db
      .prepare(
        `WITH RECURSIVE blocked (id) AS (
           VALUES (?)
           UNION
           SELECT outbox.id FROM outbox JOIN blocked ON outbox.depends_on = blocked.id
           WHERE outbox.status IN ('pending', 'sending')
         )
         UPDATE outbox SET status = 'quarantined', last_error = ?
         WHERE status IN ('pending', 'sending') AND id IN (SELECT id FROM blocked)`,
      )
      .run(id, BLOCKED_BY + id);
    return 1 + dependents.changes;
  })();
}

/** What was given up after too many failures is tried again, with everything that it blocked; refusals stay. */
export function releaseGivenUp(db: Database): number {
  return db
    .prepare(
      `WITH RECURSIVE released (id) AS (
         SELECT id FROM outbox WHERE status = 'quarantined' AND last_error LIKE ? || '%'
         UNION
         SELECT outbox.id FROM outbox JOIN released ON outbox.depends_on = released.id
         WHERE outbox.status = 'quarantined' AND outbox.last_error LIKE ? || '%'
       )
       UPDATE outbox SET status = 'pending', attempts = 0, next_attempt_at = NULL
       WHERE status = 'quarantined' AND id IN (SELECT id FROM released)`,
    )
    .run(GAVE_UP, BLOCKED_BY).changes;
}

/** What was on its way when the process ended goes again, under the same key. */
export function recoverInterrupted(db: Database): number {
  return db.prepare("UPDATE outbox SET status = 'pending' WHERE status = 'sending'").run().changes;
}

/** Makes every resting entry due at once. */
export function clearTransportBackoff(db: Database): number {
  return db
    .prepare(
      "UPDATE outbox SET next_attempt_at = NULL WHERE status = 'pending' AND next_attempt_at IS NOT NULL",
    )
    .run().changes;
}
