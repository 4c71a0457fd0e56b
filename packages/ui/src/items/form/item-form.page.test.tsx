/*
 * Drives the item form in a browser, as a screen and inside a dialog, against a made-up server
 * that answers reads from a table and notes the writes. Each test gets a new server, draws the
 * form with open() at an address, types as a person would, and then compares server.sent with what
 * should have gone out. A test plays a colleague by changing the table after the form has loaded,
 * and plays a bad connection by wrapping apiConfig.fetch or holding requests back. The text "The
 * items" on the page means that the form has been left for the list.
 */
import { scan } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import "#ui/kit/theme/index.css";
import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { createMemoryRouter, RouterProvider } from "react-router";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { Settings } from "#ui/data/settings.ts";
import { EnterKeyNavigator } from "#ui/kit/fields/enter-key-navigator.tsx";
import { QuestionHost } from "#ui/kit/overlay/question-host.tsx";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { NativeSelectHost } from "#ui/kit/popover/native-select-host.tsx";
import { SCAN_LONGEST_PAUSE_MS } from "#ui/kit/shortcuts/scanner-keys.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { holdRequests } from "#ui/testing/test-page.tsx";
import { ownField, PLAIN_FORM, SUGAR, UNITS } from "./item.fixture.ts";
import { ItemFormDialog } from "./item-form-dialog.tsx";
import { ItemFormScreen } from "./item-form-screen.tsx";

/**
 * One write as the server got it: the method and path in one string, such as "PATCH
 * /inventory/items/sugar", and the parsed body.
 */
interface Sent {
  route: string;
  body: Record<string, unknown>;
}

const NO_LOTS = { layers: [], itemSellingPrice: "45.00" };

/** The shop's server, as far as the form asks it. */
function shopServer() {
  // Both are handed to the tests and changed in place: sent grows with each write, and a test
  // replaces entries of records to alter what the next read finds. A write does not change
  // records, so a test that needs the server to remember something must put it there.
  const sent: Sent[] = [];
  const records: Record<string, unknown> = {
    "/me": { user: { id: "u1" }, permissions: ["billing.margin.view", "inventory.item.manage"] },
    "/settings": settingsBundleFrom(
      { company: { gstin: "33ABCDE1234F1Z5", gstRegistrationType: "regular" } },
      "",
    ),
    "/inventory/units": UNITS,
    "/inventory/categories": [
      { id: "c1", name: "Grocery", parentId: null },
      { id: "c2", name: "Pulses", parentId: "c1", defaultGstRate: "5" },
    ],
    "/inventory/brands": [],
    "/inventory/tags": [
      { id: "g1", name: "Daily", color: "#10b981", itemCount: 1 },
      { id: "g2", name: "Daily fresh", color: "#ec4899", itemCount: 1 },
    ],
    "/price-tiers": [],
    "/branches": { branches: [], registrations: [] },
    "/settings/fields/item/form-config": PLAIN_FORM,
    "/inventory/items/sugar": SUGAR,
    "/inventory/items/sugar/stock-layers": NO_LOTS,
    "/inventory/items/new/stock-layers": NO_LOTS,
  };
  // Only handed to the form. The photo itself goes to the mocked media.upload, so nothing is
  // fetched from here.
  const uploadUrl = "https://files.example/salt";
  apiConfig.fetch = async (input, init) => {
    // The query is cut off, so a search or a filtered list gets the same answer as the plain path.
    const path = String(input).replace("/api/v1", "").replace(/\?.*/, "");
    const reply = (data: unknown) => new Response(JSON.stringify({ success: true, data }));
    // The await lets a record be a promise, which is how a test keeps one read waiting while the
    // others are answered. A path without a record answers success with no data.
    if (init?.method === "GET") return reply(await records[path]);
    const body = JSON.parse(String(init?.body));
    // Answered before the push, so asking for an upload address does not show up among the sent
    // writes.
    if (path.endsWith("/image-upload-url")) return reply({ uploadUrl, key: "k", expiresInSeconds: 60 });
    sent.push({ route: `${init?.method} ${path}`, body });
    // Each write is answered with the id "new", whatever it made. That is why a brand created
    // during a test is later expected as brandId "new".
    return reply({ ...SUGAR, ...body, id: "new", tags: [] });
  };
  return { sent, records };
}

/**
 * One mock for the whole file. Without a queued answer it returns undefined, which counts as an
 * upload that succeeded at once; a test that wants a failure or a delay queues it for a single
 * call.
 */
