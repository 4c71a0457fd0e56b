/*
 * Runs the supplier and item bulk edit pages in a browser against answers given by the tests, and
 * checks which changes go out, which warnings stop them and where the cursor stands. Two helpers
 * open a page inside a frame and hand back the list in which the PATCH bodies gather. The records
 * behind the answers can be changed while a test runs: that is how a colleague's edit, a refusal
 * or a lost reply comes about between loading and saving. Most steps go by keyboard, so a test
 * depends on the focus that its helper has waited for.
 */
import "#ui/kit/theme/index.css";
import { expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { ownField, PLAIN_FORM, SUGAR, UNITS } from "#ui/items/form/item.fixture.ts";
import { rest, scan } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { holdRequests, keepIn, Refused, seeNotice } from "#ui/testing/test-page.tsx";
import { ItemBulkEditPage } from "./items/edit-page.tsx";
import { SupplierBulkEditPage } from "./suppliers/pages.tsx";

/** The mill, and an oil press that the shop answers for as the test wants. */
async function openEdit(press: { now: object; save: () => object }) {
  // The GET and PATCH of the press call into the object that was passed in, so a test may replace
  // now or save later and the next request sees it. The mill answers the same throughout.
  await page.viewport(1366, 768);
  const sent: [id: string, changes: unknown][] = [];
  // Notes the change before it asks for the answer, so a refused save is in the list as well.
  const update = (id: string, answer: () => object) => (changes: unknown) => {
    sent.push([id, changes]);
    return answer();
  };
  const { router } = await openFrame("/", {
    screens: { "/suppliers/bulk-edit": SupplierBulkEditPage },
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["suppliers.view", "suppliers.edit"] },
      "GET /api/v1/suppliers/mill": MILL,
      "GET /api/v1/suppliers/press": () => press.now,
      "PATCH /api/v1/suppliers/mill": update("mill", () => MILL),
      "PATCH /api/v1/suppliers/press": update("press", () => press.save()),
    },
  });
  // The frame has to stand on its first screen before the router is sent on with the ids in its
  // state.
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/suppliers/bulk-edit", { state: { supplierIds: ["mill", "press"] } });
  // The tests type without clicking first: the keys land in the mill's name only because this
  // focus has been awaited.
  await expect.element(page.getByRole("textbox", { name: "Supplier Name" }).nth(0)).toHaveFocus();
  return { router, sent };
}

const OIL_PRESS = { ...MILL, id: "press", name: "Oil Press" };
/**
 * Rows stand in the order of supplierIds, so index 1 is the press.
 */
const phone = page.getByRole("textbox", { name: "Phone" }).nth(1);

test("only what differs is sent, and what was saved is not sent again", async () => {
  const press = {
    now: OIL_PRESS,
    // The wide return type lets the test put in an answer of another kind further down; inferred,
    // it would accept nothing but a refusal.
    save: (): object => new Refused(409, "That phone belongs to another supplier"),
  };
  const { router, sent } = await openEdit(press);
  await userEvent.keyboard("Annavelu Roller Mills");
  // Typed with country code and spaces, the number is expected to go out as the bare ten digits,
  // 6000300009.
  await phone.fill("+91 60003 00009");
  // At another counter, while the rows stand here.
  press.now = { ...OIL_PRESS, city: "Erode" };
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("That phone belongs to another supplier")).toBeVisible();
  // Both go out at once, and either may be first.
  await expect.poll(() => sent).toHaveLength(2);
  // Emptying the list here leaves only the second save for the last check. Sorting compares the
  // pairs as text, so "mill,…" comes before "press,…" whichever request was first.
  expect(sent.splice(0).sort()).toEqual([
    ["mill", { name: "Annavelu Roller Mills" }],
    ["press", { phone: "6000300009" }],
  ]);

  // The refused row has taken over the colleague's city, yet the city must not turn up among the
  // changes of the next save.
  await expect.element(page.getByRole("textbox", { name: "City" }).nth(1)).toHaveValue("Erode");
  press.save = () => MILL;
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => router.state.location.pathname).toBe("/suppliers");
  // The mill went through the first time and is left out now; the phone is sent again because it
  // was refused.
  expect(sent).toEqual([["press", { phone: "6000300009" }]]);
});

