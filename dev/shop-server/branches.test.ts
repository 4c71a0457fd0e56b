/*
 * Checks how a shop with several branches keeps sales, money, tax, prices, lists and rights apart,
 * by sending requests to a development server and comparing the answers. One shop is opened when
 * the module loads and is used throughout, except where a test opens a second one for itself. The
 * tests therefore build on each other: sales add up, billing settings stay as last set, and Kochi
 * is closed towards the end. Requests go through small helpers that name the branch in a header,
 * and some results are read straight from the server's state.
 */
import { beforeAll, expect, test } from "vitest";
import type { ExpenseResponse, RecurringExpenseResponse } from "#shared/accounting/expenses.ts";
import type { GstSettlementPosition, GstSettlementResponse } from "#shared/accounting/gst-settlements.ts";
import type { MoneyAccountResponse } from "#shared/accounting/money-accounts.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { Branch } from "#shared/commerce/branches.ts";
import type { CustomerFinancials } from "#shared/commerce/customer-financials.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { ItemResponse } from "#shared/commerce/items.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import type { StockLayersResponse } from "#shared/commerce/stock.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import type { ShiftDashboard } from "#shared/reports/dashboards.ts";
import type { Gstr1Response } from "#shared/reports/gstr1.ts";
import type { ReceivablesResponse } from "#shared/reports/party-balances.ts";
import type { CustomerStatementResponse } from "#shared/reports/party-statements.ts";
import type { ProfitLossResponse } from "#shared/reports/statements.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { configureApi } from "#ui/api/client.ts";
import { api } from "#ui/api/endpoints.ts";
import { branchForRequest, branchViewStore } from "#ui/data/branch-view.ts";
import { openShop, today } from "./shop.fixture.ts";
import { testClient } from "./test-client.ts";

const { shop, till } = await openShop();
const { branches, customers, moneyAccounts } = shop.state.shop;
const period = today.slice(0, 7);
/**
 * Taken before Kochi is made, so these are the first two branches the shop opened with. The list
 * is read once; the branch added later gets its own variable.
 */
const [main = "", side = ""] = branches.all().map(({ id }) => id);
let kochi = "";

const at = (branch: string) => ({ [BRANCH_HEADER]: branch });
/**
 * Writes go out as the main branch unless a test names another, so a call without a third argument
 * is itself part of what is tested. A refused request rejects here; tests that want to look at the
 * refusal use till.call, which hands back the error.
 */
const enter = <Answer>(path: string, body: object, branch = main) =>
  till.get<Answer>(`POST /api/v1${path}`, body, at(branch));
/**
 * Reads cover all branches by default, unlike writes. Passing undefined as the branch gives the
 * same default, which the helpers with an optional branch count on.
 */
const read = <Answer>(path: string, branch = ALL_BRANCHES) =>
  till.get<Answer>(`GET /api/v1${path}`, undefined, at(branch));

/** A debit above zero. */
async function balance(code: string, branch = ALL_BRANCHES): Promise<string> {
  const { items } = await read<Page<AccountWithBalance>>("/accounting/accounts", branch);
  // An account that is not in the answer counts as "0.00", so a mistyped code looks like an empty
  // account.
  const { balance: sum = "0.00", direction } = items.find((account) => account.code === code) ?? {};
  // The answer gives a size and a direction; a credit of "200.00" becomes "-200.00". Zero keeps no
  // sign, so it can be compared with "0.00" as text.
  return direction === "credit" && sum !== "0.00" ? `-${sum}` : sum;
}

/**
 * Makes a bill and then finalizes it at the same branch. One lamp at 1000 with 18% on top comes to
 * 1180, of which 180 is tax. The buyer is the shop's first customer each time, so these bills pile
 * up on one account.
 */