const media = { upload: vi.fn<() => Promise<void>>() };
const photo = new File(["x"], "salt.png", { type: "image/png" });
/**
 * The file input is looked up directly and not waited for, so the form must already be on the page
 * when this is called.
 */
const choosePhoto = () => userEvent.upload(document.querySelector("[type=file]") as HTMLElement, photo);

let server: ReturnType<typeof shopServer>;
// Building the server also sets apiConfig.fetch again, which drops a wrapper that the test before
// may have left there.
beforeEach(() => {
  server = shopServer();
});
const press = (keys: string) => userEvent.keyboard(keys);
/**
 * Matches the beginning of the label, so additions after the name do no harm. A short name can fit
 * several fields, as "Barcode" does with more than one pack; the tests then take the last.
 */
const field = (name: string) => page.getByRole("textbox", { name: new RegExp(`^${name}`) });
/**
 * Waits until the list offers the name. Enter pressed earlier would act on what was typed and not
 * on the option. The first match is enough, because "Daily" also fits "Daily fresh".
 */
const offered = (name: string) => expect.element(page.getByRole("option", { name }).first()).toBeVisible();
/**
 * Fields are told by their name attribute; a button without one is told by its text, so the Save
 * button reads as "Save…".
 */
const focused = () => document.activeElement?.getAttribute("name") ?? document.activeElement?.textContent;

/**
 * Set while the page is drawn, so it may be used only after open(). Tests invalidate queries
 * through it to make the form read its item again.
 */
let queryClient: QueryClient;

function CatchQueryClient() {
  queryClient = useQueryClient();
  return null;
}

/**
 * Draws the content at the path, within the providers that the form needs. Only the edit route
 * yields an id; "/items/new" falls to the last route, so the screen finds none and adds an item. A
 * test that has to answer a question passes a QuestionHost along with the content.
 */
async function open(path: string, content: ReactNode = <ItemFormScreen />) {
  const Platform = onPlatform(testPlatform({ media }));
  const router = createMemoryRouter(
    [
      { path: "/items", element: "The items" },
      { path: "/items/:id/edit", element: content },
      { path: "*", element: content },
    ],
    { initialEntries: [path] },
  );
  await render(
    <Platform>
      <ToastProvider>
        <div className="flex h-screen flex-col">
          <RouterProvider router={router} />
        </div>
        <NativeSelectHost />
        <EnterKeyNavigator />
        <CatchQueryClient />
      </ToastProvider>
    </Platform>,
  );
}

// Walks the form by Enter alone and notes each stop. The expected body also shows what the form
// fills in by itself: a cost of 100 with a margin of 25 % gives 125.00, and the category Pulses
// brings its GST rate of 5.
test("Enter leads through the form to Save, and saves", async () => {
  await open("/items/new");
  await expect.element(page.getByText("Pcs").first()).toBeVisible();
  const values: Record<string, string> = {
    name: "Toor dal",
    barcode: "8904",
    purchasePrice: "100",
  };
  const stops: unknown[] = [];
  // The limit of 40 ends the walk if the focus goes round in a circle and never gets to Save.
  while (stops.length < 40 && !String(focused()).startsWith("Save")) {
    const stop = focused() ?? "";
    stops.push(stop);
    // The category is a list to choose from, so its text has to be turned into an option first.
    // That Enter takes the option, and the one below moves on.
    if (stop === "categoryId") {
      await press("pul");
      await offered("Pulses");
      await press("{Enter}");
    }
    await press(`${values[stop] ?? ""}{Enter}`);
  }
  expect(stops.slice(0, 5)).toEqual(["name", "displayName", "tags", "categoryId", "itemType"]);
  // Reaching Save must not save yet; it takes one more Enter on the button.
  expect(server.sent).toEqual([]);
  await press("{Enter}");
  await expect.element(page.getByText("The items")).toBeVisible();
  expect(server.sent).toMatchObject([
    {
      route: "POST /inventory/items",
      body: {
        name: "Toor dal",
        categoryId: "c2",
        barcode: "8904",
        purchasePrice: "100",
        sellingPrice: "125.00",
        unitId: "pcs",
        gstType: "inclusive",
        gstRate: "5",
      },
    },
  ]);
});