test("a tag that a colleague has given meanwhile stays beside the new one", async () => {
  // Three states meet in this test: loaded with Oil, typed as Oil and Monthly, by now Oil and
  // Local. What was added here is Monthly, so Oil, Local, Monthly is sent, and Local is not lost.
  const press = { now: { ...OIL_PRESS, tags: ["Oil"] }, save: () => OIL_PRESS };
  const { sent } = await openEdit(press);
  // The tags have to be switched on as a column before there is a box to fill.
  await page.getByRole("button", { name: "Columns" }).click();
  await page.getByRole("switch", { name: "Tags" }).click();
  await userEvent.keyboard("{Escape}");
  await page.getByRole("textbox", { name: "Tags" }).nth(1).fill("Oil, Monthly");
  press.now = { ...press.now, tags: ["Oil", "Local"] };
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => sent).toEqual([["press", { tags: ["Oil", "Local", "Monthly"] }]]);
});

test("a supplier that a colleague has deleted meanwhile holds up none of the others", async () => {
  // The press is refused from its first GET on, so it has no record to compare with, and the
  // mill's change has to go out alone.
  const { sent } = await openEdit({ now: new Refused(404, "NOT_FOUND"), save: () => OIL_PRESS });
  await userEvent.keyboard("Annavelu Roller Mills");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => sent).toEqual([["mill", { name: "Annavelu Roller Mills" }]]);
});

test("a row whose reply was lost is saved when its record says so", async () => {
  const press = {
    now: OIL_PRESS,
    save() {
      // The record changes before the refusal is returned, as when a server has saved but its
      // reply never arrives. Only reading the record again can tell that the phone is in place.
      press.now = { ...OIL_PRESS, phone: "6000300009" };
      return new Refused(504, "No answer");
    },
  };
  const { router } = await openEdit(press);
  await phone.fill("6000300009");
  // The mill was not touched, so the one saved row is the press, despite its 504.
  await seeNotice(page.getByText("1 saved", { exact: true }), userEvent.keyboard("{Control>}s{/Control}"));
  await expect.poll(() => router.state.location.pathname).toBe("/suppliers");
});

const SALT = { ...SUGAR, id: "salt", name: "Salt", itemCode: "ITM-0008", barcode: "89030001" };
const TEA = { ...SUGAR, id: "tea", name: "Tea", itemCode: "ITM-0009", barcode: "89040001" };

/** Sugar, with its unit and two of the three fields that the shop has made itself. */
async function openItemEdit(answers: object = {}) {
  await page.viewport(1366, 768);
  // The handlers read sugar and refusal at each request, so a test can replace either after the
  // page has opened. All three items note their changes in the one list, without saying whose they
  // are.
  const shop = {
    sugar: { ...SUGAR, customFields: { origin: "Kolhapur", grade: "A", "switched off": "X-77" } },
    sent: [] as unknown[],
    refusal: null as Refused | null,
  };
  // The answers of a test are spread in last and win over those with the same key. The form knows
  // origin and grade only, while the record also holds a value under "switched off".
  const { router } = await openFrame("/", {
    screens: { "/items/bulk-edit": ItemBulkEditPage },
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["inventory.view", "inventory.item.manage"] },
      "GET /api/v1/settings/fields/item/form-config": {
        ...PLAIN_FORM,
        customFields: [ownField("origin"), ownField("grade", { isRequired: true })],
      },
      "GET /api/v1/inventory/categories": [],
      "GET /api/v1/inventory/brands": [],
      "GET /api/v1/inventory/units": UNITS,
      "GET /api/v1/inventory/items/sugar": () => shop.sugar,
      "PATCH /api/v1/inventory/items/sugar": (changes: unknown) => {
        shop.sent.push(changes);
        return shop.refusal ?? shop.sugar;
      },
      "GET /api/v1/inventory/items": { items: [SALT, TEA], nextCursor: null },
      "PATCH /api/v1/inventory/items/salt": keepIn(shop.sent, SALT),
      "PATCH /api/v1/inventory/items/tea": keepIn(shop.sent, TEA),
      ...answers,
    },
  });
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/items/bulk-edit", { state: { itemIds: ["sugar"], columns: ["uom"] } });
  // A digit typed at once is meant for what somebody came to change: in the name it would be the item's new name.
  await expect.element(page.getByRole("combobox", { name: "Unit" })).toHaveFocus();
  return shop;
}

