import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterEach, expect, test, vi } from "vitest";
import { testFolder } from "../test-folder.fixture.ts";
import { linux } from "./linux.ts";

afterEach(() => {
  vi.unstubAllEnvs();
});

test.skipIf(process.platform === "win32")(
  "an address goes to the system's opener as one argument",
  async () => {
    const folder = testFolder();
    const seen = join(folder, "seen");
    const script = `#!/bin/sh\nprintf '%s\\n' "$@" > "${seen}.new" && /bin/mv "${seen}.new" "${seen}"\n`;
    writeFileSync(join(folder, "xdg-open"), script, { mode: 0o755 });
    vi.stubEnv("PATH", folder);
    linux.desktop.openExternal("https://example.org/?a=1&b=$(id)");
    await vi.waitFor(() => expect(existsSync(seen)).toBe(true), 10_000);
    expect(readFileSync(seen, "utf8")).toBe("https://example.org/?a=1&b=$(id)\n");
  },
);

test.skipIf(process.platform === "win32")(
  "the keyring says whether it is locked, or nobody does",
  async () => {
    const folder = testFolder();
    vi.stubEnv("PATH", folder);
    expect(await linux.isKeyringLocked?.()).toBe(false);
    for (const isLocked of [true, false]) {
      writeFileSync(join(folder, "gdbus"), `#!/bin/sh\necho '(<${isLocked}>,)'\n`, { mode: 0o755 });
      // One that takes a second to answer is not waited for, and counts as open.
      await vi.waitFor(async () => expect(await linux.isKeyringLocked?.()).toBe(isLocked), 10_000);
    }
  },
);