// The first save reaches the server but its answer does not come back. The second must look for
// the item before it sends anything, so a single POST is left in sent.
test("a new item whose answer was lost is found, and not made twice", async () => {
  const answer = apiConfig.fetch;
  apiConfig.fetch = async (input, init) => {
    const reply = await answer(input, init);
    if (init?.method !== "POST") return reply;
    // The item is put into the list as the server would have kept it, with the name and price that
    // were sent. The error thrown next is what fetch gives when the connection breaks.
    server.records["/inventory/items"] = { items: [{ ...SUGAR, ...server.sent[0]?.body }], nextCursor: null };
    throw new TypeError("Failed to fetch");
  };
  await open("/items/new");
  await field("Item Name").fill("Toor dal");
  await field("Selling price").fill("120");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText(/^Could not reach the server/)).toBeVisible();
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("The items")).toBeVisible();
  expect(server.sent).toHaveLength(1);
});

// The table changes after the form was loaded, so the form still holds the old price and tags. The
// comparison is exact: had the form sent all its values, the colleague's 48.00 would have been
// overwritten with the old price.
test("only what was typed is sent, over what a colleague has changed meanwhile", async () => {
  await open("/items/sugar/edit");
  await field("Rack").fill("R7");
  const changed = { ...SUGAR, sellingPrice: "48.00", tags: [{ id: "g2", name: "Daily fresh", color: "" }] };
  server.records["/inventory/items/sugar"] = changed;
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("The items")).toBeVisible();
  expect(server.sent).toEqual([{ route: "PATCH /inventory/items/sugar", body: { rackLocation: "R7" } }]);
});

test("an item that is read again keeps what was typed", async () => {
  await open("/items/sugar/edit");
  await field("Item Name").fill("Sugar, fine");
  server.records["/inventory/items/sugar"] = { ...SUGAR, name: "Sugar loose", mrp: "52.00" };
  await queryClient.invalidateQueries({ queryKey: ITEM_QUERY_KEYS.all });
  // The new MRP is awaited first, as proof that the second reading has arrived. Otherwise the name
  // would be compared before anything could have replaced it.
  await expect.element(field("MRP")).toHaveValue("52");
  await expect.element(field("Item Name")).toHaveValue("Sugar, fine");
  await expect.element(page.getByText("Unsaved changes")).toBeVisible();
});

// Merges lists from both sides: the user adds tag g2 and reprices pack p1, while a colleague adds
// tag g3 and pack p2. The save has to carry all of them, with the colleague's tag before the
// user's own, hence g1, g3, g2.
test("what colleagues have added to an item that is read again stays when it is saved", async () => {
  await open("/items/sugar/edit");
  await page.getByRole("combobox", { name: "Tags / Labels" }).fill("daily FRESH");
  await offered("Daily fresh");
  await press("{Enter}");
  await page.getByRole("tab", { name: "Inventory" }).click();
  await field("Price").fill("450");
  const [box] = SUGAR.itemUnits;
  const tags = [...SUGAR.tags, { id: "g3", name: "Sweet", color: "" }];
  const itemUnits = [box, { ...box, id: "p2", containsQty: "25.000", barcode: "8905" }];
  server.records["/inventory/items/sugar"] = { ...SUGAR, tags, itemUnits };
  await queryClient.invalidateQueries({ queryKey: ITEM_QUERY_KEYS.all });
  // The second pack's 25 shows that the item has been read again; saving before that would not put
  // the merge to the test.
  await expect.element(field("Qty").last()).toHaveValue("25");
  await press("{Control>}s{/Control}");
  await expect
    .poll(() => server.sent[0]?.body)
    .toMatchObject({
      tagIds: ["g1", "g3", "g2"],
      itemUnits: [{ id: "p1", priceOverride: "450" }, { id: "p2" }],
    });
});

// The 46 was typed while the price stood for the item's earlier unit. Sent after the change to
// "gram", it would become the price of a gram, so the form must refuse it, both before and after
// it has read the item again.
test("a price that was meant for another unit is refused however often it is saved", async () => {
  await open("/items/sugar/edit");
  await field("Selling price").fill("46");
  server.records["/inventory/items/sugar"] = {
    ...SUGAR,
    priceUnitId: "gram",
    sellingPrice: "0.05",
    mrp: null,
  };
  const save = page.getByRole("button", { name: "Save" });
  await save.click();
  await expect.element(page.getByText(/^Somebody has changed the unit/)).toBeVisible();
  // Reading the new unit must not make the old price acceptable. The comparison at the end covers
  // this second press too: had it sent the 46, there would be one more write.
  await queryClient.invalidateQueries({ queryKey: ITEM_QUERY_KEYS.all });
  await save.click();

  // Without the price, the rest is saved.
  await field("Rack").fill("R7");
  // 45 is the price the form was opened with, so putting it back leaves the rack as the only
  // change to send.
  await field("Selling price").fill("45");
  await save.click();
  await expect.element(page.getByText("The items")).toBeVisible();
  expect(server.sent).toEqual([{ route: "PATCH /inventory/items/sugar", body: { rackLocation: "R7" } }]);
});

