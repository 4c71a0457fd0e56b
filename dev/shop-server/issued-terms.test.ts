/*
 * Checks which terms an invoice keeps once it is issued, and which goods leave the stock with it.
 * An issued invoice is corrected by the prices, taxes, rounding, points and bank details of its
 * issue, even if the settings have changed since. Other tests follow batches with their expiry and
 * MRP through sales, returns and transfers, and dates across midnight and the turn of the
 * financial year. All share one shop, and settings stay as a test leaves them, so a new test
 * should set what it depends on.
 */
import { beforeAll, expect, test, vi } from "vitest";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { PurchaseReceiptResponse } from "#shared/commerce/deliveries.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { StockBatchOptionsResponse, StockLayersResponse } from "#shared/commerce/stock.ts";
import type { StockTransfer } from "#shared/commerce/stock-transfers.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { addDays } from "#shared/rules/business-date.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { openShop, today } from "./shop.fixture.ts";
import { pointsOf } from "./trade/loyalty.ts";

const { shop, till } = await openShop();
const { branches, registrations, units } = shop.state.shop;
const [main = "", other = ""] = branches.all().map(({ id }) => id);

const enter = <Answer>(path: string, body: object = {}, branch = main) =>
  till.get<Answer>(`POST /api/v1${path}`, body, { [BRANCH_HEADER]: branch });
const set = (section: string, value: object) => till.get(`PUT /api/v1/settings/${section}`, { value });

const RULES = { enableRoundOff: false, allowInvoiceEditing: true, allowEditPaidInvoices: true };
// Returns at another branch have to be allowed for the test that gives goods back at `other`.
beforeAll(() => set("billing", { ...RULES, allowCrossBranchReturns: true }));

const newItem = (name: string, more: object = {}) =>
  enter<ItemWithCostResponse>("/inventory/items", {
    ...{ name, unitId: units.all().find(({ code }) => code === "pcs")?.id, taxCategory: "taxable" },
    ...{ gstRate: "5", gstType: "exclusive", sellingPrice: "100", ...more },
  });

async function sell(lines: object[], more: object = {}) {
  const { id, total: amount } = await enter<BillDetailResponse>("/bills", { ...more, lines });
  return enter<BillDetailResponse>(`/bills/${id}/finalize`, { payments: [{ method: "cash", amount }] });
}

test("an issued invoice is corrected by the terms of its day, and new goods on it cost what they cost now", async () => {
  const { id: itemId } = await newItem("Clay lamp");
  const { id: customerId } = await enter<CustomerResponse>("/customers", {
    ...{ name: "Ohara Mistkar", phone: "9000000031" },
  });
  const points = { enabled: true, redeemBlockPoints: 100, redeemBlockValue: "50.00" };
  await set("loyalty", points);
  await enter("/loyalty/adjust", { customerId, points: 100, note: "Welcome" });
  const bill = await sell([{ itemId, quantity: "1" }], { customerId, redeemPoints: 100 });
  // The points come off before tax: 100 − 50 = 50, and 5% on that makes 52.50.
  expect(bill).toMatchObject({ total: "52.50", pointsDiscount: "50.00" });

  // From here on the terms differ from those of the invoice: a block of points is worth 200,
  // discounts come after tax, the rate is 18%, and 100 is below the lowest price allowed.
  await set("loyalty", { ...points, redeemBlockValue: "200.00" });
  await set("billing", { ...RULES, minSellingPriceEnforcement: "block", discountTaxMode: "afterTax" });
  const dearer = { gstRate: "18", sellingPrice: "200", minSellingPrice: "150" };
  await till.get(`PATCH /api/v1/inventory/items/${itemId}`, dearer);
  const registrationId = branches.get(main)?.registrationId ?? "";
  const { scheme } = registrations.find(registrationId);
  registrations.change(registrationId, { scheme: "composition" });

  // `sourceLineId` ties the first line to the one issued: it keeps 5%, and its price of 100 passes
  // although 150 is now the minimum. The second line names no source and gets the current 200 and
  // 18%.
  const corrected = await enter<BillDetailResponse>(`/bills/${bill.id}/edit`, {
    customerId,
    lines: [
      { itemId, quantity: "2", unitPrice: "100", sourceLineId: bill.items[0]?.id },
      { itemId, quantity: "1" },
    ],
  });
  // Put back before the comparison, so that a mismatch doesn't leave the later tests with a shop
  // under composition.
  registrations.change(registrationId, { scheme });
  expect(corrected).toMatchObject({
    ...{ taxPolicy: "regular", pointsDiscount: "50.00", discountAfterTax: false },
    items: [
      { unitPrice: "100", gstRate: "5", quantity: "2" },
      { unitPrice: "200.00", gstRate: "18" },
    ],
  });
});

