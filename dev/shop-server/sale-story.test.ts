/*
 * Sells kettles through the shop's HTTP paths and checks what each later step does to the figures:
 * payments, edits, returns, cancellations, restorations and receipts. One shop and one till,
 * opened at the top, serve all the tests, so stock, money and billing settings carry over from one
 * to the next. For that reason the money and stock checks take a reading first and compare
 * differences, while others look up one customer's or one bill's own records. Most steps go
 * through `enter`; where a refusal is expected, `till.call` is used and its `error` read.
 */
import { expect, test } from "vitest";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PaymentRow } from "#shared/commerce/payments.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import type { CashBookResponse } from "#shared/reports/cash-statements.ts";
import type { ShiftDashboard } from "#shared/reports/dashboards.ts";
import type { CustomerStatementResponse } from "#shared/reports/party-statements.ts";
import { addDays } from "#shared/rules/business-date.ts";
import { type Standing, since, standing } from "./books.fixture.ts";
import { openShop, today } from "./shop.fixture.ts";

const { shop, till } = await openShop();
/**
 * These switches are sent again further down, where the receipt test adds its own setting to them.
 * The edits of paid bills below depend on them.
 */
const correcting = {
  allowInvoiceEditing: true,
  allowEditPaidInvoices: true,
  allowEditInvoicePayments: true,
};
await till.get("PUT /api/v1/settings/billing", { value: { enableRoundOff: false, ...correcting } });

const enter = <Answer>(path: string, body: object = {}) => till.get<Answer>(`POST /api/v1${path}`, body);

/** A kettle costs the shop 600 and is sold for 1,000 and 18 % GST. */
async function kettle(name: string): Promise<ItemWithCostResponse> {
  // The unit is found by its code in the shop's state, because the item wants the unit's id.
  const pieces = shop.state.shop.units.all().find(({ code }) => code === "pcs")?.id;
  return enter("/inventory/items", {
    ...{ name, unitId: pieces, gstRate: "18", gstType: "exclusive", taxCategory: "taxable" },
    ...{ sellingPrice: "1000", purchasePrice: "600", costPriceType: "exclusive", openingStock: "10" },
  });
}

/**
 * Selling takes two calls: the bill is entered with its lines, then finalized with the payments.
 * An empty `buyer` makes it a walk-in's bill, and an empty `payments` leaves the whole sum owing.
 * The answer of the second call is returned, so callers read line ids and bill numbers from the
 * finalized bill.
 */
async function sell(itemId: string, quantity: string, buyer: object, payments: object[]) {
  const { id } = await enter<BillDetailResponse>("/bills", { ...buyer, lines: [{ itemId, quantity }] });
  return enter<BillDetailResponse>(`/bills/${id}/finalize`, { payments });
}