// The save is pressed on another tab than the one with the gap. The form has to name the pack,
// open its tab and put the cursor into the first field that is missing.
test("a half-filled pack stops the save and is shown", async () => {
  await open("/items/sugar/edit");
  const save = page.getByRole("button", { name: "Save" });
  await page.getByRole("tab", { name: "Inventory" }).click();
  await page.getByRole("button", { name: "Add a pack" }).click();
  await field("Barcode").last().fill("8903");
  await page.getByRole("tab", { name: "Details" }).click();
  await save.click();

  await expect.element(page.getByText("Not saved. Correct 1 field: Pack 2")).toBeVisible();
  await expect
    .element(page.getByRole("tab", { name: "Inventory Required" }))
    .toHaveAttribute("aria-selected", "true");
  await expect.element(page.getByText("Enter how much it holds")).toBeVisible();
  // Packs are counted from 0 in field names and from 1 in messages, so "Pack 2" is itemUnits.1.
  await expect.poll(focused).toBe("itemUnits.1.unitId");
  expect(server.sent).toEqual([]);

  await page.getByRole("combobox", { name: "Pack" }).last().selectOptions("Boxes");
  await field("Qty").last().fill("5");
  await save.click();
  await expect.element(page.getByText("The items")).toBeVisible();
  expect(server.sent[0]?.body.itemUnits).toMatchObject([{ id: "p1" }, { barcode: "8903", containsQty: "5" }]);
});

/** As every host does, this one takes the dialog away when it closes. */
function DialogHost({ told }: { told: string[] }) {
  // The dialog is really taken away on close, so a test also sees what happens to questions and
  // saves that outlive it. Calls are noted in the order they come, which lets a test check that
  // the save is told before the closing.
  const [isOpen, setIsOpen] = useState(true);
  const close = () => {
    told.push("closed");
    setIsOpen(false);
  };
  const saved = (item: { name: string }) => told.push(`saved ${item.name}`);
  return isOpen && <ItemFormDialog initialName="Jaggery" onSaved={saved} onClose={close} />;
}

// The save is pressed once, while the units are still on their way. It has to wait, with the
// button disabled, and then go out by itself with the unit that has arrived.
test("a new item that is saved at once waits for its unit", async () => {
  // The promise's function runs at once, so this holds the real resolver before the form is
  // opened.
  let arrive = (_units: typeof UNITS) => {};
  server.records["/inventory/units"] = new Promise((resolve) => {
    arrive = resolve;
  });
  await open("/items/new");
  await field("Item Name").fill("Salt");
  await field("Selling price").fill("20");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByRole("button", { name: "Save" })).toBeDisabled();
  expect(server.sent).toEqual([]);
  arrive(UNITS);
  await expect.poll(() => server.sent[0]?.body).toMatchObject({ name: "Salt", unitId: "pcs" });
});

// Unlike a slow answer, a failed one ends the save with a message. Once the units can be read
// again, a second press is enough, without opening the form anew.
test("a new item is not sent without a unit: while the units cannot be read, the save says so", async () => {
  const { fetch } = apiConfig;
  apiConfig.fetch = async (input, init) =>
    String(input).includes("/inventory/units") ? new Response("", { status: 500 }) : fetch(input, init);
  await open("/items/new");
  await field("Item Name").fill("Salt");
  await field("Selling price").fill("20");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByRole("button", { name: "Dismiss" })).toBeVisible();
  expect(server.sent).toEqual([]);
  apiConfig.fetch = fetch;
  await press("{Control>}s{/Control}");
  await expect.poll(() => server.sent).toMatchObject([{ body: { name: "Salt", unitId: "pcs" } }]);
});

/**
 * Replaced by the state setter as soon as ShopWithMargin is drawn, so that a test can change the
 * margin from outside while the form stays open.
 */
let tellMargin = (_: number) => {};

function ShopWithMargin() {
  const [defaultMarginPct, setMargin] = useState(25);
  tellMargin = setMargin;
  return (
    <Settings value={settingsBundleFrom({ inventory: { defaultMarginPct } }, "")}>
      <ItemFormScreen />
    </Settings>
  );
}