test("a stranger who was registered with his invoice keeps his address and GSTIN on it when it is corrected", async () => {
  const { id: itemId } = await newItem("Clay bowl");
  const buyer = { customerGstin: "27AAPFU0939F1ZV", billingState: "Maharashtra" };
  const lines = [{ itemId, quantity: "1" }];
  const bill = await sell(lines, { ...buyer, customerName: "Ulva Mistkar", customerPhone: "9000000034" });
  // The correction sends lines and no buyer, so the address and GSTIN can only come from what is
  // already stored.
  const corrected = await enter<BillDetailResponse>(`/bills/${bill.id}/edit`, { lines });
  expect(bill.customerId).not.toBeNull();
  expect(corrected).toMatchObject({ ...buyer, customerId: bill.customerId, supplyKind: "inter" });
});

test("points stay spent on an invoice that is restored after the programme has ended", async () => {
  const { id: itemId } = await newItem("Clay jug");
  const customer = { name: "Ravika Mistkar", phone: "9000000033" };
  const { id: customerId } = await enter<CustomerResponse>("/customers", customer);
  await set("loyalty", { enabled: true, redeemBlockPoints: 100, redeemBlockValue: "50" });
  await enter("/loyalty/adjust", { customerId, points: 100, note: "Welcome" });
  const { id } = await sell([{ itemId, quantity: "1" }], { customerId, redeemPoints: 100 });
  const left = () => pointsOf(shop.state.shop, customerId);
  expect(left()).toBe(0);
  await enter(`/bills/${id}/void`, { reason: "Wrong customer" });
  expect(left()).toBe(100);
  await set("loyalty", { enabled: false });
  // Restoring spends the 100 points once more, though the programme is off by now; otherwise the
  // customer would have both the discount and the points.
  await enter(`/bills/${id}/restore`);
  expect(left()).toBe(0);
});

test("a correction is rounded as its invoice was", async () => {
  const { id: itemId } = await newItem("Wick", { sellingPrice: "129.80", gstRate: "0" });
  const customer = { name: "Ulka Dipkar", phone: "9000000032" };
  const { id: customerId } = await enter<CustomerResponse>("/customers", customer);
  const correct = async ({ id }: BillDetailResponse, quantity: string) => {
    const lines = [{ itemId, quantity }];
    return (await enter<BillDetailResponse>(`/bills/${id}/edit`, { customerId, lines })).total;
  };
  // Issued while rounding is off, so 3 × 129.80 stays 389.40 even when it is corrected with
  // rounding on.
  const exact = await sell([{ itemId, quantity: "1" }], { customerId });
  await set("billing", { ...RULES, enableRoundOff: true, roundOffMode: "up" });
  // 2 × 129.80 = 259.60 is rounded up to 260. Corrected to three after rounding is off again, the
  // same invoice still goes up from 389.40 to 390.
  const rounded = await sell([{ itemId, quantity: "2" }], { customerId });
  expect([exact.total, rounded.total, await correct(exact, "3")]).toEqual(["129.80", "260.00", "389.40"]);
  await set("billing", RULES);
  expect(await correct(rounded, "3")).toBe("390.00");
});

/** Three batches: one that has run out of date, one that soon will, and one that came last. */
async function syrup(name: string) {
  const { id: itemId } = await newItem(name, { gstRate: "0", gstType: "inclusive", mrp: "40" });
  const { id: supplierId } = await enter<SupplierResponse>("/suppliers", { name, phone: "6000300088" });
  const receive = (supplierBatchNo: string, days: number, unitCost: string, mrp: string, price: string) =>
    enter<PurchaseReceiptResponse>("/purchasing/receipts", {
      ...{ supplierId, receivedAt: today },
      lines: [
        {
          ...{ itemId, quantityReceived: "2", unitCost, mrp, sellingPrice: price, supplierBatchNo },
          expiryDate: addDays(today, days),
        },
      ],
    });
  await receive("OLD", -10, "20", "30", "30");
  // LATER is received before SOON though it expires after it, so that the order of expiry and the
  // order of arrival can be told apart.
  await receive("LATER", 400, "22", "36", "34");
  await receive("SOON", 19, "21", "32", "34");
  return itemId;
}
const batchesOf = (itemId: string, branch = main) =>
  till.get<StockLayersResponse>(`GET /api/v1/inventory/items/${itemId}/stock-layers`, undefined, {
    [BRANCH_HEADER]: branch,
  });

