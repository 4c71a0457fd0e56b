/*
 * Checks how entries of an audit trail turn into the words, tone and link that a timeline shows.
 * RECEIPT and ENTRY are the common fixtures, and the tests vary a field or two of them. The
 * expected texts are the real translations, so a change of wording in the catalogue shows up here
 * too.
 */
import { expect, test } from "vitest";
import type { ActivityEntry, ActivityEvent } from "#shared/accounting/activity-log.ts";
import { activityChangeLine, activityEntryView, activityEventLink } from "./entry.ts";

const RECEIPT: ActivityEvent = {
  kind: "receipt",
  sourceId: "r1",
  billId: null,
  reference: "REC-902",
  amount: "124500",
  method: "upi",
  detail: "Paid by his brother",
};
const ENTRY: ActivityEntry = {
  id: "e1",
  action: "recorded",
  changes: [],
  event: RECEIPT,
  actorName: null,
  createdAt: "2026-06-10T05:12:00Z",
};

// The last row has a field without a translation, so its raw name stands as the label. The
// stockNote row shows the new value alone.
test.each([
  [{ field: "sellingPrice", from: null, to: "120" }, "Selling price: not set → 120"],
  [{ field: "tierPrice:Wholesale", from: "90", to: "95" }, "Wholesale price: 90 → 95"],
  [{ field: "payment:2", from: "cash", to: null }, "Payment 2: cash → not set"],
  [{ field: "stockNote", from: null, to: "Broken" }, "Reason: Broken"],
  [{ field: "shelfLife", from: "3", to: "4" }, "shelfLife: 3 → 4"],
])("a change reads “%$”", (change, line) => {
  expect(activityChangeLine(change)).toBe(line);
});

test("money that moved names its document, amount and way", () => {
  expect(activityEntryView(ENTRY, "c1")).toEqual({
    tone: "green",
    title: "Payment received",
    details: ["REC-902 · ₹1,24,500.00 · UPI", "Paid by his brother"],
    link: { to: "/customers/ledger?customer=c1", label: "Open" },
    actor: null,
    at: ENTRY.createdAt,
  });
  // Without an event, "recorded" is not treated as money and takes the amber tone of an update.
  expect(activityEntryView({ ...ENTRY, event: null }, "c1").tone).toBe("amber");
});

test("an event links only to what can be opened", () => {
  const linkOf = (event: Partial<ActivityEvent>, customerId: string | null = null) =>
    activityEventLink({ ...RECEIPT, ...event }, customerId);
  // A receipt opens in a customer's ledger, so without a customer there is nothing to link to.
  expect(linkOf({})).toBeNull();
  expect(linkOf({ kind: "payment" })).toBeNull();
  expect(linkOf({ kind: "payment", billId: "b1" })).toBe("/bills?bill=b1");
  expect(linkOf({ kind: "return_void" })).toBe("/returns?return=r1");
  // A customer id does not help here: supplier payments have no case in the switch and end at its
  // default.
  expect(linkOf({ kind: "supplier_payment" }, "c1")).toBeNull();
});
