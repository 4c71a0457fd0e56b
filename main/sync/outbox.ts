import { randomUUID } from "node:crypto";
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { prepareOnce } from "#main/mirror/prepare-once.ts";
import type { LostNumbers, NumberedSeries } from "#main/mirror/tables/local-series.ts";
import { invoiceSeriesDocKey } from "#shared/commerce/invoice-series.ts";
import type { FormerShopDocuments, OutboxStats, SetAsideDocument } from "#shared/sync/device-state.ts";
import { KeptDocumentSchema, NUMBER_IN_DOUBT, type WaitingDocument } from "#shared/sync/waiting-documents.ts";

export const OUTBOX_BACKOFF_BASE_MS = 30_000;
export const OUTBOX_BACKOFF_MAX_MS = 15 * 60_000;

/** What an entry delivers; each is stamped when the server has it. */
const SYNCED_AT_SQL = {
  bills: "UPDATE bills SET synced_at = ? WHERE id = ?",
  payments: "UPDATE payments SET synced_at = ? WHERE id = ?",
  customers: "UPDATE customers SET synced_at = ? WHERE id = ?",
  estimates: "UPDATE local_estimates SET synced_at = ? WHERE id = ?",
} as const;
type OutboxEntity = keyof typeof SYNCED_AT_SQL;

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
  /**
   * The server's code when it refused the document, or, while it waits, whoever is signed in; null for one that was given up
   * after too many failures.
   */
  refusedWith: string | null;
  /** The entry that the server must have first, and that of the document's customer. */
  dependsOn: string | null;
  dependsOnCustomer: string | null;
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
  /** What it names and may have been made here as well: the server must have that first. */
  customerId?: string | null | undefined;
  estimateId?: string | null | undefined;
}

const SELECT_ENTRY = `
  SELECT id, sort_key AS sortKey, idempotency_key AS idempotencyKey, method, url, body, status, attempts,
    next_attempt_at AS nextAttemptAt, last_error AS lastError, refused_with AS refusedWith, depends_on AS dependsOn,
    depends_on_customer AS dependsOnCustomer, entity_table AS entityTable, entity_id AS entityId, created_at AS createdAt
  FROM outbox`;

/** Queues a document for the server, inside the transaction that stores it. */
export function enqueue(
  db: Database,
  { url, table, document, customerId, estimateId }: OutboxDraft,
  at = new Date(),
): void {
  prepareOnce(
    db,
    `INSERT INTO outbox (id, sort_key, idempotency_key, method, url, body, depends_on, depends_on_customer, entity_table,
       entity_id, created_at)
     VALUES (?, (SELECT COALESCE(MAX(sort_key), 0) + 1 FROM outbox), ?, 'POST', ?, ?, ?, ?, ?, ?, ?)`,
  ).run(
    randomUUID(),
    document.idempotencyKey,
    url,
    JSON.stringify(document),
    undeliveredEntryFor(db, "estimates", estimateId),
    undeliveredEntryFor(db, "customers", customerId),
    table,
    document.id,
    at.toISOString(),
  );
}

export function readEntry(db: Database, id: string): OutboxEntry | null {
  return db.prepare<[string], OutboxEntry>(`${SELECT_ENTRY} WHERE id = ?`).get(id) ?? null;
}

/** The entry that has yet to deliver this document, or null. One that was set aside counts: it is tried again. */
export function undeliveredEntryFor(
  db: Database,
  table: OutboxEntity,
  id: string | null | undefined,
): string | null {
  if (!id) return null;
  return (
    db
      .prepare<string[], string>(
        `SELECT id FROM outbox WHERE entity_table = ? AND entity_id = ? AND status <> 'done'
         ORDER BY sort_key DESC LIMIT 1`,
      )
      .pluck()
      .get(table, id) ?? null
  );
}

/** What was made here and the server does not have yet. */
export function undeliveredRecords(db: Database): string[] {
  return db
    .prepare<[], string>(
      `SELECT entity_id FROM outbox
       WHERE status IN ('pending', 'sending', 'quarantined') AND former_shop IS NULL`,
    )
    .pluck()
    .all();
}

