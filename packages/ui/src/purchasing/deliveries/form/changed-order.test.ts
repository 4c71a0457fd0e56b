/*
 * Two pure functions are checked on one order before and after an edit that gave its lines new
 * ids. One carries the counted goods over to the new lines, the other says in words what changed.
 */
import { expect, test } from "vitest";
import type { PurchaseOrderLineResponse } from "#shared/commerce/purchase-orders.ts";
import { changesOfOrder, onOrderNow } from "./changed-order.ts";

const ordered = (id: string, itemId: string | null, name: string, quantity: string) =>
  ({ id, itemId, name, quantity }) as PurchaseOrderLineResponse;

test("what was counted follows its goods on an order that the office has edited", () => {
  const opened = {
    lines: [
      ordered("1", "tea", "Tea", "10"),
      ordered("2", "salt", "Salt", "5"),
      ordered("3", null, "Rope", "1"),
    ],
  };
  const now = {
    lines: [
      ordered("7", null, "Rope", "1.000"),
      ordered("8", "tea", "Tea", "12"),
      ordered("9", "oil", "Oil", "3"),
    ],
  };
  const counted = opened.lines.map(({ id }) => ({ purchaseOrderLineId: id, quantityReceived: "1" }));
  // Tea is found again by its item and Rope, which has none, by its name. Salt has left the order,
  // so it keeps its item without a line; soap never had one.
  expect(onOrderNow([...counted, { itemId: "soap", quantityReceived: "2" }], opened, now)).toEqual([
    { purchaseOrderLineId: "8", quantityReceived: "1" },
    { itemId: "salt", quantityReceived: "1" },
    { purchaseOrderLineId: "7", quantityReceived: "1" },
    { itemId: "soap", quantityReceived: "2" },
  ]);
  // Rope is not told of: 1 and 1.000 are compared as numbers.
  expect(changesOfOrder(counted, opened, now)).toEqual(["Tea: 10 → 12", "Salt: 5 → 0"]);
  expect(changesOfOrder(counted.slice(2), opened, now)).toEqual([]);
});