test("what expires first is sold first, never above what is printed on it, and what has expired goes last", async () => {
  await set("inventory", { batchPricing: true, batchPickPolicy: "expiry" });
  const itemId = await syrup("Cough syrup");
  const { batches, hasPriceDivergence } = await till.get<StockBatchOptionsResponse>(
    `GET /api/v1/inventory/items/${itemId}/batches`,
  );
  expect(hasPriceDivergence).toBe(true);
  // SOON was received at a price of 34 but has an MRP of 32, which caps it. LATER keeps 34 under
  // its 36, and OLD comes last although it was received first, because it has expired.
  expect(batches.map((batch) => [batch.supplierBatchNo, batch.effectiveSellingPrice])).toEqual([
    ["SOON", "32.00"],
    ["LATER", "34"],
    ["OLD", "30.00"],
  ]);
  const batchId = batches[1]?.id;
  const lines = [{ itemId, quantity: "1", batchId, unitPrice: "36" }];
  expect((await enter<BillDetailResponse>("/bills", { lines })).total).toBe("36.00");
  const tooMuch = { lines: [{ ...lines[0], unitPrice: "37" }] };
  expect((await till.call("POST /api/v1/bills", tooMuch)).error?.message).toMatch(/above its MRP of ₹36/);

  // Writing off goes another way than selling: both pieces of the expired OLD go first, then one
  // of SOON. The draft made above has taken nothing from LATER.
  await enter(`/inventory/items/${itemId}/stock-adjustment`, { qtyDelta: "-3", note: "Thrown away" });
  const { layers } = await batchesOf(itemId);
  expect(layers.map((layer) => `${layer.qtyRemaining} ${layer.supplierBatchNo}`)).toEqual([
    "2 LATER",
    "1 SOON",
  ]);
});

test("goods that come back or go to another branch are still of their batch", async () => {
  const itemId = await syrup("Throat syrup");
  const left = async (branch: string) =>
    (await batchesOf(itemId, branch)).layers.map(
      ({ supplierBatchNo, expiryDate, mrp, unitCost, qtyRemaining }) =>
        [supplierBatchNo, expiryDate, mrp, unitCost, qtyRemaining].join(" "),
    );
  const before = await left(main);
  const [, , soon] = (await batchesOf(itemId)).layers;
  // The batch named has just two pieces, so the third comes from LATER.
  const bill = await sell([{ itemId, quantity: "3", batchId: soon?.id }]);
  const back = (quantity: string, branch: string) => {
    const lines = [{ billItemId: bill.items[0]?.id, quantity }];
    return enter("/returns", { billId: bill.id, lines, reason: "other", refundMethod: "cash" }, branch);
  };
  // The first piece to come back is of SOON, so the other branch gets that batch with its expiry,
  // MRP and cost. The next two are one of SOON and one of LATER, which makes LATER whole again at
  // the main branch.
  await back("1", other);
  await back("2", main);
  const [old, later, last] = before;
  expect([await left(main), await left(other)]).toEqual([
    [old, later, last?.replace(/2$/, "1")],
    [last?.replace(/2$/, "1")],
  ]);

  const sent = { toBranchId: other, lines: [{ itemId, quantity: "3" }] };
  // The main branch has two of OLD, two of LATER and one of SOON. The three sent are the ones that
  // haven't expired, and they arrive as layers of their own behind the returned piece, which
  // `slice(1)` skips.
  const { id, lines } = await enter<StockTransfer>("/stock-transfers", sent);
  const arrived = { lines: [{ lineId: lines[0]?.id, quantityReceived: "3" }] };
  await enter(`/stock-transfers/${id}/receive`, arrived, other);
  expect((await left(other)).slice(1)).toEqual([later, last?.replace(/2$/, "1")]);
});

test("an invoice that was begun before midnight has the day of its issue, unless somebody chose another, and a number of that year", async () => {
  const { id: itemId } = await newItem("Candle");
  const lines = [{ itemId, quantity: "1" }];
  // Ten seconds before midnight in India; the time set after the drafts is ten seconds past it, on
  // the first day of a new financial year.
  vi.setSystemTime("2027-03-31T18:29:50Z");
  const drafts = [
    await enter<BillDetailResponse>("/bills", { lines }),
    await enter<BillDetailResponse>("/bills", { lines, invoiceDate: "2027-03-30" }),
  ];
  vi.setSystemTime("2027-03-31T18:30:10Z");
  const issued = [];
  for (const { id, total: amount } of drafts) {
    const payments = [{ method: "cash", amount }];
    const bill = await enter<BillDetailResponse>(`/bills/${id}/finalize`, { payments });
    issued.push(`${bill.billNumber?.slice(0, 5)} of ${bill.invoiceDate}`);
  }
  // The first draft takes the day of issue and a number of the new year. The second keeps the 30
  // March chosen for it, and with it a number of the old year.
  expect(issued).toEqual(["I-27- of 2027-04-01", "I-26- of 2027-03-30"]);
  // The number belongs to the year up to 31 March 2027, so the invoice can't be moved out of that
  // year.
  const moved = { lines, invoiceDate: "2027-04-01" };
  expect(await till.call(`POST /api/v1/bills/${drafts[1]?.id}/edit`, moved)).toMatchObject({
    error: { message: "Choose a date from 01 Apr 2026 to 31 Mar 2027." },
  });
  const ofToday = "dateFrom=2027-04-01&dateTo=2027-04-01";
  // Both are counted for 1 April, the one dated 30 March too: the summary goes by the day of
  // issue.
  expect(await till.get(`GET /api/v1/bills/summary?${ofToday}`)).toMatchObject({ count: drafts.length });
});

