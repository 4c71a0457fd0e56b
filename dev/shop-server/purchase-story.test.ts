/*
 * Drives purchasing through the till's API and checks what the server then says of debts, stock,
 * prices and tax. The first test takes one delivery through payment, correction, return and
 * cancellation and compares the books after each step with where they stood before it; the others
 * check the prices and tax that orders and deliveries take over. One shop is opened for them all,
 * so settings and goods that one test enters remain for the next. The figures checked therefore
 * belong to a supplier or an item that the test entered itself.
 */
import { expect, test } from "vitest";
import type { SupplierPaymentResponse } from "#shared/accounting/supplier-payments.ts";
import type { PurchaseReceiptListItem, PurchaseReceiptResponse } from "#shared/commerce/deliveries.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { PurchaseReturnResponse } from "#shared/commerce/purchase-returns.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import type { SupplierStatementResponse } from "#shared/reports/party-statements.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { type Standing, since, standing } from "./books.fixture.ts";
import { openShop, today } from "./shop.fixture.ts";

const { shop, till } = await openShop();
/**
 * The story edits a delivery after 500 has been paid on it, so edits of paid purchases have to be
 * allowed as well as plain ones.
 */
const documentEditing = { purchase: { allowEdit: true, allowEditPaid: true } };
await till.get("PUT /api/v1/settings/billing", { value: { documentEditing } });
await till.get("PUT /api/v1/settings/inventory", { value: { showPurchaseTaxType: true } });

const enter = <Answer>(path: string, body: object = {}) => till.get<Answer>(`POST /api/v1${path}`, body);

