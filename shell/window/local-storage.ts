import { closeSync, existsSync, fsyncSync, openSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import type { Protocol } from "devtools-protocol/types/protocol.js";
import type { Session } from "../pipe/connection.ts";
import { PAGE_ORIGIN } from "../private-origin.ts";
import { replaceFile } from "../replace-file.ts";

const REST_MS = 100;

export interface StorageKeeper {
  /** What the page had when the browser last ended without saving; null when the browser has it all. */
  kept(): Record<string, string> | null;
  /** Follows the page; call it once its first document stands. */
  follow(session: Session): Promise<void>;
  /** The browser has saved everything itself: the copy has served. */
  settle(): Promise<void>;
}

/**
 * The browser writes the page's local storage up to half a minute late. A copy of our own follows each change
 * to the disk, ten times a second at the most, so that a power cut costs no open bill.
 */
export function keepLocalStorage(file: string, profileDir: string): StorageKeeper {
  const values = new Map<string, string>();
  let timer: NodeJS.Timeout | undefined;
  let writing = Promise.resolve();
  let settled = false;
  let writtenAt = 0;

  async function write() {
    if (settled) return;
    writtenAt = Date.now();
    await replaceFile(file, JSON.stringify(Object.fromEntries(values)), () => !settled);
  }

  function writeSoon() {
    if (timer || settled) return;
    // At once after a rest: a sold bill must not come back when the power goes right after the sale.
    const rest = Math.max(0, writtenAt + REST_MS - Date.now());
    timer = setTimeout(() => {
      timer = undefined;
      // A full disk: the next change tries again, and the browser still saves in its own time.
      writing = writing.then(write).catch(() => {});
    }, rest);
  }

  return {
    kept() {
      try {
        const kept: unknown = JSON.parse(readFileSync(file, "utf8"));
        return isTexts(kept) ? kept : null;
      } catch {
        return null;
      }
    },
    async follow(session) {
      settled = false;
      const change = (id: Protocol.DOMStorage.StorageId, apply: () => void) => {
        if (!id.isLocalStorage || id.securityOrigin !== PAGE_ORIGIN) return;
        apply();
        writeSoon();
      };
      session.on("DOMStorage.domStorageItemAdded", ({ storageId, key, newValue }) =>
        change(storageId, () => values.set(key, newValue)),
      );
      session.on("DOMStorage.domStorageItemUpdated", ({ storageId, key, newValue }) =>
        change(storageId, () => values.set(key, newValue)),
      );
      session.on("DOMStorage.domStorageItemRemoved", ({ storageId, key }) =>
        change(storageId, () => values.delete(key)),
      );
      session.on("DOMStorage.domStorageItemsCleared", ({ storageId }) =>
        change(storageId, () => values.clear()),
      );
      const storageId = { securityOrigin: PAGE_ORIGIN, isLocalStorage: true };
      const { entries } = await session.send("DOMStorage.getDOMStorageItems", { storageId });
      values.clear();
      for (const [key, value] of entries)
        if (key !== undefined && value !== undefined) values.set(key, value);
      writeSoon();
    },
    async settle() {
      settled = true;
      clearTimeout(timer);
      timer = undefined;
      await writing;
      // A shop switches off at the wall right after closing: the browser's files must be on the disk by then.
      syncFiles(join(profileDir, "Default", "Local Storage", "leveldb"));
      rmSync(file, { force: true });
    },
  };
}

function isTexts(value: unknown): value is Record<string, string> {
  return (
    typeof value === "object" &&
    value !== null &&
    Object.values(value).every((text) => typeof text === "string")
  );
}

function syncFiles(folder: string) {
  if (!existsSync(folder)) return;
  for (const name of readdirSync(folder)) {
    const handle = openSync(join(folder, name), "r+");
    fsyncSync(handle);
    closeSync(handle);
  }
}
