import { heldBack } from "#ui/lib/held-back.fixture.ts";
import "#ui/kit/theme/index.css";
import { afterEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ItemResponse } from "#shared/commerce/items.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { scan } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { openPage, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { POS_SEARCH_DEBOUNCE_MS } from "../constants.ts";
import { plainUnit, rice } from "../lines/cart.fixture.ts";
import { blankCartLine, cartLineFromItem } from "../lines/line.ts";
import { typedBuyer } from "../sale/buyer.ts";
import { openBills } from "../sale/store.ts";
import { QuickPosScreen } from "./quick-pos-screen.tsx";

async function openGrid(item: Partial<ItemResponse> = {}, answers: Record<string, object> = {}) {
  await page.viewport(1366, 768);
  testServer({
    "GET /api/v1/me": { ...signedIn, permissions: ["billing.invoice.create", "estimates.create"] },
    "GET /api/v1/settings": settingsBundleFrom({}, ""),
    "GET /api/v1/inventory/items": { items: [{ ...rice, ...item }], nextCursor: null },
    ...answers,
  });
  await openPage("/billing/quick", undefined, [{ path: "/billing/quick", element: <QuickPosScreen /> }]);
  await expect.element(page.getByTitle("Rice")).toBeVisible();
}

afterEach(() => {
  for (const { id } of openBills.getState().bills) openBills.close(id);
  localStorage.clear();
  document.documentElement.style.removeProperty("--ui-scale");
});

const card = () => page.getByRole("article");
const countOnCard = () => document.querySelector(".product-card .step-count")?.textContent ?? "none";

test("a tap on a card adds one; its buttons step the same line, and take it out in the end", async () => {
  await openGrid();
  for (const _ of "123") await userEvent.click(page.getByTitle("Rice").first());
  await expect.poll(countOnCard).toBe("3");
  await userEvent.click(card().getByRole("button", { name: "One more" }));
  await expect.poll(countOnCard).toBe("4");
  for (const _ of "1234") await userEvent.click(card().getByRole("button", { name: "One less" }));
  await expect.element(page.getByText("Cart is empty")).toBeVisible();
});

test.each([
  ["estimates.create", "Estimate"],
  ["billing.invoice.create", "Invoice"],
])(
  "whoever has the right %s alone begins with that document, and is offered no other",
  async (right, type) => {
    await openGrid({}, { "GET /api/v1/me": { ...signedIn, permissions: [right] } });
    const kind = page.getByRole("combobox", { name: "Document" });
    await expect.element(kind).toHaveTextContent(type);
    await userEvent.click(kind);
    await expect
      .poll(() =>
        page
          .getByRole("option")
          .elements()
          .map((one) => one.textContent),
      )
      .toEqual([type]);
  },
);

test.each(["Clear cart", "Discard"])(
  "after “%s” on an opened estimate a new sale begins, and another customer who waits is within reach",
  async (button) => {
    await openGrid();
    const lines = [cartLineFromItem({ ...rice, mrp: null })];
    openBills.open({ lines, buyer: typedBuyer({ name: "Meera" }) }, "quick");
    openBills.begin("quick");
    const saved = { kind: "estimate", id: "e1", number: "EST-1" } as const;
    openBills.open({ lines, docType: "estimate", discountType: "flat", saved }, "quick");
    await userEvent.click(page.getByRole("button", { name: new RegExp(`^${button}`) }));
    const begun = { docType: "invoice", discountType: null, saved: null, lines: [] };
    expect(openBills.frontOn("quick")).toMatchObject(begun);
    await userEvent.click(page.getByRole("button", { name: "On Hold · Meera" }));
    await expect.element(page.getByText("Cart is empty")).not.toBeInTheDocument();
  },
);

test("notices lie in the cart, and swallow no tap on a card", async () => {
  await openGrid();
  openBills.patch(openBills.frontOn("quick")?.id ?? "", { lines: [{ ...blankCartLine(), name: "Bag" }] });
  await userEvent.keyboard("{Control>}s{/Control}");
  const notice = page.getByText("Give every custom line a name and a price");
  await expect.element(notice).toBeVisible();
  const cart = document.querySelector(".quick-cart")?.getBoundingClientRect();
  const shown = notice.element().getBoundingClientRect();
  expect([shown.left >= (cart?.left ?? 0), shown.bottom <= (cart?.bottom ?? 0)]).toEqual([true, true]);
});

