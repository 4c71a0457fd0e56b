/*
 * Serves an item's stock movements in two pages, newest first, and checks that a correction on the
 * second page is found.
 */
import { expect, test } from "vitest";
import { testServer } from "#ui/testing/test-page.tsx";
import { correctedSince } from "./corrected-since.ts";

const at = (minute: number) => new Date(Date.UTC(2027, 0, 2, 10, minute)).toISOString();
const moved = (minute: number, reason: string, qtyDelta: number, balanceAfter: number) => ({
  ...{ createdAt: at(minute), reason },
  ...{ qtyDelta: String(qtyDelta), balanceAfter: String(balanceAfter) },
});

test("what a colleague has corrected is found behind all that was sold since", async () => {
  const pages: Record<string, object> = {
    first: { items: [moved(50, "sale", -1, 24), moved(40, "sale", -1, 25)], nextCursor: "2" },
    2: { items: [moved(30, "adjustment", -4, 26), moved(10, "sale", -1, 30)], nextCursor: "4" },
  };
  testServer({
    "GET /api/v1/inventory/items/sugar/stock-movements": (_body, _headers, query) =>
      pages[query.get("cursor") ?? "first"] ?? {},
  });
  // The stock now, 24, is the newest balance. At minute 30 the sum becomes -4, and 26 + 4 gives
  // the counted 30; the sale at minute 10 left 30 before the count at minute 20, which ends the
  // search.
  expect(await correctedSince("sugar", "30", Date.parse(at(20)))).toEqual({ by: -4, currentStock: "24" });
});
