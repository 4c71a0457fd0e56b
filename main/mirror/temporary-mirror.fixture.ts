import { closeSync, openSync, readFileSync, writeSync } from "node:fs";
import { join } from "node:path";
import type { Database } from "better-sqlite3";
import { onTestFinished } from "vitest";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "./open.ts";

/** Closes the mirror and leaves a page of its file as a bad disk does. */
function damagePage(db: Database, findPage: (size: number) => number) {
  const size = Number(db.pragma("page_size", { simple: true }));
  db.close();
  const file = openSync(db.name, "r+");
  writeSync(file, Buffer.alloc(size, 0xab), 0, size, findPage(size) * size);
  closeSync(file);
}

/** The page with which a table or an index begins. */
export function damageStart(db: Database, name: string) {
  const root = db.prepare("SELECT rootpage FROM sqlite_master WHERE name = ?").pluck().get(name);
  damagePage(db, () => Number(root) - 1);
}

/** The first page with the text. */
export const damageText = (db: Database, text: string) =>
  damagePage(db, (size) => Math.floor(readFileSync(db.name).indexOf(text) / size));

/** A mirror in a file of its own, gone when the running test ends. */
export function temporaryMirror(): Database {
  const db = openLocalDb({ filename: join(testFolder(), LOCAL_DB_FILENAME) });
  onTestFinished(() => {
    db.close();
  });
  return db;
}
