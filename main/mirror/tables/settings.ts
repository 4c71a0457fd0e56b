import type { Database } from "better-sqlite3";
import { z } from "zod";
import { prepareOnce } from "../prepare-once.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";
import { readTillBranch, type TillBranch } from "./branches.ts";

type Section = Record<string, unknown>;

const isSection = (value: unknown): value is Section => typeof value === "object" && value !== null;

export function parsedSection(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // One damaged section reads as not set; the shop goes on with the others.
    return undefined;
  }
}

/** Offline documents are taxed under the registration of the counter's own branch, not the company's. */
function underRegistrationOf(branch: TillBranch, company: unknown): Section {
  const { gstin: _gstin, gstFrom: _gstFrom, ...section } = isSection(company) ? company : {};
  return {
    ...section,
    gstRegistrationType: branch.scheme,
    ...(branch.gstin && { gstin: branch.gstin }),
    ...(branch.state && { state: branch.state }),
    ...(branch.gstFrom && { gstFrom: branch.gstFrom }),
  };
}

/** As this counter must apply it; null when there is none that can be read. */
export function readCompany(db: Database): Section | null {
  const text = prepareOnce<[], { value: string }>(
    db,
    "SELECT value FROM settings WHERE scope = 'company' AND key = 'company'",
  ).get()?.value;
  const company = text === undefined ? null : parsedSection(text);
  const branch = readTillBranch(db);
  if (branch) return underRegistrationOf(branch, company);
  return isSection(company) ? company : null;
}

/** The shop's stored sections by their key, as this counter must apply them. */
export function readSettings(db: Database): Record<string, unknown> {
  const rows = prepareOnce<[], { key: string; value: string }>(
    db,
    "SELECT key, value FROM settings WHERE scope = 'company'",
  ).all();
  const sections = Object.fromEntries(
    rows.map(({ key, value }) => [key, parsedSection(value)]).filter(([, value]) => value !== undefined),
  );
  const branch = readTillBranch(db);
  return branch ? { ...sections, company: underRegistrationOf(branch, sections.company) } : sections;
}

/** One of them, or null when there is none that holds anything. */
export function readSetting(db: Database, key: string): Section | null {
  const section = readSettings(db)[key];
  return isSection(section) ? section : null;
}

export const readShopName = (db: Database): string | null =>
  z.string().min(1).safeParse(readCompany(db)?.businessName).data ?? null;

export function upsertSettings(db: Database, rows: readonly PulledRow[]): void {
  // A section that was stored anew on the server comes back under another id.
  const dropFormer = db.prepare(
    "DELETE FROM settings WHERE scope = ? AND scope_id = ? AND key = ? AND id <> ?",
  );
  const store = prepareUpsert(db, "settings", "id", "scope scope_id key value updated_at");
  for (const row of rows) {
    dropFormer.run(row.scope, row.scopeId, row.key, row.id);
    store({ ...row, value: JSON.stringify(row.value ?? null) });
  }
}
