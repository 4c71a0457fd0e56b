/*
 * Drives the search palette in a browser page, mostly by keys, with prepared server answers. The
 * tests follow a search from the first letter to the opened record, and then the cases where
 * timing or surroundings interfere: Enter before the answer, a screen that wants the cursor, a
 * half-filled dialog, no connection, a refusal. The last one checks the list of recent searches as
 * a plain function.
 */
import "#ui/kit/theme/index.css";
import { useEffect, useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { Refused } from "#ui/testing/test-page.tsx";
import { SEARCH_DEBOUNCE_MS } from "./command-palette.tsx";
import { withRecent } from "./palette-store.ts";

const nothing = { subtitle: null, code: null, amount: null, stock: null, date: null, status: null };
/**
 * Two groups with one result each make one list for the arrows: the bill at 0, the item at 1.
 */
const answer = {
  query: "ri",
  scope: "all",
  count: 2,
  truncated: true,
  groups: [
    { type: "invoice", results: [{ ...nothing, type: "invoice", id: "b1", title: "I-1" }] },
    { type: "item", results: [{ ...nothing, type: "item", id: "i1", title: "Rice" }] },
  ],
};

// Stored searches would otherwise carry over from one test to the next.
beforeEach(() => localStorage.clear());

test("a record is found and opened by keys alone, and the search remembered", async () => {
  const { screen, server, router } = await openFrame("/reports", {
    // A busy computer may search for the first letters alone: what they find is not what the arrows are for.
    answers: {
      "GET /api/v1/search": (_body, _headers, query) =>
        query.get("q") === "ric" ? answer : { ...answer, groups: [] },
    },
  });
  // Waits until the frame stands, so that the keys below find somebody listening.
  await expect.element(screen.getByRole("link", { name: "Reports" })).toBeVisible();
  // With Shift held as well the combination must not open the palette, which the next line checks.
  await userEvent.keyboard("{Control>}{Shift>}k{/Shift}{/Control}");
  expect(screen.getByRole("dialog").query()).toBeNull();
  await userEvent.keyboard("{Meta>}k{/Meta}");
  await expect.element(screen.getByRole("combobox")).toHaveFocus();
  await expect.element(screen.getByText("Type at least 2 characters to search.")).toBeVisible();
  const tabs = screen.getByRole("tab").all();
  // Customers and suppliers are missing because the tabs follow the permissions, and this clerk
  // has none for those two.
  expect(tabs.map((tab) => tab.element().textContent)).toEqual(["All", "Bills", "Items", "Expenses"]);

  const startedAt = performance.now();
  await userEvent.keyboard("ric");
  // Three letters within the 200 ms of the debounce make a single search; only then does the count
  // of requests below hold.
  const isOneBurst = performance.now() - startedAt < SEARCH_DEBOUNCE_MS;
  await expect.element(screen.getByRole("option", { name: "I-1" })).toHaveAttribute("aria-selected", "true");
  // Letters that a busy computer types slowly are searched for one by one.
  if (isOneBurst) expect(server.asked.filter((route) => route.endsWith("/search"))).toHaveLength(1);
  // Up from the first result wraps round to the last: (0 - 1 + 2) % 2 = 1, the item.
  await userEvent.keyboard("{ArrowUp}{Enter}");
  // The clerk may look at items, not change them.
  await expect.poll(() => router.state.location).toMatchObject({ pathname: "/items", search: "?item=i1" });

  await userEvent.keyboard("{Control>}k{/Control}");
  // Opening the result stored the search, so it is now offered as a button, which fills the field
  // and gives it the cursor.
  await userEvent.click(screen.getByRole("button", { name: "ric" }));
  await expect.element(screen.getByRole("combobox")).toHaveValue("ric");
  await expect.element(screen.getByRole("combobox")).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
});

test("Enter right after the last letter opens what that search finds", async () => {
  const { screen, server, path } = await openFrame("/reports", {
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: [...clerk.permissions, "inventory.item.manage"] },
      "GET /api/v1/search": answer,
    },
  });
  await userEvent.click(screen.getByTitle("Search  Ctrl+K"));
  await userEvent.keyboard("ri");
  await expect.element(screen.getByRole("option", { name: "I-1" })).toBeVisible();
  const found = [{ type: "item", results: [{ ...nothing, type: "item", id: "i2", title: "Ribbon" }] }];
  // From here the server finds Ribbon, while I-1 from the search for "ri" is still on the screen.
  // Enter comes straight after the last letter, so opening at once would lead to that bill.
  server.change({ "GET /api/v1/search": { ...answer, groups: found } });
  await userEvent.keyboard("bbon{Enter}");
  // With the right to manage items the result leads to the edit screen, not to the list as for the
  // clerk in the test before.
  await expect.poll(path).toBe("/items/i2/edit");
});

