/*
 * Drives the estimate list and its drawer in a browser against a fake server: keyboard use,
 * deletion, permissions and work without a connection. `shop` holds the usual answers, and tests
 * override single routes by spreading it first. Steps within a test depend on their order, as they
 * reuse the focus, drawer or dialog left by the step before.
 */
import { expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { noteServerAnswers } from "#ui/lib/online.ts";
import { openPage, Refused, seeNotice, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { EstimatesListScreen } from "./list-screen.tsx";

/**
 * The amounts agree with each other: 1190.48 plus 59.52 tax is 1250.00, the line total, and less
 * the 15.50 discount after tax that leaves 1234.50. `fields` is spread last, so it wins over the
 * defaults.
 */
const estimate = (id: string, fields: object = {}) => ({
  id,
  estimateNumber: `EST-${id}`,
  customerId: null,
  customerName: "Ravi Kumar",
  customerPhone: null,
  salespersonId: null,
  estimateDate: "2026-06-12",
  validUntil: null,
  status: "open",
  convertedBillId: null,
  convertedBillNumber: null,
  editCount: 0,
  subtotal: "1190.48",
  discountAmount: "15.50",
  afterTaxDiscount: "15.50",
  discountAfterTax: true,
  taxAmount: "59.52",
  roundOff: "0.00",
  total: "1234.50",
  items: [
    {
      id: "l1",
      itemName: "Basmati rice",
      itemCode: null,
      quantity: "10.000",
      gstRate: "5.00",
      lineTotal: "1250.00",
    },
  ],
  charges: [],
  createdByName: "Asha Rao",
  createdAt: "2026-06-12T10:00:00Z",
  updatedAt: "2026-06-12T10:00:00Z",
  ...fields,
});
/**
 * The second estimate has a bill but keeps the status `open`, so its disabled convert button
 * cannot come from the status.
 */
const rows = [estimate("1"), estimate("2", { convertedBillId: "b1", convertedBillNumber: "INV-7" })];

/**
 * May look but not change; `shop` adds the rights to edit estimates and create invoices.
 */
const viewer = { ...signedIn, permissions: ["reports.view", "billing.view", "estimates.view"] };
const shop = {
  "GET /api/v1/me": {
    ...viewer,
    permissions: [...viewer.permissions, "estimates.edit", "billing.invoice.create"],
  },
  "GET /api/v1/settings": SETTINGS_DEFAULTS,
  "GET /api/v1/estimates": { items: rows, nextCursor: null, total: 2 },
  "GET /api/v1/estimates/1": rows[0] ?? null,
  "GET /api/v1/estimates/2": rows[1] ?? null,
};

test("estimates are leafed through, and a billed one stays as it is", async () => {
  testServer(shop);
  const { router } = await openPage("/estimates?estimate=1");
  // The name is a pattern, so the same locator follows the drawer from EST-1 to EST-2.
  const detail = page.getByRole("complementary", { name: /EST-/ });
  // The tax line is part of the full read, not of the list row's head, so waiting for it shows
  // that the read has arrived.
  await expect.element(detail.getByText("GST (5%)")).toBeVisible();
  await expect.element(detail.getByText("-₹15.50")).toBeVisible();

  // The click puts the cursor on EST-1, from where the arrow key moves on to EST-2 and the drawer
  // follows.
  await page.getByRole("cell", { name: "EST-1", exact: true }).click();
  await userEvent.keyboard("{ArrowDown}");
  await expect.element(detail.getByText("Billed as INV-7")).toBeVisible();
  await expect.element(detail.getByRole("button", { name: "Convert" })).toBeDisabled();
  await userEvent.keyboard("{Escape}");
  await expect.element(detail).not.toBeInTheDocument();
  // Closing also clears the `estimate` parameter from the address, and the focus returns to the
  // row shown last, not the one opened first.
  await expect.poll(() => router.state.location.search).toBe("");
  await expect.element(page.getByRole("row", { name: /EST-2/ })).toHaveFocus();
});

test("a refused deletion can be tried again; a done one closes the estimate", async () => {
  const server = testServer({ ...shop, "DELETE /api/v1/estimates/1": new Refused(409, "Try later") });
  await openPage("/estimates?estimate=1");
  const detail = page.getByRole("complementary", { name: "EST-1" });
  await detail.getByRole("button", { name: "More actions" }).click();
  await page.getByRole("menuitem", { name: "Delete" }).click();
  const confirm = page.getByRole("dialog").getByRole("button", { name: "Delete" });
  await confirm.click();
  // The dialog has to outlive the refusal, as the same confirm button is clicked again below.
  await expect.element(page.getByText("Try later")).toBeVisible();

  // The answers are swapped on the running server, so the page keeps its open drawer and dialog.
  server.answers = { ...shop, "DELETE /api/v1/estimates/1": { ok: true } };
  // The click is handed over as a promise already under way, not awaited before the notice is
  // looked for.
  await seeNotice(page.getByText("Estimate deleted"), confirm.click());
  await expect.element(detail).not.toBeInTheDocument();
});

test("who searches on while an estimate is being deleted keeps the cursor", async () => {
  // `wait` keeps the deletion pending until `letGo` is called, which leaves time to type in the
  // search box meanwhile.
  const { wait, letGo } = heldBack();
  testServer({ ...shop, "DELETE /api/v1/estimates/1": () => wait.then(() => ({ ok: true })) });
  await openPage("/estimates?estimate=1");
  const detail = page.getByRole("complementary", { name: "EST-1" });
  await detail.getByRole("button", { name: "More actions" }).click();
  await page.getByRole("menuitem", { name: "Delete" }).click();
  const confirm = page.getByRole("dialog").getByRole("button", { name: "Delete" });
  await confirm.click();
  // The disabled button shows that the request is under way before Escape is pressed.
  await expect.element(confirm).toBeDisabled();
  await userEvent.keyboard("{Escape}");
  const search = page.getByRole("searchbox");
  await search.fill("Rav");
  letGo();
  await expect.element(detail).not.toBeInTheDocument();
  // A bare key goes to whatever has the focus. Had the closing drawer moved it, the box would
  // still read `Rav`.
  await userEvent.keyboard("i");
  await expect.element(search).toHaveValue("Ravi");
});

test("who may not change estimates can still print and share them", async () => {
  testServer({ ...shop, "GET /api/v1/me": viewer });
  await openPage("/estimates?estimate=1");
  const detail = page.getByRole("complementary", { name: "EST-1" });
  await expect.element(detail.getByRole("button", { name: "Share" })).toBeEnabled();
  // Comparing the whole list in order makes an extra button fail too, such as `Convert` or `More
  // actions`. The label is preferred, and the text is used where there is none.
  expect(
    detail
      .getByRole("button")
      .all()
      .map((button) => button.element().ariaLabel ?? button.element().textContent),
  ).toEqual(["Close", "Print", "Share"]);
});

test("without the server an estimate made here is billed and printed, and nothing else", async () => {
  const server = testServer(shop);
  // `as never` lets this partial record pass as a locally stored estimate; its totals are borrowed
  // from the first row.
  const made = {
    ...{ id: "here", number: { number: "EST-A-1" }, estimateDate: "2026-06-12", convertedBillId: null },
    ...{ totals: rows[0], lines: [], createdAtClient: "2026-06-12T10:00:00Z" },
  } as never;
  // The local store finds nothing for `Ravi`, which the last step relies on, and gives the one
  // estimate for other searches.
  const estimates = async (query?: { search?: string }) => (query?.search === "Ravi" ? [] : [made]);
  await openPage("/estimates", { db: { estimates } }, [
    { path: "/estimates", Component: EstimatesListScreen },
  ]);
  // The server's rows must be on screen first, so that the page has been online before the answers
  // stop.
  await expect.element(page.getByRole("row", { name: /EST-1/ })).toBeVisible();
  server.answers = null;
  noteServerAnswers(false);
  // The connection state is set outside the page, so it is turned back when the test ends, even
  // after a failure.
  onTestFinished(() => noteServerAnswers(true));
  // A new search makes the list ask again, and now the local estimate EST-A-1 appears.
  await userEvent.fill(page.getByRole("searchbox"), "EST");
  const row = page.getByRole("row", { name: /EST-A-1/ });
  await expect.element(row.getByRole("button", { name: /^Convert/ })).toBeEnabled();
  await expect.element(page.getByRole("columnheader", { name: "Amount" }).getByRole("button")).toBeDisabled();
  await row.getByRole("button", { name: /^More/ }).click();
  await expect.element(page.getByRole("menuitem", { name: "Print" })).toBeEnabled();
  await expect.element(page.getByRole("menuitem", { name: "Delete" })).toBeDisabled();
  await userEvent.keyboard("{Escape}");
  await userEvent.fill(page.getByRole("searchbox"), "Ravi");
  await expect.element(page.getByText("No estimates match that search")).toBeVisible();
});
