import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CommissionBalance, CommissionEntryResponse } from "#shared/commerce/commission.ts";
import type { Page } from "#shared/commerce/fields.ts";
import { type ShopServer, startShopServer } from "../server.ts";
import { type TestClient, testClient } from "../test-client.ts";

let shop: ShopServer;
let till: TestClient;

beforeAll(async () => {
  shop = await startShopServer();
  till = testClient(shop.origin);
  await till.signIn("owner");
});
afterAll(() => shop.close());

test("what a bill earned is paid once, and owed back when all its goods come back", async () => {
  const plan = { name: "Starter", type: "percentage", percentageRate: "2" };
  const { id: commissionPlanId } = await till.get<{ id: string }>("POST /api/v1/commission-plans", plan);
  const person = { name: "Meenakshi Pillai", phone: "9000000001", commissionPlanId };
  const { id: salespersonId } = await till.get<{ id: string }>("POST /api/v1/salespersons", person);
  const balance = async () => {
    const [own] = await till.get<CommissionBalance[]>(
      `GET /api/v1/commission/balances?salespersonId=${salespersonId}`,
    );
    return own;
  };
  const entryStatus = async () => {
    const entries = await till.get<Page<CommissionEntryResponse>>("GET /api/v1/commission/entries");
    return entries.items[0]?.status;
  };

  const line = { itemName: "Gift wrap", quantity: "2", unitPrice: "500", gstRate: "0", gstType: "exclusive" };
  const draft = await till.get<BillDetailResponse>("POST /api/v1/bills", {
    salespersonId,
    lines: [{ ...line, uom: "pcs" }],
    idempotencyKey: randomUUID(),
  });
  const bill = await till.get<BillDetailResponse>(`POST /api/v1/bills/${draft.id}/finalize`, {
    payments: [{ method: "cash", amount: draft.total }],
  });
  expect(await balance()).toMatchObject({ earned: "20.00", outstanding: "20.00" });

  const payout = { salespersonId, paymentMethod: "cash", amount: "15", idempotencyKey: randomUUID() };
  await till.get("POST /api/v1/commission/payouts", payout);
  await till.get("POST /api/v1/commission/payouts", payout);
  expect(await balance()).toMatchObject({ paid: "15.00", outstanding: "5.00" });
  expect(await entryStatus()).toBe("partly_paid");
  const tooMuch = await till.call("POST /api/v1/commission/payouts", {
    ...payout,
    idempotencyKey: randomUUID(),
  });
  expect(tooMuch.error?.message).toMatch(/is owed ₹5.00$/);

  const sendBack = () =>
    till.get("POST /api/v1/returns", {
      billId: bill.id,
      lines: [{ billItemId: bill.items[0]?.id, quantity: "1" }],
      reason: "defective",
      refundMethod: "cash",
    });
  await sendBack();
  expect(await entryStatus()).toBe("partly_paid");
  await sendBack();
  expect(await entryStatus()).toBe("reversed");
  expect(await balance()).toMatchObject({ reversed: "20.00", outstanding: "-15.00", unpaidCount: 0 });
});
