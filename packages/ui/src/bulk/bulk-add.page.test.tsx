/*
 * Drives the bulk add screens in a real browser, against answers given by the test. `openBulkAdd`
 * opens the frame on another screen, goes to the item grid with the wanted router state, and
 * returns the router with a list of every item that was posted. The tests then type, scan or
 * upload, save mostly with Ctrl+S, and check three things: what the screen says, what was sent,
 * and whether the screen was left. What is sent matters most, as a row posted twice is a record
 * made twice.
 */
import "#ui/kit/theme/index.css";
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { clerk, holdAnswers, openFrame } from "#ui/frame/test-frame.tsx";
import { PLAIN_FORM, SUGAR, UNITS } from "#ui/items/form/item.fixture.ts";
import { scan } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { SCAN_LONGEST_PAUSE_MS } from "#ui/kit/shortcuts/scanner-keys.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { holdRequests, Refused, seeNotice } from "#ui/testing/test-page.tsx";
import { CustomerBulkAddPage } from "./customers/pages.tsx";
import { ItemBulkAddPage } from "./items/add-page.tsx";

/** These hands type as fast as a scanner: only a longer pause tells the two apart. */
const layDown = () => new Promise((resolve) => setTimeout(resolve, SCAN_LONGEST_PAUSE_MS + 50));
const press = (keys: string) => userEvent.keyboard(keys);

/**
 * Only the fields that tests read by name. Bodies are cast to it and not checked, so a posted item
 * may hold more.
 */
interface SentItem {
  name: string;
  sellingPrice: string;
  categoryId: string | null;
}

/**
 * `state` is the router state, `create` answers a posted item and may refuse or throw, `stored` is
 * what the shop has already, and `config` is the form's.
 */
async function openBulkAdd(
  state: object,
  create: (item: SentItem) => object = () => SUGAR,
  stored: readonly object[] = [],
  config: object = PLAIN_FORM,
) {
  // A fixed size, since the height decides how many rows are drawn.
  await page.viewport(1366, 768);
  const sent: SentItem[] = [];
  // A copy, so that a unit added in one test is not there in the next.
  const units: object[] = [...UNITS];
  const { router } = await openFrame("/", {
    screens: { "/items/bulk-add": ItemBulkAddPage },
    answers: {
      "GET /api/v1/me": {
        ...clerk,
        permissions: ["inventory.view", "inventory.item.manage", "settings.global"],
      },
      "GET /api/v1/settings/fields/item/form-config": config,
      "GET /api/v1/inventory/categories": [{ id: "c1", name: "Grocery", parentId: null }],
      "GET /api/v1/inventory/brands": [],
      "GET /api/v1/inventory/units": () => units,
      "POST /api/v1/inventory/units": (body: unknown) => {
        // The id comes last to win over that of the fixture. The unit is also pushed to the list,
        // so that the next request for units finds it.
        const unit = { ...UNITS[0], ...(body as object), id: "new-unit" };
        units.push(unit);
        return unit;
      },
      "POST /api/v1/inventory/categories": { id: "c2", name: "Spices", parentId: null },
      "PUT /api/v1/settings/inventory": (body: unknown) => ({
        ...SETTINGS_DEFAULTS,
        inventory: (body as { value: object }).value,
        moneyAccounts: [],
      }),
      "GET /api/v1/inventory/items": () => ({ items: stored, nextCursor: null }),
      "POST /api/v1/inventory/items": (body: unknown) => {
        // Noted before `create` runs, so that refused and lost posts count as sent too.
        sent.push(body as SentItem);
        return create(body as SentItem);
      },
    },
  });
  // The first screen has to stand before the navigation, which is what carries `state` to the
  // grid.
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/items/bulk-add", { state });
  await expect.element(page.getByRole("heading", { name: "Bulk Add Items" })).toBeVisible();
  return { sent, router };
}
/**
 * Sorted, so that a test does not depend on the order in which rows were sent.
 */
const names = (sent: readonly SentItem[]) => sent.map(({ name }) => name).sort();