test("packs that lay there before a delivery keep the MRP on them, and are not sold above it", async () => {
  const { id: itemId } = await newItem("Green lentils", {
    ...{ mrp: "134", sellingPrice: "130", gstRate: "0", gstType: "inclusive", openingStock: "30" },
  });
  const { id: supplierId } = await enter<SupplierResponse>("/suppliers", {
    ...{ name: "Lentil Mills", phone: "6000300098" },
  });
  const line = { itemId, quantityReceived: "11", unitCost: "100", mrp: "150", sellingPrice: "148" };
  // Brings 11 packs with a higher MRP. The 30 that were there keep their 134 and are offered at
  // that, not at the new 148.
  await enter("/purchasing/receipts", { supplierId, receivedAt: today, lines: [line] });
  const at = { [BRANCH_HEADER]: main };
  const read = <Answer>(path: string) =>
    till.get<Answer>(`GET /api/v1/inventory/items/${itemId}${path}`, undefined, at);
  expect(await read("")).toMatchObject({
    stockByMrp: [
      { mrp: "134", quantity: "30" },
      { mrp: "150", quantity: "11" },
    ],
  });
  const { batches } = await read<StockBatchOptionsResponse>("/batches");
  const prices = batches.map((batch) => [batch.mrp, Number(batch.effectiveSellingPrice)]);
  expect(prices.toSorted()).toEqual([
    ["134", 134],
    ["150", 148],
  ]);
});

test("a document bears the day that was sent with it, whatever the server's clock says", async () => {
  // Ten minutes past midnight in India, so it is 2 April there, as sent, while UTC is still at 1
  // April.
  vi.setSystemTime(new Date("2026-04-01T18:40:00Z"));
  const line = { itemName: "Clay jug", quantity: "1", unitPrice: "80", uom: "pcs", gstRate: "0" };
  const lines = [{ ...line, gstType: "exclusive" }];
  const dated = { invoiceDate: "2026-04-02" };
  const { id } = await enter<BillDetailResponse>("/bills", { lines, ...dated });
  // Midnight of a clock that is five hours fast.
  vi.setSystemTime(new Date("2026-04-02T18:40:00Z"));
  const payments = [{ method: "cash", amount: "80" }];
  const bill = await enter<BillDetailResponse>(`/bills/${id}/finalize`, { payments });
  expect(bill).toMatchObject(dated);

  // The last day of the financial year that began in 2025: both numbers carry 25, although the
  // clock is already in the next year.
  const day = "2026-03-31";
  const estimate = await enter("/estimates", { customerName: "Ulva Mistkar", lines, estimateDate: day });
  const back = { lines: [{ billItemId: bill.items[0]?.id, quantity: "1" }], reason: "defective" };
  const returned = { billId: id, refundMethod: "cash", returnDate: day, ...back };
  expect([estimate, await enter("/returns", returned)]).toMatchObject([
    { estimateDate: day, estimateNumber: expect.stringContaining("-25-") },
    { returnDate: day, returnNumber: expect.stringContaining("-25-") },
  ]);
});

test("a corrected invoice names the bank account as it was printed", async () => {
  const { id: itemId } = await newItem("Clay pot");
  const account = { kind: "bank", name: "Second bank", accountNumber: "112233" };
  const { id: bankAccountId } = await enter<{ id: string }>("/accounting/money-accounts", account);
  const bill = await sell([{ itemId, quantity: "1" }], { bankAccountId });
  await till.get(`PATCH /api/v1/accounting/money-accounts/${bankAccountId}`, { accountNumber: "445566" });
  const correct = (more: object) =>
    enter<BillDetailResponse>(`/bills/${bill.id}/edit`, { lines: [{ itemId, quantity: "1" }], ...more });
  // No account is named, so the number printed at issue stays. Naming one, even the same, reads it
  // anew, so the order matters: afterwards the invoice bears 445566.
  expect(await correct({})).toMatchObject({ bankAccountNumber: "112233" });
  expect(await correct({ bankAccountId })).toMatchObject({ bankAccountNumber: "445566" });
});
