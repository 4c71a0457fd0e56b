/*
 * Drives the properties screen in a browser against canned answers, and checks both what the user
 * sees and which request bodies leave. Each test opens the page through openProperties, which sets
 * up a small shop: two top categories, Mustard under Oil and ghee, and one tag. A test hands in
 * answers of its own to replace single routes, and reads the bodies that were recorded. Requests
 * leave some time after a click, so the bodies are polled for, or read once a visible message
 * shows that the answer has come.
 */
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { apiConfig } from "#ui/api/client.ts";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { keepIn, Refused } from "#ui/testing/test-page.tsx";
import { PropertiesScreen } from "./properties-screen.tsx";

/**
 * One category as the server answers it. Without a parentId it is a top category; the rate is a
 * decimal text such as "5.00", not a number.
 */
const category = (
  id: string,
  name: string,
  parentId: string | null = null,
  defaultGstRate: string | null = null,
) => ({
  id,
  name,
  parentId,
  defaultGstRate,
  icon: "all-items",
  isActive: true,
});

/**
 * Opens the screen for a user who may manage items. A test's answers are spread last, so one with
 * the same key replaces the route here; a route replaced like that is recorded only if the test
 * does it itself.
 */
async function openProperties(answers = {}) {
  await page.viewport(1366, 768);
  const sent: unknown[] = [];
  const keep = (answer: object) => keepIn(sent, answer);
  await openFrame("/properties", {
    screens: { "/properties": PropertiesScreen },
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["inventory.view", "inventory.item.manage"] },
      "GET /api/v1/inventory/categories": [
        category("oil", "Oil and ghee"),
        category("spices", "Spices"),
        category("mustard", "Mustard", "oil", "5"),
      ],
      "GET /api/v1/inventory/categories/counts": [{ categoryId: "oil", itemCount: 3 }],
      "GET /api/v1/inventory/tags": [{ id: "t1", name: "Daily", color: "#123456", itemCount: 1 }],
      "POST /api/v1/inventory/categories": keep(category("new", "Bakery")),
      "PATCH /api/v1/inventory/categories/mustard": keep(category("mustard", "Mustard", "spices")),
      "PATCH /api/v1/inventory/tags/t1": keep({ id: "t1" }),
      ...answers,
    },
  });
  // The live array, not a copy: bodies sent later turn up in it.
  return sent;
}

/**
 * A text fits any part of a name. That is why a row is asked for with a pattern from its start:
 * "Oil and ghee" alone would fit "Edit Oil and ghee" too.
 */
const button = (name: string | RegExp) => page.getByRole("button", { name });

test("a new category leaves its icon to the server, unless one was chosen", async () => {
  const sent = await openProperties();
  await button("New").first().click();
  await button("Save").click();
  await expect.element(page.getByText("Required")).toBeVisible();
  // Typed without a click, so the refused save must have left the focus in the name field. The
  // spaces must be gone from the body below.
  await userEvent.keyboard(" Bakery ");
  await button("Save").click();
  // An icon with any value in the body would fail this.
  await expect.poll(() => sent).toEqual([{ name: "Bakery", parentId: null, defaultGstRate: null }]);

  await button("New").first().click();
  await userEvent.keyboard("Tea");
  await page.getByLabelText("Icon").click();
  await userEvent.keyboard("dahi");
  await button("Dairy").click();
  await button("Save").click();
  // The body of Bakery is still first in the list, so only the last one is looked at.
  await expect.poll(() => sent.at(-1)).toMatchObject({ name: "Tea", icon: "dairy" });
});

test("a sub-category moves and keeps all else that it has, and is shown where it went", async () => {
  const sent = await openProperties();
  await button(/^Oil and ghee/).click();
  await button("Edit Mustard").click();
  await userEvent.selectOptions(page.getByLabelText("Category", { exact: true }), "Spices");
  await button("Save").click();
  // A colleague may have given it another name or rate meanwhile.
  await expect.poll(() => sent).toEqual([{ parentId: "spices" }]);
  // Oil and ghee was selected before the save; the selection has to follow Mustard to its new
  // parent.
  await expect.element(page.getByRole("heading", { name: "Sub-categories in Spices" })).toBeVisible();
});