// Three rows, one for each outcome: Salt is refused, Rice has no price and is skipped, Dal is
// created. The second save sends Salt again and Rice for the first time, so Salt is in the list
// twice and Dal once.
test("rows are typed without the mouse; what is refused stays and is sent again alone", async () => {
  let isTaken = true;
  const { sent, router } = await openBulkAdd({}, ({ name }) =>
    name === "Salt" && isTaken ? new Refused(409, "That barcode belongs to another item") : SUGAR,
  );
  await expect.element(page.getByRole("textbox", { name: "Item Name" })).toHaveFocus();
  // Two tabs lead from the name to the price, and Enter goes on to the next row.
  await press("Salt{Tab}{Tab}20{Enter}");
  await press("Rice{Enter}");
  await press("Dal{Tab}{Tab}110{Enter}");
  await expect.element(page.getByText("Sell Price: required")).toBeVisible();

  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("That barcode belongs to another item")).toBeVisible();
  await expect.element(page.getByText(/^1 created · 1 failed · 1 skipped as incomplete/)).toBeVisible();
  expect(names(sent)).toEqual(["Dal", "Salt"]);

  isTaken = false;
  // The second price cell is that of Rice, which was left empty.
  await page.getByRole("textbox", { name: "Sell Price" }).nth(1).click();
  // The row is whole with the first digit, and stays for the second.
  await press("64{Control>}s{/Control}");
  // With no row left open the grid goes back to the list by itself.
  await expect.poll(() => router.state.location.pathname).toBe("/items");
  expect(names(sent)).toEqual(["Dal", "Rice", "Salt", "Salt"]);
  expect(sent.find(({ name }) => name === "Rice")?.sellingPrice).toBe("64");
});

// The server creates the item but the answer does not arrive. The second save has to find the
// record instead of posting it again, so two posts in all are right, for two rows.
test("an item whose answer was lost is found again, and not created twice", async () => {
  // The same array answers the request for items, so whatever is pushed here is found by later
  // look-ups.
  const stored: object[] = [];
  const loseAnswer = (item: SentItem) => {
    // The price is written as "20.00" where "20" was typed: the row must be recognised all the
    // same. The name serves as id, which keeps the two records apart.
    stored.push({ ...SUGAR, ...item, id: item.name, sellingPrice: "20.00" });
    throw new TypeError("Failed to fetch");
  };
  const { sent } = await openBulkAdd({}, loseAnswer, stored);
  const name = page.getByRole("textbox", { name: "Item Name" });
  await expect.element(name).toHaveFocus();
  await press("Salt{Tab}{Tab}20{Enter}Dal{Tab}{Tab}20{Control>}s{/Control}");
  await expect.element(page.getByText(/^Could not reach the server/).first()).toBeVisible();

  // Changed after the post that was lost. The record there still says "Salt", which is what the
  // message has to tell.
  await name.nth(0).fill("Rock salt");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText(/^Already created, but without your last changes/)).toBeVisible();
  await expect.element(page.getByText("2 created", { exact: false }).first()).toBeVisible();
  // No photo was chosen, so finding the record again must not warn of a missing one.
  expect(page.getByText("without the photo").elements()).toEqual([]);
  expect(names(sent)).toEqual(["Dal", "Salt"]);
});

// Two rows of Dal are alike and both are posted; Salt is not, because the shop has it as "SALT" at
// the same price. Two posts and one known row give the notice.
test("equal rows are records of their own, and what the shop has already is not made again", async () => {
  const salt = { ...SUGAR, id: "older", name: "SALT", sellingPrice: "20.00" };
  const { sent, router } = await openBulkAdd({}, undefined, [salt]);
  await expect.element(page.getByRole("textbox", { name: "Item Name" })).toHaveFocus();
  // Not awaited: `seeNotice` gets the running promise together with the text to look for.
  const rows = press("Dal{Tab}{Tab}20{Enter}Dal{Tab}{Tab}20{Enter}Salt{Tab}{Tab}20{Control>}s{/Control}");
  await seeNotice(page.getByText("2 created · 1 already there"), rows);
  await expect.poll(() => router.state.location.pathname).toBe("/items");
  expect(names(sent)).toEqual(["Dal", "Dal"]);
});