/** Delivered entries stay in the table for good, so that each figure must come from the index on the status. */
export function outboxStats(db: Database): OutboxStats {
  const open = db
    .prepare<[], { pending: number; first: number | null }>(
      `SELECT count(*) AS pending, min(sort_key) AS first FROM outbox
       WHERE status IN ('pending', 'sending') AND former_shop IS NULL`,
    )
    .get();
  const createdAt = db.prepare<[number | null], string>("SELECT created_at FROM outbox WHERE sort_key = ?");
  const quarantined =
    db
      .prepare<[], number>("SELECT count(*) FROM outbox WHERE status = 'quarantined' AND former_shop IS NULL")
      .pluck()
      .get() ?? 0;
  const heldBack = db
    .prepare<[], string | null>(
      `SELECT last_error FROM outbox
       WHERE status = 'pending' AND refused_with IS NOT NULL AND former_shop IS NULL ORDER BY sort_key LIMIT 1`,
    )
    .pluck()
    .get();
  const forFormerShops = readForFormerShops(db);
  return {
    pending: open?.pending ?? 0,
    quarantined,
    oldestPendingAt: createdAt.pluck().get(open?.first ?? null) ?? null,
    ...(heldBack && { heldBack }),
    ...(quarantined > 0 && { setAside: readSetAside(db) }),
    ...(forFormerShops.length > 0 && { forFormerShops }),
  };
}

const KINDS: Record<string, WaitingDocument["kind"]> = {
  "/api/v1/sync/bills": "invoice",
  "/api/v1/sync/estimates": "estimate",
  "/api/v1/sync/drafts": "draft",
};
/** More than anybody reads. */
const MOST_READ = 500;

/** To read at the counter, the refused ones first. */
export const readWaiting = (db: Database): WaitingDocument[] =>
  db
    .prepare<
      [number],
      Pick<OutboxEntry, "url" | "body" | "status" | "lastError" | "refusedWith"> & { shop: string | null }
    >(
      `SELECT url, body, status, last_error AS lastError, refused_with AS refusedWith, former_shop AS shop FROM outbox
       WHERE status IN ('pending', 'sending', 'quarantined')
       ORDER BY status = 'quarantined' DESC, sort_key LIMIT ?`,
    )
    .all(MOST_READ)
    .flatMap(({ url, body, status, lastError, refusedWith, shop }) => {
      const document = KeptDocumentSchema.safeParse(JSON.parse(body ?? "null")).data;
      if (!document) return [];
      const judged = {
        isRefused: status === "quarantined",
        reason: lastError,
        refusedWith,
        formerShop: shop,
      };
      return [{ ...document, kind: KINDS[url] ?? "customer", ...judged }];
    });

/** What waits for a shop that this counter has left. */
const readForFormerShops = (db: Database): FormerShopDocuments[] =>
  db
    .prepare<[], { shop: string; numbers: string }>(
      `SELECT former_shop AS shop, json_group_array(json_extract(body, '$.number.number')) AS numbers FROM outbox
       WHERE status IN ('pending', 'sending', 'quarantined') AND former_shop IS NOT NULL
         AND json_extract(body, '$.number.number') IS NOT NULL
       GROUP BY former_tenant_id`,
    )
    .all()
    .map(({ shop, numbers }) => ({ shop, numbers: JSON.parse(numbers) }));

/** The counter goes to another shop: the one that it leaves gets its documents when the counter is back there. */
export function changeShop(db: Database, from: { tenantId: string; name: string }, tenantId: string): void {
  db.prepare("UPDATE outbox SET former_tenant_id = ?, former_shop = ? WHERE former_shop IS NULL").run(
    from.tenantId,
    from.name,
  );
  db.prepare("UPDATE outbox SET former_tenant_id = NULL, former_shop = NULL WHERE former_tenant_id = ?").run(
    tenantId,
  );
}

/** Why a delivered document waits again. */
export const SENT_AGAIN = "The server may have lost it";

/**
 * What the books have lost of these series goes once more, and with it all customers who were written down here. Under their own
 * keys nothing is booked twice.
 */
export function sendAgain(db: Database, lost: readonly LostNumbers[]): void {
  const sendWhere = (what: string) =>
    db.prepare(
      `UPDATE outbox SET status = 'pending', attempts = 0, next_attempt_at = NULL, last_error = '${SENT_AGAIN}'
       WHERE status = 'done' AND body IS NOT NULL AND former_shop IS NULL AND ${what}`,
    );
  const sendNumbered = sendWhere(
    `json_extract(body, '$.number.seriesCode') = @seriesCode
     AND json_extract(body, '$.number.seriesPeriod') = @periodKey
     AND json_extract(body, '$.number.seq') >= @nextSeq`,
  );
  for (const { seriesCode, periodKey, nextSeq } of lost) sendNumbered.run({ seriesCode, periodKey, nextSeq });
  if (lost.length > 0) sendWhere("entity_table = 'customers'").run();
}

