import { expect, test } from "vitest";
import type { SupplierPaymentResponse } from "#shared/accounting/supplier-payments.ts";
import type { PurchaseReceiptListItem, PurchaseReceiptResponse } from "#shared/commerce/goods-receipts.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { PurchaseReturnResponse } from "#shared/commerce/purchase-returns.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import type { SupplierStatementResponse } from "#shared/reports/party-statements.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { type Standing, since, standing } from "./books.fixture.ts";
import { openShop, today } from "./shop.fixture.ts";

const { shop, till } = await openShop();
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
  const start = await standing(till, itemId);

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
    expect(statement.closingBalance, step).toBe(payable);
    const due = items.find(({ id }) => id === delivery.id)?.amountDue;
    expect({ due, payable, ...since(start, now) }, step).toEqual({ bank: 0, profit: 0, ...expected });
  };
  await stands("ten mugs at 100 and 18 % GST", {
    ...{ due: "1180.00", payable: "1180.00", stock: 10, goods: 1000, cash: 0, tax: -180 },
  });

  await pay("500", { allocations: [{ purchaseReceiptId: delivery.id, amount: "500" }] });
  await stands("500 are paid", {
    ...{ due: "680.00", payable: "680.00", stock: 10, goods: 1000, cash: -500, tax: -180 },
  });

  const [line] = delivery.lines;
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
  const elsewhere = await till.call("POST /api/v1/purchase-returns", chipped, { [BRANCH_HEADER]: other });
  expect(elsewhere.error?.message, "they are not on the shelves there").toMatch(/goods of Market Road/);
  const { id: noteId } = await enter<PurchaseReturnResponse>("/purchase-returns", chipped);
  await stands("two go back", {
    ...{ due: "208.00", payable: "208.00", stock: 6, goods: 600, cash: -500, tax: -108 },
  });

  const { paymentId, advanceAmount } = await pay("300", { allowAdvance: true });
  expect(advanceAmount).toBe("92.00");
  await stands("300 are paid, 92 of them in advance", {
    ...{ due: "0.00", payable: "-92.00", stock: 6, goods: 600, cash: -800, tax: -108 },
  });

  await receive("1", "gst_no_itc");
  await stands("one more, whose GST is part of its cost", {
    ...{ due: "0.00", payable: "26.00", stock: 7, goods: 718, cash: -800, tax: -108 },
  });

  expect(await till.get(`GET /api/v1/inventory/items/${itemId}`)).toMatchObject({
    purchasePrice: "102.57",
    lastPurchasePrice: "100",
  });

  await enter(`/purchase-returns/${noteId}/void`, { reason: "They were fine" });
  await stands("the two come back after all", {
    ...{ due: "144.00", payable: "262.00", stock: 9, goods: 918, cash: -800, tax: -144 },
  });
  expect(await till.get(`GET /api/v1/inventory/items/${itemId}`), "and count in the average").toMatchObject({
    purchasePrice: "102.00",
    lastPurchasePrice: "100",
  });

  await enter(`/payments/supplier-payments/${paymentId}/void`, { reason: "Bounced" });
  await stands("the second payment is cancelled", {
    ...{ due: "444.00", payable: "562.00", stock: 9, goods: 918, cash: -500, tax: -144 },
  });

  await pay("600", { allowAdvance: true }, { [BRANCH_HEADER]: other });
  await stands("the other branch pays 600, 38 of them in advance", {
    ...{ due: "0.00", payable: "-38.00", stock: 9, goods: 918, cash: -1100, tax: -144 },
  });
});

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
