/*
 * Sells from a small shop's mirror database with no server behind it, and checks what the counter
 * then holds: the returned record, the local tables and the outbox. Each test opens its own mirror
 * through openCounter, may change the shop by pulling other rows over it, and then makes its
 * documents at the fixed time NOW. Because numbering starts afresh in each mirror, a sequence of 1
 * after a refusal shows that the refused attempt used up no number. Most expected sums follow from
 * the default cart, so a change to its lines moves them in several tests.
 */
import { expect, test } from "vitest";
import { readBill } from "#main/mirror/tables/bills.ts";
import { readLocalEstimates } from "#main/mirror/tables/estimates.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import {
  markSent,
  type OutboxEntry,
  outboxStats,
  readEntry,
  undeliveredEntryFor,
} from "#main/sync/outbox.ts";
import type { OfflineCart } from "#shared/sync/offline-documents.ts";
import { pulledBranch, pulledSetting, pulledUser } from "#shared/sync/pulled-rows.fixture.ts";
import type { SyncItem } from "#shared/sync/tables.ts";
import { finalizeOffline } from "./bill.ts";
import { applyOfflineCustomerReceipt, createOfflineCustomer } from "./customer.ts";
import { createOfflineDraft } from "./draft.ts";
import { createOfflineEstimate } from "./estimate.ts";
import { BRANCH, item, openSmallShop, pull, RICE, TEA } from "./small-shop.fixture.ts";
import { forgetFormerIssues, noteIssue, readSoldLines } from "./sold-lines.ts";

/**
 * Bills made at this moment are dated 2026-07-14 and fall in the financial year 2627. One test
 * needs a registration from 2026-07-15 to lie in the future, so a later day here would turn that
 * shop into a registered one.
 */
const NOW = new Date("2026-07-14T09:00:00Z");
/**
 * Tea gives 1.5 × 105.00 = 157.50 with its tax inside, and rice 2 × 100.00 − 10 = 190.00 before
 * tax. Without a bill discount the sum is 157.50 + 224.20 = 381.70, which is rounded to 382.00.
 */
const cart = (change: Partial<OfflineCart> = {}): OfflineCart => ({
  lines: [
    { itemId: TEA, quantity: "1.5" },
    { itemId: RICE, quantity: "2", discountAmount: "10" },
  ],
  ...change,
});

function openCounter() {
  const db = openSmallShop(temporaryMirror());
  // Finds only an entry that still waits for delivery. Where there is none it throws with the
  // table and id, so a document that was never queued fails by name and not as a null further on.
  const entryOf = (table: OutboxEntry["entityTable"], id: string) => {
    const entry = readEntry(db, (table && undeliveredEntryFor(db, table, id)) ?? "");
    if (!entry) throw new Error(`Nothing waits for ${table} ${id}`);
    return entry;
  };
  return { db, entryOf };
}

test("a bill is priced, numbered, kept and queued as one record", () => {
  const { db, entryOf } = openCounter();
  // The 20.00 splits as 157.50 to 190.00, which makes 9.06 and 10.94. Tea keeps 148.44 with 7.07
  // of tax in it; rice keeps 179.06, and 32.23 of tax brings it to 211.29. Together that is
  // 359.73, so a rounding of 0.27 leads to the 360.00 that both payments cover.
  const bill = finalizeOffline(
    db,
    cart({
      billDiscount: "20.00",
      payments: [
        { method: "cash", amount: "300.00" },
        { method: "upi", amount: "60.00", reference: "ref" },
      ],
    }),
    NOW,
  );
  // Tea 157.50 with 5 % inside, rice 190.00 with 18 % on top; 20.00 off both by their value, before tax.
  expect(bill).toMatchObject({
    number: { number: "I-A-26-000001", seriesCode: "A", financialYear: "2627", seriesPeriod: "2627", seq: 1 },
    branchId: BRANCH,
    invoiceDate: "2026-07-14",
    taxPolicy: "regular",
    supplyKind: "intra",
    lines: [
      { itemName: "Tea", gstRate: "5", billDiscountShare: "9.06", lineTotal: "148.44", position: 0 },
      { itemName: "Rice", gstRate: "18", billDiscountShare: "10.94", lineTotal: "211.29", position: 1 },
    ],
    totals: {
      subtotal: "320.43",
      discountAmount: "20.00",
      taxAmount: "39.30",
      roundOff: "0.27",
      total: "360.00",
    },
  });
  // The queued body is compared whole, ids included: the server has to get the same bill that was
  // handed out here.
  expect(JSON.parse(entryOf("bills", bill.id).body ?? "")).toEqual(bill);
  expect(readBill(db, { number: "I-A-26-000001" })).toMatchObject({
    id: bill.id,
    total: "360.00",
    pendingSync: true,
    issued: bill,
    items: [
      { name: "Tea", quantity: "1.5", lineTotal: "148.44" },
      { name: "Rice", discount: "10" },
    ],
  });
  expect(db.prepare("SELECT mode, amount, reference FROM payments ORDER BY rowid").all()).toEqual([
    { mode: "cash", amount: "300.00", reference: null },
    { mode: "upi", amount: "60.00", reference: "ref" },
  ]);
  // Selling 1.5 of tea takes its hint from 5 to 3.5. Rice was sold as well but has no row, so a
  // sale does not create a hint where none was.
  expect(db.prepare("SELECT item_id, qty_hint FROM stock_hints").all()).toEqual([
    { item_id: TEA, qty_hint: "3.5" },
  ]);
});