const NumberedSchema = z.object({
  number: z.object({ seriesCode: z.string(), seriesPeriod: z.string(), seq: z.int() }),
  invoiceSeriesId: z.string().nullish(),
});

/** The series and the sequence under which an entry's document was made; null for a customer. */
export function numberedIn(db: Database, id: string): { series: NumberedSeries; seq: number } | null {
  const entry = readEntry(db, id);
  const { data } = NumberedSchema.safeParse(JSON.parse(entry?.body ?? "null"));
  if (!entry || !data) return null;
  const { seriesCode, seriesPeriod: periodKey, seq } = data.number;
  const kind = KINDS[entry.url] ?? "invoice";
  const docKey = kind === "invoice" ? invoiceSeriesDocKey(data.invoiceSeriesId) : kind;
  return { series: { seriesCode, periodKey, docKey }, seq };
}

/**
 * The server knows this counter by another id than before. What waits goes under that one, unless it carries the letter
 * of another counter: as that one it may still be known. A server that had forgotten this counter has lost what it had
 * received from it, too.
 */
export function changeDevice(
  db: Database,
  device: { id: string; seriesCode: string; wasForgotten: boolean },
): void {
  db.prepare(
    `UPDATE outbox
     SET body = json_set(body, '$.deviceId', @id), status = 'pending', attempts = 0, next_attempt_at = NULL
     WHERE (status <> 'done' OR @wasForgotten) AND former_shop IS NULL AND body IS NOT NULL
       AND coalesce(json_extract(body, '$.number.seriesCode'), @seriesCode) = @seriesCode`,
  ).run({ ...device, wasForgotten: Number(device.wasForgotten) });
}

/** So many tell what is wrong. */
const MOST_SHOWN = 5;

const readSetAside = (db: Database): SetAsideDocument[] =>
  db
    .prepare<[number], Pick<OutboxEntry, "body" | "lastError">>(
      `${SELECT_ENTRY} WHERE status = 'quarantined' AND former_shop IS NULL ORDER BY sort_key LIMIT ?`,
    )
    .all(MOST_SHOWN)
    .map((entry) => ({ number: numberOf(entry), reason: entry.lastError ?? "" }));

/** The number that an entry's document carries on paper; a customer has none. */
export const numberOf = ({ body }: Pick<OutboxEntry, "body">): string | null =>
  JSON.parse(body ?? "{}").number?.number ?? null;

/** As which counter it was made. */
export const counterOf = ({ body }: Pick<OutboxEntry, "body">): string | null =>
  JSON.parse(body ?? "{}").deviceId ?? null;

/** The ids of the entries that are due, in the order of the queue. */
export function candidates(db: Database, now: Date): string[] {
  // No rest is longer: the clock was wrong when it began.
  const longestRest = new Date(now.getTime() + OUTBOX_BACKOFF_MAX_MS);
  return db
    .prepare<[string, string], string>(
      `SELECT id FROM outbox
       WHERE status = 'pending' AND former_shop IS NULL
         AND (next_attempt_at IS NULL OR next_attempt_at <= ? OR next_attempt_at > ?)
       ORDER BY sort_key`,
    )
    .pluck()
    .all(now.toISOString(), longestRest.toISOString());
}

/**
 * Whether what the document names has yet to reach the server. A refused one is not waited for: the document goes
 * without the link. An estimate posts nothing, so that no sale waits for one that was given up.
 */
export function mustWait(db: Database, { dependsOn, dependsOnCustomer }: OutboxEntry): boolean {
  return [dependsOn, dependsOnCustomer].some((id) => {
    const parent = id === null ? null : readEntry(db, id);
    if (!parent || parent.status === "done") return false;
    return parent.status !== "quarantined" || (!parent.refusedWith && parent.entityTable !== "estimates");
  });
}

export function backoffMs(attempts: number): number {
  return Math.min(OUTBOX_BACKOFF_BASE_MS * 2 ** (Math.max(1, attempts) - 1), OUTBOX_BACKOFF_MAX_MS);
}