// With a cost of 100, a margin of 25 % proposes 125.00 and one of 10 % proposes 110.00. Once 130
// has been typed, the margin of 20 % must not turn it into 120.00.
test("a proposed selling price follows the shop's margin when that turns out to be another one", async () => {
  await open("/items/new", <ShopWithMargin />);
  await field("Purchase price").fill("100");
  await press("{Tab}");
  await expect.element(field("Selling price")).toHaveValue("125.00");
  tellMargin(10);
  await expect.element(field("Selling price")).toHaveValue("110.00");
  await field("Selling price").fill("130");
  tellMargin(20);
  await field("Item Name").fill("Salt");
  await expect.element(field("Selling price")).toHaveValue("130");
});

// The address names the item sugar, but the host passes no item id, so a new item must be made and
// sugar left alone.
test("inside a dialog the form adds what its host names, whatever the address says", async () => {
  const told: string[] = [];
  await open("/items/sugar/edit", <DialogHost told={told} />);
  await expect.element(field("Item Name")).toHaveValue("Jaggery");
  await page.getByRole("combobox", { name: "Brand" }).click();
  await press("{Escape}");
  // Escape closed only the list of brands; the dialog must still be open.
  expect(told).toEqual([]);

  await field("Selling price").fill("60");
  const closing = new Event("beforeunload", { cancelable: true });
  // dispatchEvent gives false when a listener has prevented the event, which is how the form keeps
  // the window from closing. It is polled because the listener may be added a moment after the
  // typing.
  await expect.poll(() => window.dispatchEvent(closing)).toBe(false);
  // The save key is struck twice in a row; one POST is expected nevertheless.
  await press("{Control>}ss{/Control}");
  await expect.poll(() => told).toEqual(["saved Jaggery", "closed"]);
  expect(server.sent.map(({ route }) => route)).toEqual(["POST /inventory/items"]);
});

// Saving the item and sending its photo can fail separately. The first upload fails after Save,
// and "Send it again" must repeat only the photo: two uploads, one POST, and a last write that
// holds nothing but the image key.
test("a new item's photo that fails is sent again with one press, and the item is made once", async () => {
  await open(
    "/items/new",
    <>
      <ItemFormScreen />
      <QuestionHost />
    </>,
  );
  await field("Item Name").fill("Salt");
  await field("Selling price").fill("20");
  media.upload.mockRejectedValueOnce(new Error("photo upload failed: 500"));
  await choosePhoto();
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByRole("button", { name: "Send it again" }).click();
  await expect.element(page.getByText("The items")).toBeVisible();
  expect(media.upload).toHaveBeenCalledTimes(2);
  expect(server.sent.filter(({ route }) => route === "POST /inventory/items")).toHaveLength(1);
  expect(server.sent.at(-1)?.body).toEqual({ imageKey: "k" });
});

// On an existing item the photo is sent as soon as it is chosen. Saving during that time would
// leave out its key, so Save stays disabled until the upload has ended.
test("an item is not saved while its photo is on the way", async () => {
  const { wait: arrived, letGo: arrive } = heldBack();
  media.upload.mockReturnValueOnce(arrived);
  await open("/items/sugar/edit");
  const save = page.getByRole("button", { name: "Save" });
  // Awaited first, so that the disabled button seen later is due to the photo and not to an item
  // that is still loading.
  await expect.element(save).toBeEnabled();
  await choosePhoto();
  await expect.element(save).toBeDisabled();
  arrive();
  await expect.element(save).toBeEnabled();
  await save.click();
  await expect.poll(() => server.sent[0]?.body).toMatchObject({ imageKey: "k" });
});

