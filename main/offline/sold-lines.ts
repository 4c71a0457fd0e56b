import type { Database } from "better-sqlite3";
import type { z } from "zod";
import { prepareOnce } from "#main/mirror/prepare-once.ts";
import type { SoldLine } from "#shared/sync/offline-documents.ts";
import type { OfflineDocument } from "./numbering.ts";
import { OfflineFinalizeError } from "./refusal.ts";

// A power cut may bring a bill back to the screen that was saved here a moment before.

interface Cart {
  lineIds?: string[] | undefined;
}

/** Runs inside the transaction that stores the document. */
export function markSold(
  db: Database,
  type: OfflineDocument,
  { lineIds = [] }: Cart,
  document: { id: string; number: { number: string } },
): void {
  const mark = prepareOnce(
    db,
    "INSERT INTO sold_lines (line_id, document_type, document_id, number) VALUES (?, ?, ?, ?)",
  );
  for (const lineId of lineIds) mark.run(lineId, type, document.id, document.number.number);
}

const savedAlready = ({ number }: { number: string }) =>
  new OfflineFinalizeError(
    `Some of this was saved already as ${number}. Take it off here, then save the rest.`,
  );

/** The server was asked to issue a bill of these lines. */
const SENT = "sent";

/**
 * Keeps on the disk which lines are on their way to be issued by the server. The page knows it too, but what it knows
 * reaches the disk late: after a power cut the counter would sell them once more. True when some were sent before. Nor may
 * the server issue what was sold here.
 */
export function noteIssue(db: Database, lineIds: readonly string[], isSent: boolean): boolean {
  const note = db.prepare(
    isSent
      ? "INSERT OR IGNORE INTO sold_lines (line_id, document_type, document_id, number) VALUES (?, ?, '', '')"
      : "DELETE FROM sold_lines WHERE line_id = ? AND document_type = ?",
  );
  const soldHere = db.prepare<[string], { number: string }>(
    `SELECT number FROM sold_lines
     WHERE document_type = 'invoice' AND line_id IN (SELECT value FROM json_each(?))`,
  );
  const write = db.transaction(() => {
    const sold = isSent && soldHere.get(JSON.stringify(lineIds));
    if (sold) throw savedAlready(sold);
    return lineIds.map((lineId) => note.run(lineId, SENT).changes);
  });
  return write.immediate().includes(0) && isSent;
}

/** So many further lines later no power cut brings a bill back to the screen. */
const REMEMBERED_LINES = 20_000;
/** More at once would keep the cashier waiting. */
const FORGOTTEN_AT_ONCE = 500;

/** Every bill that the server issues leaves its notes here: over the years they would outgrow all other data. */
export function forgetFormerIssues(db: Database, remembered = REMEMBERED_LINES): void {
  db.prepare(
    `DELETE FROM sold_lines WHERE rowid IN (
       SELECT rowid FROM sold_lines
       WHERE document_type = ? AND rowid <= (SELECT max(rowid) FROM sold_lines) - ? LIMIT ?)`,
  ).run(SENT, remembered, FORGOTTEN_AT_ONCE);
}

export function assertNotSent(db: Database, { lineIds = [] }: Cart): void {
  const sent = prepareOnce(
    db,
    "SELECT 1 FROM sold_lines WHERE document_type = ? AND line_id IN (SELECT value FROM json_each(?))",
  ).get(SENT, JSON.stringify(lineIds));
  if (!sent) return;
  throw new OfflineFinalizeError(
    "The server may have issued this bill already. Save it again when the server is back: it is not issued twice.",
  );
}

/** Which of the page's lines stand on a document that was made on this counter. */
export function readSoldLines(db: Database, lineIds: readonly string[]): SoldLine[] {
  return db
    .prepare<[string, string], SoldLine>(
      `SELECT line_id AS lineId, number AS billNumber FROM sold_lines
       WHERE document_type <> ? AND line_id IN (SELECT value FROM json_each(?))`,
    )
    .all(SENT, JSON.stringify(lineIds));
}

/** The document of this type that was made of the same cart before, or null for a new one. */
export function soldBefore<Schema extends z.ZodType>(
  db: Database,
  type: OfflineDocument,
  { lineIds = [] }: Cart,
  schema: Schema,
): z.output<Schema> | null {
  const sold = prepareOnce<[string, string], { number: string; body: string | null }>(
    db,
    `SELECT number, body FROM sold_lines JOIN outbox ON entity_id = document_id
       WHERE document_type = ? AND line_id IN (SELECT value FROM json_each(?))`,
  ).all(type, JSON.stringify(lineIds));
  const [first] = sold;
  if (!first) return null;
  const document = schema.safeParse(JSON.parse(first.body ?? "null"));
  if (document.success && sold.length === lineIds.length) return document.data;
  throw savedAlready(first);
}
