/*
 * Drives the party picker in a browser page against a stubbed supplier API, to pin down what Enter
 * and Tab choose when they are pressed before the search is answered. A small host keeps the
 * chosen id and shows the chosen name in an output, which the tests read back. Search requests are
 * held while the keys go in and released afterwards, so the order of typing and answering does not
 * depend on timing.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { holdRequests, openPage, testServer } from "#ui/testing/test-page.tsx";
import { PartyPicker } from "./party-picker.tsx";

const RAMPETH = { ...MILL, id: "rampeth", name: "Rampeth Wholesale" };

function Chosen() {
  const [name, setName] = useState("nobody");
  // Rampeth is chosen from the start while the output says "nobody", so a name appears there only
  // once onChange has run.
  const [id, setId] = useState(RAMPETH.id);
  return (
    <>
      <PartyPicker
        kind="supplier"
        value={id}
        onChange={(chosen, chosenName) => {
          setId(chosen);
          setName(chosenName);
        }}
        ariaLabel="Supplier"
        placeholder="Choose"
        allLabel="All suppliers"
        guide="test"
      />
      <output aria-label="Chosen">{name}</output>
    </>
  );
}

/** Letters as fast as these are a scanner's, and an Enter shortly after them too. */
const rest = () => new Promise((resolve) => setTimeout(resolve, 350));

const shop: Parameters<typeof testServer>[0] = {
  "GET /api/v1/suppliers/rampeth": RAMPETH,
  "GET /api/v1/suppliers": (_, __, query) => {
    // Without a search both parties are listed, Rampeth first, so an Enter that went by the
    // earlier list would take the wrong one.
    const search = query.get("search")?.toLowerCase() ?? "";
    return {
      items: [RAMPETH, MILL].filter(({ name }) => name.toLowerCase().includes(search)),
      nextCursor: null,
    };
  },
};

/** Does so before the shop can have answered what is sought. */
async function inHaste(work: () => Promise<unknown>) {
  const answer = holdRequests("search=");
  await work();
  answer();
}

test("Enter takes the party whose name was typed, never one that an earlier text has listed", async () => {
  testServer(shop);
  await openPage("/test", undefined, [{ path: "/test", element: <Chosen /> }]);
  await page.getByRole("combobox", { name: "Supplier" }).click();
  await expect.element(page.getByRole("option", { name: "Rampeth Wholesale" })).toBeVisible();
  await inHaste(async () => {
    await userEvent.keyboard(MILL.name);
    await rest();
    await userEvent.keyboard("{Enter}");
  });
  await expect.element(page.getByRole("status", { name: "Chosen" })).toHaveTextContent(MILL.name);
});

test("a name that is entered or left before its answer came still finds its party; any other stays and says so", async () => {
  testServer(shop);
  const element = (
    <>
      <Chosen />
      <input aria-label="Amount" />
    </>
  );
  await openPage("/test", undefined, [{ path: "/test", element }]);
  const supplier = page.getByRole("combobox", { name: "Supplier" });
  // Picks up the field, types, waits long enough not to pass for a scanner, then presses the
  // closing keys, all while the answer is held.
  const type = (text: string, keys: string) =>
    inHaste(async () => {
      await supplier.click();
      await userEvent.keyboard(text);
      await rest();
      await userEvent.keyboard(keys);
    });
  // Five letters and Enter are enough, and the 250 typed after the Tab must reach the amount field
  // although the party is still being sought.
  await type(MILL.name.slice(0, 5), "{Enter}{Tab}250");
  await expect.element(page.getByRole("status", { name: "Chosen" })).toHaveTextContent(MILL.name);
  await expect.element(page.getByLabelText("Amount")).toHaveValue("250");

  await type("rampeth wholesale", "{Tab}");
  await expect.element(page.getByRole("status", { name: "Chosen" })).toHaveTextContent(RAMPETH.name);

  // Typed on the closed list, and left before it could open.
  supplier.element().focus();
  await inHaste(async () => {
    for (const key of MILL.name) {
      await userEvent.keyboard(key);
      await new Promise((resolve) => setTimeout(resolve, 40));
    }
    await userEvent.keyboard("{Tab}");
  });
  await expect.element(page.getByRole("status", { name: "Chosen" })).toHaveTextContent(MILL.name);

  // The same five letters that Enter accepted above are not enough for Tab: leaving the field
  // needs the whole name.
  await type(MILL.name.slice(0, 5), "{Tab}");
  await expect.element(supplier).toHaveAttribute("title", expect.stringContaining("is not chosen yet"));
  await expect.element(supplier).toHaveTextContent(MILL.name.slice(0, 5));
});