test("a category that is edited shows the GST rate it has", async () => {
  await openProperties({
    "GET /api/v1/inventory/categories": [category("spices", "Spices", null, "5.00")],
  });
  await button("Edit Spices").click();
  await expect.element(page.getByLabelText("Default GST")).toHaveValue("5");
});

test("the categories are found as they were left, and a tag keeps a colour of its own", async () => {
  const sent = await openProperties();
  await button(/^Oil and ghee/).click();
  // Fits Spices only. Oil and ghee is hidden by it, yet has to stay selected.
  await page.getByRole("searchbox", { name: "Search categories..." }).fill("spi");
  await page.getByRole("tab", { name: "Tags" }).click();
  await button("Edit Daily").click();
  await page.getByRole("textbox", { name: "Tag name" }).fill("Every day");
  // Pressed twice before the page is drawn again.
  const form = page.getByRole("dialog").element().querySelector("form");
  form?.requestSubmit();
  form?.requestSubmit();
  await expect.element(page.getByText("Tag saved")).toBeVisible();
  // One body although the form was submitted twice, and no color in it, because #123456 was left
  // as it was.
  expect(sent).toEqual([{ name: "Every day" }]);
  await page.getByRole("tab", { name: "Categories" }).click();
  await expect.element(page.getByRole("heading", { name: "Sub-categories in Oil and ghee" })).toBeVisible();
  // The search is still in force: one of two top categories fits "spi", while sub-categories are
  // counted regardless of it.
  await expect.element(page.getByText("1 category · 1 sub-category · 1 tag")).toBeVisible();
});

test("a unit of weight whose size nobody knows is edited, not made once more", async () => {
  // The PATCH route below answers through a function, which notes the body here.
  const asked: unknown[] = [];
  const unit = {
    id: "u1",
    code: "BAG",
    name: "Bag",
    family: "weight",
    baseFactor: null,
    isSystem: false,
    isActive: true,
    itemCount: 0,
  };
  await openProperties({
    "GET /api/v1/inventory/units": [unit],
    "PATCH /api/v1/inventory/units/u1": (body: unknown) => {
      asked.push(body);
      return unit;
    },
  });
  await page.getByRole("tab", { name: "Units" }).click();
  await button("Edit Bag").click();
  await page.getByRole("textbox", { name: "Unit name" }).fill("Sack");
  await button("Save").click();
  // The null factor makes the dialog start without a family, so family and baseFactor are the same
  // before and after, and only the name is sent.
  await expect.poll(() => asked).toEqual([{ name: "Sack" }]);
});

test("a count that the server has not told is left out, not shown as none", async () => {
  const away = new Refused(503, "Try again later");
  await openProperties({
    "GET /api/v1/inventory/categories/counts": away,
    "GET /api/v1/inventory/tags": away,
  });
  // Without exact, a line that goes on with a tag count would pass as well.
  await expect.element(page.getByText("2 categories · 1 sub-category", { exact: true })).toBeVisible();
  await expect.element(button(/^Oil and ghee/)).toHaveAccessibleName("Oil and ghee 1 sub-category");
});

test("a refusal is told, also when its dialog was closed before it came", async () => {
  await openProperties({ "PATCH /api/v1/inventory/tags/t1": new Refused(409, "This name is taken") });
  const answerAtOnce = apiConfig.fetch;
  const { wait: answered, letGo: answer } = heldBack();
  // Holds back PATCH alone, so that everything else is still answered while one dialog closes and
  // the next opens.
  apiConfig.fetch = async (...request) => {
    if (request[1]?.method === "PATCH") await answered;
    return answerAtOnce(...request);
  };
  await page.getByRole("tab", { name: "Tags" }).click();
  await button("Edit Daily").click();
  await userEvent.keyboard("Weekly");
  // A busy computer hears both keys before it has drawn anything.
  const field = document.activeElement as HTMLInputElement;
  field.form?.requestSubmit();
  field.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape", bubbles: true, cancelable: true }));
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await button("New Tag").click();
  // The refusal arrives only now. It has to be told, and must not close the dialog that was opened
  // since.
  answer();
  await expect.element(page.getByText("This name is taken")).toBeVisible();
  await expect.element(page.getByRole("dialog", { name: "New Tag" })).toBeVisible();
});
