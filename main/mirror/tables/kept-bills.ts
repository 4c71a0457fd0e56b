import type { Database } from "better-sqlite3";
import { readKept } from "#shared/rules/kept-records.ts";
import { type KeptBill, KeptBillSchema } from "#shared/sync/kept-bills.ts";
import type { SyncBill } from "#shared/sync/tables.ts";

// The server sends every counter the goods and the sums of the shop's bills. What else was printed on them is kept as
// the page gets it, so that the same paper can be printed again without the server.

/** Of the server's answers, those that are an issued bill. */
export function keepBill(db: Database, answer: unknown): void {
  const bill = KeptBillSchema.safeParse(answer).data;
  if (!bill) return;
  db.prepare("INSERT OR REPLACE INTO kept_bills (bill_id, body, kept_at) VALUES (?, ?, ?)").run(
    bill.id,
    JSON.stringify(bill),
    new Date().toISOString(),
  );
}

/** Null for a bill that was corrected elsewhere since. */
export function readKeptBill(db: Database, { id, total, items }: SyncBill): KeptBill | null {
  const body = db.prepare<[string], string>("SELECT body FROM kept_bills WHERE bill_id = ?").pluck().get(id);
  const kept = body === undefined ? null : readKept(KeptBillSchema, JSON.parse(body));
  const isSame =
    kept?.total === total && items.every((line) => kept.items.some((keptLine) => keptLine.id === line.id));
  return isSame ? kept : null;
}