test("a purchase is followed by delivery, supplier, stock, money and tax through all that becomes of it", async () => {
  const pieces = shop.state.shop.units.all().find(({ code }) => code === "pcs")?.id;
  const { id: itemId } = await enter<ItemWithCostResponse>("/inventory/items", {
    ...{ name: "Enamel mug", unitId: pieces, gstRate: "18", gstType: "exclusive", taxCategory: "taxable" },
    sellingPrice: "180",
  });
  const { id: supplierId } = await enter<SupplierResponse>("/suppliers", {
    ...{ name: "Mugs of Rampeth", phone: "6000300099", gstin: "29CCCCC0000C1Z9", state: "Karnataka" },
  });
  // Taken once the item exists, as it is asked for by id, and before the first delivery, so that
  // later differences include everything the story does.
  const start = await standing(till, itemId);

  // `taxType` decides where the GST goes: with "gst_itc" the 18 on each mug is booked as tax, with
  // "gst_no_itc" it becomes part of the cost of the goods.
  const receive = (quantityReceived: string, taxType: string) =>
    enter<PurchaseReceiptResponse>("/purchasing/receipts", {
      ...{ supplierId, taxType, receivedAt: today },
      lines: [{ itemId, quantityReceived, unitCost: "100" }],
    });
  const pay = (amount: string, terms: object = {}, headers: Record<string, string> = {}) =>
    till.get<SupplierPaymentResponse>(
      `POST /api/v1/accounting/payables/${supplierId}/payments`,
      { amount, paymentMethod: "cash", paymentDate: today, ...terms },
      headers,
    );
  const delivery = await receive("10", "gst_itc");

  // `due` is what remains on the first delivery alone, `payable` what is owed to the supplier over
  // all deliveries and advances, and the rest are differences from `start`. The comparison is
  // exact, so a figure that moves unannounced fails the step too.
  const stands = async (
    step: string,
    expected: Partial<Standing> & { due: string; payable: string },
  ): Promise<void> => {
    const now = await standing(till, itemId);
    const { items } = await till.get<{ items: PurchaseReceiptListItem[] }>(
      `GET /api/v1/purchasing/receipts?supplierId=${supplierId}`,
    );
    const { payable } = await till.get<SupplierResponse & { payable: string }>(
      `GET /api/v1/suppliers/${supplierId}`,
    );
    const statement = await till.get<SupplierStatementResponse>(
      `GET /api/v1/reports/supplier-statement?supplierId=${supplierId}`,
    );
    // The statement and the supplier's own record are two separate answers, and they must agree
    // after each step.
    expect(statement.closingBalance, step).toBe(payable);
    const due = items.find(({ id }) => id === delivery.id)?.amountDue;
    expect({ due, payable, ...since(start, now) }, step).toEqual({ bank: 0, profit: 0, ...expected });
  };
  // Ten at 100 are 1000 of goods and 18 % of that is 180, so 1180 is owed. The tax is below zero
  // because input credit lowers what the shop has to pay.
  await stands("ten mugs at 100 and 18 % GST", {
    ...{ due: "1180.00", payable: "1180.00", stock: 10, goods: 1000, cash: 0, tax: -180 },
  });

  await pay("500", { allocations: [{ purchaseReceiptId: delivery.id, amount: "500" }] });
  await stands("500 are paid", {
    ...{ due: "680.00", payable: "680.00", stock: 10, goods: 1000, cash: -500, tax: -180 },
  });

  const [line] = delivery.lines;
  // Eight mugs come to 800 + 144 = 944, and the 500 already paid leaves 444. The return further
  // down names the same line id, so an edit has to keep it.
  await enter(`/purchasing/receipts/${delivery.id}/edit`, {
    lines: [{ purchaseReceiptLineId: line?.id, quantityReceived: "8", unitCost: "100" }],
  });
  await stands("it was only eight", {
    ...{ due: "444.00", payable: "444.00", stock: 8, goods: 800, cash: -500, tax: -144 },
  });

  const other = shop.state.shop.branches.all().at(-1)?.id ?? "";
  const chipped = {
    purchaseReceiptId: delivery.id,
    reason: "Chipped",
    lines: [{ purchaseReceiptLineId: line?.id, quantity: "2" }],
  };
  // Neither refused return may leave a trace: had one been booked, the next step would not find
  // six mugs and 208 due.
  const elsewhere = await till.call("POST /api/v1/purchase-returns", chipped, { [BRANCH_HEADER]: other });
  expect(elsewhere.error?.message, "they are not on the shelves there").toMatch(/goods of Market Road/);
  const early = await till.call("POST /api/v1/purchase-returns", { ...chipped, returnDate: "2026-01-01" });
  expect(early.error?.message).toMatch(/can't go back before that day/);
  // Two mugs with their GST are 236, which takes 444 down to 208; the credit shrinks by 36, from
  // 144 to 108.
  const { id: noteId } = await enter<PurchaseReturnResponse>("/purchase-returns", chipped);
  await stands("two go back", {
    ...{ due: "208.00", payable: "208.00", stock: 6, goods: 600, cash: -500, tax: -108 },
  });

  // Only 208 is open, so 92 of the 300 is left over. `due` stops at zero while `payable` goes
  // below it.
  const { paymentId, advanceAmount } = await pay("300", { allowAdvance: true });
  expect(advanceAmount).toBe("92.00");
  await stands("300 are paid, 92 of them in advance", {
    ...{ due: "0.00", payable: "-92.00", stock: 6, goods: 600, cash: -800, tax: -108 },
  });

  // The whole 118 goes into goods, 600 to 718, and the tax stays at -108. The supplier's balance
  // moves from -92 to 26, while `due` still speaks of the first delivery only.
  await receive("1", "gst_no_itc");
  await stands("one more, whose GST is part of its cost", {
    ...{ due: "0.00", payable: "26.00", stock: 7, goods: 718, cash: -800, tax: -108 },
  });

  // The average is 718 / 7 = 102.57, with the GST that gave no credit in it; the last price is
  // kept without GST.
  expect(await till.get(`GET /api/v1/inventory/items/${itemId}`)).toMatchObject({
    purchasePrice: "102.57",
    lastPurchasePrice: "100.00",
  });

  // The 236 is owed again, but the 92 in advance now counts against it, which leaves 144 on the
  // first delivery. With the 118 of the single mug that makes 262.
  await enter(`/purchase-returns/${noteId}/void`, { reason: "They were fine" });
  await stands("the two come back after all", {
    ...{ due: "144.00", payable: "262.00", stock: 9, goods: 918, cash: -800, tax: -144 },
  });
  expect(await till.get(`GET /api/v1/inventory/items/${itemId}`), "and count in the average").toMatchObject({
    purchasePrice: "102.00",
    lastPurchasePrice: "100.00",
  });

  // Without the 300, the first delivery is back at 944 - 500 = 444, and the single mug's 118
  // brings the balance to 562.
  await enter(`/payments/supplier-payments/${paymentId}/void`, { reason: "Bounced" });
  await stands("the second payment is cancelled", {
    ...{ due: "444.00", payable: "562.00", stock: 9, goods: 918, cash: -500, tax: -144 },
  });

  // The 600 covers 444 and 118 and leaves 38 over. Cash falls from -500 to -1100, so the standing
  // counts the other branch's money as well.
  await pay("600", { allowAdvance: true }, { [BRANCH_HEADER]: other });
  await stands("the other branch pays 600, 38 of them in advance", {
    ...{ due: "0.00", payable: "-38.00", stock: 9, goods: 918, cash: -1100, tax: -144 },
  });
});

// An undefined GSTIN is left out of the request altogether. The supplier is new in each run, so
// the balance is that of this one delivery and can be held against the order's total.
test.each(["29CCCCC0000C1Z9", undefined])(
  "an order to a supplier with GSTIN %s comes to what its delivery will owe",
  async (gstin) => {
    const supplier = {
      name: "Rice of Rampeth",
      phone: "6000300098",
      state: "Karnataka",
      ...(gstin && { gstin }),
    };
    const { id: supplierId } = await enter<SupplierResponse>("/suppliers", supplier);
    // The order line below names no cost, so the item needs a last purchase price from which one
    // can be proposed.
    const rice = shop.state.shop.items
      .all()
      .find(({ gstRate, lastPurchasePrice }) => gstRate === "5" && lastPurchasePrice);
    const lines = [{ itemId: rice?.id, quantity: "10" }];
    const { id, total } = await enter<PurchaseOrderResponse>("/purchasing/orders", {
      supplierId,
      poDate: today,
      lines,
    });
    await enter(`/purchasing/orders/${id}/send`);
    const [line] = (await till.get<PurchaseOrderResponse>(`GET /api/v1/purchasing/orders/${id}`)).lines;
    const goods = [{ purchaseOrderLineId: line?.id, quantityReceived: "10" }];
    await enter(`/purchasing/orders/${id}/receive`, { receivedAt: today, lines: goods });
    expect(await till.get(`GET /api/v1/suppliers/${supplierId}`)).toMatchObject({ payable: total });
  },
);

test("an order keeps its supplier's terms until it goes to another; a delivery takes those of its day", async () => {
  const pieces = shop.state.shop.units.all().find(({ code }) => code === "pcs")?.id;
  const goods = { unitId: pieces, gstRate: "18", gstType: "exclusive", taxCategory: "taxable" };
  const { id: itemId } = await enter<ItemWithCostResponse>("/inventory/items", {
    ...{ ...goods, name: "Brass bell", sellingPrice: "180" },
  });
  const supplier = async (name: string, phone: string, purchasePriceIncludesGst: boolean) => {
    const known = { name, phone, purchasePriceIncludesGst, gstin: "29CCCCC0000C1Z9", state: "Karnataka" };
    return (await enter<SupplierResponse>("/suppliers", known)).id;
  };
  const inclusive = await supplier("Bells with GST", "6000300097", true);
  const exclusive = await supplier("Bells without GST", "6000300096", false);
  const delivered = { receivedAt: today, lines: [{ itemId, quantityReceived: "1", unitCost: "118" }] };
  await enter("/purchasing/receipts", { ...delivered, supplierId: inclusive });
  const last = await till.get<ItemWithCostResponse>(`GET /api/v1/inventory/items/${itemId}`);
  // The 118 included GST, so what is remembered is 118 / 1.18 = 100.00, a price that fits
  // suppliers of either kind.
  expect(last.lastPurchasePrice).toBe("100.00");

  const lines = [{ itemId, quantity: "10" }];
  const order = { supplierId: inclusive, poDate: today, lines };
  const { id, ...made } = await enter<PurchaseOrderResponse>("/purchasing/orders", order);
  const shown = ({ total, lines: [line] }: Pick<PurchaseOrderResponse, "total" | "lines">) => [
    line?.gstType,
    line?.estimatedUnitCost,
    total,
  ];
  expect(shown(made)).toEqual(["inclusive", "118.00", "1180.00"]);
  const change = async (changes: object) =>
    shown(await till.get<PurchaseOrderResponse>(`PATCH /api/v1/purchasing/orders/${id}`, changes));

  // The order stays "inclusive" though its supplier no longer is: twenty at 118 make 2360. Moved
  // to the other supplier, it takes that one's terms, and twenty at 100 plus 360 GST make 2360
  // again.
  await till.get(`PATCH /api/v1/suppliers/${inclusive}`, { purchasePriceIncludesGst: false });
  expect(await change({ lines: [{ itemId, quantity: "20" }] })).toEqual(["inclusive", "118.00", "2360.00"]);
  expect(await change({ supplierId: exclusive })).toEqual(["exclusive", "100.00", "2360.00"]);

  // The supplier's terms change after the order took them. The delivery goes by the new ones, 118
  // with GST included, and still comes to 2000 before tax and 2360 in all.
  await till.get(`PATCH /api/v1/suppliers/${exclusive}`, { purchasePriceIncludesGst: true });
  await enter(`/purchasing/orders/${id}/send`);
  const sent = await till.get<PurchaseOrderResponse>(`GET /api/v1/purchasing/orders/${id}`);
  const arrived = [{ purchaseOrderLineId: sent.lines[0]?.id, quantityReceived: "20" }];
  const receipt = await enter<PurchaseReceiptResponse>(`/purchasing/orders/${id}/receive`, {
    ...{ receivedAt: today, lines: arrived },
  });
  expect([receipt.lines[0]?.unitCost, receipt.order?.currentTotal]).toEqual(["118.00", "2360.00"]);
  const { items } = await till.get<{ items: PurchaseReceiptListItem[] }>(
    `GET /api/v1/purchasing/receipts?supplierId=${exclusive}`,
  );
  expect(items).toMatchObject([{ totalCost: "2000.00", amountPayable: "2360.00" }]);
});

test("what a shop without GST paid is proposed again, also when the goods have got another rate", async () => {
  const gst = (gstRegistrationType: string) =>
    till.get("PUT /api/v1/settings/company", { value: { gstRegistrationType } });
  await gst("composition");
  const goods = { unitId: shop.state.shop.units.all()[0]?.id, gstType: "exclusive", taxCategory: "taxable" };
  const { id: itemId } = await enter<ItemWithCostResponse>("/inventory/items", {
    ...{ ...goods, gstRate: "18", name: "Clay cup", sellingPrice: "180" },
  });
  const supplierId = shop.state.shop.suppliers.all()[0]?.id;
  const lines = [{ itemId, quantityReceived: "1", unitCost: "105" }];
  await enter("/purchasing/receipts", { supplierId, receivedAt: today, lines });
  const cost = async (gstRate: string) =>
    (await till.get<ItemWithCostResponse>(`PATCH /api/v1/inventory/items/${itemId}`, { gstRate }))
      .lastPurchasePrice;
  // The price without GST follows the item's present rate: 105 / 1.18 = 88.9831, then 105 / 1.05 =
  // 100.00. The change to 5 has to come last, because the order below is made at that rate and
  // should come to 105 again.
  expect([await cost("18"), await cost("5")]).toEqual(["88.9831", "100.00"]);
  const order = { supplierId, poDate: today, lines: [{ itemId, quantity: "1" }] };
  const { total } = await enter<PurchaseOrderResponse>("/purchasing/orders", order);
  // Set before the total is checked, so that a wrong total does not leave the shop under
  // composition.
  await gst("regular");
  expect(total).toBe("105.00");
});
