import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterEach, expect, test, vi } from "vitest";
import { testFolder } from "../test-folder.fixture.ts";
import { cups, mediaName } from "./cups.ts";
import { hasPrintSystem, startPrintSystem } from "./print-system.fixture.ts";

afterEach(() => {
  vi.unstubAllEnvs();
});

test("a computer without a print system has no printers, and says so when asked to print", async () => {
  vi.stubEnv("PATH", testFolder());
  expect(await cups.listPrinters()).toEqual([]);
  await expect(cups.print("/bill.pdf", { deviceName: "counter", copies: 1 })).rejects.toThrow(
    "no print system",
  );
});

test.each([
  [210, 297, "A4"],
  [210, 148, "A5"],
  [72, 140.5, "Custom.72x140.5mm"],
])("a sheet of %f by %f mm is %s to a print queue", (width, height, name) => {
  expect(mediaName({ width: width * 1000, height: height * 1000 })).toBe(name);
});

test.skipIf(!hasPrintSystem)(
  "queues are listed, and receive documents with their copies and bytes as they are (skipped without CUPS)",
  async () => {
    const printSystem = await startPrintSystem();
    expect(await cups.listPrinters()).toEqual([
      { name: "counter", displayName: "Front counter", isDefault: true },
      { name: "roll", displayName: "roll", isDefault: false },
    ]);

    const file = join(testFolder(), "job");
    const document = Buffer.from("%PDF-1.4 bill");
    writeFileSync(file, document);
    await cups.print(file, { deviceName: "counter", copies: 2 });
    expect(await printSystem.nextJob()).toEqual({ data: document, copies: 2 });

    const receipt = Buffer.from("\x1b@\x00cut\xff", "latin1");
    writeFileSync(file, receipt);
    await cups.print(file, { deviceName: "roll", copies: 1, raw: true });
    expect(await printSystem.nextJob("roll")).toEqual({ data: receipt, copies: 1 });

    await expect(cups.print(file, { deviceName: "gone", copies: 1 })).rejects.toThrow(/^printer not found: /);
  },
);