test("a sale is followed by bill, customer, stock, money, tax and profit through all that becomes of it", async () => {
  const { id: itemId } = await kettle("Steel kettle");
  const buyer = await enter<CustomerResponse>("/customers", { name: "Hemali Kolhar", phone: "9000000011" });
  const customerId = buyer.id;
  // Read after the kettle is entered, so its opening stock of 10 is already in the start and drops
  // out of the differences.
  const start = await standing(till, itemId);
  // Declared with `let`, since the edit below puts its own answer here; `sums` reads `bill.id`
  // afresh on every call.
  let bill = await sell(itemId, "2", { customerId }, [{ method: "cash", amount: "1000" }]);

  // Reads the first bill, the customer, the statement and the shop's standing side by side, which
  // works because nothing is being written meanwhile. `due` is what is open on the first bill
  // alone, `owes` what the customer owes altogether; the two part ways once there is a second
  // bill.
  const sums = async () => {
    const [now, { balanceDue: due }, { balanceDue: owes }, statement] = await Promise.all([
      standing(till, itemId),
      till.get<BillDetailResponse>(`GET /api/v1/bills/${bill.id}`),
      till.get<{ balanceDue: string }>(`GET /api/v1/customers/${customerId}`),
      till.get<CustomerStatementResponse>(`GET /api/v1/reports/customer-statement?customerId=${customerId}`),
    ]);
    // Checked at every step: the statement has to close on the very balance the customer's own
    // record shows.
    expect(statement.closingBalance).toBe(owes);
    return { due, owes, ...since(start, now) };
  };
  // `toEqual` compares the whole object, so although the type lets a figure be left out, a missing
  // one fails the step. `step` is the message shown on failure.
  const stands = async (step: string, expected: Partial<Standing> & { due: string; owes: string }) =>
    expect(await sums(), step).toEqual(expected);

  // Two kettles: 2 × 600 leave the stock's value, 2 × 180 are tax, and 2 × (1,000 − 600) are
  // profit. How the bill gets paid changes none of these, so the same figures hold for the next
  // step too.
  const sold = { stock: -2, goods: -1200, tax: 360, profit: 800 };
  await stands("two kettles for 2,360, of which 1,000 in cash", {
    ...{ due: "1360.00", owes: "1360.00", cash: 1000, bank: 0 },
    ...sold,
  });

  await enter(`/bills/${bill.id}/payments`, { method: "upi", amount: "500" });
  // The receipt names the customer and no bill, yet it must lower the open one: 1,360 − 500 − 300
  // = 560.
  await enter("/receipts", { customerId, method: "cash", amount: "300" });
  await stands("500 by UPI on the bill, and a receipt of 300", {
    ...{ due: "560.00", owes: "560.00", cash: 1300, bank: 500 },
    ...sold,
  });

  // The receipt's 300 stay, and 880 of the 1,500 taken at the counter.
  const [line] = bill.items;
  // `sourceLineId` ties the new line to the one already sold. The bill falls from 2,360 to 1,180,
  // and with the receipt's 300 kept on it, 1,500 − 880 = 620 are over.
  bill = await enter(`/bills/${bill.id}/edit`, {
    lines: [{ itemId, quantity: "1", sourceLineId: line?.id }],
    excess: "refund",
    refundMethod: "cash",
  });
  // The 620 leave the cash drawer, 1,300 − 620 = 680, though 500 of the bill's money came by UPI;
  // the bank keeps its 500.
  const corrected = { due: "0.00", stock: -1, goods: -600, cash: 680, bank: 500, tax: 180, profit: 400 };
  await stands("it was only one kettle, and 620 go back", { owes: "0.00", ...corrected });

  // From here `due` still speaks of the first bill, which is settled, so the new 1,180 show up in
  // `owes` only.
  const other = await sell(itemId, "1", { customerId }, []);
  const both = { stock: -2, goods: -1200, cash: 680, bank: 500, tax: 360, profit: 800 };
  await stands("another one on credit", { due: "0.00", owes: "1180.00", ...both });

  // Stock, tax and profit go back by one kettle while cash and bank stay put, because the refund
  // is credit. Its 1,180 are used up at once by the second bill.
  const { id: returnId } = await enter<ReturnResponse>("/returns", {
    billId: bill.id,
    lines: [{ billItemId: bill.items[0]?.id, quantity: "1" }],
    reason: "defective",
    refundMethod: "credit",
  });
  const one = { due: "0.00", stock: -1, goods: -600, cash: 680, bank: 500, tax: 180, profit: 400 };
  await stands("the first comes back for store credit, which settles the second", { owes: "0.00", ...one });
  expect(await till.get<BillDetailResponse>(`GET /api/v1/bills/${other.id}`)).toMatchObject({
    balanceDue: "0.00",
  });
  // Two bills of 1,180 make the total of 2,360. Half was paid in money and half settled by the
  // credit, so nothing is outstanding although only 1,180 were collected.
  expect(
    await till.get(`GET /api/v1/bills/summary?customerIds=${customerId}`),
    "store credit is no money that was collected",
  ).toMatchObject({ total: "2360.00", collected: "1180.00", outstanding: "0.00" });
  // While a return stands against the bill, it can't be cancelled. The same request goes through
  // further down, once the return itself is voided.
  const refused = await till.call(`POST /api/v1/bills/${bill.id}/void`, { reason: "Wrong customer" });
  expect(refused.error?.message).toMatch(/returned against this invoice/);

  // Voiding the return takes its credit off the second bill again, so 1,180 are owed once more and
  // the kettle counts as sold.
  await enter(`/returns/${returnId}/void`, { reason: "It works after all" });
  await stands("the return was a mistake", { due: "0.00", owes: "1180.00", ...both });

  // The goods, tax and profit of one kettle are undone but no money is handed out. The 1,180 paid
  // for this bill pass to the customer and cover the second one.
  await enter(`/bills/${bill.id}/void`, { reason: "Wrong customer" });
  await stands("the first bill is cancelled, and its 1,180 stay as an advance", { owes: "0.00", ...one });

  await enter(`/bills/${bill.id}/restore`);
  await stands("and brought back", { due: "0.00", owes: "1180.00", ...both });

  const ledger = () =>
    till.get<CustomerStatementResponse>(`GET /api/v1/reports/customer-statement?customerId=${customerId}`);
  const { closingBalance, rows } = await ledger();
  // Gives the credit amounts of one type of row, leaving out rows that credit nothing. The edit
  // took 2,360 down to 1,180 and the cancellation credited 1,180, which stays in the ledger after
  // the restoration.
  const creditsOf = (wanted: string) =>
    rows.filter(({ type, credit }) => type === wanted && credit !== "0.00").map(({ credit }) => credit);
  expect([creditsOf("edit"), creditsOf("invoice")], "the edit, and the cancellation").toEqual([
    ["1180.00"],
    ["1180.00"],
  ]);
  // No document changes between the two readings. In this mode the same history must close on the
  // same balance, with no row carrying a note.
  await till.get("PUT /api/v1/settings/billing", { value: { editRecordMode: "rewrite" } });
  const rewritten = await ledger();
  expect([rewritten.closingBalance, rewritten.rows.some(({ note }) => note)]).toEqual([
    closingBalance,
    false,
  ]);
});

