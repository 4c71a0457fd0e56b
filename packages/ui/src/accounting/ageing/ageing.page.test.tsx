/*
 * Runs the receivables and payables pages in a browser against a test server whose answers each
 * test sets. The tests cover refused and failed reads, the difference between an empty band and an
 * empty book, and whose payment the dialog records. Each one installs its server before it opens
 * the page, since the page reads as soon as it opens.
 */
import { expect, test } from "vitest";
import "#ui/kit/theme/index.css";
import { page, userEvent } from "vitest/browser";
import { openPage, Refused, testServer } from "#ui/testing/test-page.tsx";
import { booksShop } from "../accounting.fixture.ts";

test.each(["payables", "receivables"])(
  "who may not see the %s is told so, not asked to retry",
  async (book) => {
    // Only the book's own route refuses; the session and settings from booksShop still answer, so
    // the page itself opens.
    testServer({ ...booksShop, [`GET /api/v1/accounting/${book}`]: new Refused(403, "NOT_FOR_YOU") });
    await openPage(`/accounting/${book}`);
    await expect.element(page.getByRole("alert")).toHaveTextContent("NOT_FOR_YOU");
    // Checked after the alert has appeared; earlier, a missing button would prove nothing. Asking
    // again could not change a 403.
    expect(page.getByRole("button", { name: "Retry" }).elements()).toEqual([]);
  },
);

test("what could not be read is not told as ₹0.00, nor a band without customers as an empty book", async () => {
  // booksShop has no answer for the receivables, so the first read fails and the page offers
  // Retry.
  const server = testServer({ ...booksShop });
  const route = "GET /api/v1/accounting/receivables";
  await openPage("/accounting/receivables");
  const total = page.getByRole("button", { name: "Total Outstanding" });
  const retry = page.getByRole("button", { name: "Retry" });
  await expect.element(retry).toBeVisible();
  // The label is followed directly by "-", with no amount and no count of customers.
  await expect.element(total).toHaveTextContent("Total Outstanding-");

  const band = { amount: "0.00", partyCount: 0 };
  const aging = { total: "500.00", customerCount: 1, current: { amount: "500.00", partyCount: 1 } };
  const bands = { days1To30: band, days31To60: band, days60Plus: band };
  // Replacing the answers lets the same open page succeed on its next request.
  server.answers = { ...booksShop, [route]: { aging: { ...aging, ...bands }, rows: [] } };
  await userEvent.click(retry);
  // The texts of the button's spans run together, hence no blank between the amount and "across".
  await expect.element(total).toHaveTextContent("₹500.00across 1 customer");
  await userEvent.click(page.getByRole("button", { name: "60+ days" }));
  // The server sends the same empty rows for any band, so it is the chosen band that turns the
  // notice into "No matches".
  await expect.element(page.getByText("No matches")).toBeVisible();
});

test("a payment is recorded for the supplier that one names, not for whoever stands first", async () => {
  const owed = { gstin: null, billCount: 1, payable: "100.00", nextDueDate: null, nextDueDays: null };
  // The supplier to be paid is the second of two, so a dialog that simply took the first row would
  // fail the test.
  const rows = ["Annavelu Mills", "Zolvira Foods"].map((supplierName, index) => {
    return { ...owed, supplierId: `s${index}`, supplierName, isMsme: false };
  });
  const band = { amount: "0.00", partyCount: 0 };
  const bands = { notDue: band, dueIn7Days: band, overdue: band, msme: band };
  const aging = { total: "200.00", supplierCount: 2, ...bands };
  testServer({ ...booksShop, "GET /api/v1/accounting/payables": { aging, rows } });
  await openPage("/accounting/payables");
  // This button names no supplier, so the dialog opens with a search box and a list to pick from.
  await userEvent.click(page.getByRole("button", { name: "Record Payment" }));
  const dialog = page.getByRole("dialog");
  await expect.element(dialog.getByRole("searchbox")).toHaveFocus();
  await userEvent.click(dialog.getByRole("button", { name: "Zolvira Foods" }));
  // "Paying" shows that the dialog has moved on from the list; otherwise the name could still be
  // the one in the list.
  await expect.element(dialog.getByText("Paying")).toBeVisible();
  await expect.element(dialog).toHaveTextContent("Zolvira Foods");
});

test("money of somebody who is not on file is recorded on the unpaid invoice", async () => {
  const owed = { outstanding: "450.00", current: "450.00", overdue: "0.00", openInvoices: 1 };
  const invoice = { id: "b1", billNumber: "A-26-27/0012", total: "450.00" };
  // Without a customerId the invoice is what identifies the debt, so the row carries its id and
  // number.
  const row = { customerId: null, invoice, customerName: "Tavish Morwal", phone: "9000000777", ...owed };
  const rows = [{ ...row, oldestInvoiceDate: null, oldestInvoiceDays: null }];
  const band = { amount: "0.00", partyCount: 0 };
  const bands = { current: band, days1To30: band, days31To60: band, days60Plus: band };
  const aging = { total: "450.00", customerCount: 1, ...bands };
  testServer({ ...booksShop, "GET /api/v1/accounting/receivables": { aging, rows } });
  await openPage("/accounting/receivables");
  await expect.element(page.getByRole("row", { name: "Tavish Morwal" })).toHaveTextContent("A-26-27/0012 · ");
  // Started from the row, the dialog already has its target and must name the invoice, with no
  // party to pick.
  await userEvent.click(page.getByRole("button", { name: "Receipt - Tavish" }));
  await expect.element(page.getByRole("dialog")).toHaveTextContent("A-26-27/0012");
});
