import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { PurchaseReturnResponse } from "#shared/commerce/purchase-returns.ts";
import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import { scan } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { RETURNABLE, returnableLine, SETTINGS } from "../order.fixture.ts";

const issued: PurchaseReturnResponse = {
  id: "r1",
  returnNumber: "DN-1",
  purchaseReceiptId: "g1",
  receiptNumber: "GRN-3",
  supplierId: "mill",
  supplierName: "Annavelu Mills",
  returnDate: "2026-06-14",
  reason: "Wet",
  note: "Call first",
  status: "issued",
  subtotal: "40.00",
  taxAmount: "2.00",
  total: "42.00",
  voidReason: null,
  editCount: 0,
  voidedAt: null,
  createdAt: "2026-06-14T10:00:00Z",
  lines: [
    {
      id: "l1",
      purchaseReceiptLineId: "sugar",
      itemId: null,
      name: "sugar",
      gstRate: "5",
      gstType: "exclusive",
      quantity: "1.000",
      unitCost: "40.00",
      taxableValue: "40.00",
      taxAmount: "2.00",
      lineTotal: "42.00",
      batchId: null,
    },
  ],
};

const permissions = [
  "purchasing.return.view",
  "purchasing.return.create",
  "purchasing.return.void",
  "purchasing.edit_issued",
];
const shop = {
  "GET /api/v1/me": { ...signedIn, permissions },
  "GET /api/v1/settings": SETTINGS,
  "GET /api/v1/purchase-returns": [{ ...issued, receiptValue: "40.00", lineCount: 1 }],
  "GET /api/v1/purchase-returns/r1": issued,
  "GET /api/v1/purchase-returns/returnable/g1": RETURNABLE,
};

beforeEach(keepNotices);

test("goods go back by the keyboard, also after the server has said no", async () => {
  const sent: unknown[] = [];
  testServer({
    ...shop,
    "POST /api/v1/purchase-returns": (input) => {
      sent.push(input);
      return sent.length === 1 ? new Refused(409, "Only 1 is left") : issued;
    },
  });
  await openPage("/purchase-returns/new?receipt=g1");

  await expect.element(page.getByPlaceholder("Search items...")).toHaveFocus();
  await userEvent.keyboard("sug{Enter}{Enter}");
  await page.getByRole("button", { name: "Decrease" }).first().click();
  await expect.element(page.getByRole("cell", { name: "1.5 of 2.5" })).toBeVisible();
  const sugar = page.getByLabelText("Qty - sugar");
  await sugar.fill("30");
  await expect.element(sugar).toHaveValue("2.5");
  await sugar.fill("1.5");
  const save = page.getByRole("button", { name: /Issue debit note/ });
  await expect.element(save).toBeDisabled();
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByLabelText("Reason")).toHaveFocus();
  await page.getByLabelText("Reason").fill(" Torn bags ");
  await save.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Only 1 is left");
  await userEvent.keyboard("{Control>}s{/Control}");
  // The office has corrected the delivery meanwhile. First what is gone again after a while.
  await expect.element(page.getByText(/comes to ₹40\.00, not ₹60\.00/)).toBeVisible();
  await expect.element(page.getByRole("heading", { name: "Purchase Returns" })).toBeVisible();
  expect(sent[0]).toEqual({
    purchaseReceiptId: "g1",
    returnDate: expect.any(String),
    reason: "Torn bags",
    lines: [{ purchaseReceiptLineId: "sugar", quantity: "1.5" }],
    idempotencyKey: expect.any(String),
  });
  expect(sent[1]).toMatchObject({ lines: [{ purchaseReceiptLineId: "sugar", quantity: "1.5" }] });
});