test("a walk-in's money goes back when the bill is cancelled, and comes again when it is restored", async () => {
  const { id: itemId } = await kettle("Copper kettle");
  const start = await standing(till, itemId);
  // The 1,180 of one kettle in two parts, so that cash and bank can be followed separately. There
  // is no customer here to hold an advance, which is why the cancellation below brings both back
  // to 0.
  const bill = await sell(itemId, "1", {}, [
    { method: "cash", amount: "180" },
    { method: "upi", amount: "1000" },
  ]);
  const sold = { stock: -1, goods: -600, cash: 180, bank: 1000, tax: 180, profit: 400 };
  expect(since(start, await standing(till, itemId))).toEqual(sold);
  await enter(`/bills/${bill.id}/void`, { reason: "Changed his mind" });
  expect(since(start, await standing(till, itemId))).toEqual({
    ...{ stock: 0, goods: 0, cash: 0, bank: 0, tax: 0, profit: 0 },
  });
  await enter(`/bills/${bill.id}/restore`);
  expect(since(start, await standing(till, itemId))).toEqual(sold);

  // `tenders` states afresh how the bill was paid instead of adding to it: the 1,000 leave the
  // bank and cash rises from 180 to 1,180, while goods, tax and profit stay.
  await enter(`/bills/${bill.id}/edit`, {
    lines: [{ itemId, quantity: "1", sourceLineId: bill.items[0]?.id }],
    tenders: [{ method: "cash", amount: "1180" }],
  });
  expect(since(start, await standing(till, itemId)), "it was all cash").toEqual({
    ...sold,
    cash: 1180,
    bank: 0,
  });
});

test("a bill stays paid when what went back in cash was paid by another method", async () => {
  const { id: itemId } = await kettle("Iron kettle");
  const bill = await sell(itemId, "2", {}, [{ method: "upi", amount: "2360" }]);
  const edit = `/bills/${bill.id}/edit`;
  // Halving the bill hands back 1,180 in cash although 2,360 came by UPI, so the refund and the
  // payment are of different methods.
  await enter(edit, { lines: [{ itemId, quantity: "1" }], refundMethod: "cash" });
  const tenders = [{ method: "card", amount: "1180" }];
  // Restating the payment as 1,180 by card must still come to exactly the bill's total, with the
  // earlier cash refund neither counted twice nor lost.
  expect(await enter(edit, { lines: [{ itemId, quantity: "1" }], tenders })).toMatchObject({
    amountPaid: "1180.00",
    balanceDue: "0.00",
  });
});

test("what was owed at the start stands in every period, whenever it was written down", async () => {
  const owing = { name: "Meenal Ravade", phone: "9000000012", openingBalance: "1500" };
  const { id: customerId } = await enter<CustomerResponse>("/customers", owing);
  const yesterday = addDays(today, -1);
  // Dated a day before the customer is entered. A statement that ends yesterday must therefore
  // begin with the 1,500 all the same, and close on 1,500 − 600 = 900.
  await enter("/receipts", { customerId, method: "cash", amount: "600", receiptDate: yesterday });
  expect(
    await till.get(`GET /api/v1/reports/customer-statement?customerId=${customerId}&to=${yesterday}`),
  ).toMatchObject({ openingBalance: "1500.00", closingBalance: "900.00" });
});

test("money that is paid with an invoice belongs to its day, and what is paid later to the day on which it comes", async () => {
  const { id: itemId } = await kettle("Glass kettle");
  // Has to be another day than `today`: if they were the same, both cash book readings would rise
  // by 1,180 and the split could not be seen.
  const paper = "2026-11-28";
  const { id: customerId } = await enter<CustomerResponse>("/customers", {
    name: "Perrin Aldous",
    phone: "9000000023",
  });
  // Three sums in a fixed order: receipts of the invoice's day, receipts of today, and today's
  // collection on the dashboard. A dashboard without `money` gives NaN, which fails the comparison
  // instead of passing for 0.
  const taken = async () => {
    const received = async (day: string) => {
      const book = await till.get<CashBookResponse>(`GET /api/v1/reports/cash-book?from=${day}&to=${day}`);
      return Number(book.totalReceipts);
    };
    const { money } = await till.get<ShiftDashboard>("GET /api/v1/dashboard/shift");
    return [await received(paper), await received(today), Number(money?.collectedToday)];
  };
  const before = await taken();
  const draft = { customerId, invoiceDate: paper, lines: [{ itemId, quantity: "1" }] };
  const { id } = await enter<BillDetailResponse>("/bills", draft);
  await enter(`/bills/${id}/finalize`, { payments: [{ method: "cash", amount: "1000" }] });
  await enter(`/bills/${id}/payments`, { method: "cash", amount: "180" });
  const after = await taken();
  // The 1,000 given while finalizing count on the invoice's day, the 180 paid afterwards count
  // today, and the dashboard agrees with today's cash book.
  expect(after.map((sum, at) => sum - (before[at] ?? 0))).toEqual([1000, 180, 180]);
  const { items } = await till.get<Page<PaymentRow>>("GET /api/v1/payments?search=Perrin");
  expect(items.map(({ date, amount }) => [date, amount])).toEqual([
    [today, "180.00"],
    [paper, "1000.00"],
  ]);
});

