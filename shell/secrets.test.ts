/*
 * Seals texts in one secret box and opens them in another, to show which key and which damage
 * decide whether a text comes back. Each test works in a folder of its own, so key files are
 * shared just where a test passes the same path twice.
 */
import { statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { openSecretBox } from "./secrets.ts";
import { thisSystem } from "./system/this-system.ts";
import { testFolder } from "./test-folder.fixture.ts";

const hasFileModes = process.platform !== "win32";

// Without the person's own keyring the key file has to serve.
beforeEach(() => {
  // On Linux no keyring answers at this address, so readKeyringKey fails and the box takes the key
  // file.
  vi.stubEnv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere");
  return () => vi.unstubAllEnvs();
});

test("a secret is readable at the next start, and nowhere else", async () => {
  const folder = testFolder();
  const keyFile = join(folder, "keys", "secret.key");
  const serviceName = "counter-test";
  const sealed = (await openSecretBox({ serviceName, keyFile })).encrypt("₹ token") ?? "";
  expect(sealed).not.toContain("token");
  if (hasFileModes) expect(statSync(keyFile).mode & 0o777).toBe(0o600);

  const next = await openSecretBox({ serviceName, keyFile });
  expect(next.decrypt(sealed)).toBe("₹ token");
  // "₹ token" is 9 bytes, so nonce, tag and ciphertext make 12 + 16 + 9 = 37. The swap changes the
  // end of the ciphertext, the GCM tag no longer fits, and final() throws, which decrypt turns
  // into null.
  const damaged = `${sealed.slice(0, -8)}AAAAAAA=`;
  expect([damaged, "file:", "keyring:AAAA", ""].map(next.decrypt)).toEqual([null, null, null, null]);
  const elsewhere = await openSecretBox({ serviceName, keyFile: join(folder, "other.key") });
  expect(elsewhere.decrypt(sealed)).toBeNull();
});

test("a key file that a power cut left empty is made anew", async () => {
  const keyFile = join(testFolder(), "secret.key");
  writeFileSync(keyFile, "");
  const box = await openSecretBox({ serviceName: "counter-test", keyFile });
  expect(box.decrypt(box.encrypt("token") ?? "")).toBe("token");
});

test("a text that can't be protected is not kept", async () => {
  // A plain file stands where the key's folder should be, so mkdirSync throws and readFileKey
  // returns null.
  const noFolder = join(testFolder(), "file");
  writeFileSync(noFolder, "");
  const box = await openSecretBox({ serviceName: "counter-test", keyFile: join(noFolder, "secret.key") });
  expect(box.encrypt("token")).toBeNull();
});

test("a locked keyring is not asked, and the key file serves", async () => {
  // Never settles, like a keyring waiting for its password. The time limit would still lead to the
  // key file, so the count of calls is the proof.
  const askKeyring = vi.fn(() => new Promise(() => {}));
  vi.doMock("@napi-rs/keyring", () => ({
    AsyncEntry: class {
      getPassword = askKeyring;
    },
  }));
  onTestFinished(() => void vi.doUnmock("@napi-rs/keyring"));
  vi.spyOn(thisSystem, "isKeyringLocked").mockResolvedValue(true);
  onTestFinished(() => void vi.restoreAllMocks());
  const box = await openSecretBox({ serviceName: "counter-test", keyFile: join(testFolder(), "secret.key") });
  expect([box.encrypt("token")?.split(":")[0], askKeyring.mock.calls.length]).toEqual(["file", 0]);
});
