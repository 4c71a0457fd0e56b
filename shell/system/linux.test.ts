import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterEach, describe, expect, test, vi } from "vitest";
import { testFolder } from "../window/test-shell.fixture.ts";
import { linux } from "./linux.ts";

const { desktop } = linux;

/** The desktop has this one dialog tool, and nothing else. */
function installTool(name: string, script: string): string {
  const folder = testFolder();
  writeFileSync(join(folder, name), `#!/bin/sh\nprintf '%s\\n' "$@" > "${folder}/seen"\n${script}\n`, {
    mode: 0o755,
  });
  vi.stubEnv("PATH", folder);
  return folder;
}

afterEach(() => {
  vi.unstubAllEnvs();
});

describe.skipIf(process.platform === "win32")("where a file is saved", () => {
  const ask = (folder: string) =>
    desktop.chooseSavePath({ folder, fileName: "Bill $(id) 7.pdf", extension: "pdf" });

  test.each([
    ["zenity", "echo /shop/Bill.pdf", "/shop/Bill.pdf"],
    ["zenity", "exit 1", null],
    ["kdialog", "echo /shop/Bill", "/shop/Bill.pdf"],
  ])("%s: %s", async (tool, script, path) => {
    const folder = installTool(tool, script);
    expect(await ask(folder)).toBe(path);
    expect(readFileSync(join(folder, "seen"), "utf8")).toContain("/Bill $(id) 7.pdf");
  });

  test("without a dialog it takes a free name and never writes over a file", async () => {
    const folder = testFolder();
    vi.stubEnv("PATH", folder);
    const first = (await ask(folder)) ?? "";
    expect(first).toBe(join(folder, "Bill $(id) 7.pdf"));
    writeFileSync(first, "");
    expect(await ask(folder)).toBe(join(folder, "Bill $(id) 7 (2).pdf"));
  });
});

test("an address goes to the system's opener as one argument", async () => {
  const folder = installTool("xdg-open", "");
  desktop.openExternal("https://example.org/?a=1&b=$(id)");
  await vi.waitFor(() => expect(existsSync(join(folder, "seen"))).toBe(true));
  await vi.waitFor(() =>
    expect(readFileSync(join(folder, "seen"), "utf8")).toBe("https://example.org/?a=1&b=$(id)\n"),
  );
});
