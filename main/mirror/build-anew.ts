import { existsSync, renameSync, rmSync } from "node:fs";
import type { Database } from "better-sqlite3";
import { openLocalDb } from "./open.ts";
import { forgetCursors } from "./tables/sync-state.ts";

/** Who this counter is, and how far it has numbered. */
const IDENTITY_TABLES = ["meta", "local_series", "series_marks"];

const DAMAGE = /^SQLITE_(CORRUPT|NOTADB)/;
export const isDamage = (error: unknown) =>
  error instanceof Error && "code" in error && DAMAGE.test(String(error.code));

/** Found while the counter works, it is for the next start: nothing else uses this number. */
const NOTED = "user_version";

/** Where a table is read that the start does not look at. */
export function noteDamage(db: Database, error: unknown): void {
  if (!isDamage(error)) return;
  try {
    db.pragma(`${NOTED} = 1`);
  } catch (damage) {
    console.error("[mirror] is damaged, and takes no note of it", damage);
  }
}

export const isNotedDamaged = (db: Database) => db.pragma(NOTED, { simple: true }) !== 0;

const FILES = ["", "-wal", "-shm", "-journal"];
/** The new mirror, as soon as it is complete. */
const readyFile = (filename: string) => `${filename}.ready`;

interface Rebuilt {
  /** Where the damaged mirror lies now. */
  aside: string;
  /** The tables that could not be read in full. */
  lost: string[];
  /** The numbers of bills that the server does not have, and that can be sent from the damaged mirror alone. */
  unsent: string[];
}

/**
 * Builds a new mirror of what a damaged one still holds, and sets that one aside. `giveUpIdentity` is called when nobody can
 * tell any more how far this counter has numbered: with its old letter it might print a number twice.
 */
export function buildAnew(filename: string, giveUpIdentity: (db: Database) => void): Rebuilt {
  const site = `${filename}.new`;
  for (const end of FILES) rmSync(site + end, { force: true });
  const db = openLocalDb({ filename: site });
  let lost: string[];
  let unsent: string[];
  try {
    db.pragma("foreign_keys = OFF");
    lost = takeOver(db, filename);
    // The server sends again what is missing.
    forgetCursors(db);
    if (IDENTITY_TABLES.some((table) => lost.includes(table))) giveUpIdentity(db);
    unsent = db
      .prepare<[], string>(
        `SELECT number FROM bills WHERE synced_at IS NULL
         AND NOT EXISTS (SELECT 1 FROM outbox WHERE entity_id = bills.id)`,
      )
      .pluck()
      .all();
  } finally {
    db.close();
  }
  renameSync(site, readyFile(filename));
  return { aside: putInPlace(filename), lost, unsent };
}

/** What the shop has to see to after that; null when no bill can be missing. */
export function lossInWords({ aside, lost, unsent }: Rebuilt): string | null {
  const mayMissOthers = ["bills", "outbox"].every((table) => lost.includes(table));
  if (unsent.length === 0 && !mayMissOthers) return null;
  const sentences = [
    "The data of this counter was damaged.",
    unsent.length > 0 &&
      `These bills have not reached the shop: ${unsent.join(", ")}. Enter them again from their receipts.`,
    mayMissOthers &&
      "Which other bills it had not sent yet can no longer be told: compare your last receipts with the shop's bills, and enter what is missing there.",
    `What is left is kept in ${aside}.`,
  ];
  return sentences.filter(Boolean).join(" ");
}

/** The power may have gone while the new mirror took the place of the damaged one. */
export function finishBuilding(filename: string): void {
  if (existsSync(readyFile(filename))) putInPlace(filename);
}

function putInPlace(filename: string): string {
  const stamp = new Date().toISOString().slice(0, 19).replaceAll(":", "");
  const aside = `${filename.replace(/\.db$/, "")}-damaged-${stamp}.db`;
  for (const end of FILES) if (existsSync(filename + end)) renameSync(filename + end, aside + end);
  renameSync(readyFile(filename), filename);
  return aside;
}

/** Copies what can be read, and gives the names of the tables that could not be read in full. */
function takeOver(db: Database, damaged: string): string[] {
  const tables = db
    .prepare<[], string>("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'")
    .pluck()
    .all();
  try {
    db.prepare("ATTACH ? AS damaged").run(damaged);
  } catch {
    return tables;
  }
  const lost = tables.filter((table) => !isTaken(db, table));
  db.exec("DELETE FROM outbox WHERE NOT json_valid(body)");
  db.exec("DETACH damaged");
  return lost;
}

function isTaken(db: Database, table: string): boolean {
  // Damaged before it was brought up to date, the former one lacks what came later.
  const columns = db
    .prepare<[string, string], string>(
      `SELECT name FROM pragma_table_info(?, 'main') INTERSECT SELECT name FROM pragma_table_info(?, 'damaged')`,
    )
    .pluck()
    .all(table, table);
  // An index may be what is damaged.
  const take = `INSERT OR REPLACE INTO main.${table} (${columns}) SELECT ${columns} FROM damaged.${table} NOT INDEXED`;
  if (works(() => db.exec(take))) return true;
  works(() => takeRows(db, table, take));
  return false;
}

/** What cannot be read stays in the file that is set aside. A full disk is no damage: the next start tries again. */
function works(work: () => unknown): boolean {
  try {
    work();
    return true;
  } catch (error) {
    if (error instanceof Error && "code" in error && error.code === "SQLITE_FULL") throw error;
    return false;
  }
}

/** A damaged page takes its own rows with it, and no others: the counter may have to sell before the server answers. */
function takeRows(db: Database, table: string, take: string): void {
  // Counted, which an index can do: the last page of the table may be what is damaged.
  const last = db.prepare<[], number>(`SELECT max(+rowid) FROM damaged.${table}`).pluck().get() ?? 0;
  const takeBetween = db.prepare(`${take} WHERE rowid BETWEEN ? AND ?`);
  const areTaken = (first: number, end: number) => works(() => takeBetween.run(first, end));
  function takeFrom(first: number, end: number) {
    if (areTaken(first, end) || first >= end) return;
    const middle = Math.floor((first + end) / 2);
    takeFrom(first, middle);
    takeFrom(middle + 1, end);
  }
  // Without the page that leads to all others each try would fail, which takes hours on a broken disk.
  if ([1, Math.ceil(last / 2), last].some((row) => areTaken(row, row))) takeFrom(1, last);
}