// The shop's price for Sugar is not 48. The row is neither posted nor written over the record, and
// as the difference needs somebody, the screen stays.
test("a list with another price for what the shop has says that the price stays, and does not leave", async () => {
  const { sent, router } = await openBulkAdd({}, undefined, [SUGAR]);
  await expect.element(page.getByRole("textbox", { name: "Item Name" })).toHaveFocus();
  await press("Sugar{Tab}{Tab}48{Control>}s{/Control}");
  await expect.element(page.getByText("Already in your items. Not changed there: Sell Price")).toBeVisible();
  expect(sent).toEqual([]);
  expect(router.state.location.pathname).toBe("/items/bulk-add");
});

// The list and the shop agree on the price and differ in GST and HSN, so only those two are named
// and handed on. The empty barcode in the file is no difference.
test("what the list has otherwise is named, and leads to the shop's record", async () => {
  const { router } = await openBulkAdd({ openImport: true }, undefined, [{ ...SUGAR, hsnCode: null }]);
  await expect.element(page.getByRole("button", { name: "Choose a file" })).toHaveFocus();
  const csv = "Item Name,Sell Price,GST %,HSN,Barcode\nSugar,45,0,17019990,";
  // The file input is found in the document by what it accepts, and gets the file directly,
  // without the system's file chooser.
  const chooser = document.querySelector<HTMLInputElement>('input[accept^=".csv"]');
  await userEvent.upload(chooser as HTMLInputElement, new File([csv], "stock.csv"));
  await page.getByRole("button", { name: "Add 1 rows to grid" }).click();
  await page.getByRole("button", { name: /^Save 1 item/ }).click();
  await expect.element(page.getByText("Not changed there: GST %, HSN")).toBeVisible();
  await page.getByRole("button", { name: "Change 1 item there" }).click();
  await expect.poll(() => router.state.location.pathname).toBe("/items/bulk-edit");
  // Only the differing values travel, as text and under the id of the record, so that the edit
  // screen can lay them over it.
  expect(router.state.location.state).toEqual({
    itemIds: ["sugar"],
    typed: { sugar: { gstRate: "0", hsnCode: "17019990" } },
  });
});

// Opens its own frame, as `openBulkAdd` is for items. The phone typed as "98765 43210" has to
// match 9876543210, and the 5000 typed against a balance of "0.00" must be reported instead of
// being dropped with the known customer.
test("a debt in the list of a customer whom the shop has already is not passed over", async () => {
  await page.viewport(1366, 768);
  const known = { id: "asha", name: "Asha", phone: "9876543210", openingBalance: "0.00", tags: [] };
  const { router } = await openFrame("/", {
    screens: { "/customers/bulk-add": CustomerBulkAddPage },
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["customers.view", "customers.create"] },
      "GET /api/v1/settings/fields/customer/form-config": PLAIN_FORM,
      "GET /api/v1/customers": { items: [known], nextCursor: null },
    },
  });
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/customers/bulk-add");
  await page.getByRole("textbox", { name: "Customer Name" }).fill("Asha");
  await page.getByRole("textbox", { name: "Phone" }).fill("98765 43210");
  // The column for the balance is not shown at first and is switched on from the menu.
  await page.getByRole("button", { name: "Columns" }).click();
  await page.getByText("Opening Balance").click();
  await press("{Escape}");
  await page.getByRole("textbox", { name: "Opening Balance" }).fill("5000");
  await press("{Control>}s{/Control}");
  await expect
    .element(page.getByText("Already in your customers. Not changed there: Opening Balance"))
    .toBeVisible();
  expect(router.state.location.pathname).toBe("/customers/bulk-add");
});

