/*
 * Drives the field settings pages in a browser against prepared server answers, and checks what
 * the user sees and which writes are sent. The item tests share `openItemFields`, whose `sent`
 * array records writes in order; the supplier and bill tests give their own answers.
 * `server.change` swaps an answer while the page is open, which plays the part of a colleague or
 * of a server that has recovered.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { Refused, seeNotice } from "#ui/testing/test-page.tsx";
import { openSettings } from "../test-settings.tsx";

// Keeps what one test left in browser storage from reaching the next.
beforeEach(() => localStorage.clear());

const size: CustomFieldDefResponse = {
  id: "f1",
  entity: "item",
  key: "size",
  label: "Size",
  fieldType: "text",
  options: null,
  isRequired: false,
  sortOrder: 0,
  isActive: true,
};
const FIELDS = "/api/v1/settings/fields";

/** Refuses the field "Colour" for as long as `refuses` holds. */
async function openItemFields() {
  const shop = { fields: [size], refuses: true };
  const sent: unknown[] = [];
  const page = await openSettings("/settings/item-fields", {
    answers: {
      [`GET ${FIELDS}/item`]: { fields: ["brand"] },
      [`GET ${FIELDS}/item/custom-fields`]: () => shop.fields,
      [`PUT ${FIELDS}/item`]: (body) => {
        // The whole setting is recorded here, but only the label for a custom field, so the two
        // kinds of write can be told apart in `sent`.
        sent.push(body);
        return body as object;
      },
      [`POST ${FIELDS}/item/custom-fields`]: (body) => {
        const field = body as CustomFieldDefResponse;
        // Recorded before the refusal, so a refused attempt counts as sent.
        sent.push(field.label);
        if (field.label === "Colour" && shop.refuses) return new Refused(409, "That name is taken");
        // The order of the spreads lets the sent values replace those of `size`, and the id is set
        // last.
        const made = { ...size, ...field, id: field.key };
        shop.fields = [...shop.fields, made];
        return made;
      },
    },
  });
  return { ...page, shop, sent };
}

test("a field that is required and then switched off is no longer asked for", async () => {
  const { screen, sent } = await openItemFields();
  const brand = screen.getByRole("radiogroup", { name: "Brand" });
  await expect
    .element(brand.getByRole("radio", { name: "Required" }))
    .toHaveAttribute("aria-checked", "true");
  await userEvent.click(brand.getByRole("radio", { name: "Off" }));
  const save = screen.getByRole("button", { name: "Save" });
  await seeNotice(screen.getByText("Field settings saved"), userEvent.click(save));
  // "brand" has moved from `fields` to `hidden`. All three lists are expected, though the answer
  // to the read held only `fields`.
  expect(sent).toEqual([{ fields: [], hidden: ["brand"], hiddenSections: [] }]);
  await expect.element(screen.getByRole("button", { name: "Save" })).toBeDisabled();
});

test("what a colleague chose meanwhile stays, also after a second save", async () => {
  const { screen, sent, server } = await openItemFields();
  const brand = screen.getByRole("radiogroup", { name: "Brand" });
  await userEvent.click(brand.getByRole("radio", { name: "On", exact: true }));
  // The page began from ["brand"]; a colleague has now also made "mrp" required.
  server.change({ [`GET ${FIELDS}/item`]: { fields: ["brand", "mrp"] } });
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  // Taking "brand" out of the stored ["brand", "mrp"] leaves ["mrp"]. Sending the draft as it
  // stood would have given an empty list and undone the colleague's choice.
  await expect.poll(() => sent).toEqual([{ fields: ["mrp"], hidden: [], hiddenSections: [] }]);
  await expect.element(screen.getByRole("button", { name: "Save" })).toBeDisabled();
  const mrp = screen.getByRole("radiogroup", { name: "MRP" });
  await expect.element(mrp.getByRole("radio", { name: "Required" })).toHaveAttribute("aria-checked", "true");
});

test("fields that could not be read are not shown as if nothing had been chosen", async () => {
  const { screen, server } = await openSettings("/settings/supplier-fields", {
    answers: { [`GET ${FIELDS}/supplier`]: new Refused(500, "The shop is busy") },
  });
  const retry = screen.getByRole("button", { name: "Retry" });
  await expect.element(retry).toBeVisible();
  // With the empty setting in place of the failed read, GSTIN would show as "On".
  await expect.element(screen.getByRole("radiogroup", { name: "GSTIN" })).not.toBeInTheDocument();
  server.change({ [`GET ${FIELDS}/supplier`]: { hidden: ["gstin"] } });
  await userEvent.click(retry);
  const gstin = screen.getByRole("radiogroup", { name: "GSTIN" });
  await expect.element(gstin.getByRole("radio", { name: "Off" })).toHaveAttribute("aria-checked", "true");
});

test("while a field of the shop has no name, the other choices are not saved either", async () => {
  const { screen, sent } = await openItemFields();
  const brand = screen.getByRole("radiogroup", { name: "Brand" });
  await userEvent.click(brand.getByRole("radio", { name: "Off" }));
  await userEvent.click(screen.getByRole("button", { name: "Add custom field" }));
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.element(screen.getByText("Give every custom field a name before saving.")).toBeVisible();
  // The change to "brand" was complete, yet it is not written, as the check of the custom fields
  // comes before both writes.
  expect(sent).toEqual([]);
});

test("new fields that were saved before a refusal are not made twice", async () => {
  const { screen, shop, sent } = await openItemFields();
  const add = screen.getByRole("button", { name: "Add custom field" });
  await userEvent.click(add);
  const save = screen.getByRole("button", { name: "Save" });
  await userEvent.click(save);
  await expect.element(screen.getByText("Give every custom field a name before saving.")).toBeVisible();

  await userEvent.fill(screen.getByRole("textbox", { name: "Field name" }).last(), "Weight");
  await userEvent.click(add);
  // Typed without choosing a box, so the newly added row must have the focus.
  await userEvent.keyboard("Colour");
  await userEvent.click(save);
  await expect.element(screen.getByText("That name is taken")).toBeVisible();
  shop.refuses = false;
  await seeNotice(screen.getByText("Field settings saved"), userEvent.click(save));
  // "Weight" went through before the first "Colour" was refused, so the second save sends "Colour"
  // alone. No setting is among them, because no built-in field was changed.
  expect(sent).toEqual(["Weight", "Colour", "Colour"]);
  await expect.element(save).toBeDisabled();
});

test("a field of bill lines is on or off: no scanned line waits for it", async () => {
  // Marked as required, to show that even then a bill line offers no such choice.
  const colour = { ...size, entity: "bill_line", key: "colour", label: "Colour", isRequired: true };
  const { screen } = await openSettings("/settings/bill-fields", {
    answers: {
      [`GET ${FIELDS}/bill`]: { fields: [] },
      [`GET ${FIELDS}/bill/custom-fields`]: [{ ...size, entity: "bill", label: "Route" }],
      [`GET ${FIELDS}/bill_line/custom-fields`]: [colour],
    },
  });
  // Reads the labels at once, without waiting, so a group must be on the page before this is
  // called.
  const states = (field: string) =>
    screen
      .getByRole("radiogroup", { name: `${field}: ` })
      .getByRole("radio")
      .elements()
      .map((radio) => radio.textContent);
  await expect.element(screen.getByRole("radiogroup", { name: "Colour: " })).toBeVisible();
  expect([states("Route"), states("Colour")]).toEqual([
    ["Off", "On", "Required"],
    ["Off", "On"],
  ]);
});