// Text that fits an existing tag in any case of letters takes that tag; text that fits none
// creates one. Only "Bulk" and "Annavelu" are therefore posted, while "daily FRESH" leads to g2.
test("tags and brands are chosen or created on the spot", async () => {
  await open("/items/sugar/edit");
  const tags = page.getByRole("combobox", { name: "Tags / Labels" });
  await tags.fill("daily FRESH");
  await offered("Daily fresh");
  await press("{Enter}");
  await press("Bulk{Enter}");
  await expect.element(tags).toHaveValue("");
  // The two presses remove the last two tags, "Bulk" and "Daily fresh", and leave the item's own
  // g1. Choosing "Daily fresh" again gives the expected g1, g2.
  await press("{Backspace}{Backspace}");
  // Enter would create "fresh"; the arrow leads to what the shop has.
  await press("fresh{ArrowDown}{Enter}");
  await page.getByRole("combobox", { name: "Brand" }).fill("Annavelu");
  await offered("Annavelu");
  await press("{Enter}");
  await expect
    .poll(() => server.sent)
    .toEqual([
      { route: "POST /inventory/tags", body: { name: "Bulk" } },
      { route: "POST /inventory/brands", body: { name: "Annavelu" } },
    ]);
  await press("{Control>}s{/Control}");
  await expect.poll(() => server.sent[2]?.body).toMatchObject({ brandId: "new", tagIds: ["g1", "g2"] });
});

// The list of brands is held back, so at the time of Enter the form cannot know that "Annavelu"
// exists. It must not create the brand on a guess: the only write allowed is the item's own, with
// the existing b1.
test("a name that is entered before the shop's own are there makes no second one", async () => {
  const { wait, letGo } = heldBack();
  server.records["/inventory/brands"] = wait.then(() => [{ id: "b1", name: "Annavelu" }]);
  await open("/items/sugar/edit");
  const brand = page.getByRole("combobox", { name: "Brand" });
  await brand.fill("annavelu");
  await press("{Enter}");
  await expect.element(brand).not.toHaveFocus();
  letGo();
  await brand.click();
  await offered("Annavelu");
  await press("{Enter}{Control>}s{/Control}");
  await expect
    .poll(() => server.sent)
    .toEqual([{ route: "PATCH /inventory/items/sugar", body: { brandId: "b1" } }]);
});

// The answer for "Bulk" comes while "Sweet" is already being typed, and must not empty the field.
test("the next tag may be typed while one is being made", async () => {
  await open("/items/sugar/edit");
  const tags = page.getByRole("combobox", { name: "Tags / Labels" });
  await tags.fill("Bulk");
  await offered("Bulk");
  // The hold begins only after the option is on offer, so the form's first reading of the tags is
  // not caught by it.
  const make = holdRequests("/inventory/tags");
  await press("{Enter}Sweet");
  make();
  await expect.element(tags).toHaveValue("Sweet");
});

// Leaving a field with Tab takes a name that is typed in full, in any case of letters: "daily"
// becomes g1 although "Daily fresh" begins alike. A name the shop does not have is neither dropped
// nor created; it keeps the save back until it is settled.
test("a whole name that is left is chosen, also by the save key; any other stays, says so and holds the save", async () => {
  server.records["/inventory/brands"] = [{ id: "b1", name: "Annavelu" }];
  await open("/items/new");
  await field("Item Name").fill("Toor dal");
  await field("Selling price").fill("150");
  const tags = page.getByRole("combobox", { name: "Tags / Labels" });
  await tags.fill("daily");
  await offered("Daily");
  await press("{Tab}");
  const category = page.getByRole("combobox", { name: "Category", exact: true });
  await category.fill("pulses");
  await offered("Pulses");
  await press("{Tab}");
  await expect.element(category).toHaveValue("Grocery › Pulses");

  const brand = page.getByRole("combobox", { name: "Brand" });
  await brand.fill("Zimtora");
  await press("{Tab}");
  await expect.element(brand).toHaveValue("Zimtora");
  await expect.element(page.getByText("“Zimtora” is not chosen yet")).toBeVisible();
  await press("{Control>}s{/Control}");
  await expect.element(brand).toHaveFocus();
  expect(server.sent).toEqual([]);

  await brand.fill("annavelu");
  await offered("Annavelu");
  // No Tab this time: the save key itself has to take the full name in the field that still has
  // the cursor.
  await press("{Control>}s{/Control}");
  await expect
    .poll(() => server.sent)
    .toMatchObject([{ body: { name: "Toor dal", tagIds: ["g1"], categoryId: "c2", brandId: "b1" } }]);
});

