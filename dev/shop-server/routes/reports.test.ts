/*
 * Checks the reports through the API: each test enters documents or picks existing ones and
 * compares what a report then shows. One shop is opened for all of them, so whatever a test enters
 * is still there for the next. That is why the tests narrow a report by name, customer or day, or
 * compare a figure before and after, instead of expecting an empty shop.
 */
import { expect, test } from "vitest";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { BranchCompareResponse } from "#shared/reports/sales-summary.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { openShop } from "../shop.fixture.ts";

const { shop, till } = await openShop();

/**
 * Without a branch no header is added, and the request goes out with the till's own setting.
 */
const enter = <Answer>(path: string, body: object, branch?: string) =>
  till.get<Answer>(`POST /api/v1${path}`, body, branch ? { [BRANCH_HEADER]: branch } : {});
const table = (report: string) => till.get<ReportTable>(`GET /api/v1/reports/table/${report}`);
/**
 * The report name may carry its query string, as it is appended to the path unchanged. Values come
 * in the order of the rows, so a test can check sorting with it too.
 */
const column = async (key: string, report: string) =>
  (await table(report)).rows.map(({ cells }) => cells[key]);

/**
 * Each call makes a new customer under the same name; just the phone tells them apart. With one
 * piece, no GST and a cash payment of the full price, the sale is worth exactly the price given.
 */
async function sellTo(phone: string, price: string): Promise<BillDetailResponse> {
  const { id: customerId } = await enter<CustomerResponse>("/customers", { name: "Devnath Lolkar", phone });
  const lamp = { itemName: "Lamp", uom: "pcs", gstRate: "0", gstType: "exclusive" };
  const lines = [{ ...lamp, quantity: "1", unitPrice: price }];
  const { id } = await enter<BillDetailResponse>("/bills", { customerId, lines });
  return enter(`/bills/${id}/finalize`, { payments: [{ method: "cash", amount: price }] });
}

test("two customers of one name are two, and each is found by himself", async () => {
  const { customerId } = await sellTo("9000000021", "100");
  const { id: billId, items } = await sellTo("9000000022", "250");
  // Grouping by name would give one row of 350 here instead of two.
  expect(await column("totalSales", "by-cust?search=lolkar&sort=totalSales&dir=asc")).toEqual([
    "100.00",
    "250.00",
  ]);
  expect(await column("revenue", `bill-profit?customerIds=${customerId}`)).toEqual(["100.00"]);

  // The single lamp of the second sale goes back, so the return is worth its full 250.
  const lines = [{ billItemId: items[0]?.id, quantity: "1" }];
  await enter("/returns", { billId, lines, reason: "defective", refundMethod: "cash" });
  const returned = (series: string) => column("amount", `sales-ret?search=lolkar&invoiceSeries=${series}`);
  expect([await returned("standard"), await returned("prefix:W")], "in its invoice's series").toEqual([
    ["250.00"],
    [],
  ]);
});

test("a delivery of two items came once, and goods without GST are in no line of the return", async () => {
  const supplierId = shop.state.shop.suppliers.all()[0]?.id;
  const [tea, rice] = shop.state.shop.items.all();
  const lines = [tea, rice].map((item) => ({ itemId: item?.id, quantityReceived: "2", unitCost: "10" }));
  const deliver = (taxType: string) =>
    enter("/purchasing/receipts", { supplierId, taxType, receivedAt: "2026-05-02", lines });
  await till.get("PUT /api/v1/settings/inventory", { value: { showPurchaseTaxType: true } });
  const noCredit = async () =>
    (await table("gstr3b?period=2026-05")).rows.find(({ cells }) => cells.section === "4(D)")?.cells;
  // Measured before the delivery, so that purchases already in the period don't matter; just a
  // change caused by the new goods would show.
  const before = await noCredit();
  await deliver("no_gst");
  expect(await noCredit()).toEqual(before);
  // The range is the single day of the delivery. Its two lines make two items but must count as
  // one delivery.
  expect((await table("purch-item?from=2026-05-02&to=2026-05-02")).totals).toMatchObject({ deliveries: 1 });
});

test("an estimate that ran out says so", async () => {
  await enter("/estimates", { customerName: "Hemali Kolhar", validUntil: "2026-12-01" });
  // Nothing touches the estimate after it is entered, so the status has to follow from its last
  // valid day, which must lie behind the shop's present day.
  expect(await column("status", "estimates?search=kolhar")).toEqual(["expired"]);
});

test("a search looks at what is shown, not at the ids behind it", async () => {
  const [entry] = (await table("daybook")).rows;
  expect(await column("entry", `daybook?search=${entry?.cells.entry}`)).toContain(entry?.cells.entry);
  // The same row is searched for twice: the text in its cell finds it, its id must find nothing.
  expect(await column("entry", `daybook?search=${entry?.id}`)).toEqual([]);
});

test("goods on their way count at the branch that sent them", async () => {
  const [sender, receiver] = shop.state.shop.branches.all().map(({ id }) => id);
  const inTransit = async () => {
    // The comparison is asked for across all branches, while the entries below are made as the
    // sender.
    const everywhere = { [BRANCH_HEADER]: ALL_BRANCHES };
    const { branches } = await till.get<BranchCompareResponse>(
      "GET /api/v1/reports/branch-compare",
      undefined,
      everywhere,
    );
    return Number(branches.find(({ branchId }) => branchId === sender)?.inTransit);
  };
  const before = await inTransit();
  const pieces = shop.state.shop.units.all().find(({ code }) => code === "pcs")?.id;
  const kettle = { name: "Steel kettle", unitId: pieces, gstRate: "0", gstType: "exclusive" };
  const { id: itemId } = await enter<ItemWithCostResponse>(
    "/inventory/items",
    { ...kettle, sellingPrice: "1000", purchasePrice: "600", openingStock: "10" },
    sender,
  );
  // The transfer is sent but not received, so its goods stay on the way.
  await enter("/stock-transfers", { toBranchId: receiver, lines: [{ itemId, quantity: "2" }] }, sender);
  // Two kettles at the purchase price of 600 make 1200; at the selling price it would be 2000. The
  // figure from before is taken off because other goods may be on their way already.
  expect((await inTransit()) - before).toBeCloseTo(1200);
});