test("a payment that was given back can't be cancelled as well", async () => {
  const { id: itemId } = await kettle("Clay kettle");
  const half = { amount: "1180" };
  const { id } = await sell(itemId, "2", {}, [
    { method: "cash", ...half },
    { method: "card", ...half },
  ]);
  // One kettle of two goes back, so 1,180 are refunded by card, which is the whole of the card
  // payment. The cash payment is untouched and can still be cancelled.
  const { payments } = await enter<BillDetailResponse>(`/bills/${id}/edit`, {
    ...{ lines: [{ itemId, quantity: "1" }], excess: "refund", refundMethod: "card" },
  });
  const cancel = (method: string) => {
    const payment = payments.find((known) => known.method === method);
    return till.call(`POST /api/v1/payments/collections/${payment?.id}/void`, { reason: "Typed twice" });
  };
  expect((await cancel("card")).error?.message).toMatch(/given back/);
  expect((await cancel("cash")).error).toBeUndefined();
});

test("a receipt that is lowered or cancelled keeps to what it was for", async () => {
  const { id: itemId } = await kettle("Tin kettle");
  const { id: customerId } = await enter<CustomerResponse>("/customers", {
    ...{ name: "Jorvik Sandal", phone: "9000000013" },
  });
  // Awaited one after the other, so the bills are entered in this order. The receipt of 2,360 then
  // covers both in full.
  const [first, second] = [
    await sell(itemId, "1", { customerId }, []),
    await sell(itemId, "1", { customerId }, []),
  ];
  const documentEditing = { payment: { allowEdit: true } };
  await till.get("PUT /api/v1/settings/billing", { value: { ...correcting, documentEditing } });
  const { id } = await enter<{ id: string }>("/receipts", { customerId, method: "cash", amount: "2360" });
  await enter(`/bills/${first.id}/void`, { reason: "Wrong customer" });
  // Cancelling the first bill freed 1,180 of the receipt as an advance. Lowering it by 1,180 must
  // use up that part and leave the second bill paid.
  await enter(`/payments/receipts/${id}/edit`, { method: "cash", amount: "1180" });
  const due = async () => (await till.get<BillDetailResponse>(`GET /api/v1/bills/${second.id}`)).balanceDue;
  expect(await due(), "the advance went back first").toBe("0.00");
  await enter(`/receipts/${id}/void`, { reason: "Bounced" });
  expect(await due()).toBe("1180.00");
  const { items } = await till.get<Page<PaymentRow>>("GET /api/v1/payments?search=Jorvik");
  // A voided receipt stays in the list, and it names just the second bill, since the first was
  // cancelled before.
  expect(items.map(({ status, documentNumber }) => [status, documentNumber])).toEqual([
    ["voided", second.billNumber],
  ]);
});

test("a deleted payment leaves the lists, and only where the shop allows it", async () => {
  const { id: customerId } = await enter<CustomerResponse>("/customers", {
    ...{ name: "Ilmar Tuvesh", phone: "9000000019" },
  });
  const { id } = await enter<{ id: string }>("/receipts", { customerId, method: "cash", amount: "100" });
  const remove = () =>
    till.call(`POST /api/v1/payments/receipts/${id}/delete`, { reason: "Typed for somebody else" });
  const allow = (allowDelete: boolean) =>
    till.get("PUT /api/v1/settings/billing", { value: { documentEditing: { payment: { allowDelete } } } });
  const listed = async () => (await till.get<Page<PaymentRow>>("GET /api/v1/payments?search=Ilmar")).items;
  await allow(false);
  expect((await remove()).error?.code).toBe("CONFLICT");
  expect(await listed()).toHaveLength(1);
  await allow(true);
  // The answer isn't looked at here; a refusal would show in the next line, where the list must be
  // empty.
  await remove();
  expect(await listed()).toEqual([]);
  const customer = await till.get<{ balanceDue: string }>(`GET /api/v1/customers/${customerId}`);
  expect(customer.balanceDue).toBe("0.00");
});