// Two entries on different tabs are left unusable, the half-typed "Puls" and the number "2,5", and
// the save is pressed from a third tab. Each press leads to one of them, the category first, with
// the text still as it was typed.
test("what is typed and not taken outlives its tab, and the save leads back to it", async () => {
  await open("/items/new");
  await field("Item Name").fill("Toor dal");
  await field("Selling price").fill("150");
  const category = page.getByRole("combobox", { name: "Category", exact: true });
  await category.fill("Puls");
  await page.getByRole("tab", { name: "Inventory" }).click();
  await field("Opening Stock").fill("2,5");
  await press("{Tab}");
  await page.getByRole("tab", { name: "Advanced" }).click();
  await press("{Control>}s{/Control}");
  await expect.element(category).toHaveFocus();
  await expect.element(category).toHaveValue("Puls");
  await expect.element(page.getByText("“Puls” is not chosen yet")).toBeVisible();
  await category.fill("pulses");
  await offered("Pulses");
  await press("{Control>}s{/Control}");
  await expect.element(field("Opening Stock")).toHaveFocus();
  expect(server.sent).toEqual([]);
  // The old text is selected and replaced, and the save key is pressed from within the field, so
  // 2.5 has to be taken over without leaving it first.
  await press("{Control>}a{/Control}2.5{Control>}s{/Control}");
  await expect.poll(() => server.sent).toMatchObject([{ body: { openingStock: "2.5", categoryId: "c2" } }]);
});

// The save goes out with 46 and is held; 47 is typed before the answer comes. The form must not
// pass this off as saved, but name the field whose later value did not go along.
test("a price that is corrected behind the save key is told to be missing", async () => {
  await open("/items/sugar/edit");
  await field("Selling price").fill("46");
  const answer = holdRequests("/items/sugar");
  await press("{Control>}s{/Control}");
  await field("Selling price").fill("47");
  answer();
  await expect.element(page.getByText(/^Sugar was being saved already.*: Selling price/)).toBeVisible();
});

// Escape during a running save asks whether to leave. When the save then succeeds there is nothing
// left to lose, and the question has to go away together with the dialog.
test("a dialog that is saved meanwhile leaves no question whether to leave it", async () => {
  await open(
    "/items/new",
    <>
      <DialogHost told={[]} />
      <QuestionHost />
    </>,
  );
  await field("Selling price").fill("60");
  const answer = holdRequests("/inventory/items");
  await press("{Control>}s{/Control}{Escape}");
  const stay = page.getByRole("button", { name: "Keep editing" });
  await expect.element(stay).toBeVisible();
  answer();
  await expect.element(stay).not.toBeInTheDocument();
});

// Nothing is typed here; the photo on its way is alone enough to make the form ask. After "Keep
// editing" the upload carries on to its end.
test("nobody leaves a photo unasked that is still on its way", async () => {
  const { wait, letGo } = heldBack();
  media.upload.mockReturnValueOnce(wait);
  await open(
    "/items/sugar/edit",
    <>
      <ItemFormScreen />
      <QuestionHost />
    </>,
  );
  // The focus shows that the form is there, which choosePhoto needs, as it does not wait for the
  // file input.
  await expect.element(field("Item Name")).toHaveFocus();
  await choosePhoto();
  await page.getByRole("button", { name: "Discard" }).click();
  await page.getByRole("button", { name: "Keep editing" }).click();
  letGo();
  await expect.element(page.getByText("Photo uploaded")).toBeVisible();
});

// Follows the two values that the form proposes, the GST rate and the selling price, through
// changes of what they come from, and then checks that the same changes leave typed values alone.
test("what the form filled in follows what it was made of; what somebody typed stays", async () => {
  server.records["/inventory/categories"] = [
    { id: "c1", name: "Grocery", parentId: null, defaultGstRate: "5" },
    { id: "c2", name: "Pulses", parentId: "c1", defaultGstRate: null },
    { id: "c3", name: "Tobacco", parentId: null, defaultGstRate: "40" },
    { id: "c4", name: "Sundries", parentId: null, defaultGstRate: null },
  ];
  const company = { gstin: "33ABCDE1234F1Z5", gstRegistrationType: "regular" } as const;
  const shop = settingsBundleFrom({ company, inventory: { defaultMarginPct: 25 } }, "");
  const screen = <Settings value={shop}>{<ItemFormScreen />}</Settings>;
  await open("/items/new", screen);
  const [price, cost] = [field("Selling price"), field("Purchase price")];
  const category = page.getByRole("combobox", { name: "Category", exact: true });
  const rate = page.getByRole("combobox", { name: "GST rate (%)" });
  const choose = async (name: string) => {
    await category.fill(name);
    await offered(name);
    await press("{Enter}");
  };
  // Tobacco has a rate of its own, 40. Sundries has none and no parent either, so the rate goes to
  // 18 and does not stay at 40. Pulses has none but takes the 5 of its parent Grocery.
  for (const [name, gst] of Object.entries({ Tobacco: "40", Sundries: "18", Pulses: "5" })) {
    await choose(name);
    await expect.element(rate).toHaveValue(gst);
  }

  await cost.fill("1000");
  await press("{Tab}");
  await expect.element(price).toHaveValue("1,250.00");
  // Clicking into the price is not typing. Emptying the cost keeps the last proposal, and the new
  // cost of 100 then brings 125.00, which shows that the price still follows.
  await price.click();
  await cost.fill("");
  await expect.element(price).toHaveValue("1,250");
  await cost.fill("100");
  await expect.element(price).toHaveValue("125.00");
  await page.getByRole("radio", { name: "Exclusive" }).last().click();
  // The price no longer includes the tax, so the 5 % is taken out: 125 / 1.05 = 119.05.
  await expect.element(price).toHaveValue("119.05");

  // From here on price and rate are typed. Neither the cost of 200 nor Tobacco's 40 may change
  // them.
  await price.fill("130");
  await rate.selectOptions("18");
  await cost.fill("200");
  await choose("Tobacco");
  await expect.element(price).toHaveValue("130");
  await expect.element(rate).toHaveValue("18");
  const kind = page.getByRole("combobox", { name: "Tax category" });
  await kind.selectOptions("Exempt");
  // Exempt forces the rate to 0, but the typed 18 is remembered and comes back with Taxable.
  await expect.element(rate).toHaveValue("0");
  await kind.selectOptions("Taxable");
  await expect.element(rate).toHaveValue("18");
});

