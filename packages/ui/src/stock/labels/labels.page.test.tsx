/*
 * Runs the label screen in a browser against fixed answers, keyed by method and path: items are
 * ticked, scanned or handed over, then the print button is pressed. catchPrinted replaces
 * window.print and notes what the sheet says at that moment, which the tests then poll for. Where
 * the state between request and answer matters, heldBack keeps an answer waiting until the test
 * lets it go.
 */
import "#ui/kit/theme/index.css";
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { branchForRequest, branchViewStore } from "#ui/data/branch-view.ts";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { scan } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { counterAuth } from "#ui/testing/test-page.tsx";
import { BarcodeLabelsScreen } from "./barcode-labels-screen.tsx";

/**
 * Takes from SUGAR what is not set here. The missing barcode makes the first test generate one,
 * and the exclusive tax is why its labels are expected to end in "+ GST".
 */
const SALT = {
  ...SUGAR,
  ...{ id: "salt", name: "Salt", itemCode: "ITM-0008", barcode: null },
  ...{ sellingPrice: "20.00", mrp: null, gstType: "exclusive" },
};

/** Code and price of each label on the sheet that was printed last. */
function catchPrinted() {
  // Kept as plain strings outside the mock, because the sheet leaves the document after printing.
  let printed: string[] = [];
  vi.spyOn(window, "print").mockImplementation(() => {
    const labels = document.querySelectorAll(".tobrenk-print-sheet .label-cell");
    printed = [...labels].map((label) =>
      [label.querySelector(".label-code"), label.lastElementChild].map((row) => row?.textContent).join(" "),
    );
    // A mocked print sends no such event by itself. The first test counts on it when it waits for
    // the sheet to be gone.
    window.dispatchEvent(new Event("afterprint"));
  });
  // A function rather than the array, since each print assigns a new one; expect.poll calls it
  // again until the labels fit.
  return () => printed;
}

test("an item without a barcode gets one, and its labels are printed with it", async () => {
  await page.viewport(1366, 768);
  const printed = catchPrinted();
  const { router } = await openFrame("/items/labels", {
    screens: { "/items/labels": BarcodeLabelsScreen },
    answers: {
      "GET /api/v1/settings": settingsBundleFrom(
        { company: { gstin: "33ABCDE1234F1Z5", gstRegistrationType: "regular" } },
        "",
      ),
      "GET /api/v1/me": { ...clerk, permissions: ["inventory.view", "inventory.item.manage"] },
      "GET /api/v1/inventory/items": { items: [SUGAR, SALT], nextCursor: null, total: 2 },
      "POST /api/v1/inventory/items/barcodes/generate": {
        items: [{ id: "salt", barcode: "2000000000015", generated: true }],
        format: "ean13",
      },
    },
  });
  await page.getByRole("checkbox", { name: "Sugar" }).click();
  await page.getByRole("checkbox", { name: "Salt" }).click();
  const copies = page.getByRole("spinbutton", { name: "Labels of Salt" });
  await expect.element(copies).toBeVisible();
  copies.element().focus();
  // Turns the count from 1 into 2, so that one label of Sugar and two of Salt make the 3 on the
  // print button.
  await userEvent.keyboard("{Backspace}2");
  // Not awaited, because leaving with items chosen first raises a question. After "Keep editing"
  // the choice and the counts must still be there.
  void router.navigate("/reports");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await page.getByRole("button", { name: "Print 3 Labels" }).click();
  // The list goes on answering Salt without a barcode, so the code on its labels can only come
  // from the answer to this request.
  await page.getByRole("button", { name: "Generate & save barcodes" }).click();
  await expect
    .poll(printed)
    .toEqual(["8901 ₹50.00", "2000000000015 ₹20.00 + GST", "2000000000015 ₹20.00 + GST"]);
  await expect.poll(() => document.querySelector(".tobrenk-print-sheet")).toBeNull();
});

test("a label says what the till charges by now, and for which of two lots", async () => {
  await page.viewport(1366, 768);
  const printed = catchPrinted();
  const now = { ...SUGAR, mrp: null, sellingPrice: "50.00" };
  const lot = (batchSeq: number, effectiveSellingPrice: string) => ({
    ...{ id: `lot${batchSeq}`, batchSeq, effectiveSellingPrice, qtyRemaining: "4", isPriced: true },
    ...{ receivedAt: "2026-06-01T00:00:00Z", expiryDate: null, supplierBatchNo: null, mrp: null },
  });
  // The answer below hands out this very object, so changing its batches later changes what the
  // next read gets.
  const stock = { itemId: SUGAR.id, policy: "oldest", hasPriceDivergence: true, batches: [lot(1, "60.00")] };
  await openFrame("/items/labels", {
    screens: { "/items/labels": BarcodeLabelsScreen },
    answers: {
      "GET /api/v1/settings": settingsBundleFrom({ inventory: { batchPricing: true } }, ""),
      "GET /api/v1/inventory/items": () => ({ items: [now], nextCursor: null, total: 1 }),
      [`GET /api/v1/inventory/items/${SUGAR.id}/batches`]: () => stock,
    },
  });
  await page.getByRole("checkbox", { name: "Sugar" }).click();
  // The prices change after the item was ticked with a lot at 60.00. The label is expected to say
  // 62.00, so printing has to read the lots again.
  stock.batches = [lot(1, "62.00"), lot(2, "65.00")];
  await page.getByRole("button", { name: "Print 1 Label" }).click();
  await expect.poll(printed).toEqual(["8901 ₹62.00"]);
  // Two lots with different prices give a choice. Until one is made the first lot's price is
  // printed, as the 62.00 above shows.
  await page.getByRole("combobox", { name: "Price - Sugar" }).selectOptions("₹65.00 · Batch #2");
  await page.getByRole("button", { name: "Print 1 Label" }).click();
  await expect.poll(printed).toEqual(["8901 ₹65.00"]);
});