test("goods that go back are scanned, a carton with all that is in it", async () => {
  const { wait: isSaving, letGo } = heldBack();
  const box = { id: "box", code: "BOX", barcode: "8901024", factorToPrimary: "2" };
  const item = { id: "soap", name: "Soap", uom: "PCS", barcode: "8901001", itemCode: null, aliasCode: null };
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...item, itemUnits: [box] }], nextCursor: null },
    "GET /api/v1/purchase-returns/returnable/g1": {
      ...RETURNABLE,
      lines: [returnableLine("sugar", "2.5"), { ...returnableLine("soap", "3.5"), itemId: "soap" }],
    },
    "POST /api/v1/purchase-returns": () => isSaving.then(() => issued),
  });
  await openPage("/purchase-returns/new?receipt=g1");
  await expect.element(page.getByPlaceholder("Search items...")).toHaveFocus();
  for (const code of ["8901001", "8901024"]) scan(code);
  await expect.element(page.getByRole("cell", { name: "3 of 3.5" })).toBeVisible();
  // For whoever cannot see the list.
  await expect.element(page.getByText(/, 3 of 3\.5$/)).toHaveRole("status");
  scan("8901024");
  await expect.element(page.getByText("No more of Soap can go back from this delivery")).toBeVisible();
  // Of loose goods less than one may be left.
  scan("8901001");
  await expect.element(page.getByRole("cell", { name: "3.5 of 3.5" })).toBeVisible();

  await page.getByLabelText("Reason").fill("Wet");
  await page.getByRole("button", { name: /Issue debit note/ }).click();
  await expect.element(page.getByRole("button", { name: /Processing/ })).toBeVisible();
  scan("8901001");
  await expect.element(page.getByText("Soap was scanned after the save key", { exact: false })).toBeVisible();
  await page.getByLabelText("Qty - soap").fill("1");
  await expect.element(page.getByRole("cell", { name: "3.5 of 3.5" })).toBeVisible();
  letGo();
  await expect.element(page.getByRole("heading", { name: "Purchase Returns" })).toBeVisible();
});

test.each(["", "Call first"])("a debit note edited to the note '%s' keeps an emptied date", async (note) => {
  const sent: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/purchase-returns/r1/editability": {
      editBlockedReason: null,
      deleteBlockedReason: "disabled",
    },
    "POST /api/v1/purchase-returns/r1/edit": (input) => {
      sent.push(input);
      return issued;
    },
  });
  await openPage("/purchase-returns?return=r1");
  await expect.element(page.getByRole("button", { name: "Void" })).toBeVisible();
  expect(page.getByRole("button", { name: "Delete" }).query()).toBeNull();
  await page.getByRole("button", { name: "Edit" }).click();

  await expect.element(page.getByRole("cell", { name: "1 of 2.5" })).toBeVisible();
  await page.getByLabelText("Note", { exact: true }).fill(note);
  for (const part of ["Day", "Month", "Year"]) await page.getByRole("textbox", { name: part }).fill("");
  await page.getByRole("button", { name: /Save changes/ }).click();
  await expect.element(page.getByRole("heading", { name: "Purchase Returns" })).toBeVisible();
  expect(sent).toEqual([
    {
      returnDate: "2026-06-14",
      reason: "Wet",
      note,
      lines: [{ purchaseReceiptLineId: "sugar", quantity: "1" }],
    },
  ]);
});

test("how the voiding of a debit note went is told also to somebody who would not wait for it", async () => {
  const { wait: isVoiding, letGo } = heldBack();
  testServer({ ...shop, "POST /api/v1/purchase-returns/r1/void": () => isVoiding.then(() => issued) });
  await openPage("/purchase-returns?return=r1");
  await page.getByRole("button", { name: "Void" }).click();
  await page.getByRole("textbox", { name: "Why is it being voided?" }).fill("Sent by mistake");
  const voidIt = page.getByRole("button", { name: "Void debit note" });
  await voidIt.click();
  await expect.element(voidIt).toBeDisabled();
  await userEvent.keyboard("{Escape}");
  letGo();
  await expect.element(page.getByText("Debit note voided")).toBeVisible();
});

test("a debit note that must stay as it is says why", async () => {
  testServer({
    ...shop,
    "GET /api/v1/purchase-returns/r1/editability": { editBlockedReason: "voided", deleteBlockedReason: null },
  });
  await openPage("/purchase-returns/r1/edit");
  await expect.element(page.getByText("This debit note is cancelled.")).toBeVisible();
});

test("a list that the server refuses says so and offers no second try", async () => {
  testServer({ ...shop, "GET /api/v1/purchase-returns": new Refused(403, "You may not see debit notes") });
  await openPage("/purchase-returns");
  await expect.element(page.getByRole("alert")).toHaveTextContent("You may not see debit notes");
  expect(page.getByRole("button", { name: "Retry" }).query()).toBeNull();
});
