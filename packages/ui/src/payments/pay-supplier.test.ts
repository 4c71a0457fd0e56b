import { expect, test } from "vitest";
import type { SupplierOutstandingReceipt } from "#shared/commerce/supplier-summary.ts";
import { type AllocationRow, isAllocationValid } from "./allocation.ts";
import { chosenFirst } from "./supplier-debt.ts";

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

test("an allocation holds to the paisa", () => {
  const row = (value: string, outstanding: string) => ({ value, outstanding }) as AllocationRow;
  const rows = [row("600.00", "600.00"), row("99.99", "400.00")];
  expect([
    isAllocationValid(rows, 69_999n),
    isAllocationValid(rows, 69_998n),
    isAllocationValid([row("600.01", "600.00")], 100_000n),
  ]).toEqual([true, false, false]);
});
