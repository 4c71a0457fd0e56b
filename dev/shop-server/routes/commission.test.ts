/*
 * Tests commission through the shop's API, from plans and salespersons through bills, payments and
 * returns to payouts and the books. One shop is opened for all tests and its state carries over,
 * so tests make their own salespersons and read the balance of just that person. Where a figure
 * covers the whole shop, such as the debt on the books, it is held against the balances of
 * everybody. `ask` hands back the data of a reply, while `till.call` serves where the test has to
 * look at an error.
 */
import { randomUUID } from "node:crypto";
import { expect, test } from "vitest";
import type { AccountBalancesResponse } from "#shared/accounting/account-ledgers.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CommissionBalance, CommissionEntryResponse } from "#shared/commerce/commission.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { openShop } from "../shop.fixture.ts";

const { till } = await openShop();

/**
 * A string pattern replaces the first match only, so "POST /bills" becomes "POST /api/v1/bills"
 * and later spaces stay.
 */
const ask = <Data>(line: string, body?: unknown) => till.get<Data>(line.replace(" ", " /api/v1"), body);

/**
 * Gives each caller a plan and a person of its own. `balance` asks the server anew on every call,
 * so it can be used before and after a step.
 */
async function hire(plan: object) {
  const made = await ask<{ id: string }>("POST /commission-plans", { name: "Starter", ...plan });
  const person = { name: "Meenakshi Pillai", phone: "9000000001", commissionPlanId: made.id };
  const { id } = await ask<{ id: string }>("POST /salespersons", person);
  return { planId: made.id, id, balance: () => balanceOf(id) };
}

const balanceOf = async (id: string) =>
  (await ask<CommissionBalance[]>(`GET /commission/balances?salespersonId=${id}`))[0];

/** Two packets that come to `price` together, with 18 % GST on top where `gst` says so. */
async function sell(salespersonId: string, price: number, { off = "0", gst = "0", paid = "all" } = {}) {
  // Two packets at half the price let a test send back one of them: for 1000 that is 500, half of
  // the commission.
  const line = { itemName: "Gift wrap", quantity: "2", unitPrice: String(price / 2), uom: "pcs" };
  const draft = await ask<BillDetailResponse>("POST /bills", {
    salespersonId,
    customerName: "Somebody",
    customerPhone: "9000000002",
    lines: [{ ...line, gstRate: gst, gstType: "exclusive" }],
    discountAmount: off,
    idempotencyKey: randomUUID(),
  });
  // "all" pays the total the server worked out, with discount and GST in it. An amount leaves the
  // rest of the bill owing.
  const amount = paid === "all" ? draft.total : paid;
  const payments = [{ method: "cash", amount }];
  return ask<BillDetailResponse>(`POST /bills/${draft.id}/finalize`, { payments });
}

/**
 * With "1001" the first slab runs from 0 to 1000 at 1 % and the second starts at 1001 with 5 %.
 */
const SLABS = (next: string) => [
  { fromAmount: "0", toAmount: String(Number(next) - 1), ratePercent: "1" },
  { fromAmount: next, ratePercent: "5" },
];
const percent = (percentageRate: string, more = {}) => ({ type: "percentage", percentageRate, ...more });
/**
 * A bill is paid at the slab it reaches, and earlier bills keep their rate. By revenue, 500 earns
 * 5 and the next 2000 earns 100, together 105. By count, the first 2000 earns 20 and the second,
 * as bill number two, 100, together 120.
 */
const tiered = (tieredMetric: string, next: string) => ({
  type: "tiered",
  tieredMetric,
  tieredSlabs: SLABS(next),
});

