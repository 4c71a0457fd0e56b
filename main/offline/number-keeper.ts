import type { Database } from "better-sqlite3";
import { z } from "zod";
import { META_KEYS, readMeta } from "#main/mirror/meta.ts";
import { markPrinted } from "#main/mirror/tables/local-series.ts";
import { readJson } from "#main/read-json.ts";
import { SEQUENCE_PADDING_MAX } from "#shared/rules/numbering.ts";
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

/**
 * Keeps how far the counter's numbers have run in a file apart from its data: an older copy of the data that is put back, or a
 * mirror built anew, would give customers numbers that others have on their invoices. Resolves when the file is up to date.
 */
export function keepNumbersApart(db: Database, file: string): () => Promise<void> {
  const kept = readJson(file, KeptNumbersSchema) ?? {};
  const enrolmentKey = () => readMeta(db, META_KEYS.enrolmentKey) ?? "";
  catchUpWith(db, kept[enrolmentKey()] ?? []);
  let saving = Promise.resolve();
  let saveWaits = false;

  async function write() {
    saveWaits = false;
    kept[enrolmentKey()] = readNextNumbers(db);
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
  for (const change of ["INSERT", "UPDATE"]) {
    db.exec(
      `CREATE TEMP TRIGGER numbers_after_${change} AFTER ${change} ON main.local_series BEGIN SELECT numbers_changed(); END`,
    );
  }
  save();
  return () => saving;
}