test("the figures of the summary come to the total, a line's own discount included", async () => {
  await openGrid();
  await userEvent.click(page.getByTitle("Rice").first());
  await userEvent.click(page.getByRole("button", { name: "Switch to checkout view" }));
  await userEvent.fill(page.getByRole("textbox", { name: "Disc - Rice" }), "10");
  const sum = () => {
    const summary = page.getByRole("region", { name: "Summary" }).element().textContent ?? "";
    const amounts = [...summary.matchAll(/(-?)₹([\d.]+)/g)].map(([, sign, amount]) =>
      Number(`${sign}${amount}`),
    );
    return amounts.reduce((total, amount) => total + amount, 0).toFixed(2);
  };
  await expect.poll(sum).toBe("90.00");
  await userEvent.click(page.getByRole("button", { name: "Back to item grid" }));
  await expect.poll(sum).toBe("90.00");
});

test("where a bill names its salesperson the save leads to that field", async () => {
  await openGrid(
    {},
    {
      "GET /api/v1/me": {
        ...signedIn,
        permissions: ["billing.invoice.create"],
        modules: { ...signedIn.modules, salespersonInBilling: "required" },
      },
      "GET /api/v1/salespersons": { items: [{ id: "s1", name: "Ravi" }], nextCursor: null },
    },
  );
  await userEvent.click(page.getByTitle("Rice").first());
  await expect.element(page.getByText("Pick a salesperson to save this bill")).toBeVisible();
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByRole("combobox", { name: "Salesperson" })).toHaveFocus();
});

const batch = { isPriced: true, mrp: null };
const twoBatches = {
  "GET /api/v1/settings": settingsBundleFrom({ inventory: { batchPricing: true } }, ""),
  "GET /api/v1/inventory/items/rice/batches": {
    policy: "oldest",
    hasPriceDivergence: true,
    batches: [
      { ...batch, id: "b1", batchSeq: 1, qtyRemaining: "2", effectiveSellingPrice: "28.50" },
      { ...batch, id: "b2", batchSeq: 2, qtyRemaining: "9", effectiveSellingPrice: "33.00" },
    ],
  },
};
const sold = () => openBills.frontOn("quick")?.lines.map((line) => `${line.quantity} at ${line.unitPrice}`);

test("one more than its batch has left comes from the next batch, at its price", async () => {
  await openGrid({}, twoBatches);
  await userEvent.hover(page.getByTitle("Rice").first());
  await userEvent.click(card().getByRole("button", { name: "One more" }));
  await expect.poll(sold).toEqual(["1 at 28.50"]);
  for (const _ of "12") await userEvent.click(page.getByRole("button", { name: "One more - Rice" }).last());
  await expect.poll(sold).toEqual(["2 at 28.50", "1 at 33.00"]);
  for (const _ of "12") await userEvent.click(card().getByRole("button", { name: "One more" }));
  await expect.poll(sold).toEqual(["2 at 28.50", "3 at 33.00"]);
});

test("flour that is priced by the kilogram and sold in bags costs what a bag does, and needs no batch for it", async () => {
  const bag = plainUnit({ unitId: "bag", code: "bag", isPrimary: true, factorToStock: "50" });
  const [sameAsItem] = twoBatches["GET /api/v1/inventory/items/rice/batches"].batches;
  const priced = { priceUnitId: "kg", priceUom: "kg", priceFactorToStock: "1", sellingPrice: "40.00" };
  await openGrid(
    { ...priced, mrp: null, minSellingPrice: null, unitId: "bag", uom: "bag", sellableUnits: [bag] },
    {
      ...twoBatches,
      "GET /api/v1/inventory/items/rice/batches": {
        policy: "oldest",
        hasPriceDivergence: false,
        batches: [{ ...sameAsItem, effectiveSellingPrice: "40.00" }],
      },
    },
  );
  await expect.element(card().getByText("₹2,000", { exact: true })).toBeVisible();
  await userEvent.click(page.getByTitle("Rice").first());
  await expect.poll(sold).toEqual(["1 at 2000.00"]);
  expect(openBills.frontOn("quick")?.lines[0]?.batchId).toBeNull();
});

test("a quantity that is saved before its field is left costs what its batches cost", async () => {
  await openGrid({ minSellingPrice: null }, twoBatches);
  await userEvent.click(page.getByTitle("Rice").first());
  await expect.poll(sold).toEqual(["1 at 28.50"]);
  await userEvent.fill(page.getByRole("textbox", { name: "Qty" }), "3");
  await userEvent.keyboard("{Control>}s{/Control}");
  const told = page.getByText("Some of Rice comes from another batch: ₹90.00, not ₹86.00");
  await expect.element(told).toBeVisible();
  expect(sold()).toEqual(["2 at 28.50", "1 at 33.00"]);
});

