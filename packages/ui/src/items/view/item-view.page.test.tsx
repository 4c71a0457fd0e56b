/*
 * Drives the item drawer in a real browser page against a faked server, and for the offline case
 * against a faked local store. Each test sets its own routes and then acts as a user would, by
 * role, label and key. The order of steps matters: focus is awaited before keys are pressed, and
 * held answers are let go only after the question is on screen.
 */
import "#ui/kit/theme/index.css";
import { useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { SyncItem } from "#shared/sync/tables.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { counterAuth, openPage, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { SUGAR } from "../form/item.fixture.ts";
import { ItemViewDrawer } from "./item-view-drawer.tsx";

const owner = {
  ...signedIn,
  permissions: ["inventory.view", "inventory.item.manage", "inventory.stock.adjust", "billing.margin.view"],
};
/**
 * The base that the tests copy and alter. Its own price is null, so the price in effect is the
 * 45.00 that `lots` gives the item.
 */
const lot = {
  id: "lot3",
  batchSeq: 3,
  origin: "purchase_receipt",
  qtyReceived: "10",
  qtyRemaining: "4",
  unitCost: "38.00",
  sellingPrice: null as string | null,
  effectiveSellingPrice: "45.00",
  receivedAt: "2026-06-06T05:00:00.000Z",
  expiryDate: null,
  supplierBatchNo: "S-7",
  mrp: null,
};
const lots = (...layers: object[]) => ({ itemId: "sugar", itemSellingPrice: "45.00", layers });

const View = () => (
  <ItemViewDrawer itemId="sugar" onClose={() => {}} canManage canSeeCost initialTab="prices" />
);
const open = (platform?: Parameters<typeof openPage>[1]) =>
  openPage("/items", platform, [{ path: "/items", Component: View }]);

beforeEach(() => page.viewport(1366, 680));

test("a lot gets a price of its own; Escape leaves the field, not the item", async () => {
  const sent: unknown[] = [];
  // The GET handler reads this variable anew at each request, so what the PATCH handler puts in it
  // is what later reads return.
  let shelf = lots(lot, { ...lot, id: "lot4", batchSeq: 4 });
  testServer({
    "GET /api/v1/me": owner,
    "GET /api/v1/inventory/items/sugar": SUGAR,
    "GET /api/v1/inventory/items/sugar/stock-layers": () => shelf,
    "GET /api/v1/inventory/items/sugar/price-history": { items: [], nextCursor: null },
    "PATCH /api/v1/inventory/stock-layers/lot3/price": (body) => {
      sent.push(body);
      shelf = lots(
        { ...lot, sellingPrice: "42.50", effectiveSellingPrice: "42.50" },
        { ...lot, id: "lot4", batchSeq: 4 },
      );
      return shelf;
    },
  });
  await open();
  // The locator is looked up again at each use. While lot 3 is being typed in, its edit button is
  // gone and the first match would be that of lot 4, so the second click opens #3 only if Escape
  // has closed the field.
  const edit = page.getByRole("button", { name: "Set a price for this lot" }).first();
  await edit.click();
  await expect.element(page.getByLabelText("Selling price #3")).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await edit.click();
  await page.getByLabelText("Selling price #3").fill("42.50");
  await userEvent.keyboard("{Enter}");
  // Lot 3 now sells at 42.50 and lot 4 at 45.00, which makes two different prices. The button to
  // go back to the item price shows because lot 3 has a price of its own.
  await expect.element(page.getByText("Lots are selling at different prices")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Use the item price again" })).toBeVisible();
  // A single body also proves that the field left with Escape sent nothing.
  expect(sent).toEqual([{ sellingPrice: "42.50" }]);
});

/** Of a list with sugar and, below it, salt. */
function ListedView() {
  const [itemId, setItemId] = useState("sugar");
  return (
    <ItemViewDrawer
      itemId={itemId}
      onStep={() => setItemId("salt")}
      onClose={() => {}}
      canManage
      canSeeCost
    />
  );
}

test("a question about one item goes when the keys have led on to the next", async () => {
  const { wait, letGo } = heldBack();
  testServer({
    "GET /api/v1/me": owner,
    "GET /api/v1/inventory/items/sugar": SUGAR,
    "GET /api/v1/inventory/items/salt": async () => {
      // Salt's answer hangs until `letGo`, so the question is raised after the step down but
      // before salt can arrive.
      await wait;
      return { ...SUGAR, id: "salt", name: "Salt" };
    },
  });
  await openPage("/items", undefined, [{ path: "/items", Component: ListedView }]);
  // Keys go to whatever has the focus, so the arrow must wait for the tab to have it.
  await expect.element(page.getByRole("tab", { name: "Overview" })).toHaveFocus();
  await userEvent.keyboard("{ArrowDown}");
  await page.getByRole("button", { name: "Delete" }).click();
  await expect.element(page.getByText("Delete this item?")).toBeVisible();
  letGo();
  await expect.element(page.getByRole("heading", { name: "Salt" })).toBeVisible();
  // Salt's heading was awaited first, so the question is looked for when the item has really
  // changed.
  await expect.element(page.getByText("Delete this item?")).not.toBeInTheDocument();
});

test("while the server is away the counter shows what it holds, and says what it does not", async () => {
  const server = testServer({ "GET /api/v1/me": owner });
  // A row as the counter stores it. It has no cost field, which is what the last check of the test
  // is about.
  const sugar: SyncItem = {
    id: "sugar",
    updatedAt: "2026-06-12T05:00:00.000Z",
    name: "Sugar",
    aliasCode: null,
    barcode: "8901",
    hsnCode: null,
    uom: "kg",
    sellingPrice: "45.00",
    mrp: null,
    minSellingPrice: null,
    gstRate: "5",
    gstType: "inclusive",
    itemType: "product",
    categoryId: "c1",
    status: "active",
    stockHint: "4",
    tierPrices: [],
    taxCategory: "taxable",
  };
  const db = {
    itemsByIds: () => Promise.resolve([sugar]),
    priceTiers: () => Promise.resolve([]),
  };
  // Here the server still answers, but has no route for the item, and the failure is expected
  // although the store holds sugar.
  const { screen } = await open({ auth: counterAuth, db });
  await expect.element(page.getByText("Could not load this item")).toBeVisible();
  await screen.unmount();

  // The same store is opened again with no answers from the server, and now its row has to be
  // shown.
  server.answers = null;
  await open({ auth: counterAuth, db });
  await expect.element(page.getByRole("tab", { name: "Overview" })).toHaveAttribute("aria-selected", "true");
  const edit = page.getByRole("button", { name: "Edit Item" });
  // `closest` gives null when no ancestor is inert, so this waits until the edit button sits
  // inside a part that cannot be used.
  await expect.poll(() => edit.element().closest("[inert]")).not.toBeNull();
  const cost = page.getByText("Cost Price");
  // The value is the node right after its label, so the text is read from there.
  await expect.poll(() => cost.element().nextSibling?.textContent).toBe("— Not stored on this counter");
});