test("no bill gets a number over another sum than the customer was asked for", () => {
  const { db } = openCounter();
  expect(() => finalizeOffline(db, cart({ agreedTotal: "370.00" }), NOW)).toThrow(
    "This bill comes to ₹382.00 on this counter, not ₹370.00",
  );
  // Asked for as 382 without decimals, the same cart passes, since both sums are compared in
  // paise. The number is still the first one.
  expect(finalizeOffline(db, cart({ agreedTotal: "382" }), NOW).number.seq).toBe(1);
});

test("an item that has a name for the paper is sold under it", () => {
  const { db } = openCounter();
  pull(db, "items", item(TEA, { name: "चाय 100 g", displayName: "Tea 100 g" }));
  expect(finalizeOffline(db, cart(), NOW).lines.map(({ itemName }) => itemName)).toEqual([
    "Tea 100 g",
    "Rice",
  ]);
});

test("what was typed under a line stands on its bill, and the item's own note where nothing was", () => {
  const { db } = openCounter();
  pull(db, "items", item(TEA, { printNote: "Keep dry" }));
  const line = { itemId: TEA, quantity: "1" };
  const lines = [{ ...line, description: "Lot 7, best before March" }, line];
  expect(finalizeOffline(db, cart({ lines }), NOW).lines).toMatchObject([
    { description: "Lot 7, best before March" },
    { description: "Keep dry" },
  ]);
});

test("a bill that cannot be stored gives its number back", () => {
  const { db } = openCounter();
  // This name has 300 characters. It gets through pricing and numbering and fails only at the
  // record's schema, when the number is already taken, so it takes the rollback of the whole
  // transaction to give it back.
  pull(db, "items", item(RICE, { name: "Rice ".repeat(60) }));
  expect(() => finalizeOffline(db, cart(), NOW)).toThrow("That bill cannot be saved as typed");
  expect(outboxStats(db).pending).toBe(0);
  // Overlong codes do not stop a sale as an overlong name does: the item code is cut from 200 to
  // 60 characters and the HSN code from 16 to 10.
  pull(db, "items", item(RICE, { name: "Rice", aliasCode: "x".repeat(200), hsnCode: "1".repeat(16) }));
  const { number, lines } = finalizeOffline(db, cart(), NOW);
  expect([number.seq, lines[1]?.itemCode?.length, lines[1]?.hsnCode?.length]).toEqual([1, 60, 10]);
});

// Each row changes the tea item, then its cart line, and ends with the refusal. The MRP is a limit
// on the price with tax: where tax comes on top, 101 at 5 % becomes 106.05 and passes 105,
// although 101 alone would not.
test.each<[string, Partial<SyncItem>, Partial<OfflineCart["lines"][0]>, string]>([
  ["a rate that is no slab", { gstRate: "15" }, {}, "Tea: 15% is not a GST slab this counter can bill at"],
  [
    "a price below the floor",
    { minSellingPrice: "90" },
    { unitPrice: "89.99" },
    "Tea: 89.99 is below this shop's floor of 90",
  ],
  ["a price above the MRP", { mrp: "105" }, { unitPrice: "105.01" }, "Tea: 105.01 is above the MRP of 105"],
  [
    "an MRP passed only with the tax",
    { mrp: "105", gstType: "exclusive" },
    { unitPrice: "101" },
    "Tea: 101 is above the MRP of 105",
  ],
  ["a discount above the line", {}, { discountAmount: "106" }, "Line discount exceeds the line value"],
  ["an unknown item", {}, { itemId: BRANCH }, `Item ${BRANCH} is not in this counter's catalogue`],
])("%s is refused, and nothing is written", (_, row, line, refusal) => {
  const { db } = openCounter();
  pull(db, "items", item(TEA, { name: "Tea", sellingPrice: "105.00", ...row }));
  expect(() => finalizeOffline(db, cart({ lines: [{ itemId: TEA, quantity: "1", ...line }] }), NOW)).toThrow(
    refusal,
  );
  expect(db.prepare("SELECT * FROM local_series").all()).toEqual([]);
});