test("the barcode of a box sells the box, also when the grid shows its item already", async () => {
  const box = {
    id: "dozen",
    barcode: "29012",
    unitId: "box",
    code: "box",
    name: "Box",
    priceOverride: "1100.00",
  };
  const content = { containsQty: "12", containsUnitId: "piece", containsCode: "pcs" };
  await openGrid({ itemUnits: [{ ...box, ...content, factorToPrimary: "12", factorToStock: "12" }] });
  await userEvent.fill(page.getByPlaceholder("Search products or scan barcode..."), "29012");
  await new Promise((resolve) => setTimeout(resolve, 2 * POS_SEARCH_DEBOUNCE_MS));
  await userEvent.keyboard("{Enter}");
  const packs = () => openBills.frontOn("quick")?.lines.map(({ packId }) => packId);
  await expect.poll(packs).toEqual(["dozen"]);
  // The card is for single pieces, at their price.
  expect(countOnCard()).toBe("none");
  await userEvent.hover(page.getByTitle("Rice").first());
  await userEvent.click(card().getByRole("button", { name: "One more" }));
  await expect.poll(packs).toEqual(["dozen", null]);
});

test("scans and entered names are goods in their order, though the next comes before the answer", async () => {
  await openGrid();
  const { fetch } = apiConfig;
  const goods = ["Basmati rice", "Sugar", "Sugar cubes"].map((name, index) => ({
    ...rice,
    id: name,
    name,
    itemCode: `89000${index}`,
    tierPrices: [],
  }));
  const { wait: asked, letGo: answerAll } = heldBack();
  apiConfig.fetch = async (url, init) => {
    const search = new URL(String(url), location.href).searchParams.get("search");
    if (!search) return fetch(url, init);
    await asked;
    const items = goods.filter(({ name, itemCode }) => `${name} ${itemCode}`.includes(search));
    return Response.json({ success: true, data: { items, nextCursor: null } });
  };
  await userEvent.click(page.getByPlaceholder("Search products or scan barcode..."));
  for (const code of ["890002", "890000"]) scan(code);
  await userEvent.keyboard("Sugar{Enter}{Enter}");
  answerAll();
  const sold = () => openBills.frontOn("quick")?.lines.map(({ name, quantity }) => `${quantity} ${name}`);
  await expect.poll(sold).toEqual(["1 Sugar cubes", "1 Basmati rice", "1 Sugar"]);
});

test("the keys lead to the customer and back, and from the goods to the save, never to taking the cash away", async () => {
  await openGrid();
  await userEvent.click(page.getByTitle("Rice").first());
  const search = page.getByPlaceholder("Search products or scan barcode...");
  await userEvent.click(search);
  await userEvent.keyboard("{ArrowUp}");
  await expect.element(page.getByRole("combobox", { name: "Phone number" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByPlaceholder("Customer name")).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(search).toHaveFocus();
  await userEvent.keyboard("{F6}");
  await expect.element(page.getByRole("button", { name: /^Save & Print/ })).toHaveFocus();
});

test("of a long bill the lines come into sight as those above them are taken out", async () => {
  await openGrid();
  const list = document.querySelector<HTMLElement>(".quick-cart");
  list?.style.setProperty("max-height", "300px");
  openBills.open({ lines: Array.from({ length: 60 }, () => cartLineFromItem(rice)) }, "quick");
  const rows = () => [...document.querySelectorAll(".quick-cart-line > :first-child")];
  const isDrawn = (row = rows()[0]) => row?.checkVisibility({ contentVisibilityAuto: true });
  await expect.poll(() => rows().length).toBe(60);
  list?.scrollTo(0, 1);
  await expect.poll(() => [isDrawn(), isDrawn(rows().at(-1))]).toEqual([true, false]);
  const removers = document.querySelectorAll<HTMLElement>('[data-guide-id="billing.quick-pos.remove-line"]');
  for (const remover of [...removers].slice(0, 30)) remover.click();
  await expect.poll(() => [rows().length, isDrawn()]).toEqual([30, true]);
});

test("a panel follows the pointer at any interface scale, and keeps its width", async () => {
  await openGrid();
  document.documentElement.style.setProperty("--ui-scale", "1.25");
  const handle = page.getByRole("separator", { name: "Resize" }).first().element();
  const at = (type: string, clientX: number) =>
    handle.dispatchEvent(new PointerEvent(type, { clientX, pointerId: 1, bubbles: true, cancelable: true }));
  handle.setPointerCapture = () => {};
  at("pointerdown", 200);
  await expect.poll(() => handle.hasAttribute("data-dragging")).toBe(true);
  at("pointermove", 325);
  at("pointerup", 325);
  await expect.poll(() => handle.ariaValueNow).toBe("252");
  expect(localStorage.getItem("tobrenk.pane.quickpos.categories")).toBe("252");
});
