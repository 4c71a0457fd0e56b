import type { Database } from "better-sqlite3";
import { z } from "zod";
import { META_KEYS, readMeta } from "#main/mirror/meta.ts";
import { markPrinted } from "#main/mirror/tables/local-series.ts";
import { readJson } from "#main/read-json.ts";
import { SEQUENCE_PADDING_MAX } from "#shared/rules/numbering.ts";
import { type NumberedPaper, NumberedPaperSchema } from "#shared/sync/counter-notices.ts";
import { replaceFile } from "#shell/replace-file.ts";

const NextNumberSchema = z.object({
  seriesCode: z.string(),
  periodKey: z.string(),
  docKey: z.string(),
  nextSeq: z
    .int()
    .positive()
    .max(10 ** SEQUENCE_PADDING_MAX),
});
/** By the key under which the counter was enrolled: one that was switched off and activated again has another. */
const KeptNumbersSchema = z.record(z.string(), z.array(NextNumberSchema));
const UndeliveredSchema = NumberedPaperSchema.extend({ id: z.string() });
type Undelivered = z.output<typeof UndeliveredSchema>;
const KeptSchema = z
  .object({ series: KeptNumbersSchema, undelivered: z.array(UndeliveredSchema).catch([]) })
  // Earlier versions kept the numbers alone.
  .or(KeptNumbersSchema.transform((series) => ({ series, undelivered: [] as Undelivered[] })));

const readNextNumbers = (db: Database) =>
  db
    .prepare<[], z.output<typeof NextNumberSchema>>(
      `SELECT series_code AS seriesCode, period_key AS periodKey, document_type AS docKey, next_seq AS nextSeq
       FROM local_series`,
    )
    .all();

/** Goes on behind the numbers that this counter gave before its data became older than they are. */
function catchUpWith(db: Database, kept: z.output<typeof NextNumberSchema>[]) {
  const raise = db.prepare(
    `INSERT INTO local_series (series_code, period_key, document_type, next_seq)
     VALUES (@seriesCode, @periodKey, @docKey, @nextSeq)
     ON CONFLICT (series_code, period_key, document_type) DO UPDATE SET next_seq = excluded.next_seq
     WHERE next_seq < excluded.next_seq`,
  );
  db.transaction(() => {
    for (const series of kept) {
      if (raise.run(series).changes > 0) markPrinted(db, series, series.nextSeq - 1);
    }
  })();
}

/** What was made here and the server does not have yet, whichever shop it is for. */
const readUndelivered = (db: Database): Undelivered[] =>
  db
    .prepare<[], Undelivered>(
      `SELECT entity_id AS id, json_extract(body, '$.number.number') AS number,
         CASE entity_table WHEN 'estimates' THEN 'estimate' ELSE iif(url LIKE '%/drafts', 'draft', 'invoice') END AS kind
       FROM outbox
       WHERE status IN ('pending', 'sending', 'quarantined') AND json_extract(body, '$.number.number') IS NOT NULL
       ORDER BY sort_key`,
    )
    .all();

function missingOf(db: Database, undelivered: readonly Undelivered[]): NumberedPaper[] {
  const isHere = db.prepare("SELECT 1 FROM outbox WHERE entity_id = ?");
  return undelivered.filter(({ id }) => !isHere.get(id)).map(({ number, kind }) => ({ number, kind }));
}

/**
 * Keeps in a file apart from the counter's data how far its numbers have run, and which documents wait: an older copy of the
 * data that is put back, or a mirror built anew, would give customers numbers that others have on their invoices, and nobody
 * would miss what had waited. `tellMissing` hears of that. Resolves when the file is up to date.
 */
export function keepNumbersApart(
  db: Database,
  file: string,
  tellMissing: (papers: NumberedPaper[]) => unknown = () => {},
): () => Promise<void> {
  const kept = readJson(file, KeptSchema) ?? { series: {}, undelivered: [] };
  const enrolmentKey = () => readMeta(db, META_KEYS.enrolmentKey) ?? "";
  catchUpWith(db, kept.series[enrolmentKey()] ?? []);
  const missing = missingOf(db, kept.undelivered);
  // The file knows of them until somebody else does.
  let saving = Promise.resolve(missing.length > 0 && tellMissing(missing)).then(() => {});
  let saveWaits = false;

  async function write() {
    saveWaits = false;
    kept.series[enrolmentKey()] = readNextNumbers(db);
    kept.undelivered = readUndelivered(db);
    await replaceFile(file, JSON.stringify(kept));
  }

  function save() {
    if (saveWaits) return null;
    saveWaits = true;
    // Later than the transaction that takes the number. Without the file the mirror's own count holds, as ever.
    saving = saving.then(write).catch(() => {});
    return null;
  }

  db.function("numbers_changed", save);
  const changes = [
    "INSERT ON main.local_series",
    "UPDATE ON main.local_series",
    "INSERT ON main.outbox",
    "UPDATE OF status ON main.outbox",
  ];
  for (const [index, change] of changes.entries()) {
    db.exec(
      `CREATE TEMP TRIGGER numbers_change_${index} AFTER ${change} BEGIN SELECT numbers_changed(); END`,
    );
  }
  save();
  return () => saving;
}