export function markSending(db: Database, id: string): void {
  db.prepare("UPDATE outbox SET status = 'sending' WHERE id = ?").run(id);
}

/** Why none of them goes now. */
export function noteReason(db: Database, reason: string): void {
  db.prepare("UPDATE outbox SET last_error = ? WHERE status = 'pending' AND former_shop IS NULL").run(reason);
}

/** Back in the queue as it was: the server did not judge it, or refuses it only from who is signed in. */
export function markUnsent(db: Database, id: string, reason: string, refusedWith: string | null): void {
  db.prepare("UPDATE outbox SET status = 'pending', last_error = ?, refused_with = ? WHERE id = ?").run(
    reason,
    refusedWith,
    id,
  );
}

export function markSent(db: Database, { id, entityTable, entityId }: OutboxEntry, at: Date): void {
  db.transaction(() => {
    db.prepare("UPDATE outbox SET status = 'done', last_error = NULL, refused_with = NULL WHERE id = ?").run(
      id,
    );
    // A newer version, from which somebody went back, may have queued what this one does not know.
    const stamp = entityTable && SYNCED_AT_SQL[entityTable];
    if (stamp) db.prepare(stamp).run(at.toISOString(), entityId);
  })();
}

export function markRetry(db: Database, entry: OutboxEntry, reason: string, at: Date): void {
  const attempts = entry.attempts + 1;
  db.prepare(
    `UPDATE outbox SET status = 'pending', attempts = ?, next_attempt_at = ?, last_error = ?, refused_with = NULL
     WHERE id = ?`,
  ).run(attempts, new Date(at.getTime() + backoffMs(attempts)).toISOString(), reason, entry.id);
}

/** The document again without what the server no longer has. */
export function rewriteBody(db: Database, id: string, body: string): void {
  db.prepare("UPDATE outbox SET body = ? WHERE id = ?").run(body, id);
}

/** Sets an entry aside: it is refused, or has failed too often. */
export function quarantine(db: Database, id: string, reason: string, refusedWith: string | null): void {
  db.prepare("UPDATE outbox SET status = 'quarantined', last_error = ?, refused_with = ? WHERE id = ?").run(
    reason,
    refusedWith,
    id,
  );
}

/** The shop can mend it by adding the series again. */
export const SERIES_UNAVAILABLE = "INVOICE_SERIES_UNAVAILABLE";

const SET_ASIDE = {
  all: "TRUE",
  "given up": `(refused_with IS NULL OR refused_with = '${NUMBER_IN_DOUBT}')`,
  "without series": `refused_with = '${SERIES_UNAVAILABLE}'`,
};

/** Tries again what was set aside, under the same keys, and hears anew why not; gives how many. */
export function releaseSetAside(db: Database, which: keyof typeof SET_ASIDE): number {
  return db
    .prepare(
      `UPDATE outbox SET status = 'pending', attempts = 0, next_attempt_at = NULL, last_error = NULL, refused_with = NULL
       WHERE status = 'quarantined' AND ${SET_ASIDE[which]}`,
    )
    .run().changes;
}

/** What is marked as on its way and is not goes again, under the same key. */
export function recoverInterrupted(db: Database, onTheirWay: ReadonlySet<string> = new Set()): number {
  return db
    .prepare(
      `UPDATE outbox SET status = 'pending'
       WHERE status = 'sending' AND id NOT IN (SELECT value FROM json_each(?))`,
    )
    .run(JSON.stringify([...onTheirWay])).changes;
}

/** When the first of those that rest may go again. */
export function firstRestEnd(db: Database, now: Date): string | null {
  return (
    db
      .prepare<[string], string | null>(
        `SELECT min(next_attempt_at) FROM outbox
         WHERE status = 'pending' AND next_attempt_at > ? AND former_shop IS NULL`,
      )
      .pluck()
      .get(now.toISOString()) ?? null
  );
}

/** Makes every resting entry due at once; it hears anew why it is not taken. */
export function clearTransportBackoff(db: Database): number {
  return db
    .prepare(
      `UPDATE outbox SET next_attempt_at = NULL, last_error = NULL
       WHERE status = 'pending' AND next_attempt_at IS NOT NULL`,
    )
    .run().changes;
}
