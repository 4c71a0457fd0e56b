import { createHash } from "node:crypto";
import { mkdirSync, rmSync } from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import Database from "better-sqlite3";
import type { InstanceLock } from "./types.ts";

// A socket's path must fit into 108 bytes on Linux and 104 on a Mac.
const LONGEST_SOCKET_PATH = 100;
/** For so long a counter may take to begin to listen, or to end once its window has closed. */
const PATIENCE_MS = 10_000;
const TRY_AGAIN_MS = 50;
const ANSWER_LIMIT_MS = 1_000;
const DAMAGED = new Set(["SQLITE_NOTADB", "SQLITE_CORRUPT"]);
/** A lock that nothing refers to would be collected, and freed with it. */
const held = new Set<Database.Database>();

function socketPath(userDataDir: string): string {
  const own = join(userDataDir, "counter.sock");
  const name = `tobrenk-${createHash("sha256").update(userDataDir).digest("hex").slice(0, 16)}`;
  if (process.platform === "win32") return `\\\\.\\pipe\\${name}`;
  return Buffer.byteLength(own) <= LONGEST_SOCKET_PATH ? own : join(tmpdir(), `${name}.sock`);
}

/** True when the running counter comes forward; one that is about to end says nothing. */
function call(path: string): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(path);
    socket.on("data", () => resolve(true)).on("close", () => resolve(false));
    socket.on("error", () => {}).setTimeout(ANSWER_LIMIT_MS, () => socket.destroy());
  });
}

/** The file holds nothing but the lock: one that a bad disk has damaged is made anew. */
function openLock(file: string): Database.Database {
  const open = () => new Database(file, { timeout: 0 });
  const lock = open();
  try {
    lock.exec("BEGIN EXCLUSIVE");
    return lock;
  } catch (error) {
    lock.close();
    if (!(error instanceof Database.SqliteError && DAMAGED.has(error.code))) throw error;
    rmSync(file);
    return open().exec("BEGIN EXCLUSIVE");
  }
}

/** It neither comes forward nor ends. */
export class HangingCounterError extends Error {
  override readonly name = "HangingCounterError";
  constructor() {
    super(
      "Tobrenk is running on this computer already, and does not answer. End it in the system's list of programs, or restart the computer. Then start it again.",
    );
  }
}

/** Null when another counter has it, and has come forward. */
async function lockOrCall(file: string, path: string): Promise<Database.Database | null> {
  for (const end = Date.now() + PATIENCE_MS; ; await sleep(TRY_AGAIN_MS)) {
    try {
      return openLock(file);
    } catch (error) {
      if (!(error instanceof Database.SqliteError && error.code.startsWith("SQLITE_BUSY"))) throw error;
    }
    if (await call(path)) return null;
    if (Date.now() > end) throw new HangingCounterError();
  }
}

/**
 * One counter for each data folder. The system frees a database lock when its holder ends, however that
 * happens, so a killed counter leaves nothing to clean up; the socket only carries the call to come forward.
 */
export async function takeInstanceLock(
  userDataDir: string,
  comeForward: () => boolean,
): Promise<InstanceLock | null> {
  mkdirSync(userDataDir, { recursive: true, mode: 0o700 });
  const path = socketPath(userDataDir);
  const lock = await lockOrCall(join(userDataDir, "counter.lock"), path);
  if (!lock) return null;

  held.add(lock);
  if (process.platform !== "win32") rmSync(path, { force: true });
  const server = createServer((socket) => {
    socket.on("error", () => {});
    socket.end(comeForward() ? "here" : "");
  });
  await new Promise<void>((resolve, reject) => {
    server.once("error", reject);
    server.listen(path, resolve);
  });
  server.unref();
  return {
    release() {
      server.close();
      held.delete(lock);
      lock.close();
    },
  };
}