test("what the shop lets pass passes: the floor exactly, any price under a warning, an inactive item", () => {
  const { db } = openCounter();
  pull(db, "items", item(TEA, { minSellingPrice: "90", mrp: "105", status: "inactive" }));
  const sell = (unitPrice: string) =>
    finalizeOffline(db, cart({ lines: [{ itemId: TEA, quantity: "1", unitPrice }] }), NOW).totals.total;
  // Both limits are inclusive, so 90 is not below the floor of 90 and 105 is not above the MRP of
  // 105. The tax is inside the price, which is why each total equals the price typed.
  expect([sell("90"), sell("105")]).toEqual(["90.00", "105.00"]);
  pull(db, "settings", pulledSetting("billing", "billing", { minSellingPriceEnforcement: "warn" }));
  expect(sell("1")).toBe("1.00");
});

// Rice has 10 off a gross of 200, which is 5 %: over a limit of 4.5 and just at one of 5. The
// bill's limit of 2 % is taken of 157.50 + 190.00 = 347.50, so 6.95 is the highest discount
// allowed and 7 is refused. With warnings only, even 300 goes through.
test.each<[string, object, Partial<OfflineCart>, string | undefined]>([
  ["a line over the limit", {}, {}, "Rice: the discount is over this shop's limit of 4.5%"],
  ["a bill over it", { maxItemDiscountPercent: 5 }, { billDiscount: "7" }, "limit of 2%"],
  ["both at it", { maxItemDiscountPercent: 5 }, { billDiscount: "6.95" }, undefined],
  ["a limit that only warns", { discountLimitEnforcement: "warn" }, { billDiscount: "300" }, undefined],
])("the shop's discount limit holds without the server: %s", (_, rules, change, refusal) => {
  const { db } = openCounter();
  const limits = { maxItemDiscountPercent: 4.5, maxCartDiscountPercent: 2, ...rules };
  pull(db, "settings", pulledSetting("billing", "billing", limits));
  const sell = () => finalizeOffline(db, cart(change), NOW);
  if (refusal) expect(sell).toThrow(refusal);
  else expect(sell).not.toThrow();
});

test("whoever may go beyond the shop's limits does so without the server too", () => {
  const { db } = openCounter();
  pull(db, "items", item(TEA, { sellingPrice: "105.00", minSellingPrice: "90" }));
  pull(db, "settings", pulledSetting("billing", "billing", { maxCartDiscountPercent: 2 }));
  pull(db, "users", pulledUser("manager", ["billing.discount.override"]), pulledUser("cashier", []));
  // Both limits are broken at once: 80 lies below the floor of 90, and 30 off 80 is far more than
  // 2 %. The cashier hears of the floor, because prices are checked before the discount limit; the
  // manager gets past both and bills 80 − 30 = 50.00.
  const lines = [{ itemId: TEA, quantity: "1", unitPrice: "80" }];
  const sell = (userId: string) =>
    finalizeOffline(db, cart({ lines, billDiscount: "30" }), NOW, userId).totals.total;
  expect(() => sell("cashier")).toThrow("below this shop's floor");
  expect(sell("manager")).toBe("50.00");
  expect(createOfflineEstimate(db, { lines }, NOW, "manager").totals.total).toBe("80.00");
});

