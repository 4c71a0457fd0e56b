import type { Database } from "better-sqlite3";
import { DEFAULT_BRANCH_NUMBER_MODE } from "#shared/rules/numbering.ts";
import { META_KEYS, readMeta } from "../meta.ts";
import { prepareOnce } from "../prepare-once.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

/** The branch whose registration and invoice code this counter's documents carry. */
export interface TillBranch {
  id: string;
  name: string;
  code: string;
  invoiceCode: string | null;
  registrationId: string;
  gstin: string | null;
  scheme: string;
  state: string | null;
  numberMode: string;
  gstFrom: string | null;
}

const SELECT_BRANCHES = `
  SELECT id, name, code, invoice_code AS invoiceCode, registration_id AS registrationId, gstin, scheme, state,
    number_mode AS numberMode, gst_from AS gstFrom
  FROM branches`;

/** The enrolled branch; a counter older than branches works at the only active one, or at none. */
export function readTillBranch(db: Database): TillBranch | null {
  const own = prepareOnce<[string], TillBranch>(
    db,
    `${SELECT_BRANCHES} WHERE id = (SELECT value FROM meta WHERE key = ?)`,
  ).get(META_KEYS.branchId);
  if (own || readMeta(db, META_KEYS.branchId)) return own ?? null;
  const active = prepareOnce<[], TillBranch>(db, `${SELECT_BRANCHES} WHERE is_active = 1 LIMIT 2`).all();
  return (active.length === 1 && active[0]) || null;
}

/** Null for one that is open, and for one that is not known here. */
export const closedBranchName = (db: Database, id: string): string | null =>
  prepareOnce<[string], { name: string }>(db, "SELECT name FROM branches WHERE id = ? AND is_active = 0").get(
    id,
  )?.name ?? null;

interface Numbered {
  number: string | null;
  seriesCode: string | null;
  invoiceSeriesId?: string | null | undefined;
}

/**
 * Whether a bill of the counter's copy, which names no branch, may carry another GSTIN than this counter's. Where the shop
 * has several, only its series can tell.
 */
export function mayBeOfOtherGstin(db: Database, { number, seriesCode, invoiceSeriesId }: Numbered): boolean {
  const branches = prepareOnce<[], TillBranch>(db, SELECT_BRANCHES).all();
  const own = readTillBranch(db);
  const others = branches.filter(({ registrationId }) => registrationId !== own?.registrationId);
  if (!own || others.length === 0) return false;
  if (invoiceSeriesId) {
    const find = prepareOnce<[string], { branchId: string }>(
      db,
      "SELECT branch_id AS branchId FROM invoice_series WHERE id = ?",
    );
    const branchId = find.get(invoiceSeriesId)?.branchId;
    return !branches.some(
      ({ id, registrationId }) => id === branchId && registrationId === own.registrationId,
    );
  }
  if (seriesCode && seriesCode === readMeta(db, META_KEYS.seriesCode)) return false;
  const codeOf = (known: readonly TillBranch[]) =>
    known.find(({ invoiceCode }) => invoiceCode && number?.split(/[-/]/).includes(invoiceCode));
  const named = codeOf(branches);
  if (named) return named.registrationId !== own.registrationId;
  // Without a code it is of a branch that has none.
  return others.some(({ invoiceCode }) => !invoiceCode) || Boolean(own.invoiceCode);
}

export function upsertBranches(db: Database, rows: readonly PulledRow[]): void {
  const store = prepareUpsert(
    db,
    "branches",
    "id",
    `name code invoice_code is_trading is_active registration_id gstin scheme state updated_at number_mode
     gst_from`,
  );
  for (const row of rows) store({ ...row, numberMode: row.numberMode ?? DEFAULT_BRANCH_NUMBER_MODE });
}