async function sell(branch: string, paid: string): Promise<BillDetailResponse> {
  const lamp = { itemName: "Brass lamp", quantity: "1", unitPrice: "1000", uom: "pcs", gstRate: "18" };
  const lines = [{ ...lamp, gstType: "exclusive" }];
  const customerId = customers.all()[0]?.id;
  const { id } = await enter<BillDetailResponse>("/bills", { customerId, lines }, branch);
  // With "0" the payment list is empty and the whole 1180 stays owed.
  const payments = Number(paid) > 0 ? [{ method: "cash", amount: paid }] : [];
  return enter(`/bills/${id}/finalize`, { payments }, branch);
}

// Kochi gets a GST registration of its own, while main and side share one. The tests on tax and on
// returns need that difference, and the id has to be known before they run.
beforeAll(async () => {
  const newRegistration = { gstin: "32AAAAA0000A1Z5", state: "Kerala", scheme: "regular" };
  const made = { name: "Kochi", invoiceCode: "K", isTrading: true, newRegistration };
  kochi = (await enter<Branch>("/branches", made)).id;
});

test("tax is paid for the registration it is owed by, whichever branch pays", async () => {
  // Both registrations get a sale, so that the home one has a liability too that a wrongly placed
  // settlement could change.
  await sell(kochi, "1180");
  await sell(side, "1180");
  const { registrationId = "" } = branches.get(kochi) ?? {};
  const position = (id: string) =>
    read<GstSettlementPosition>(`/accounting/gst-settlements/position?period=${period}&registrationId=${id}`);
  const home = branches.get(main)?.registrationId ?? "";
  // Read after the sales and before the settlement, as the state that the home registration must
  // still be in afterwards.
  const before = await position(home);
  const { proposed, liability } = await position(registrationId);
  const paidFromAccountId = moneyAccounts.all().find(({ kind }) => kind === "bank")?.id;
  const settlement = { registrationId, period, setoff: proposed, paymentDate: today, paidFromAccountId };
  // No branch is named, so the main branch sends the payment for Kochi's registration.
  const { totalPaid } = await enter<GstSettlementResponse>("/accounting/gst-settlements", settlement);

  // 18% of 1000 is 180. The three parts are added up, so the check holds however the tax is split
  // between them.
  expect([totalPaid, Number(liability.cgst) + Number(liability.sgst) + Number(liability.igst)]).toEqual([
    "180.00",
    180,
  ]);
  expect((await position(registrationId)).liability).toEqual({ igst: "0.00", cgst: "0.00", sgst: "0.00" });
  expect(await position(home)).toMatchObject({ liability: before.liability, credit: before.credit });
  // Asked as Kochi alone: tax that was cleared in the books of the paying branch would still stand
  // open in this view.
  expect(await Promise.all(["2210", "2220", "2240"].map((code) => balance(code, kochi)))).toEqual([
    "0.00",
    "0.00",
    "0.00",
  ]);
  const listed = (id: string) =>
    read<Page<object>>(`/accounting/gst-settlements?registrationId=${id}`).then(({ items }) => items.length);
  // The settlement is listed under the registration it was made for, not under that of the branch
  // which entered it.
  expect([await listed(registrationId), await listed(home)]).toEqual([1, 0]);
});

