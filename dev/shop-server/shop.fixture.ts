import { afterAll } from "vitest";
import { startShopServer } from "./server.ts";
import { testClient } from "./test-client.ts";

/** A practice shop for the tests of one file, and its owner signed in at a till. */
export async function openShop() {
  const shop = await startShopServer();
  afterAll(shop.close);
  const till = testClient(shop.origin);
  await till.signIn("owner");
  return { shop, till };
}
