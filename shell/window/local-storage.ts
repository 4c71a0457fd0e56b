import { closeSync, existsSync, fsyncSync, openSync, readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import type { Protocol } from "devtools-protocol/types/protocol.js";
import type { Session } from "../pipe/connection.ts";
import { PAGE_ORIGIN } from "../private-origin.ts";
import { replaceFile } from "../replace-file.ts";

export interface StorageKeeper {
  /** What the page had last, as far as it could be written: the browser may not have saved all of it. */
  kept(): Record<string, string> | null;
  /** Follows the page; call it once its first document stands. */
  follow(session: Session): Promise<void>;
  /** The page has closed. The copy stays: on a full disk the browser saves nothing, and does not say so. */
  writeOut(): Promise<void>;
}

/**
 * The browser writes the page's local storage up to half a minute late. A copy of our own follows each change
 * to the disk, so that a power cut costs no open bill and nothing that was rung up.
 */
export function keepLocalStorage(file: string, profileDir: string): StorageKeeper {
  const values = new Map<string, string>();
  let writing = Promise.resolve();
  let isWritten = true;

  async function write() {
    if (isWritten) return;
    isWritten = true;
    // A full disk: the next change tries again, and so does the end.
    await replaceFile(file, JSON.stringify(Object.fromEntries(values))).catch(() => {
      isWritten = false;
    });
  }

  /** At once: what was scanned is there after a power cut, and what was sold is gone. */
  function keep() {
    isWritten = false;
    writing = writing.then(write);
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
      const change = (id: Protocol.DOMStorage.StorageId, apply: () => void) => {
        if (!id.isLocalStorage || id.securityOrigin !== PAGE_ORIGIN) return;
        apply();
        keep();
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
      keep();
    },
    async writeOut() {
      await writing.then(write);
      // A shop switches off at the wall right after closing: the browser's files must be on the disk by then.
      syncFiles(join(profileDir, "Default", "Local Storage", "leveldb"));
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
