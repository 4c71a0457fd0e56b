/*
 * Drives the supplier profile in a real browser while testServer answers its requests. Each test
 * opens the profile on a common set of answers and replaces only those it is about. Assertions go
 * by roles and visible text, and wait where the page has yet to catch up.
 */
import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { SupplierLedgerRow, SupplierSummaryResponse } from "#shared/commerce/supplier-summary.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { MILL } from "../supplier.fixture.ts";
import { SupplierViewModal } from "./supplier-view-modal.tsx";

/**
 * By default a payment that moves nothing, with its id as its reference. The changes are spread
 * last, so they win over the defaults.
 */
const row = (id: string, date: string, changes: Partial<SupplierLedgerRow>): SupplierLedgerRow => ({
  id,
  date,
  type: "payment",
  reference: id,
  method: null,
  settles: [],
  debit: "0.00",
  credit: "0.00",
  balance: "0.00",
  ...changes,
});
/**
 * The ledger runs latest first and its figures agree: 100 + 8900 = 9000 after the delivery, and
 * 9000 - 414 = 8586 after the payment, which is also the payable.
 */
const SUMMARY: SupplierSummaryResponse = {
  supplierId: MILL.id,
  lifetimePurchases: "9000.00",
  orderCount: 1,
  avgOrderValue: "9000.00",
  payable: "8586.00",
  totalPaid: "414.00",
  lastPurchaseDate: "2026-06-02",
  ledger: [
    row("PMT-1", "2026-06-05", {
      method: "bank_transfer",
      settles: ["PO-1"],
      debit: "414.00",
      balance: "8586.00",
    }),
    // Of 100 rupees that were owed before the books began.
    row("GRN-1", "2026-06-02", { type: "receipt", credit: "8900.00", balance: "9000.00" }),
  ],
  outstanding: [],
};

/**
 * The given answers replace the defaults route by route. Orders have no default, so a test that
 * opens their tab must supply them or gets a 404. The default permissions offer neither payment
 * nor the activity tab.
 */
async function openProfile(answers: Parameters<typeof testServer>[0] = {}) {
  const server = testServer({
    "GET /api/v1/me": { ...signedIn, permissions: ["suppliers.view"] },
    "GET /api/v1/suppliers/mill/summary": SUMMARY,
    ...answers,
  });
  await openPage("/", undefined, [
    { path: "/", element: <SupplierViewModal supplier={MILL} onClose={() => {}} /> },
  ]);
  return server;
}

const openTab = (name: string) => page.getByRole("tab", { name }).click();
/**
 * A function, so that each poll reads the page afresh. The movements start at index 1.
 */
const shownRows = () =>
  page
    .getByRole("row")
    .elements()
    .map((shown) => shown.textContent);

test("the newest movement comes first, and a filter leaves each its balance", async () => {
  await openProfile();
  await openTab("Ledger");
  await expect.poll(() => shownRows()[1]).toContain("PMT-1");
  // Worked back from the oldest row: 9000 - 8900 + 0 = 100.
  expect(shownRows()[3]).toBe("Opening balance₹100Cr");
  await page.getByRole("radio", { name: "Purchases" }).click();
  // The delivery moves up to the first place and still shows the 9000 that stood after it.
  await expect.poll(() => shownRows()[1]).toMatch(/GRN-1.*₹9,000Cr$/);
});

test("orders that cannot be read are not told as none", async () => {
  // The first read fails; the answer is changed before the retry, so the note about no orders can
  // only come from a successful empty list.
  const refused = new Refused(500, "INTERNAL");
  const server = await openProfile({ "GET /api/v1/purchasing/orders": refused });
  await openTab("Purchase Orders");
  const retry = page.getByRole("button", { name: "Retry" });
  await expect.element(retry).toBeVisible();
  server.change({
    "GET /api/v1/purchasing/orders": { items: [], nextCursor: null, total: 0 },
  });
  await retry.click();
  await expect.element(page.getByText("No purchase orders for this supplier yet")).toBeVisible();
});

test("the payment of a supplier who holds an advance opens, with nothing owed", async () => {
  // The button needs both the added permission and the loaded summary. An advance of 50 has to
  // appear in the dialog as ₹0.00 owed, not as a negative amount.
  await openProfile({
    "GET /api/v1/me": { ...signedIn, permissions: ["suppliers.view", "accounting.payable.pay"] },
    "GET /api/v1/suppliers/mill/summary": { ...SUMMARY, payable: "-50.00" },
  });
  await page.getByRole("button", { name: "Record Payment" }).click();
  const dialog = page.getByRole("dialog", { name: "Record supplier payment" });
  await expect.element(dialog.getByText("Currently owed")).toBeVisible();
  await expect.element(dialog.getByText("₹0.00", { exact: true }).first()).toBeVisible();
});