// Expected are the tax policy, the kind of supply, and the rates of tea and rice. A state is
// matched whatever its case, outer spaces or short form, and a sale without one counts as made at
// home. A shop outside the regular scheme bills at rate 0, whatever rates its items have.
test.each([
  ["registered, sold to Goa", {}, "Goa", ["regular", "inter", "5", "18"]],
  ["registered, sold at home", {}, " KERALA ", ["regular", "intra", "5", "18"]],
  ["registered, sold at home by a short name", {}, "KL", ["regular", "intra", "5", "18"]],
  ["not registered", { gstin: null }, undefined, ["none", "intra", "0", "0"]],
  ["registered from tomorrow", { gstFrom: "2026-07-15" }, undefined, ["none", "intra", "0", "0"]],
  ["composition", { scheme: "composition" }, undefined, ["composition", "intra", "0", "0"]],
])("a bill of a shop that is %s", (_, registration, billingState, expected) => {
  const { db } = openCounter();
  pull(
    db,
    "branches",
    pulledBranch({ id: BRANCH, gstin: "32ABCDE1234F1Z5", state: "Kerala", ...registration }),
  );
  const document = billingState ? { document: { billingState, customFields: [] } } : {};
  const { taxPolicy, supplyKind, lines } = finalizeOffline(db, cart(document), NOW);
  expect([taxPolicy, supplyKind, ...lines.map(({ gstRate }) => gstRate)]).toEqual(expected);
});

test("a customer without a state buys where his GSTIN says, also when the cart does not tell", () => {
  const { db } = openCounter();
  const customerId = createOfflineCustomer(db, { name: "Asha", phone: "98470 11111" }, NOW).id;
  // Makes a new bill and a new estimate at each call, so both kinds are priced again after the
  // customer's row has changed.
  const kinds = () => [
    finalizeOffline(db, cart({ customerId }), NOW).supplyKind,
    createOfflineEstimate(db, { ...cart(), customerId }, NOW).supplyKind,
  ];
  expect(kinds()).toEqual(["intra", "intra"]);
  // The first two digits of a GSTIN are its state code. 27 is another state than the shop's, so
  // the supply becomes inter although the customer's state is still empty.
  db.prepare("UPDATE customers SET gstin = '27AAPFU0939F1ZV'").run();
  expect(kinds()).toEqual(["inter", "inter"]);
});

test("what was made in one outage goes in its order: customer, estimate, bill", () => {
  const { db, entryOf } = openCounter();
  const customer = createOfflineCustomer(db, { name: "Asha", phone: "98470 11111" }, NOW);
  const customerId = customer.id;
  const estimate = createOfflineEstimate(db, { ...cart(), customerId }, NOW);
  const draft = createOfflineDraft(db, { ...cart(), customerId }, NOW);
  const bill = finalizeOffline(db, cart({ customerId, convertedFromEstimateId: estimate.id }), NOW);
  const [first, second] = [entryOf("customers", customerId), entryOf("estimates", estimate.id)];
  // An entry may wait for two others, an estimate and a customer. The draft waits under the bills
  // table just as a bill does, but with no estimate before it.
  const waitsFor = ({ dependsOn, dependsOnCustomer }: OutboxEntry) => [dependsOn, dependsOnCustomer];
  expect([first, second, entryOf("bills", draft.id), entryOf("bills", bill.id)].map(waitsFor)).toEqual([
    [null, null],
    [null, first.id],
    [null, first.id],
    [second.id, first.id],
  ]);
  expect([estimate.number.number, draft.number.number]).toEqual(["EST-A-26-000001", "D-A-26-000001"]);

  const [listed] = readLocalEstimates(db, { search: "EST-A", limit: 5 });
  expect(listed).toEqual({ ...estimate, convertedBillId: bill.id, deliveredAt: null });
  const other = createOfflineEstimate(db, cart(), NOW);
  // Without its totals the stored body no longer reads as an estimate. The list has to leave out
  // that one row and still return the other.
  db.prepare("UPDATE outbox SET body = json_remove(body, '$.totals') WHERE entity_id = ?").run(other.id);
  expect(readLocalEstimates(db, { limit: 5 })).toEqual([listed]);

  // Once the estimate is delivered there is nothing left to wait for, so the next bill depends on
  // the customer alone, who is still in the queue.
  markSent(db, second, NOW);
  const next = finalizeOffline(db, cart({ customerId, convertedFromEstimateId: estimate.id }), NOW);
  expect(waitsFor(entryOf("bills", next.id))).toEqual([null, first.id]);
  expect(db.prepare("SELECT synced_at FROM local_estimates").pluck().get()).toBe(NOW.toISOString());
});