test("each thing that is scanned gets a label, wherever the cursor stands", async () => {
  const sugar = { ...SUGAR, barcode: "8900000000024" };
  await openFrame("/items/labels", {
    screens: { "/items/labels": BarcodeLabelsScreen },
    answers: { "GET /api/v1/inventory/items": { items: [sugar, SALT], nextCursor: null, total: 2 } },
  });
  await page.getByRole("checkbox", { name: "Salt" }).click();
  const ofSalt = page.getByRole("spinbutton", { name: "Labels of Salt" });
  // Puts the cursor into a number field, where the digits of a scan could end up as typed text;
  // its value must still be 1 at the end.
  await ofSalt.click();
  // A string is walked character by character, so "12" makes two scans and not twelve.
  for (const _ of "12") scan(sugar.barcode);
  await expect.element(page.getByRole("spinbutton", { name: "Labels of Sugar" })).toHaveValue("2");
  await expect.element(ofSalt).toHaveValue("1");
});

test("all are chosen of what was sought, not of what stood there before", async () => {
  const { wait, letGo } = heldBack();
  await openFrame("/items/labels", {
    screens: { "/items/labels": BarcodeLabelsScreen },
    answers: {
      "GET /api/v1/inventory/items": async (_body, _headers, query) => {
        const isSought = query.get("search") === "salt";
        // Only the search for salt waits. The first list is answered at once, so there are earlier
        // rows that could be added by mistake.
        if (isSought) await wait;
        return { items: isSought ? [SALT] : [SUGAR, SALT], nextCursor: null, total: 2 };
      },
    },
  });
  const all = page.getByRole("button", { name: "Select all" });
  await expect.element(all).toBeEnabled();
  await page.getByRole("searchbox").fill("salt");
  // If the button worked now, it could add Sugar from the earlier rows.
  await expect.element(all).toBeDisabled();
  letGo();
  await all.click();
  // One label means that Salt alone was added; both earlier rows would have made it 2.
  await expect.element(page.getByRole("button", { name: "Print 1 Label" })).toBeVisible();
});

test("with all branches in view the price is that of the branch where the labels are printed", async () => {
  const printed = catchPrinted();
  branchViewStore.setSelection(ALL_BRANCHES);
  apiConfig.getBranchHeader = branchForRequest;
  // The store and apiConfig outlive a single test, so both are put back here, which also happens
  // when the test fails.
  onTestFinished(() => {
    delete apiConfig.getBranchHeader;
    branchViewStore.clearSelection();
  });
  // The device belongs to branch b2 while the view is set to all branches. Only the fields needed
  // here are given, hence the cast to never further down.
  const state = { enrolled: true, branchId: "b2", sync: { outbox: {}, lastCompletedAt: null } };
  await openFrame("/items/labels", {
    screens: { "/items/labels": BarcodeLabelsScreen },
    platform: {
      auth: counterAuth,
      device: { state: () => Promise.resolve(state as never), onStateChanged: () => () => {} },
    },
    answers: {
      "GET /api/v1/inventory/items": (_body, headers) => {
        const priced = { ...SUGAR, mrp: null, branchSellingPrice: "44.00" };
        // Sugar is in the answer only when the request names b2; otherwise Salt comes back.
        // Finding the box for Sugar thus already proves which branch was asked for, and 44.00 that
        // its price is used.
        return { items: headers.get(BRANCH_HEADER) === "b2" ? [priced] : [SALT], nextCursor: null, total: 1 };
      },
    },
  });
  await page.getByRole("checkbox", { name: "Sugar" }).click();
  await page.getByRole("button", { name: "Print 1 Label" }).click();
  await expect.poll(printed).toEqual(["8901 ₹44.00"]);
});

test("labels are printed once all that were handed over are known, not for those of the list alone", async () => {
  const { wait, letGo } = heldBack();
  const { router } = await openFrame("/", {
    screens: { "/items/labels": BarcodeLabelsScreen },
    answers: {
      "GET /api/v1/inventory/items": async (_body, _headers, query) => {
        const isHanded = query.has("ids");
        // Holds back only the read by ids. The list's own read is answered at once, with Sugar but
        // without Salt.
        if (isHanded) await wait;
        return { items: isHanded ? [SUGAR, SALT] : [SUGAR], nextCursor: null, total: 2 };
      },
    },
  });
  // Waits for the first screen, so that the label screen is reached by a navigation that carries
  // the ids in its state.
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/items/labels", { state: { itemIds: ["sugar", "salt"] } });
  await expect.element(page.getByRole("checkbox", { name: "Sugar" })).toBeChecked();
  // Sugar is known from the list by now, but Salt is not. Printing at this point would leave Salt
  // out without a word.
  await expect.element(page.getByRole("button", { name: "Print Labels" })).toBeDisabled();
  letGo();
  await expect.element(page.getByRole("button", { name: "Print 2 Labels" })).toBeEnabled();
});
