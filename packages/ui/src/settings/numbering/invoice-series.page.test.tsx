/*
 * Drives the numbering settings page in a browser against canned answers and checks what the
 * series part shows and sends. Each test opens the page through openSeries with its own list of
 * series, acts as a user would, and then reads the collected request bodies. The sending is polled
 * because requests go out some time after the click.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { Branch } from "#shared/commerce/branches.ts";
import type { InvoiceSeries } from "#shared/commerce/invoice-series.ts";
import { NUMBERING_SETTINGS_DEFAULTS } from "#shared/rules/numbering.ts";
import { keepIn } from "#ui/testing/test-page.tsx";
import { marketRoad, openSettings } from "../test-settings.tsx";

// Browser storage outlives a test, so it is emptied to keep one from seeing what another left.
beforeEach(() => localStorage.clear());

/**
 * The id equals the prefix, which is how the PATCH answer for OLD below matches series("OLD"). The
 * changes are spread last so that they override the defaults.
 */
const series = (prefix: string, changes: Partial<InvoiceSeries> = {}): InvoiceSeries => ({
  id: prefix,
  branchId: "b1",
  prefix,
  name: prefix,
  isDefault: false,
  retired: false,
  used: false,
  ...changes,
});

/**
 * The separator is "none" on purpose: the tests can then show that a series prefix still stands
 * apart from its number.
 */
async function openSeries(known: InvoiceSeries[], branch: Partial<Branch> = {}) {
  // Both the POST and the PATCH bodies land here, in the order they are sent.
  const sent: unknown[] = [];
  const opened = await openSettings("/settings/numbering", {
    permissions: ["settings.global", "branches.manage"],
    settings: { numbering: { ...NUMBERING_SETTINGS_DEFAULTS, separator: "none" } },
    answers: {
      "GET /api/v1/branches": {
        branches: [{ ...marketRoad, numberMode: "off", ...branch }],
        registrations: [],
      },
      "GET /api/v1/invoice-series": { series: known },
      "POST /api/v1/invoice-series": keepIn(sent, {}),
      "PATCH /api/v1/invoice-series/OLD": keepIn(sent, {}),
    },
  });
  return { ...opened, sent };
}

test("a used series retires, an unused one can go, and a retired one comes back", async () => {
  const { screen, sent } = await openSeries([
    series("EL", { used: true, isDefault: true }),
    series("PI"),
    series("OLD", { retired: true, used: true }),
  ]);
  // The space after the prefix makes the pattern match it as a whole word at the start of the
  // row's name.
  const actions = (prefix: string) =>
    screen
      .getByRole("row", { name: new RegExp(`^${prefix} `) })
      .getByRole("button")
      .elements()
      .map((button) => button.textContent);
  // The actions are read at once, without waiting, so the rows have to be there first.
  await expect.element(screen.getByRole("row", { name: "OLD" })).toBeInTheDocument();
  expect([actions("EL"), actions("PI"), actions("OLD")]).toEqual([
    ["Remove default", "Rename", "Retire"],
    ["Make default", "Rename", "Delete"],
    ["Rename", "Restore"],
  ]);
  // OLD is the one retired series, so a single Restore button exists and the lookup is
  // unambiguous.
  await userEvent.click(screen.getByRole("button", { name: "Restore" }));
  await expect.poll(() => sent).toEqual([{ retired: false }]);
});

test("a new series shows the number that its first invoice gets", async () => {
  const { screen, sent } = await openSeries([]);
  await userEvent.click(screen.getByRole("button", { name: "Add series" }));
  // Typed without clicking a field, so the test also relies on the prefix field having the focus
  // when the dialog opens.
  await userEvent.keyboard("i");
  await expect.element(screen.getByText(/^Invoices that begin with I are there already/)).toBeVisible();
  await userEvent.keyboard("{Backspace}e-lx9");
  // A named series always stands apart from its number.
  await expect.element(screen.getByText(/^Numbers will read ELX-\d\d-000001$/)).toBeVisible();
  await userEvent.fill(screen.getByRole("textbox", { name: "Name" }), "Electricals");
  await userEvent.click(screen.getByRole("dialog").getByRole("button", { name: "Save" }));
  await expect
    .poll(() => sent)
    .toEqual([{ branchId: "b1", prefix: "ELX", name: "Electricals", isDefault: false }]);
});

test("no series numbers its invoices longer than GST allows, not even one that is there", async () => {
  // EL-SR-A-26-999999 is 2 + 2 + 1 + 2 + 6 characters and 4 dashes, 17 in all. PI has the same
  // length, while P brings it down to 16.
  const { screen, sent } = await openSeries([series("EL")], {
    invoiceCode: "SR",
    numberMode: "counter_offline",
  });
  await expect
    .element(screen.getByText("At the branch coded SR this prints EL-SR-A-26-999999 - 17 characters."))
    .toBeVisible();
  await userEvent.click(screen.getByRole("button", { name: "Add series" }));
  const dialog = screen.getByRole("dialog");
  await userEvent.keyboard("pi");
  await expect.element(dialog.getByText(/PI-SR-A-26-999999 .* A prefix of P fits\.$/)).toBeVisible();
  await userEvent.fill(dialog.getByRole("textbox", { name: "Name" }), "Pipes");
  // This save has to be refused. The final check expects a single request, with prefix P, so a
  // request sent here would fail it.
  await userEvent.click(dialog.getByRole("button", { name: "Save" }));
  await userEvent.fill(dialog.getByRole("textbox", { name: "Prefix" }), "p");
  await userEvent.click(dialog.getByRole("button", { name: "Save" }));
  await expect.poll(() => sent).toMatchObject([{ prefix: "P", name: "Pipes" }]);
});
