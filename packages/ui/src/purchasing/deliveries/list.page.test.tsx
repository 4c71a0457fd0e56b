import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { PurchaseReceiptListItem } from "#shared/commerce/deliveries.ts";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { DELIVERY, SETTINGS } from "../order.fixture.ts";

const goods = (id: string) => ({
  id,
  purchaseOrderLineId: id,
  itemId: null,
  name: id,
  quantityReceived: "24.000",
  unitCost: "40.00",
  listUnitCost: null,
  discountPercent: null,
  mrp: null,
  stockMovementId: null,
  batchId: null,
});
const receipt = { ...DELIVERY, supplierInvoiceNumber: "S-9", lines: [goods("sugar"), goods("flour")] };

const row: PurchaseReceiptListItem = {
  ...receipt,
  supplierName: "Annavelu Mills",
  receivedByName: null,
  lineCount: 2,
  totalCost: "1920.00",
  returnedValue: "0.00",
  paymentStatus: "pending",
  amountPayable: "2016.00",
  amountPaid: "0.00",
  amountDue: "2016.00",
};

const editability = {
  editBlockedReason: null,
  deleteBlockedReason: null,
  recordMode: "correction",
  window: "month",
  editableUntil: "2026-06-30",
  lockedLineIds: ["flour"],
};

const shop = {
  "GET /api/v1/me": { ...signedIn, permissions: ["purchasing.view", "purchasing.edit_issued"] },
  "GET /api/v1/settings": SETTINGS,
  "GET /api/v1/purchasing/receipts": { items: [row], nextCursor: null },
  "GET /api/v1/purchasing/receipts/g1": receipt,
  "GET /api/v1/purchasing/receipts/g1/editability": editability,
};

beforeEach(keepNotices);

test("a delivery is corrected as it is by now, and a click on a quantity replaces it", async () => {
  const edited: unknown[] = [];
  const server = testServer({
    ...shop,
    "POST /api/v1/purchasing/receipts/g1/edit": (input) => {
      edited.push(input);
      return receipt;
    },
  });
  await openPage("/purchases");
  await page.getByText("GRN-3").click();
  const edit = page.getByRole("button", { name: "Edit", exact: true });
  await expect.element(edit).toBeVisible();
  // Another counter has been here.
  const corrected = { ...receipt, notes: "Two bags torn" };
  server.change({ "GET /api/v1/purchasing/receipts/g1": corrected });
  await edit.click();
  const sugar = page.getByLabelText("Quantity - sugar");
  await expect.element(sugar).toHaveFocus();
  await sugar.click();
  await userEvent.keyboard("10");
  await expect.element(sugar).toHaveValue("10");
  await expect.element(page.getByLabelText("Quantity - flour")).toBeDisabled();
  await page.getByLabelText("Supplier invoice no.").fill(" ");
  await userEvent.keyboard("{Escape}");
  await page.getByRole("button", { name: "Keep editing" }).click();
  // And again, while the form is open.
  const lines = receipt.lines.map((line) => (line.id === "sugar" ? { ...line, unitCost: "41.00" } : line));
  server.change({ "GET /api/v1/purchasing/receipts/g1": { ...corrected, lines } });
  await page.getByRole("button", { name: "Save changes" }).click();
  await expect.element(page.getByText("Purchase updated")).toBeVisible();
  expect(edited).toEqual([
    {
      supplierInvoiceNumber: null,
      lines: [
        { purchaseReceiptLineId: "sugar", quantityReceived: "10", unitCost: "41.00" },
        { purchaseReceiptLineId: "flour", quantityReceived: "24", unitCost: "40.00" },
      ],
    },
  ]);
});

test("a correction is not changed any more while it is being saved", async () => {
  const { wait: isSaving, letGo } = heldBack();
  testServer({ ...shop, "POST /api/v1/purchasing/receipts/g1/edit": () => isSaving.then(() => receipt) });
  await openPage("/purchases");
  await page.getByText("GRN-3").click();
  await page.getByRole("button", { name: "Edit", exact: true }).click();
  const sugar = page.getByLabelText("Quantity - sugar");
  await expect.element(sugar).toHaveFocus();
  await userEvent.keyboard("10{Control>}s{/Control}");
  await expect.element(page.getByRole("button", { name: "Save changes" })).toBeDisabled();
  await userEvent.keyboard("0");
  await expect.element(sugar).toHaveValue("10");
  letGo();
  await expect.element(page.getByText("Purchase updated")).toBeVisible();
});

test("whoever may not see who changed a delivery is told what else became of it", async () => {
  testServer({
    ...shop,
    "GET /api/v1/purchasing/receipts/g1": { ...receipt, editCount: 1 },
    "GET /api/v1/purchasing/receipts/g1/activity": new Refused(403, "FORBIDDEN"),
  });
  await openPage("/purchases");
  await page.getByText("GRN-3").click();
  await page.getByRole("tab", { name: "Activity" }).click();
  await expect.element(page.getByText("Goods received")).toBeVisible();
});

test("a delivery that could not be read is asked for again where it was opened", async () => {
  const server = testServer({
    ...shop,
    "GET /api/v1/purchasing/receipts/g1": new Refused(422, "BROKEN"),
  });
  await openPage("/purchases");
  await page.getByText("GRN-3").click();
  const retry = page.getByRole("button", { name: "Retry" });
  await expect.element(retry).toBeVisible();
  server.change({ "GET /api/v1/purchasing/receipts/g1": receipt });
  await retry.click();
  await expect.element(page.getByText("sugar")).toBeVisible();
});

test("a paper that a delivery holds is removed only when somebody says so", async () => {
  const removed: string[] = [];
  const paper = { id: "a1", fileName: "bill.pdf", contentType: "application/pdf", sizeBytes: 900, url: null };
  const papers = "/api/v1/purchasing/receipts/g1/attachments";
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions: ["purchasing.view", "purchasing.receive"] },
    [`GET ${papers}`]: () => (removed.length ? [] : [paper]),
    [`DELETE ${papers}/a1`]: () => removed.push("a1"),
  });
  await openPage("/purchases");
  await page.getByText("GRN-3").click();
  const remove = page.getByRole("button", { name: "Remove bill.pdf" });
  await remove.click();
  const question = page.getByRole("dialog", { name: "Remove bill.pdf?" });
  await question.getByRole("button", { name: "Cancel" }).click();
  expect(removed).toEqual([]);
  await remove.click();
  await question.getByRole("button", { name: "Remove", exact: true }).click();
  await expect.element(page.getByText("No files attached")).toBeVisible();
  expect(removed).toEqual(["a1"]);
});

test("an empty page that is not the last leads on to the next", async () => {
  testServer({
    ...shop,
    "GET /api/v1/purchasing/receipts": (_body, _headers, query) =>
      query.has("cursor") ? { items: [row], nextCursor: null } : { items: [], nextCursor: "c2" },
  });
  await openPage("/purchases");
  await expect.element(page.getByText("GRN-3")).toBeVisible();
});

test("a delivery tells what went back of it, also while another branch is in view", async () => {
  const permissions = ["purchasing.view", "purchasing.return.view"];
  const note = { id: "n1", returnNumber: "DN-7", returnDate: "2026-06-14", status: "issued" };
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions },
    "GET /api/v1/purchase-returns": (_, headers) => {
      const items = headers.get(BRANCH_HEADER) === ALL_BRANCHES ? [{ ...note, receiptValue: "40.00" }] : [];
      return { items, nextCursor: null };
    },
  });
  await openPage("/purchases");
  await page.getByText("GRN-3").click();
  await expect.element(page.getByText(/DN-7/)).toBeVisible();
});