test("of the shop's own fields only the changed one is written over", async () => {
  const shop = await openItemEdit();
  await page.getByRole("textbox", { name: "grade" }).fill("B");
  // At another counter, while the row stands here.
  shop.sugar = { ...SUGAR, customFields: { ...shop.sugar.customFields, origin: "Sangli" } };
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect
    .poll(() => shop.sent)
    .toEqual([{ customFields: { origin: "Sangli", grade: "B", "switched off": "X-77" } }]);
});

test("nobody turns kilograms into boxes without being asked", async () => {
  const shop = await openItemEdit();
  await page.getByRole("combobox", { name: "Unit" }).click();
  await page.getByRole("option", { name: "Boxes" }).click();
  await userEvent.keyboard("{Control>}s{/Control}");
  await page.getByRole("button", { name: "Go back" }).click();
  expect(shop.sent).toEqual([]);
  // Going back keeps the chosen unit in the row: saving again raises the same question without a
  // new choice.
  await userEvent.keyboard("{Control>}s{/Control}");
  await page.getByRole("button", { name: "Change the unit" }).click();
  await expect.poll(() => shop.sent).toEqual([{ unitId: "box" }]);
});

test("nobody gives goods away without being asked", async () => {
  const shop = await openItemEdit();
  await page.getByRole("textbox", { name: "Sell Price" }).fill("0");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("is given away: its price is ₹0.00")).toBeVisible();
  await page.getByRole("button", { name: "Back", exact: true }).last().click();
  // A price of 0 is held until it is confirmed, and then goes out as "0", not as an empty value.
  expect(shop.sent).toEqual([]);
  await userEvent.keyboard("{Control>}s{/Control}");
  await page.getByRole("button", { name: "Save all the same" }).click();
  await expect.poll(() => shop.sent).toEqual([{ sellingPrice: "0" }]);
});

test("a price is marked when its item is priced in another unit by now", async () => {
  const shop = await openItemEdit();
  // The row was loaded before this, so a price of 48 was typed with the former unit in view.
  Object.assign(shop.sugar, { priceUom: "gram" });
  await page.getByRole("textbox", { name: "Sell Price" }).fill("48");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText(/^Somebody has changed the unit/)).toBeVisible();
});

test("a new price that the branch's own one hides from the till is told", async () => {
  const shop = await openItemEdit();
  Object.assign(shop.sugar, { branchSellingPrice: "44.00" });
  await page.getByRole("textbox", { name: "Sell Price" }).fill("48");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("₹44.00 stays here: this branch has its own price")).toBeVisible();
  // The item's price is saved all the same; the notice only says that 44.00 goes on counting in
  // this branch.
  expect(shop.sent).toEqual([{ sellingPrice: "48" }]);
});

test("a scanned barcode replaces the whole former one, wherever the cursor stood", async () => {
  const shop = await openItemEdit();
  const barcode = page.getByRole("textbox", { name: "Barcode" });
  // Looks at once, without waiting, whether the column is there already, and brings it in only if
  // not.
  if (barcode.elements().length === 0) {
    await page.getByRole("button", { name: "Columns" }).click();
    await page.getByRole("dialog").getByText("Barcode").click();
    await userEvent.keyboard("{Escape}");
  }
  await barcode.fill("29000000038");
  await barcode.click();
  // A cursor with nothing selected, after "290". Plain typing would give 290890123456789400000038
  // here; a scan has to leave its own digits alone.
  (barcode.element() as HTMLInputElement).setSelectionRange(3, 3);
  scan("8901234567894");
  await expect.element(barcode).toHaveValue("8901234567894");
  await expect.element(barcode).toHaveFocus();
  // The second scan relies on the focus having stayed, and must not be added to the first.
  scan("8901030865275");
  await expect.element(barcode).toHaveValue("8901030865275");
  expect(shop.sent).toEqual([]);
});

/**
 * Finds the price of every row, so nth picks the row. Without nth it may be used only while sugar
 * stands alone.
 */