test("money lies where it is taken, and counts for whoever took it", async () => {
  const bill = await sell(side, "0");
  const cash = async () => [await balance("1101", main), await balance("1101", side)].map(toPaiseSigned);
  // Earlier tests have already moved cash, so the checks below compare with these starting sums
  // and not with fixed amounts.
  const [here = 0n, there = 0n] = await cash();
  const { money } = await read<ShiftDashboard>("/dashboard/shift");
  // The bill is from the side branch and unpaid, but the money is taken at main. 500 rupees are
  // 50,000 paise, all of which must show in main's cash and none in side's.
  await enter(`/bills/${bill.id}/payments`, { method: "cash", amount: "500" });
  expect(await cash()).toEqual([here + 50_000n, there]);
  const { rows } = await read<CustomerStatementResponse>(
    `/reports/customer-statement?customerId=${bill.customerId}`,
  );
  expect(rows.at(-1)).toMatchObject({ credit: "500.00", account: "Cash" });

  const owed = {
    description: "Rent",
    totalAmount: "200",
    expenseDate: today,
    paymentMethod: "cash",
    status: "pending",
  };
  const [category] = await read<{ id: string }[]>("/expenses/categories");
  // The expense is recorded as pending at the side branch and settled from main in the next step,
  // so its 200 leave main's cash: 50,000 less 20,000 paise is 30,000 above the start.
  const { id } = await enter<ExpenseResponse>("/expenses", { ...owed, categoryId: category?.id }, side);
  await enter(`/expenses/${id}/settle`, { paymentMethod: "cash" });
  expect(await cash()).toEqual([here + 30_000n, there]);

  const collected = (await read<ShiftDashboard>("/dashboard/shift")).money?.collectedToday ?? "";
  // The day's collection grows by the 500 taken and is not lowered by the 200 paid out.
  expect(toPaiseSigned(collected) - toPaiseSigned(money?.collectedToday ?? "")).toBe(50_000n);
});

test("a cost that repeats stays with the branch that it began at", async () => {
  const [category] = await read<{ id: string }[]>("/expenses/categories");
  const rent = {
    description: "Rent",
    totalAmount: "900",
    expenseDate: today,
    paymentMethod: "cash",
    categoryId: category?.id,
  };
  const recurring = { frequency: "monthly", nextDueDate: today };
  await enter("/expenses", { ...rent, recurring }, side);
  const due = (branch: string) =>
    read<Page<RecurringExpenseResponse>>("/expenses/recurring", branch).then(({ items }) => items);
  const [schedule] = await due(side);
  expect(await due(main)).toEqual([]);
  // Recorded as main, though main does not see the schedule; the new expense must still carry the
  // side branch.
  const { id } = await enter<ExpenseResponse>(`/expenses/recurring/${schedule?.id}/record`, {});
  expect(shop.state.shop.expenses.get(id)?.branchId).toBe(side);
});

test("goods go back to the branch that sold them, and never to another registration", async () => {
  // Sells at the branch given and tries to return the goods at main. Gives the refusal's message,
  // or undefined when the return was accepted.
  const refusal = async (branch: string) => {
    const { id: billId, items } = await sell(branch, "1180");
    const lines = [{ billItemId: items[0]?.id, quantity: "1" }];
    const back = { billId, lines, reason: "other", refundMethod: "cash" };
    return (await till.call("POST /api/v1/returns", back, at(main))).error?.message;
  };
  expect(await refusal(side)).toMatch(/is an invoice of Station Road/);
  await till.get("PUT /api/v1/settings/billing", { value: { allowCrossBranchReturns: true } });
  // The setting opens returns between branches of one registration: side's goods are now accepted,
  // while Kochi's stay refused.
  expect([await refusal(side), await refusal(kochi)]).toEqual([
    undefined,
    expect.stringMatching(/under another GST registration/),
  ]);
});

test("a counter asks for what it takes back or is paid as its own branch, whichever one is in view", async () => {
  // The test before this one allowed such returns. They must be off again, or the side branch's
  // bill would be offered too.
  await till.get("PUT /api/v1/settings/billing", { value: { allowCrossBranchReturns: false } });
  const [here, there] = [await sell(main, "0"), await sell(side, "0")];
  // The device belongs to main while the view is set to side. If requests followed the view, the
  // two answers expected below would be the other way round.
  branchViewStore.setDeviceBranch(main);
  branchViewStore.setSelection(side);
  configureApi({
    getBranchHeader: branchForRequest,
    fetch: async (path, request) => {
      const headers = Object.fromEntries(new Headers(request?.headers));
      // The till has already unwrapped the answer, so it is put back into the envelope that the
      // client reads. Every request is passed on as a GET, which is enough for the two calls made
      // here.
      return Response.json({ success: true, data: await till.get(`GET ${path}`, undefined, headers) });
    },
  });
  const { items } = await api.returns.returnableInvoices();
  const offered = items.map(({ billId }) => billId);
  expect([here, there].map(({ id }) => offered.includes(id))).toEqual([true, false]);

  const { invoices } = await api.receipts.suggest({ customerId: here.customerId ?? "", amount: "1" });
  const elsewhere = ({ id }: BillDetailResponse) => invoices.find(({ billId }) => billId === id)?.branchName;
  // An invoice from elsewhere carries its branch's name; the counter's own has none.
  expect([here, there].map(elsewhere)).toEqual([undefined, "Station Road"]);
});

