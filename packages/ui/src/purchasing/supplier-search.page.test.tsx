/*
 * Checks in a browser how the supplier search treats answers that come late and how it marks rows
 * for a screen reader. The first test holds the supplier request back until the cursor has moved
 * on, then looks at what was chosen. The second follows the marked row as keys are pressed.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { apiConfig } from "#ui/api/client.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { openPage, testServer } from "#ui/testing/test-page.tsx";
import { SupplierSearch } from "./supplier-search.tsx";

/**
 * Its name begins with the whole name of MILL, so both match the same text. It is also listed
 * first, so an exact name must win over the first row.
 */
const OTHER = { ...MILL, id: "other", name: `${MILL.name} Traders` };

// Each row gives the case, the keys pressed and the supplier expected. Four letters fit both
// suppliers, so leaving the field then chooses nobody.
test.each([
  ["entered", `${MILL.name.toLowerCase()}{Enter}{Tab}`, MILL.name],
  ["left", `${MILL.name.toLowerCase()}{Tab}`, MILL.name],
  ["half a name", `${MILL.name.slice(0, 4)}{Tab}`, "nobody"],
])("a supplier who is %s before the answer came is not forgotten", async (_, keys, name) => {
  testServer({ "GET /api/v1/suppliers": { items: [OTHER, MILL], nextCursor: null } });
  const answer = apiConfig.fetch;
  const { wait, letGo } = heldBack();
  // Only supplier requests wait; the others are answered at once so that the page can open.
  apiConfig.fetch = async (...request) => {
    if (String(request[0]).includes("/suppliers")) await wait;
    return answer(...request);
  };
  let chosen = "nobody";
  // Starts as true because onSelect is not called for half a name, and the last check has to hold
  // there too.
  let isAway = true;
  const element = (
    <>
      <SupplierSearch
        onSelect={(supplier, isLate) => {
          chosen = supplier.name;
          isAway = isLate;
        }}
      />
      <input aria-label="Item" />
    </>
  );
  await openPage("/test", undefined, [{ path: "/test", element }]);
  const supplier = page.getByRole("combobox", { name: "Supplier" });
  await supplier.click();
  await userEvent.keyboard(keys);
  await expect.element(page.getByLabelText("Item")).toHaveFocus();
  letGo();
  await expect.element(supplier).toHaveAttribute("title", expect.stringContaining("not chosen yet"));
  await expect.poll(() => chosen).toBe(name);
  // The cursor stays with the item.
  expect(isAway).toBe(true);
});

test("the field tells a screen reader which supplier the keys have led to", async () => {
  testServer({ "GET /api/v1/suppliers": { items: [OTHER, MILL], nextCursor: null } });
  const element = <SupplierSearch onSelect={() => {}} autoFocus />;
  await openPage("/test", undefined, [{ path: "/test", element }]);
  const supplier = page.getByRole("combobox", { name: "Supplier" });
  // Follows aria-activedescendant to the row and reads its text; while no row is marked the result
  // is undefined.
  const marked = () =>
    document.getElementById(supplier.element().getAttribute("aria-activedescendant") ?? "")?.textContent;
  await userEvent.type(supplier, MILL.name.slice(0, 4));
  await expect.poll(marked).toContain(OTHER.name);
  await userEvent.keyboard("{ArrowDown}");
  // The lookahead rules out the other supplier, whose name starts the same way.
  await expect.poll(marked).toMatch(new RegExp(`^${MILL.name}(?! Traders)`));
});