// Headings other than the grid's own are understood, and so is a semicolon between the cells.
// "grocery" finds the category c1 in spite of its small letter, while "Spices" is created first
// and gives its rows c2. "free" is no price, so Jeera comes into the grid but is not sent.
test("a spreadsheet fills the grid, and its new names become records first", async () => {
  const { sent } = await openBulkAdd({ openImport: true });
  const dialog = page.getByRole("dialog", { name: "Import Items" });
  await expect.element(dialog.getByRole("button", { name: "Choose a file" })).toHaveFocus();
  const csv = "Product;Group;Rate\nSalt;grocery;20\nJeera;Spices;free\nHaldi;Spices;30";
  const chooser = document.querySelector<HTMLInputElement>('input[accept^=".csv"]');
  await userEvent.upload(chooser as HTMLInputElement, new File([csv], "stock.csv"));
  await expect.element(dialog.getByRole("button", { name: "Add 3 rows to grid" })).toHaveFocus();
  // Enter is enough for both steps, because the focus stands on the button that goes on.
  await press("{Enter}");
  await expect.element(dialog.getByRole("button", { name: "Create & add rows" })).toHaveFocus();
  await press("{Enter}");

  // In the order of the list; the keys are in the first row.
  await expect.element(page.getByRole("textbox", { name: "Item Name" }).nth(0)).toHaveFocus();
  await expect.element(page.getByRole("textbox", { name: "Item Name" }).nth(1)).toHaveValue("Jeera");
  await expect.element(page.getByText("Sell Price: not a number")).toBeVisible();
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("2 created · 1 skipped as incomplete")).toBeVisible();
  // Also checks the length: a third item, Jeera, would fail here.
  expect(sent).toMatchObject([
    { name: "Salt", sellingPrice: "20", categoryId: "c1" },
    { name: "Haldi", sellingPrice: "30", categoryId: "c2" },
  ]);
});

// BTL is no unit of the shop. The dialog for a new unit opens over the import with the code filled
// in, and after saving the import has to go on with the id that the server gave, "new-unit".
test("a unit that the shop lacks is added over the import, which goes on with it", async () => {
  const { sent } = await openBulkAdd({ openImport: true });
  await expect.element(page.getByRole("button", { name: "Choose a file" })).toHaveFocus();
  const chooser = document.querySelector<HTMLInputElement>('input[accept^=".csv"]');
  const csv = "Item Name,Sell Price,Unit\nRose water,40,BTL";
  await userEvent.upload(chooser as HTMLInputElement, new File([csv], "stock.csv"));
  await page.getByRole("button", { name: "Add 1 rows to grid" }).click();
  await page.getByRole("button", { name: "Add it in Properties first" }).click();
  const unit = page.getByRole("dialog", { name: "New Unit" });
  await expect.element(unit.getByRole("textbox", { name: "Short Code" })).toHaveValue("BTL");
  await unit.getByRole("button", { name: "Save" }).click();
  // The import is still open with its file, so nothing has to be uploaded again.
  await page.getByRole("button", { name: "Create & add rows" }).click();
  await page.getByRole("button", { name: /^Save 1 item/ }).click();
  await expect.poll(() => sent).toMatchObject([{ name: "Rose water", unitId: "new-unit" }]);
});

// Three rows called Kurti, with barcodes of their own, are announced as 2 that share their name
// with another. After the switch is turned on, the mark no longer holds them, and one save sends
// three.
test("sizes that share a name are marked before saving, and the shop can be told to take them", async () => {
  const { sent } = await openBulkAdd({ openImport: true });
  await expect.element(page.getByRole("button", { name: "Choose a file" })).toHaveFocus();
  const csv = "Item Name,Sell Price,Barcode\nKurti,450,8901\nKurti,450,8902\nKurti,475,8903";
  const chooser = document.querySelector<HTMLInputElement>('input[accept^=".csv"]');
  await userEvent.upload(chooser as HTMLInputElement, new File([csv], "kurtis.csv"));
  await page.getByRole("button", { name: "Add 3 rows to grid" }).click();
  await expect.element(page.getByText(/^2 items share their name with another row/)).toBeVisible();
  await expect.element(page.getByText("Name: shared with another row").first()).toBeVisible();
  // Saves a setting of the shop; the answer gives back the value that was sent, so the grid can
  // judge its rows by it.
  await page.getByRole("switch", { name: "Allow duplicate item names" }).click();
  await page.getByRole("button", { name: /^Save 3 items/ }).click();
  await expect.poll(() => names(sent)).toEqual(["Kurti", "Kurti", "Kurti"]);
});

