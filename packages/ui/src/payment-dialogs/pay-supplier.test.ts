import { expect, test } from "vitest";
import type {
  SupplierOutstandingReceipt,
  SupplierSummaryResponse,
} from "#shared/commerce/supplier-summary.ts";
import { type AllocationRow, isAllocationValid } from "./allocation.ts";
import { chosenFirst, mostPayable, owedFor } from "./supplier-debt.ts";

test("the chosen delivery, order or branch is settled before the others", () => {
  const deliveries = ["a PO-1 mr", "b PO-2 mr", "c PO-1 sr", "d"].map((text) => {
    const [purchaseReceiptId, poNumber = null, branchId] = text.split(" ");
    return { purchaseReceiptId, poNumber, branchId } as SupplierOutstandingReceipt;
  });
  const order = (chosen: Parameters<typeof chosenFirst>[1]) =>
    chosenFirst(deliveries, chosen)
      .map(({ purchaseReceiptId }) => purchaseReceiptId)
      .join("");
  expect([
    order({}),
    order({ receipt: { id: "c", receiptNumber: "GRN-3" } }),
    order({ order: { poNumber: "PO-2" } }),
    order({ listed: { due: "1", branchIds: ["sr"] } }),
  ]).toEqual(["abcd", "cabd", "bacd", "cabd"]);
});

test("a supplier who was paid ahead since the list was read is owed nothing more", () => {
  const owed = (payable: string) =>
    owedFor({ payable, outstanding: [] as SupplierOutstandingReceipt[] } as SupplierSummaryResponse, {
      listed: { due: "500.00", branchIds: [] },
    });
  expect(["800.00", "120.50", "-92.00"].map(owed)).toEqual([50_000n, 12_050n, -9_200n]);
});

test("an order can be paid ahead of its goods, once", () => {
  const most = (payable: string, poNumber: string, balance: string) =>
    mostPayable(
      { payable, outstanding: [{ poNumber: "PO-1", outstanding: "300.00" }] } as SupplierSummaryResponse,
      { order: { poNumber, balance } },
    );
  expect([
    most("300.00", "PO-1", "1000.00"),
    most("300.00", "PO-2", "500.00"),
    most("-500.00", "PO-2", "500.00"),
  ]).toEqual([100_000n, 80_000n, 0n]);
});

test("an allocation holds to the paisa", () => {
  const row = (value: string, outstanding: string) => ({ value, outstanding }) as AllocationRow;
  const rows = [row("600.00", "600.00"), row("99.99", "400.00")];
  expect([
    isAllocationValid(rows, 69_999n),
    isAllocationValid(rows, 69_998n),
    isAllocationValid([row("600.01", "600.00")], 100_000n),
  ]).toEqual([true, false, false]);
});