// Each row holds a title, the plan, the prices of the bills, the terms of sale and the sum earned.
// Uncapped, two bills of 2000 at 5 % would earn 200, and one of 1000 would earn 50. The last three
// rows sell the same bill, 2000 less 200 with 18 % GST, on different bases: 10 % of 1800 is 180,
// of 2000 is 200, and of 2000 with GST, 2360, is 236.
test.each([
  ["at most 150 a month", percent("5", { maxPerMonthAmount: "150" }), [2000, 2000], {}, "150.00"],
  ["at most 10 a bill", percent("5", { maxPerBillAmount: "10" }), [1000], {}, "10.00"],
  ["the slab that the month's sales reach", tiered("revenue", "1001"), [500, 2000], {}, "105.00"],
  ["the slab that the month's bills reach", tiered("count", "2"), [2000, 2000], {}, "120.00"],
  ["an amount for each bill", { type: "flat", flatAmount: "25" }, [2000, 10], {}, "50.00"],
  ["after discounts", percent("10"), [2000], { off: "200", gst: "18" }, "180.00"],
  [
    "before discounts",
    percent("10", { basisDiscount: "gross" }),
    [2000],
    { off: "200", gst: "18" },
    "200.00",
  ],
  [
    "before discounts, with GST",
    percent("10", { basisDiscount: "gross", basisGst: "incl" }),
    [2000],
    { off: "200", gst: "18" },
    "236.00",
  ],
])("a plan pays %s", async (_, plan, bills, terms, earned) => {
  const person = await hire(plan);
  // One bill after another, since monthly caps and slabs depend on what was sold before.
  for (const price of bills) await sell(person.id, price, terms);
  expect((await person.balance())?.earned).toBe(earned);
});

test("what was earned stays, whatever becomes of plan and person", async () => {
  const person = await hire(percent("10"));
  await sell(person.id, 1000);
  // The first 1000 earned 100 at 10 %; the second earns 10 at the new 1 %, which makes the 110
  // below.
  await ask(`PATCH /commission-plans/${person.planId}`, { percentageRate: "1" });
  await sell(person.id, 1000);
  // Changing a plan adds a version, newest first. Matching an array also checks its length, so
  // there must be exactly two.
  expect(await ask(`GET /commission-plans/${person.planId}/versions`)).toMatchObject([
    { percentageRate: "1" },
    { percentageRate: "10" },
  ]);
  // Neither the move to a 50 % plan nor deleting the old plan may work the 110 out again.
  const other = await hire(percent("50"));
  await ask(`PATCH /salespersons/${person.id}`, { commissionPlanId: other.planId });
  await ask(`DELETE /commission-plans/${person.planId}`);
  expect(await person.balance()).toMatchObject({ earned: "110.00", outstanding: "110.00" });

  // A person who is still owed money can't be deleted; after the payout of the full 110 the same
  // request is made again.
  const removal = await till.call(`DELETE /api/v1/salespersons/${person.id}`);
  expect(removal.error?.code).toBe("CONFLICT");
  await ask("POST /commission/payouts", { salespersonId: person.id, paymentMethod: "upi", amount: "110" });
  await ask(`DELETE /salespersons/${person.id}`);
});

test("the code of a salesperson is never given twice", async () => {
  const person = { name: "Somebody", phone: "9000000003" };
  const add = (more = {}) => till.call("POST /api/v1/salespersons", { ...person, ...more });
  const first = (await add()).data as SalespersonResponse;
  // Sending a code that is in use is refused. After the deletion the server picks the code itself,
  // and it must not fall back on the freed one.
  expect((await add({ code: first.code })).error?.code).toBe("CONFLICT");
  await ask(`DELETE /salespersons/${first.id}`);
  expect(((await add()).data as SalespersonResponse).code).not.toBe(first.code);
});

test("where payment is awaited, a bill earns with the payment that clears it", async () => {
  // This setting holds for the whole shop, so the last line of the test puts it back for the tests
  // that follow.
  await ask("PUT /settings/modules", { value: { commissionCalculation: "on_payment_received" } });
  const person = await hire(percent("10"));
  // With 100 of 1000 paid, nothing is earned yet, not even a tenth of the commission. The 900 that
  // clears the bill brings the full 100.
  const bill = await sell(person.id, 1000, { paid: "100" });
  expect((await person.balance())?.earned).toBe("0.00");
  await ask(`POST /bills/${bill.id}/payments`, { method: "cash", amount: "900" });
  expect((await person.balance())?.earned).toBe("100.00");
  // The bill is read again because the copy from the sale doesn't hold the later payment. Voiding
  // the last one, the 900, opens the bill again and takes the commission back.
  const paid = await ask<BillDetailResponse>(`GET /bills/${bill.id}`);
  await ask(`POST /payments/collections/${paid.payments.at(-1)?.id}/void`, { reason: "It bounced" });
  expect(await person.balance()).toMatchObject({ earned: "0.00", outstanding: "0.00" });
  await ask("PUT /settings/modules", { value: { commissionCalculation: "on_bill_creation" } });
});

