import { readdirSync, readFileSync } from "node:fs";
import { rename } from "node:fs/promises";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { replaceFile } from "./replace-file.ts";
import { testFolder } from "./test-folder.fixture.ts";

vi.mock("node:fs/promises", async (load) => {
  const real = await load<typeof import("node:fs/promises")>();
  return { ...real, rename: vi.fn(real.rename) };
});

const refuse = (code: string) =>
  vi.mocked(rename).mockRejectedValueOnce(Object.assign(new Error(code), { code }));

test("a virus scanner that still reads the new file delays it, and any other failure is told", async () => {
  const folder = testFolder();
  const file = join(folder, "server.json");
  await replaceFile(file, "old");
  refuse("EPERM");
  refuse("EBUSY");
  await replaceFile(file, "new");
  expect(readFileSync(file, "utf8")).toBe("new");
  expect(readdirSync(folder)).toEqual(["server.json"]);

  refuse("ENOSPC");
  await expect(replaceFile(file, "lost")).rejects.toThrow("ENOSPC");
  expect(readFileSync(file, "utf8")).toBe("new");
});