test("a bill that comes back to the screen after it was sold is not sold again", () => {
  const { db } = openCounter();
  const sold = finalizeOffline(db, cart({ lineIds: ["l1", "l2"] }), NOW);
  // The same lines return the bill already made, with its number. A cart that mixes a sold line
  // with a new one, such as l2 with l3, is refused, as it matches no earlier bill as a whole.
  expect(finalizeOffline(db, cart({ lineIds: ["l1", "l2"] }), NOW)).toEqual(sold);
  expect(() => finalizeOffline(db, cart({ lineIds: ["l2", "l3"] }), NOW)).toThrow(
    "Some of this was saved already as I-A-26-000001.",
  );
  expect(() => noteIssue(db, ["l2", "l3"], true)).toThrow("Some of this was saved already as I-A-26-000001.");
  expect(readSoldLines(db, ["l2", "l3"])).toEqual([{ lineId: "l2", billNumber: "I-A-26-000001" }]);
  expect(outboxStats(db).pending).toBe(1);
});

test("what the server was asked to issue is not sold here as well, unless it refused", () => {
  const { db } = openCounter();
  // The result tells whether one of the lines had left for the server before: not at the first
  // call, but at the second, because of l1.
  expect([noteIssue(db, ["l1"], true), noteIssue(db, ["l1", "l2"], true)]).toEqual([false, true]);
  expect(readSoldLines(db, ["l1"])).toEqual([]);
  for (const make of [finalizeOffline, createOfflineDraft])
    expect(() => make(db, cart({ lineIds: ["l1"] }), NOW)).toThrow("may have issued this bill already");
  // Passing false records that the server refused, which frees l1 to be sold here. The bill gets
  // number 1, as the attempts above took none.
  noteIssue(db, ["l1"], false);
  expect(finalizeOffline(db, cart({ lineIds: ["l1"] }), NOW).number.seq).toBe(1);
});

test("only the latest lines that left for the server are remembered, and all that were sold here", () => {
  const { db } = openCounter();
  finalizeOffline(db, cart({ lineIds: ["sold here"] }), NOW);
  for (const line of ["first", "second", "latest"]) noteIssue(db, [line], true);
  // The limit of 1 counts only lines noted for the server, so "first" and "second" go. The line
  // sold here stays although it is the oldest, since it guards against a second bill.
  forgetFormerIssues(db, 1);
  expect(db.prepare("SELECT line_id FROM sold_lines ORDER BY rowid").pluck().all()).toEqual([
    "sold here",
    "latest",
  ]);
});

test("a phone number belongs to one customer, until the server has merged them", () => {
  const { db } = openCounter();
  const draft = { name: "Asha", phone: "98470 11111" };
  const { id } = createOfflineCustomer(db, draft, NOW);
  expect(() => createOfflineCustomer(db, draft, NOW)).toThrow("Asha already uses the number 98470 11111");
  // BRANCH only serves as an id other than the local one. That difference retires the local row,
  // and with it the row's hold on the phone number.
  const receipt = { localId: id, customerId: BRANCH, collapsed: true, replayed: false, name: "Asha S" };
  applyOfflineCustomerReceipt(db, receipt, NOW);
  expect(createOfflineCustomer(db, draft, NOW).id).not.toBe(id);
});

test("a counter that may not bill by itself says why", () => {
  const { db } = openCounter();
  // The steps build on one another. Empty billing settings leave drafts off but estimates on, and
  // the branch is pulled anew with its default mode before the device is switched off, or the
  // numbering refusal might hide the later ones.
  pull(db, "settings", pulledSetting("billing", "billing", {}));
  const today = { ...cart(), billDiscount: "1000" };
  expect(() => createOfflineDraft(db, cart(), NOW)).toThrow("Saving invoices as drafts is turned off");
  expect(() => createOfflineEstimate(db, today, NOW)).toThrow("Bill discount exceeds the bill value");
  pull(db, "branches", pulledBranch({ id: BRANCH, numberMode: "off" }));
  expect(() => finalizeOffline(db, cart(), NOW)).toThrow(
    "so this counter cannot issue a bill until it is back online.",
  );
  pull(db, "branches", pulledBranch({ id: BRANCH }));
  db.exec("INSERT INTO meta SELECT 'revoked_device_id', value FROM meta WHERE key = 'device_id'");
  expect(() => finalizeOffline(db, cart(), NOW)).toThrow("This counter has been switched off");
  // This removes the device id along with the mark of its being switched off, so the counter
  // counts as never activated.
  db.exec("DELETE FROM meta");
  expect(() => finalizeOffline(db, cart(), NOW)).toThrow(
    "This counter has not been activated yet, so it cannot issue a bill offline.",
  );
});