test("goods that came back leave room under the month's cap", async () => {
  // The first sale uses up the whole cap of 100. Sending both packets back frees it, so the second
  // sale earns 100 again; if the return didn't free the cap, nothing would be outstanding.
  const person = await hire(percent("10", { maxPerMonthAmount: "100" }));
  const { id: billId, items } = await sell(person.id, 1000);
  const lines = [{ billItemId: items[0]?.id, quantity: "2" }];
  await ask("POST /returns", { billId, lines, reason: "defective", refundMethod: "cash" });
  await sell(person.id, 1000);
  expect(await person.balance()).toMatchObject({ outstanding: "100.00" });
});

test("a payout is made once, and what came back is owed back", async () => {
  const person = await hire(percent("2"));
  const bill = await sell(person.id, 1000);
  expect(await person.balance()).toMatchObject({ earned: "20.00", outstanding: "20.00" });

  const payout = { salespersonId: person.id, paymentMethod: "cash", amount: "15" };
  // Both requests carry the same key, so the second must not pay again: 15 is paid and 5 of the 20
  // stays owed.
  const once = { ...payout, idempotencyKey: randomUUID() };
  await ask("POST /commission/payouts", once);
  await ask("POST /commission/payouts", once);
  expect(await person.balance()).toMatchObject({ paid: "15.00", outstanding: "5.00" });
  const refused = async (changes: object) =>
    (await till.call("POST /api/v1/commission/payouts", { ...payout, ...changes })).error?.message;
  // `payout` asks for 15 again, without a key, while 5 is owed.
  expect(await refused({})).toMatch(/is owed ₹5.00$/);
  expect(await refused({ amount: "0" })).toBeDefined();
  // An amount of 1 would fit within the 5 owed, which leaves the date in the future as the ground
  // for refusal.
  expect(await refused({ amount: "1", paidAt: "2099-01-01" })).toBeDefined();

  // Sends back one of the two packets on each call, which takes back 10 of the 20 earned.
  const sendBack = () =>
    ask("POST /returns", {
      billId: bill.id,
      lines: [{ billItemId: bill.items[0]?.id, quantity: "1" }],
      reason: "defective",
      refundMethod: "cash",
    });
  const entry = async () =>
    (await ask<Page<CommissionEntryResponse>>("GET /commission/entries")).items.find(
      ({ billId }) => billId === bill.id,
    );
  // Commission owed is a liability, so credit less debit gives the debt. An account without a row
  // counts as 0.
  const debtOnTheBooks = async () => {
    const { rows } = await ask<AccountBalancesResponse>("GET /accounting/trial-balance");
    const owed = rows.find(({ name }) => name === "Commission Payable");
    return Number(owed?.credit ?? 0) - Number(owed?.debit ?? 0);
  };
  const owed = await debtOnTheBooks();
  await sendBack();
  // The entry shrinks to 10 and still counts as paid, since 15 went out. The person now owes the
  // shop 5: 20 earned, less 10 reversed, less 15 paid.
  expect(await entry()).toMatchObject({ status: "paid", commissionAmount: "10.00" });
  expect(await person.balance()).toMatchObject({ reversed: "10.00", outstanding: "-5.00" });
  await sendBack();
  expect((await entry())?.status).toBe("reversed");
  const everybody = await ask<CommissionBalance[]>("GET /commission/balances");
  // The account in the books holds the debt to all salespersons, so it is compared with the sum of
  // everybody's balances.
  const outstanding = everybody.reduce((sum, balance) => sum + Number(balance.outstanding), 0);
  // Two checks in one: the debt on the books now, and the debt before the returns less the two
  // reversals of 10, must both equal what is outstanding.
  expect([await debtOnTheBooks(), owed - 20]).toEqual([outstanding, outstanding]);
  // Nothing is left to pay out, though the balance is below zero: the 15 paid stands against no
  // earnings.
  expect(await person.balance()).toMatchObject({ reversed: "20.00", outstanding: "-15.00", unpaidCount: 0 });
});