test("an invoice tells of what another branch took back, also to who works at one alone", async () => {
  await till.get("PUT /api/v1/settings/billing", { value: { allowCrossBranchReturns: true } });
  const { id: billId, items } = await sell(side, "1180");
  const lines = [{ billItemId: items[0]?.id, quantity: "1" }];
  const back = { billId, lines, reason: "other", refundMethod: "cash" };
  const { id } = await enter<ReturnResponse>("/returns", back);
  // A second client with its own sign-in, so the till stays signed in as before for the tests that
  // follow.
  const cashier = testClient(shop.origin);
  await cashier.signIn("cashier2");
  const listed = await cashier.get<Page<ReturnResponse>>(
    `GET /api/v1/returns?billId=${billId}`,
    undefined,
    at(ALL_BRANCHES),
  );
  // The return was entered at main against a bill of the side branch, and has to be listed for
  // this cashier as well.
  expect(listed.items.map((goods) => goods.id)).toEqual([id]);
});

test("a draft that is finished at another counter is that branch's sale", async () => {
  const lines = [
    { itemName: "Wick", quantity: "1", unitPrice: "10", uom: "pcs", gstRate: "5", gstType: "exclusive" },
  ];
  const { id } = await enter<BillDetailResponse>("/bills", { lines, saveAsDraft: true }, side);
  const draft = await till.get<BillDetailResponse>(`PATCH /api/v1/bills/${id}`, { lines }, at(main));
  // Pays the total that the server worked out, so the test needn't know how tax and rounding make
  // it up.
  await enter(`/bills/${id}/finalize`, { payments: [{ method: "cash", amount: draft.total }] });
  expect(shop.state.shop.bills.get(id)).toMatchObject({
    branchId: main,
    billNumber: expect.not.stringContaining("SR"),
  });
});

test("a lot sells at the price of its branch", async () => {
  const item = shop.state.shop.items.all().find(({ trackInventory }) => trackInventory);
  const branchPrices = [{ branchId: side, sellingPrice: "155" }];
  await till.get(`PATCH /api/v1/inventory/items/${item?.id}`, { branchPrices });
  const usual = shop.state.shop.priceTiers.all().find(({ isDefault }) => isDefault);
  const tierPrices = [{ tierId: usual?.id, price: "170" }];
  const priceAt = async (branch: string) => {
    const path = `/inventory/items/${item?.id}/stock-layers`;
    const { itemSellingPrice, layers } = await read<StockLayersResponse>(path, branch);
    return [itemSellingPrice, layers[0]?.effectiveSellingPrice];
  };
  // Side has a price of its own, 155. Main has none and falls back on the item's price.
  expect(await priceAt(side)).toEqual(["155", "155"]);
  expect(await priceAt(main)).toEqual([item?.sellingPrice, item?.sellingPrice]);
  await till.get(`PATCH /api/v1/inventory/items/${item?.id}`, { tierPrices });
  // A tier price of 170 replaces the item's price at main, but the branch's own 155 goes before it
  // at side.
  expect([await priceAt(side), await priceAt(main)]).toEqual([
    ["155", "155"],
    ["170", "170"],
  ]);
  // What lies there goes on at what it cost, wherever that price stood.
  const { id: supplierId } = await enter<{ id: string }>("/suppliers", { name: "Lots", phone: "6000300077" });
  // The new lot sets the item's price to 200, while keepExistingPrice holds the stock already
  // there at what it sold for.
  const kept = { quantityReceived: "1", unitCost: "90", sellingPrice: "200", keepExistingPrice: true };
  await enter("/purchasing/receipts", {
    supplierId,
    receivedAt: today,
    lines: [{ itemId: item?.id, ...kept }],
  });
  // Both price lists are emptied first, so the 155 and 170 that remain on the older layers can
  // only come from the layers themselves.
  await till.get(`PATCH /api/v1/inventory/items/${item?.id}`, { tierPrices: [], branchPrices: [] });
  expect([await priceAt(side), await priceAt(main)]).toEqual([
    ["200", "155"],
    ["200", "170"],
  ]);
});

