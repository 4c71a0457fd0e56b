/*
 * Checks that the shop's books outlast a restart. `trialBalance` runs a whole life of the shop on
 * one file, so calling it twice with the same path is a restart.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import type { TrialBalanceResponse } from "#shared/reports/statements.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { startShopServer } from "./server.ts";
import { testClient } from "./test-client.ts";

const dataFile = () => join(testFolder(), "shop.json");

/** Starts a shop from its file, reads its books and closes it again. */
async function trialBalance(path: string, say?: (line: string) => void) {
  const shop = await startShopServer({ dataFile: path, ...(say && { say }) });
  const till = testClient(shop.origin);
  await till.signIn("owner");
  const balance = await till.get<TrialBalanceResponse>("GET /api/v1/reports/trial-balance");
  await shop.close();
  return balance;
}

test("the books are the same after a restart", async () => {
  const path = dataFile();
  const before = await trialBalance(path);
  // Two runs could also agree on books that don't balance, hence this check of the first.
  expect(before.isBalanced).toBe(true);
  expect(await trialBalance(path)).toEqual(before);
});

test("a shop from before the journal begins anew, and says so", async () => {
  const path = dataFile();
  // The file begins with `serverId` and not with the version, so `isOutdated` answers true and
  // `readDataFile` gives null instead of trying to restore `shops`.
  writeFileSync(path, JSON.stringify({ serverId: "old", shops: {} }));
  const said: string[] = [];
  expect(await trialBalance(path, (line) => said.push(line))).toMatchObject({ isBalanced: true });
  expect(said).toContainEqual(expect.stringContaining("begins anew"));
});