const price = page.getByRole("textbox", { name: "Sell Price" });
const further = page.getByRole("combobox", { name: "Add another item..." });

test("the prices of items that were scanned one behind the other are all saved", async () => {
  const shop = await openItemEdit();
  await further.click();
  // The lookups are kept waiting until find is called, so all scans come in before the first is
  // answered, salt's second one included.
  const find = holdRequests("/inventory/items?");
  for (const { barcode } of [SALT, SALT, TEA]) {
    scan(barcode);
    await rest();
  }
  find();
  await price.nth(1).fill("20");
  await price.nth(2).fill("30");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => shop.sent).toHaveLength(2);
  // The two saves may arrive in either order.
  expect(shop.sent).toEqual(expect.arrayContaining([{ sellingPrice: "20" }, { sellingPrice: "30" }]));
});

test("a price above the MRP is told beside what was saved, and found from there", async () => {
  const shop = await openItemEdit();
  await expect.element(further).toBeVisible();
  scan(SALT.barcode);
  await expect.element(price.nth(1)).toBeVisible();
  await price.nth(0).fill("1");
  await price.nth(1).fill("9999");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("1 saved · 1 need attention")).toBeVisible();
  // Only sugar's price went out; 9999 stays in its row until somebody has looked at it.
  expect(shop.sent).toEqual([{ sellingPrice: "1" }]);
  await page.getByRole("button", { name: "1 need attention" }).click();
  // Salt is still at index 1, so the saved row has kept its place in the grid.
  await expect.element(page.getByRole("textbox", { name: "Sell Price" }).nth(1)).toHaveFocus();
});

test("the price of an item that was brought in during a save is there to be saved next", async () => {
  const shop = await openItemEdit();
  await price.fill("48");
  // Holds back sugar's requests, so that salt joins while the save is still under way.
  const answer = holdRequests("/inventory/items/sugar");
  await userEvent.keyboard("{Control>}s{/Control}");
  await further.click();
  scan(SALT.barcode);
  await price.nth(1).fill("20");
  answer();
  await expect.element(page.getByText("1 saved", { exact: true }).first()).toBeVisible();
  // A grid in which nothing is left to do is gone a moment later.
  await new Promise((later) => setTimeout(later, 300));
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => shop.sent).toEqual([{ sellingPrice: "48" }, { sellingPrice: "20" }]);
});

test("a refused row takes no cursor from the search for another item, which would become its name", async () => {
  const shop = await openItemEdit();
  shop.refusal = new Refused(409, "Too cheap");
  await price.fill("48");
  const answer = holdRequests("/inventory/items/sugar");
  await further.click();
  // The save starts from within the search box, and "sa" is typed before the refusal is let
  // through. If the refused row took the focus then, the "l" that follows would land in it.
  await userEvent.keyboard("{Control>}s{/Control}sa");
  answer();
  await expect.element(page.getByText(/^0 saved/)).toBeVisible();
  await userEvent.keyboard("l");
  await expect.element(further).toHaveValue("sal");
});

test("the rate of one item answers for no other, and a picked one is not asked about again", async () => {
  const answer = { after: "", to: "2999-01-01T00:00:00Z", chosen: [], isAsked: true };
  const key = `tobrenk.untaxed.${clerk.tenantId}`;
  localStorage.setItem(key, JSON.stringify(answer));
  // Registered before the page opens, so the key is removed even if the test fails halfway and
  // does not reach the next one.
  onTestFinished(() => localStorage.removeItem(key));
  const registration = { id: "g1", gstin: "29AAAAA0000A1Z5", scheme: "regular", gstFrom: null };
  const shop = await openItemEdit({
    "GET /api/v1/branches": { branches: [], registrations: [registration] },
  });
  const rate = page.getByRole("combobox", { name: "GST %" });
  await rate.click();
  await userEvent.keyboard("40{Enter}{Control>}s{/Control}");
  // The rate was picked for sugar alone; the question is about the two others, and their rate is
  // not sent along.
  await expect.element(page.getByText("2 more have 18%")).toBeVisible();
  expect(shop.sent).toEqual([{ gstRate: "40", taxCategory: "taxable" }]);
  await page.getByRole("button", { name: "They are right" }).click();
  expect(localStorage.getItem(key)).toBeNull();
});