test("money for another branch's invoice came once, and a branch's own cash box is its own from the start", async () => {
  const { id: customerId } = await enter<CustomerResponse>("/customers", {
    name: "Ondarra Quell",
    phone: "9000000031",
  });
  for (const branch of [main, side]) {
    const lamp = { itemName: "Lamp", quantity: "1", unitPrice: "300", uom: "pcs", gstRate: "0" };
    const lines = [{ ...lamp, gstType: "exclusive" }];
    const { id } = await enter<BillDetailResponse>("/bills", { customerId, lines }, branch);
    await enter(`/bills/${id}/finalize`, { payments: [] }, branch);
  }
  await enter("/receipts", { customerId, method: "cash", amount: "600" });
  const rows = async (branch?: string) => {
    const found = await read<ReportTable>("/reports/table/daybook?search=received%20ondarra", branch);
    return found.rows.map(({ cells }) => cells.amount);
  };
  // One receipt of 600 settles 300 at each branch. Main, which took it, shows all of it and side
  // shows its share of 300; the whole shop shows 600 once, not 900.
  expect([await rows(), await rows(main), await rows(side)]).toEqual([["600.00"], ["600.00"], ["300.00"]]);

  const box = { kind: "cash", name: "Cash at the side branch", branchId: side };
  const { id, code } = await enter<MoneyAccountResponse>("/accounting/money-accounts", box, main);
  await enter(`/accounting/money-accounts/${id}/opening-balance`, { amount: "750", asOf: today }, main);
  // The box belongs to side though main entered it and its opening sum, so the 750 count at side
  // and nothing at main.
  expect([await balance(code, main), await balance(code, side)]).toEqual(["0.00", "750.00"]);
});

test("a branch that is closed stays in every figure", async () => {
  const figures = async (branch?: string) => {
    const profit = await read<ProfitLossResponse>(
      `/reports/profit-loss?from=${period}-01&to=${today}`,
      branch,
    );
    const { aging } = await read<ReceivablesResponse>("/accounting/receivables", branch);
    return [profit.metrics.totalIncome, profit.metrics.netProfit, aging.total].map(toPaiseSigned);
  };
  await sell(kochi, "0");
  // Taken while Kochi is still open and has an unpaid sale, so that closing it could make a
  // difference to income, profit and receivables.
  const whole = await figures();
  await till.get(`PATCH /api/v1/branches/${kochi}`, { isActive: false });
  expect(await figures()).toEqual(whole);
  const parts = await Promise.all([main, side, kochi].map(figures));
  // Adds up each figure over the three branches. Only income and profit are compared with the
  // whole; the sum of the receivables is left out.
  const [income, profit] = whole.map((_, place) => parts.reduce((sum, own) => sum + (own[place] ?? 0n), 0n));
  expect([income, profit]).toEqual(whole.slice(0, 2));
  const { registrationId } = branches.get(kochi) ?? {};
  const { summary } = await read<Gstr1Response>(
    `/reports/gstr1?period=${period}&registrationId=${registrationId}`,
  );
  // Three sales at Kochi with 180 tax each: the one in the settlement test, the one whose return
  // was refused, and the one above. Another sale there in an earlier test would change the 540.
  expect([summary.gstin, toRupees(toPaiseSigned(summary.totals.totalTax))]).toEqual([
    "32AAAAA0000A1Z5",
    "540.00",
  ]);
  // A closed branch can still be viewed, but branchId in Call looks for an active one and refuses
  // the write. That answer comes even though the bill has no lines.
  const more = await till.call("POST /api/v1/bills", { lines: [] }, at(kochi));
  expect(more.error?.message).toMatch(/any open branch/);
});