/**
 * The form draws nothing until this promise is let go, so the test decides that its autofocus
 * field appears while the palette is open.
 */
const answered = heldBack();
function LateForm() {
  const [isRead, setRead] = useState(false);
  useEffect(() => void answered.wait.then(() => setRead(true)), []);
  return isRead && <TextInput aria-label="Name" autoFocus />;
}

test("a screen that gets its answer behind the search leaves it the cursor", async () => {
  const { screen } = await openFrame("/brands", { screens: { "/brands": LateForm } });
  await userEvent.click(screen.getByTitle("Search  Ctrl+K"));
  await userEvent.keyboard("ri");
  answered.letGo();
  await expect.element(screen.getByRole("textbox", { name: "Name" })).toBeInTheDocument();
  // Keys go to whatever has the focus. The full "rice" in the search field shows that the form
  // behind took neither letter.
  await userEvent.keyboard("ce");
  await expect.element(screen.getByRole("combobox")).toHaveValue("rice");
  await userEvent.keyboard("{Escape}");
});

const BrandDialog = () => (
  <Modal open title="Brand" onClose={() => {}}>
    <TextInput aria-label="Name" />
  </Modal>
);

test("no result leads away from a half-filled dialog unasked", async () => {
  const { screen, path } = await openFrame("/brands", {
    answers: { "GET /api/v1/search": answer },
    screens: { "/brands": BrandDialog },
  });
  const name = screen.getByRole("textbox", { name: "Name" });
  await userEvent.fill(name, "Nimbora");
  // The palette opens on top of the dialog, whose field now holds unsaved text.
  await userEvent.keyboard("{Control>}k{/Control}ric");
  await expect.element(screen.getByRole("option", { name: "I-1" })).toBeVisible();
  await userEvent.keyboard("{Enter}");
  // The choice of a result has closed the palette, and the dialog asks before it lets go. Staying
  // must keep the path, the text and the cursor, as the lines below check.
  await userEvent.click(screen.getByRole("button", { name: "Keep editing" }));
  expect(path()).toBe("/brands");
  await expect.element(name).toHaveValue("Nimbora");
  await expect.element(name).toHaveFocus();
});

test("without the server a bill is found that this counter has", async () => {
  const bill = { id: "b7", number: "I-A-26-7", customerName: "Asha", total: "90", status: "finalized" };
  // Answers only to exactly "26-7", so a bill in the list proves that the typed text reached the
  // counter's own bills.
  const bills = vi.fn(async ({ search }: { search?: string }) => (search === "26-7" ? [bill] : []));
  const { screen, router } = await openFrame("/reports", {
    answers: {
      "GET /api/v1/search": () => {
        // This is how fetch reports a lost connection. A refusal, as in the next test, is an
        // answer from the server and does not turn to the local bills.
        throw new TypeError("Failed to fetch");
      },
    },
    platform: { db: { bills } as never },
  });
  await userEvent.click(screen.getByTitle("Search  Ctrl+K"));
  await userEvent.keyboard("26-7");
  await expect.element(screen.getByRole("option", { name: /I-A-26-7 · Asha/ })).toBeVisible();
  await expect.element(screen.getByText(/only the bills that this counter knows/)).toBeVisible();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => router.state.location).toMatchObject({ pathname: "/bills", search: "?bill=b7" });
});

test("a search that failed does not pass for one without a match", async () => {
  const { screen } = await openFrame("/reports", {
    answers: { "GET /api/v1/search": new Refused(500, "INTERNAL") },
  });
  await userEvent.click(screen.getByTitle("Search  Ctrl+K"));
  await userEvent.keyboard("rice");
  await expect.element(screen.getByText("INTERNAL")).toBeVisible();
  // An empty list after a failure would otherwise read as if there were no such record.
  expect(screen.getByText("No matches").query()).toBeNull();
});

test("the last five searches are kept, each once", () => {
  // After "soap" the list is soap, tea, milk, rice, salt. " Milk " is trimmed, replaces "milk"
  // whatever its case and moves to the front; the blank one is ignored; "oil" then pushes out
  // "salt" as the sixth.
  const searches = ["salt", "rice", "milk", "tea", "soap", " Milk ", "  ", "oil"];
  expect(searches.reduce<readonly string[]>(withRecent, [])).toEqual(["oil", "Milk", "soap", "tea", "rice"]);
});