// The shop hides the MRP field, yet this item has an MRP of 50.00. A price of 60 breaks that
// limit, so the hidden field has to appear for the user to correct it. The required yes/no field
// is left untouched and must be sent as false, not reported as missing.
test("a shop without MRPs can still mend the one that an item has, and “No” is an answer", async () => {
  server.records["/settings/fields/item/form-config"] = {
    ...PLAIN_FORM,
    hiddenFields: ["mrp"],
    customFields: [ownField("organic", { fieldType: "boolean", isRequired: true })],
  };
  server.records["/inventory/items/sugar"] = { ...SUGAR, mrp: "50.00" };
  await open("/items/sugar/edit");
  await expect.element(field("Selling price")).toHaveValue("45");
  // What the shop hides is known a moment later than the item.
  await expect.poll(() => field("MRP").elements()).toEqual([]);
  await field("Selling price").fill("60");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("Cannot be more than the MRP of ₹50")).toBeVisible();
  await field("MRP").fill("65");
  await press("{Control>}s{/Control}");
  await expect
    .poll(() => server.sent)
    .toMatchObject([{ body: { sellingPrice: "60", mrp: "65", customFields: { organic: false } } }]);
});

// A scanner types like a keyboard, only faster. Whichever field has the cursor, the code must end
// up in the barcode and leave the name as it was.
test("a code that is scanned into the name, empty or not, is the barcode, and the till can tell packs apart", async () => {
  await open("/items/new");
  await expect.element(field("Item Name")).toHaveFocus();
  scan("8901234567894");
  await expect.element(field("Barcode")).toHaveValue("8901234567894");
  await expect.element(field("Item Name")).toHaveValue("");
  await press("Toor dal");
  // The pause has to be longer than the longest one within a scan; otherwise the letters just
  // typed and the code after them could pass for a single scan.
  await new Promise((resolve) => setTimeout(resolve, SCAN_LONGEST_PAUSE_MS + 50));
  scan("8901030865268");
  await expect.element(field("Barcode")).toHaveValue("8901030865268");
  await expect.element(field("Item Name")).toHaveValue("Toor dal");
  // The other packet: from its own field the cursor had gone on.
  await field("HSN code").click();
  await new Promise((resolve) => setTimeout(resolve, SCAN_LONGEST_PAUSE_MS + 50));
  scan("8901030865275");
  await expect.element(field("Barcode")).toHaveValue("8901030865275");
  await field("Selling price").fill("150");
  await page.getByRole("tab", { name: "Inventory" }).click();
  await page.getByRole("button", { name: "Add a pack" }).click();
  await page.getByRole("combobox", { name: "Pack" }).selectOptions("Boxes");
  await field("Qty").fill("12");
  // The same code as the item's own. At the till it could mean the single piece or the box of 12,
  // so the save is refused and nothing is sent.
  await field("Barcode").fill("8901030865275");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("The item or another of its packs has this barcode")).toBeVisible();
  expect(server.sent).toEqual([]);
});