test("a branch that keeps its own lists shares neither goods nor parties", async () => {
  // Set directly in the server's state and not put back, so it also holds for later tests on this
  // shop.
  shop.state.shop.sharing = { ...shop.state.shop.sharing, items: "separate", customers: "separate" };
  const unitId = shop.state.shop.units.all()[0]?.id;
  const tea = { name: "Hill tea", barcode: "8900000000017", unitId, gstRate: "5", gstType: "inclusive" };
  const made = await enter<ItemResponse>("/inventory/items", { ...tea, sellingPrice: "90" }, side);
  const party = { name: "Asha", phone: "6000700001" };
  await enter("/customers", party, side);

  const found = async (branch: string) => {
    const items = await read<Page<ItemResponse>>("/inventory/items?search=8900000000017", branch);
    const buyers = await read<Page<CustomerResponse>>("/customers?search=6000700001", branch);
    return [...items.items, ...buyers.items].map(({ name, ownerBranchId }) => [name, ownerBranchId]);
  };
  const listed = [
    ["Hill tea", side],
    ["Asha", side],
  ];
  // The side branch's goods and customer show at side and in the view of all branches, and not at
  // main.
  expect([await found(side), await found(ALL_BRANCHES), await found(main)]).toEqual([listed, listed, []]);

  // The same goods and the same person are new to the other branch.
  const own = await enter<ItemResponse>("/inventory/items", { ...tea, sellingPrice: "95" }, main);
  await enter("/customers", party, main);
  expect(own.ownerBranchId).toBe(main);
  const lines = [{ itemId: made.id, quantity: "1" }];
  // Separate lists also bar main from selling side's item by its id. Within one list the same
  // barcode is still refused a second time.
  await expect(enter("/bills", { lines }, main)).rejects.toThrow("Hill tea is not on the list of");
  await expect(enter("/inventory/items", { ...tea, sellingPrice: "90" }, side)).rejects.toThrow("already");
});

test("where each branch has its own list, what is there already is the first one's", async () => {
  // A shop of its own, because the test removes branches that the others need.
  const { shop: single, till: owner } = await openShop();
  const { branches, customers, suppliers } = single.state.shop;
  const [first, ...others] = branches.all().map(({ id }) => id);
  for (const id of others) branches.remove(id);
  const sharing = { items: "shared", customers: "separate", suppliers: "shared", itemPrice: "synced" };
  const registrationId = branches.find(first ?? "").registrationId;
  // Adding the second branch is the moment at which the customers get an owner; suppliers stay
  // shared and keep none.
  await owner.get("POST /api/v1/branches", { name: "Kochi", invoiceCode: "K", registrationId, sharing });
  // A set with a single member shows that all rows have the same owner. An empty list would give
  // an empty set and fail.
  const owners = [customers, suppliers].map(
    (list) => new Set(list.all().map((row) => row.ownerBranchId ?? null)),
  );
  expect(owners).toEqual([new Set([first]), new Set([null])]);
});

test("who may not see customers across branches sees what they did at the own one", async () => {
  const cashier = testClient(shop.origin);
  await cashier.signIn("cashier");
  // Sends no branch header, so the server goes by the cashier's own branches. The customer is the
  // one that sell uses, so each sale below could change the count.
  const profile = () =>
    cashier.get<CustomerFinancials>(`GET /api/v1/customers/${customers.all()[0]?.id}/financials`);
  const { billCount } = await profile();
  await sell(side, "0");
  // The sale at side leaves the count as it was; the one at main raises it by one. Both answers
  // are marked as partial.
  expect(await profile()).toMatchObject({ partial: true, billCount });
  await sell(main, "0");
  expect(await profile()).toMatchObject({ partial: true, billCount: billCount + 1 });
});
