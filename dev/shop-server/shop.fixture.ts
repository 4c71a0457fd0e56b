import { afterAll, vi } from "vitest";
import { businessToday } from "#shared/rules/business-date.ts";
import { startShopServer } from "./server.ts";
import { testClient } from "./test-client.ts";

// On the first days of a month, or of April, the seeded shop would have sold nothing in it yet.
vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-12-20T06:00:00Z"), shouldAdvanceTime: true });
export const today = businessToday();

/** A practice shop for the tests of one file, and its owner signed in at a till. */
export async function openShop() {
  const shop = await startShopServer();
  afterAll(shop.close);
  const till = testClient(shop.origin);
  await till.signIn("owner");
  return { shop, till };
}
