import { mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { brotliDecompressSync } from "node:zlib";
import { expect, onTestFinished, test } from "vitest";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { startCounter } from "./counter.ts";
import { issuedBills } from "./till.ts";

const kept = resolve(import.meta.dirname, "kept");
const versions = readdirSync(kept).filter((name) => /^\d/.test(name));

/** The counter and the shop's books as that version left them: in the middle of work, without the server. */
function unpack(version: string): string {
  const folder = testFolder();
  mkdirSync(join(folder, "counter"));
  for (const file of readdirSync(join(kept, version), { recursive: true, encoding: "utf8" })) {
    if (!/\.\w+$/.test(file)) continue;
    const held = readFileSync(join(kept, version, file));
    writeFileSync(
      join(folder, file.replace(/\.br$/, "")),
      file.endsWith(".br") ? brotliDecompressSync(held) : held,
    );
  }
  // Open bills are dropped after half a day.
  const storage = join(folder, "counter/page-storage.json");
  const today = readFileSync(storage, "utf8").replace(/(\\"createdAt\\":)\d+/g, `$1${Date.now()}`);
  writeFileSync(storage, today);
  return folder;
}

test.each(versions)("what a counter of version %s was in the middle of goes on", async (version) => {
  const folder = unpack(version);
  const counter = await startCounter({
    userDataDir: join(folder, "counter"),
    shop: { dataFile: join(folder, "shop.json") },
  });
  onTestFinished(counter.close);
  const before = issuedBills(counter).length;
  await counter.signIn("owner");

  // Sold without the server, and not delivered when the power went.
  await expect.poll(() => issuedBills(counter).length).toBe(before + 2);

  for (const [path, shows] of [
    ["/billing", "2 items"],
    ["/billing/quick", "Cart 1"],
    ["/billing/invoice", "1 item"],
    ["/purchase-orders/receive", "As you left it on"],
    ["/items/bulk-stock", "As you left it on"],
  ] as const) {
    await counter.goTo(path);
    await counter.see(shows);
  }
});