// The button that adds the rows must be off for as long as the photo archive is being read, or the
// rows would come in without their photos.
test("no rows go into the grid without the photos that are still being read", async () => {
  await openBulkAdd({ openImport: true });
  const choose = (accept: string, file: File) =>
    userEvent.upload(document.querySelector<HTMLInputElement>(`input[accept^="${accept}"]`) as Element, file);
  await expect.element(page.getByRole("button", { name: "Choose a file" })).toBeVisible();
  await choose(".csv", new File(["Product;Rate\nSalt;20"], "stock.csv"));
  const goOn = page.getByRole("button", { name: /^Add 1/ });
  await expect.element(goOn).toBeEnabled();
  // `wait` stays open until `letGo` is called, which makes the moment of reading last as long as
  // the test needs.
  const { wait, letGo } = heldBack();
  // Replaced only after the spreadsheet has been read, so that just the archive is held up.
  const reading = vi.spyOn(Blob.prototype, "arrayBuffer");
  reading.mockImplementation(() => wait.then(() => new ArrayBuffer(0)));
  // Restored even when the test fails: the method is on a prototype that other tests in the page
  // share.
  onTestFinished(() => reading.mockRestore());
  await choose(".zip", new File(["photos"], "photos.zip"));
  await expect.element(goOn).toBeDisabled();
  letGo();
  // The bytes handed over are none at all, so the button comes back even though no photo was
  // found.
  await expect.element(goOn).toBeEnabled();
});

// Nobody touches the GST cell. It shows 18% as its standard, and the posted item has to carry the
// same rate and type, so that what is seen is what is saved.
test("an item gets what the shop's settings say, and the empty cells show it", async () => {
  const { sent } = await openBulkAdd({});
  await expect.element(page.getByRole("textbox", { name: "Item Name" })).toHaveFocus();
  await expect.element(page.getByRole("combobox", { name: "GST %" })).toHaveTextContent("18%");
  await press("Salt{Tab}{Tab}20{Control>}s{/Control}");
  await expect.poll(() => sent).toMatchObject([{ name: "Salt", gstRate: "18", gstType: "inclusive" }]);
});

// Hiding `imageKey` in the form's settings must take the photo column out of the grid as well.
test("a shop that keeps no photos of its items is asked for none", async () => {
  await openBulkAdd({}, undefined, [], { ...PLAIN_FORM, hiddenFields: ["imageKey"] });
  // Waits for a column that is there, since the next check looks only once and would also pass
  // before the headings are drawn.
  await expect.element(page.getByRole("columnheader", { name: "Opening Stock" })).toBeVisible();
  expect(page.getByRole("columnheader", { name: "Photo" }).elements()).toEqual([]);
});

// The focus is in the name when the scan comes. The code has to go to the barcode, with none of
// its digits in the name, and the focus stays, so "Salt" can be typed right after.
test("a scan is the barcode of its row, and the save key says what is missing there", async () => {
  await openBulkAdd({});
  const name = page.getByRole("textbox", { name: "Item Name" });
  await expect.element(name).toHaveFocus();
  scan("8901234567894");
  await expect.element(page.getByRole("textbox", { name: "Barcode" })).toHaveValue("8901234567894");
  await expect.element(name).toHaveValue("");
  await press("Salt{Control>}s{/Control}");
  await expect.element(page.getByText("Sell Price: required")).toBeVisible();
  // Saving an incomplete row sends the focus to the first cell that is missing.
  await expect.element(page.getByRole("textbox", { name: "Sell Price" })).toHaveFocus();
});

// The first packet is scanned twice and stays one row; another code starts the second row and
// takes the focus there.
test("the next packet's scan begins the next row, and in the barcode itself it replaces the former code", async () => {
  await openBulkAdd({});
  const name = page.getByRole("textbox", { name: "Item Name" });
  const barcode = page.getByRole("textbox", { name: "Barcode" });
  const codes = () => barcode.elements().map((cell) => (cell as HTMLInputElement).value);
  await expect.element(name).toHaveFocus();
  scan("8901234567894");
  await press("Bowl{Tab}{Tab}20");
  // Without the pause the keys typed just before would run into the scan and be taken for part of
  // it.
  await layDown();
  scan("8901234567894");
  await layDown();
  scan("8901030865275");
  await expect.element(name.nth(1)).toHaveFocus();
  await press("Mug");
  expect(codes()).toEqual(["8901234567894", "8901030865275"]);

  await barcode.nth(0).click();
  await layDown();
  // The caret is put in the middle of the old code. If the scan were typed in like plain keys, the
  // cell would end up with digits of both codes.
  (barcode.nth(0).element() as HTMLInputElement).setSelectionRange(6, 6);
  scan("2900000003890");
  await expect.element(name.nth(1)).toHaveFocus();
  expect(codes()).toEqual(["2900000003890", "8901030865275"]);
});

