import { createCipheriv, createDecipheriv, hkdfSync, randomBytes } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { hostname } from "node:os";
import { dirname } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { thisSystem } from "./system/this-system.ts";
import type { SecretBox } from "./types.ts";

interface Options {
  serviceName: string;
  /** Holds the key where the system has no keyring. Keep it apart from what it protects. */
  keyFile: string;
}

const KEY_BYTES = 32;
const NONCE_BYTES = 12;
const TAG_BYTES = 16;
/** It may still ask for a password; the counter doesn't wait for that. */
const KEYRING_LIMIT_MS = 2_000;

const newKey = () => randomBytes(KEY_BYTES).toString("base64");

async function readKeyringKey(serviceName: string): Promise<string | null> {
  // After an automatic login its question would stand in front of the counter, and take the cashier's keys.
  if (await thisSystem.isKeyringLocked?.().catch(() => false)) return null;
  const { AsyncEntry } = await import("@napi-rs/keyring");
  const entry = new AsyncEntry(serviceName, "secret-box", { linux: { store: "secret-service" } });
  const readOrMake = async () => {
    const kept = await entry.getPassword();
    if (kept) return kept;
    const key = newKey();
    await entry.setPassword(key);
    return key;
  };
  return Promise.race([readOrMake(), sleep(KEYRING_LIMIT_MS, null, { ref: false })]);
}

/** A random key that only this account can read, of use on this machine alone. */
function readFileKey(keyFile: string): string | null {
  const read = () => (existsSync(keyFile) ? readFileSync(keyFile, "utf8") : "");
  try {
    // Empty: a power cut in the minute in which it was made.
    if (!read()) {
      mkdirSync(dirname(keyFile), { recursive: true, mode: 0o700 });
      writeFileSync(keyFile, newKey(), { mode: 0o600, flush: true });
    }
    return read();
  } catch {
    return null;
  }
}

function deriveKey(key: string | null, machine: string): Buffer | null {
  if (!key) return null;
  return Buffer.from(hkdfSync("sha256", Buffer.from(key, "base64"), machine, "secret-box", KEY_BYTES));
}

/** Texts sealed with AES-256-GCM, under a key from the system's keyring where there is one. */
export async function openSecretBox({ serviceName, keyFile }: Options): Promise<SecretBox> {
  // No keyring on this computer: the key file serves.
  const keyringKey = await readKeyringKey(serviceName).catch(() => null);
  const machine = await thisSystem.machineId().catch(() => null);
  const keys = {
    keyring: deriveKey(keyringKey, ""),
    file: deriveKey(readFileKey(keyFile), machine ?? hostname()),
  };
  const chosen = keys.keyring ? "keyring" : "file";

  return {
    encrypt(text) {
      const key = keys[chosen];
      if (!key) return null;
      const nonce = randomBytes(NONCE_BYTES);
      const cipher = createCipheriv("aes-256-gcm", key, nonce);
      const sealed = Buffer.concat([cipher.update(text, "utf8"), cipher.final()]);
      return `${chosen}:${Buffer.concat([nonce, cipher.getAuthTag(), sealed]).toString("base64")}`;
    },
    decrypt(sealed) {
      const [source, data = ""] = sealed.split(":");
      const key = source === "keyring" || source === "file" ? keys[source] : null;
      const bytes = Buffer.from(data, "base64");
      if (!key || bytes.length < NONCE_BYTES + TAG_BYTES) return null;
      const decipher = createDecipheriv("aes-256-gcm", key, bytes.subarray(0, NONCE_BYTES));
      decipher.setAuthTag(bytes.subarray(NONCE_BYTES, NONCE_BYTES + TAG_BYTES));
      try {
        const text = decipher.update(bytes.subarray(NONCE_BYTES + TAG_BYTES));
        return Buffer.concat([text, decipher.final()]).toString("utf8");
      } catch {
        return null;
      }
    },
  };
}
