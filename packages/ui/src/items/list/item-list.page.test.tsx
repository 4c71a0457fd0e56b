/*
 * Runs the item list screen in a real browser against a test server whose answers each test can
 * replace. The tests follow keyboard focus between search, rows and drawer, the selection through
 * archiving and deleting that fail or take long, and stock changes that are corrected, repeated or
 * based on an old figure. Where timing matters, holdRequests keeps an answer back until the test
 * releases it, so the steps in between happen while the request is under way.
 */
import "#ui/kit/theme/index.css";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { holdRequests, openPage, Refused, seeNotice, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { SUGAR } from "../form/item.fixture.ts";
import { ItemListScreen } from "./item-list-screen.tsx";

/**
 * Built on the sugar fixture. The display name is cleared so that the given name is the one shown.
 */
const item = (id: string, name: string) => ({
  ...SUGAR,
  id,
  name,
  displayName: null,
  currentStock: "9",
  stockStatus: "in",
});
/**
 * The order matters: nth(1) in the tests below means Besan, and the arrow keys go from Atta to
 * Besan to Chana.
 */
const ITEMS = [item("atta", "Atta"), item("besan", "Besan"), item("chana", "Chana")];
/**
 * Holds every right the screen asks for, so that no column or action is missing for want of one.
 */
const owner = {
  ...signedIn,
  permissions: ["inventory.view", "inventory.item.manage", "inventory.stock.adjust", "billing.margin.view"],
};

async function openList(answers: Parameters<typeof testServer>[0] = {}, path = "/items") {
  const records = Object.fromEntries(ITEMS.map((one) => [`GET /api/v1/inventory/items/${one.id}`, one]));
  // The answers of a test are spread last and so replace the defaults of the same key. The count
  // of 240 against three rows lets a test tell the loaded rows from the total.
  testServer({
    "GET /api/v1/me": owner,
    "GET /api/v1/inventory/items": { items: ITEMS, nextCursor: null },
    "GET /api/v1/inventory/items/tab-counts": { all: 240, low: 1, out: 0, archived: 0 },
    "GET /api/v1/inventory/categories": [],
    "GET /api/v1/inventory/brands": [],
    ...records,
    ...answers,
  });
  // The second route catches all other paths, so leaving for an item's form really unmounts the
  // list.
  return openPage(path, undefined, [
    { path: "/items", Component: ItemListScreen },
    { path: "*", element: <p>another screen</p> },
  ]);
}

const press = (keys: string) => userEvent.keyboard(keys);
const dialog = (name: string) => page.getByRole("dialog", { name });
/**
 * Cell 0 holds the checkbox and cell 1 the avatar, so the name is in cell 2. It is undefined while
 * the focus is outside a row.
 */
const focusedRow = () => document.activeElement?.closest("tr")?.cells[2]?.textContent;

beforeEach(async () => {
  // What one test leaves in the storage would otherwise be there for the next.
  localStorage.clear();
  await page.viewport(1366, 680);
});

test("the keys lead from the search to an item, on to the next one and back to its row", async () => {
  await openList();
  await expect.element(page.getByText("Showing 3 of 240 items")).toBeVisible();
  await page.getByRole("searchbox").click();
  await press("{ArrowDown}{Enter}");
  await expect.element(dialog("Atta")).toBeVisible();
  // With the drawer open the arrow steps to the next item, not merely to the next row.
  await press("{ArrowDown}");
  await expect.element(dialog("Besan")).toBeVisible();
  await press("{Escape}");
  await expect.element(dialog("Besan")).not.toBeInTheDocument();
  // Focus returns to the item shown last, Besan, and not to Atta, from which the drawer was
  // opened. It is polled because focus may move a moment after the drawer is gone.
  await expect.poll(focusedRow).toContain("Besan");
  await press("{ArrowDown}");
  await expect.poll(focusedRow).toContain("Chana");
});

test("whoever comes back from an item's form finds the list as it was, at that item", async () => {
  const { router } = await openList();
  const search = page.getByRole("searchbox");
  await search.fill("a");
  await router.navigate("/items/besan/edit");
  await expect.element(page.getByText("another screen")).toBeVisible();
  // The back parameter names the row to return to. The search text is not in this address, so it
  // has to be remembered elsewhere.
  await router.navigate("/items?back=besan");
  await expect.element(search).toHaveValue("a");
  await expect.poll(focusedRow).toContain("Besan");
});

test("whoever searches before the list is there stays in the search", async () => {
  const { router } = await openList({}, "/items/besan/edit");
  await expect.element(page.getByText("another screen")).toBeVisible();
  // The question mark marks the request for the list; the paths of the tab counts and of single
  // items don't have it here.
  const answer = holdRequests("/inventory/items?");
  await router.navigate("/items?back=besan");
  const search = page.getByRole("searchbox");
  await expect.element(search).toHaveFocus();
  await press("be");
  answer();
  await expect.element(page.getByText("Besan")).toBeVisible();
  // This letter is typed after the rows have come. Had the list moved the focus to Besan's row, as
  // it does for someone who waits, the search would still read "be".
  await press("s");
  await expect.element(search).toHaveValue("bes");
});

test("a refused archive leaves the question, the row and the selection as they were", async () => {
  await openList({ "PATCH /api/v1/inventory/items/besan": new Refused(409, "The item is on an open bill") });
  await page.getByRole("checkbox", { name: "Select item" }).nth(1).click();
  await page.getByRole("button", { name: "More actions" }).nth(1).click();
  await page.getByRole("menuitem", { name: "Archive" }).click();
  // The menu entry only asks; this button in the dialog sends the request that is refused.
  await page.getByRole("button", { name: "Archive" }).click();
  await expect.element(page.getByText("The item is on an open bill")).toBeVisible();
  await expect.element(dialog("Archive this item?")).toBeVisible();
  await press("{Escape}");
  // The tick set at the start must outlive both the refusal and the closing of the dialog.
  await expect.element(page.getByText("1 selected")).toBeVisible();
});

test("some of the selected items could not be deleted: they are named and stay selected", async () => {
  // Besan gets no answer for its deletion, so that one request of the three fails.
  await openList({ "DELETE /api/v1/inventory/items/atta": {}, "DELETE /api/v1/inventory/items/chana": {} });
  await page.getByRole("checkbox", { name: "Select all items" }).click();
  // The exact name is needed, as "More" would also match the "More actions" button of each row.
  await page.getByRole("button", { name: "More", exact: true }).click();
  await page.getByRole("menuitem", { name: "Delete" }).click();
  await expect.element(page.getByText("3 items will be deleted. This cannot be undone.")).toBeVisible();
  await page.getByRole("button", { name: "Delete" }).click();
  await expect.element(page.getByText("2 deleted · 1 could not be deleted: Besan")).toBeVisible();
  await expect.element(page.getByText("1 selected")).toBeVisible();
});

test("what is ticked while others are being deleted stays ticked", async () => {
  await openList({ "DELETE /api/v1/inventory/items/atta": {} });
  const tick = page.getByRole("checkbox", { name: "Select item" });
  await tick.nth(0).click();
  await page.getByRole("button", { name: "More", exact: true }).click();
  await page.getByRole("menuitem", { name: "Delete" }).click();
  // Set before the deletion is confirmed, so that Atta's request is still open while the other two
  // are ticked.
  const answer = holdRequests("/items/atta");
  await page.getByRole("button", { name: "Delete" }).click();
  await press("{Escape}");
  await tick.nth(1).click();
  await tick.nth(2).click();
  await expect.element(page.getByText("3 selected")).toBeVisible();
  answer();
  // Three ticks less the deleted Atta leave two. Emptying the whole selection at the end of the
  // deletion would lose the two that were added meanwhile.
  await expect.element(page.getByText("2 selected")).toBeVisible();
});

test("a quantity that is corrected behind the save key is told to be missing", async () => {
  await openList({
    "POST /api/v1/inventory/items/atta/stock-adjustment": { itemId: "atta", currentStock: "12" },
  });
  await page.getByRole("button", { name: "Stock In" }).first().click();
  await expect.element(page.getByLabelText("Quantity to add")).toHaveFocus();
  // The first save must still be waiting when the second Enter comes, so the answer is held before
  // any key is pressed.
  const answer = holdRequests("stock-adjustment");
  // The first Enter saves 3; the 0 then turns the field into 30 and the second Enter falls into
  // the running save. The notice has to name both figures, as only 3 was sent.
  await press("3{Enter}0{Enter}");
  answer();
  await expect.element(page.getByText("Quantity to add: 3 → 30")).toBeVisible();
});

test("a stock change whose reply was lost is the same change when it is saved again", async () => {
  const sent: unknown[] = [];
  await openList({
    "POST /api/v1/inventory/items/atta/stock-adjustment": (body) => {
      sent.push(body);
      // The body is pushed first, so a length of 1 means the first attempt: that one is refused
      // and the next succeeds.
      return sent.length === 1 ? new Refused(503, "AWAY") : { itemId: "atta", currentStock: "12" };
    },
  });
  await page.getByRole("button", { name: "Stock In" }).first().click();
  await expect.element(page.getByLabelText("Quantity to add")).toHaveFocus();
  await press("3{Enter}");
  await expect.element(page.getByText("AWAY")).toBeVisible();
  // The key press is handed over as a promise, so that the notice is watched for while the save
  // runs.
  await seeNotice(page.getByText("Stock updated"), press("{Enter}"));
  expect(sent[0]).toMatchObject({ qtyDelta: "3", idempotencyKey: expect.any(String) });
  // Equality covers the idempotency key as well. A new key on the second attempt would make it
  // look like another change, and 3 could be added twice.
  expect(sent[1]).toEqual(sent[0]);
});

test("a recount starts from the stock as it is now, not from the figure in the list", async () => {
  const sent: unknown[] = [];
  // Both answers below are functions, so they read this variable at the time of the request and
  // follow its change during the test.
  let stock = "9";
  await openList({
    "GET /api/v1/inventory/items": () => ({
      items: ITEMS.map((one) => ({ ...one, currentStock: stock })),
      nextCursor: null,
    }),
    "GET /api/v1/inventory/items/atta": () => ({ ...ITEMS[0], currentStock: stock }),
    "GET /api/v1/inventory/items/atta/stock-movements": { items: [], nextCursor: null },
    "POST /api/v1/inventory/items/atta/stock-adjustment": (body) => {
      sent.push(body);
      return { itemId: "atta", currentStock: "6" };
    },
  });
  // The list has to be loaded with 9 before the stock changes, or it might already show 7 and the
  // test would prove nothing.
  await expect.element(page.getByText("Showing 3 of 240 items")).toBeVisible();
  // Sold at another counter.
  stock = "7";
  await page.getByRole("button", { name: "Stock In" }).first().click();
  await page.getByRole("radio", { name: "Recount" }).click();
  await expect.element(page.getByText("Current stock: 7 Kg")).toBeVisible();
  await page.getByLabelText("New counted quantity").fill("6");
  await press("{Enter}");
  // Counted 6 less the present 7 gives -1; reckoned from the 9 in the list it would be -3. The
  // array must also match in length, so exactly one change is sent.
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-1" }]);
});

test("a server that refuses the list is believed before the session's rights", async () => {
  // The session still has the right to view, so the screen starts loading the list; the notice can
  // only come from the 403.
  await openList({ "GET /api/v1/inventory/items": new Refused(403, "FORBIDDEN") });
  await expect.element(page.getByText("You don't have permission to view items and stock.")).toBeVisible();
});