// The hardest case for the save key: the faulty cell is in a column that is hidden and in a row
// that is not drawn. The save must send nothing, not even Rice, and bring back both the column and
// the row with the focus on the cell.
test("a price that cannot be read holds the save from a hidden column, in a row that has scrolled away", async () => {
  const { sent } = await openBulkAdd({});
  const name = page.getByRole("textbox", { name: "Item Name" });
  await expect.element(name).toHaveFocus();
  // Switches a column on or off through the menu, whichever it is not.
  const column = async (label: string) => {
    await page.getByRole("button", { name: "Columns" }).click();
    await page.getByRole("dialog").getByText(label).click();
    await press("{Escape}");
  };
  const mrp = page.getByRole("textbox", { name: "MRP" });
  // Whether MRP shows at first is left open; it is switched on only if it does not.
  if (mrp.elements().length === 0) await column("MRP");
  await name.click();
  await press("Salt{Tab}{Tab}20");
  await mrp.fill("24,50");
  // Nine times ten makes 90 more rows, far more than fit on the screen. The focus goes to the
  // first row of the last ten, and Rice is typed there.
  for (let more = 0; more < 9; more++) await page.getByRole("button", { name: "+ 10 Rows" }).click();
  await press("Rice{Tab}{Tab}64");
  await column("MRP");
  expect(mrp.elements()).toEqual([]);
  const view = document.querySelector("[data-row]")?.closest("div") as HTMLElement;
  view.scrollTop = view.scrollHeight;
  // Rows out of sight are taken out of the document, so r0 is gone and cannot simply be focused.
  await expect.poll(() => document.querySelector("[data-row=r0]")).toBeNull();

  await press("{Control>}s{/Control}");
  await expect.poll(() => document.activeElement?.closest("tr")?.dataset.row).toBe("r0");
  await expect.element(mrp.first()).toHaveValue("24,50");
  await expect.element(mrp.first()).toHaveFocus();
  expect(sent).toEqual([]);
  // The whole text is selected and typed over; with a readable price both rows go out.
  await press("{Control>}a{/Control}24.50{Control>}s{/Control}");
  await expect.poll(() => names(sent)).toEqual(["Rice", "Salt"]);
});

// Salt has its price; Rice and Dal lack one. With the filter on, two price cells are left, and the
// value goes into those two only.
test("a value for a column goes into the rows that are shown, and no others", async () => {
  await openBulkAdd({});
  const price = page.getByRole("textbox", { name: "Sell Price" });
  await expect.element(page.getByRole("textbox", { name: "Item Name" })).toHaveFocus();
  await press("Salt{Tab}{Tab}20{Enter}Rice{Enter}Dal{Enter}");
  await page.getByRole("button", { name: "Only these rows" }).click();
  await expect.poll(() => price.elements().length).toBe(2);
  await page.getByRole("button", { name: "Set Sell Price" }).click();
  await press("64");
  await page.getByRole("button", { name: "Apply to 2 rows" }).click();
  await page.getByRole("button", { name: "Show all rows" }).click();
  // Salt was hidden while the value was set, and keeps its 20.
  await expect.element(price.nth(0)).toHaveValue("20");
  await expect.element(price.nth(2)).toHaveValue("64");
});

// Nothing was chosen yet, so Escape closes the dialog without a question, and the empty grid
// behind it is left too.
test("an import that is given up leads back to the list", async () => {
  const { router } = await openBulkAdd({ openImport: true });
  await expect.element(page.getByRole("dialog", { name: "Import Items" })).toBeVisible();
  await press("{Escape}");
  await expect.poll(() => router.state.location.pathname).toBe("/items");
});

