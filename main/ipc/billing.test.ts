/*
 * Fills the store to its limit and checks the two ways a failed write is answered: an offline bill
 * is refused in words the cashier can act on, while a note about a bill for the server just gives
 * false.
 */
import { expect, test } from "vitest";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { openSmallShop, TEA } from "#main/offline/small-shop.fixture.ts";
import { openShopClock } from "#main/server/shop-clock.ts";
import { registerBillingIpc } from "./billing.ts";
import { openCalls } from "./page.fixture.ts";

test("a full disk stops the counter's own bills, in words, and none that the server books", async () => {
  const db = openSmallShop(temporaryMirror());
  const { calls, call } = openCalls();
  registerBillingIpc({
    calls,
    db,
    clock: openShopClock({ file: "" }),
    assertPermission: () => {},
    staff: { actingUserId: () => null },
    pushOutboxNow: () => {},
  });
  // Not a page more than there are.
  db.pragma("max_page_count = 1");
  const lines = Array.from({ length: 200 }, () => ({ itemId: TEA, quantity: "1" }));
  await expect(call(IPC_CHANNELS.billingFinalizeOffline, { lines })).rejects.toThrow(
    "The disk of this computer is full. Nothing was saved yet",
  );
  // Each id is padded to 100 characters, so 200 of them need some 20,000 characters of room.
  const lineIds = lines.map((_, index) => `${index}`.padStart(100));
  await expect(call(IPC_CHANNELS.billingNoteIssue, lineIds, true)).resolves.toBe(false);
  // Not one of the 200 may stay behind from the failed note.
  expect(db.prepare("SELECT count(*) FROM sold_lines").pluck().get()).toBe(0);
});
