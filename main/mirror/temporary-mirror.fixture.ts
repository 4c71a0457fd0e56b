import { closeSync, mkdtempSync, openSync, rmSync, writeSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Database } from "better-sqlite3";
import { onTestFinished } from "vitest";
import { LOCAL_DB_FILENAME, openLocalDb } from "./open.ts";

export function temporaryFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), "tobrenk-"));
  onTestFinished(() => rmSync(folder, { recursive: true, force: true, maxRetries: 10 }));
  return folder;
}

/** As a bad disk leaves it. The file must be closed. */
export function damagePage(filename: string, page: number, size: number) {
  const file = openSync(filename, "r+");
  writeSync(file, Buffer.alloc(size, 0xab), 0, size, (page - 1) * size);
  closeSync(file);
}

/** A mirror in a file of its own, gone when the running test ends. */
export function temporaryMirror(): Database {
  const folder = temporaryFolder();
  const db = openLocalDb({ filename: join(folder, LOCAL_DB_FILENAME) });
  onTestFinished(() => {
    db.close();
  });
  return db;
}