// Here a file is chosen and a value typed in the dialog. Escape has to ask first, and "Keep
// editing" must bring back the same dialog with the 7 still in it.
test("an import that somebody has put together is not given up unasked", async () => {
  await openBulkAdd({ openImport: true });
  const dialog = page.getByRole("dialog", { name: "Import Items" });
  await expect.element(dialog.getByRole("button", { name: "Choose a file" })).toHaveFocus();
  const chooser = document.querySelector<HTMLInputElement>('input[accept^=".csv"]');
  await userEvent.upload(chooser as HTMLInputElement, new File(["Product;Rate\nSalt;20"], "stock.csv"));
  const standard = dialog.getByRole("textbox").first();
  await standard.fill("7");
  await press("{Escape}");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(standard).toHaveValue("7");
});

// Tries the same way out twice: the first time the answer keeps the row as typed, the second time
// it lets the navigation through.
test("no way out drops typed rows unasked", async () => {
  const { router } = await openBulkAdd({});
  const name = page.getByRole("textbox", { name: "Item Name" });
  await expect.element(name).toHaveFocus();
  await press("Salt");
  // Not awaited, because the question holds the navigation up until it is answered.
  void router.navigate("/insights");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(name).toHaveValue("Salt");

  void router.navigate("/insights");
  await page.getByRole("button", { name: "Discard & leave" }).click();
  await expect.poll(() => router.state.location.pathname).toBe("/insights");
});

// Of eight rows six go out at once and two wait for an answer to come back. When the answers
// arrive while the question is open, those two must stay behind; after "Keep editing" a second
// save sends just them.
test("while someone is asked about leaving, no more rows are sent; staying, they go out once", async () => {
  const { sent, router } = await openBulkAdd({});
  await expect.element(page.getByRole("textbox", { name: "Item Name" })).toHaveFocus();
  // Types eight full rows, a to h, with Enter between them and none after the last.
  await press([..."abcdefgh"].map((name) => `${name}{Tab}{Tab}20`).join("{Enter}"));
  const release = holdAnswers();
  await press("{Control>}s{/Control}");
  await expect.poll(() => sent.length).toBe(6);
  void router.navigate("/insights");
  await expect.element(page.getByRole("dialog")).toBeVisible();
  // The answers come only now, with the dialog already open: this is the moment when the next rows
  // would otherwise be sent.
  release();
  await expect.element(page.getByText(/^6 saved already/)).toBeVisible();
  await page.getByRole("button", { name: "Keep editing" }).click();
  await page.getByRole("button", { name: "Save 2 items" }).click();
  await expect.poll(() => router.state.location.pathname).toBe("/items");
  // Eight letters, each once: no row was lost or sent twice.
  expect(names(sent)).toEqual([..."abcdefgh"]);
});

// Enter means "apply" in the small dialog and must not reach the grid as a save. Both rows get 25
// and become ready, which the label of the save button shows.
test("a value for a whole column is set with Enter, and saves nothing yet", async () => {
  const { sent } = await openBulkAdd({});
  await expect.element(page.getByRole("textbox", { name: "Item Name" })).toHaveFocus();
  await press("Salt{Enter}Rice");
  await page.getByRole("button", { name: "Set Sell Price" }).click();
  await expect.element(page.getByRole("dialog").getByRole("textbox", { name: "Sell Price" })).toHaveFocus();
  await press("25{Enter}");
  await expect.element(page.getByRole("button", { name: "Save 2 items" })).toBeEnabled();
  expect(sent).toEqual([]);
});

// Before it posts, a save asks what the shop has already. The rows are discarded while that
// request is held, so its late answer must not start the posting on a screen that was left.
test("rows that are discarded before the shop has told what it has already are not created", async () => {
  const { sent, router } = await openBulkAdd({});
  await expect.element(page.getByRole("textbox", { name: "Item Name" })).toHaveFocus();
  // Holds back the requests whose address contains this text until `answer` is called.
  const answer = holdRequests("sort=recent");
  await press("Salt{Tab}{Tab}20{Control>}s{/Control}");
  void router.navigate("/insights");
  await page.getByRole("button", { name: "Discard & leave" }).click();
  await expect.poll(() => router.state.location.pathname).toBe("/insights");
  answer();
  // The notice shows that the save has come to its end, so the empty list below is not just
  // checked too early.
  await expect.element(page.getByText("0 created")).toBeVisible();
  expect(sent).toEqual([]);
});
