/*
 * Tests the billing settings in a browser page: edits gather in the form and are sent by the Save
 * button or by Control+S. What was sent collects in saved and is mostly compared with the defaults
 * plus the one change, which also shows that nothing else moved. The later tests deal with entries
 * in a number field that cannot be saved, and with what becomes of them on saving, discarding and
 * changing tabs.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { seeNotice } from "#ui/testing/test-page.tsx";
import { openSettings } from "../test-settings.tsx";

const { billing } = SETTINGS_DEFAULTS;

test("columns and charges are saved as they stand, and a charge without a name is left out", async () => {
  const { screen, saved } = await openSettings("/settings/billing");
  await userEvent.click(screen.getByRole("switch", { name: "MRP" }));
  screen.getByRole("button", { name: "Reorder column Unit" }).element().focus();
  // The handle works by keyboard: one step down puts Unit behind MRP in the order expected below.
  await userEvent.keyboard("{ArrowDown}");

  const add = screen.getByRole("button", { name: "Add a saved charge" });
  await userEvent.click(add);
  await userEvent.fill(screen.getByRole("textbox", { name: "Charge name" }), "Delivery");
  // The currency sign and the unfinished decimal point are both dropped on the way: "₹40." is
  // saved as "40".
  await userEvent.fill(screen.getByRole("textbox", { name: "Amount" }), "₹40.");
  // Adds a second row that stays empty. It must not turn up among the saved presets.
  await userEvent.click(add);
  // Names match by part and without regard to case, so without exact this would also find "Add a
  // saved charge".
  const save = screen.getByRole("button", { name: "Save", exact: true });
  // The click is passed on without being awaited first, so the notice can be watched for while the
  // click is still under way.
  await seeNotice(screen.getByText("Saved", { exact: true }), userEvent.click(save));
  // The id is made when the row is added, so any string will do.
  const id = expect.any(String);
  expect(saved).toEqual([
    {
      ...billing,
      cartColumns: {
        order: ["hsn", "mrp", "unit", "price", "disc", "gst", "gstAmount"],
        visible: ["mrp", "unit", "price", "disc", "gst", "gstAmount"],
      },
      chargePresets: [{ id, label: "Delivery", amount: "40", gstRate: "0" }],
    },
  ]);
  // The locator has to match a single field, so this also shows that the empty row has left the
  // form.
  await expect.element(screen.getByRole("textbox", { name: "Charge name" })).toHaveValue("Delivery");
});

test("rewriting the books asks first, and a rule of one document leaves the others alone", async () => {
  // A rule for vouchers is there from the start. Changing the one for payments has to add to it
  // and not replace it.
  const documentEditing = { voucher: { allowEdit: true } } as const;
  const { screen, saved } = await openSettings("/settings/billing", {
    settings: { billing: { ...billing, documentEditing } },
  });
  await userEvent.click(screen.getByRole("tab", { name: "Corrections & returns" }));
  await userEvent.click(screen.getByRole("switch", { name: "Allow deleting recorded payments" }));
  await expect.element(screen.getByRole("radiogroup", { name: "Edit window" }).first()).toBeVisible();

  const rewrite = screen.getByRole("radio", { name: "Rewrite in place" });
  await userEvent.click(rewrite);
  // Choosing the option opens a dialog, and leaving that with Escape must not take the choice
  // over.
  await userEvent.keyboard("{Escape}");
  await expect.element(rewrite).not.toBeChecked();
  await userEvent.click(rewrite);
  await userEvent.click(screen.getByRole("dialog").getByRole("button", { name: "Rewrite in place" }));
  await expect.element(rewrite).toBeChecked();
  await userEvent.click(screen.getByRole("button", { name: "Save", exact: true }));
  // Comparing the whole of billing shows that the voucher rule was kept and that payment gained
  // allowDelete alone.
  await expect
    .poll(() => saved)
    .toEqual([
      {
        ...billing,
        editRecordMode: "rewrite",
        documentEditing: { ...documentEditing, payment: { allowDelete: true } },
      },
    ]);
});

test("a number that the shop would refuse is pointed out where it stands, and not sent", async () => {
  const { screen, saved } = await openSettings("/settings/billing");
  await userEvent.click(screen.getByRole("tab", { name: "Documents" }));
  const days = screen.getByRole("spinbutton", { name: "Default due date" });
  await userEvent.click(days);
  await userEvent.keyboard("900{Tab}");
  // 900 is above the limit of 365 but stays as typed; it is neither cut to the limit nor set back.
  await expect.element(days).toHaveValue("900");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Enter a number from 0 to 365");
  await userEvent.click(days);
  // Saves by shortcut from within the field, with no Tab before it, so the entry has to be checked
  // without the field being left.
  await userEvent.keyboard("12.5{Control>}s{/Control}");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Enter a whole number");
  await expect.element(days).toHaveFocus();
  await userEvent.keyboard("{Control>}a{/Control}-5{Tab}{Control>}s{/Control}");
  await expect.element(days).toHaveValue("-5");
  // Tab had moved the focus away, so it is the refused save that brings it back to the field.
  await expect.element(days).toHaveFocus();
  // Empty is no 0, which may mean "no limit".
  await userEvent.keyboard("{Control>}a{/Control}{Delete}{Tab}{Control>}s{/Control}");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Enter a number");
  await expect.element(days).toHaveFocus();
  // Three saves were tried, with 12.5, with -5 and with an empty field, and none of them sent
  // anything.
  expect(saved).toEqual([]);
  await userEvent.keyboard("{Control>}a{/Control}90{Tab}");
  // The alert goes as soon as a valid number is entered, before anything is saved.
  await expect.element(screen.getByRole("alert")).not.toBeInTheDocument();
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => saved).toMatchObject([{ defaultDueDays: 90 }]);
});

test("what is no number goes with the changes that are discarded", async () => {
  const { screen } = await openSettings("/settings/billing");
  await userEvent.click(screen.getByRole("tab", { name: "Documents" }));
  const days = screen.getByRole("spinbutton", { name: "Default due date" });
  await userEvent.click(days);
  await userEvent.keyboard("1,00");
  await userEvent.click(screen.getByRole("button", { name: "Discard" }));
  await expect.element(days).toHaveValue(String(billing.defaultDueDays));
  // The click had put the focus on the button, so discarding has to return it to the field.
  await expect.element(days).toHaveFocus();
});

test("what is no number leaves the setting as it was, also from behind another tab", async () => {
  const { screen, saved } = await openSettings("/settings/billing");
  await userEvent.click(screen.getByRole("tab", { name: "Documents" }));
  await userEvent.click(screen.getByRole("spinbutton", { name: "Default due date" }));
  await userEvent.keyboard("1,00");
  // Changing the tab takes the field out of view with "1,00" still in it. Unlike in the test
  // above, where the field was in view, the save then goes through.
  await userEvent.click(screen.getByRole("tab", { name: "Customer" }));
  await userEvent.click(screen.getByRole("switch", { name: "Show customer outstanding" }));
  await userEvent.click(screen.getByRole("button", { name: "Save", exact: true }));
  // Everything but the switch equals the defaults, so the due days kept their old value and took
  // nothing from "1,00".
  await expect.poll(() => saved).toEqual([{ ...billing, showCustomerDues: false }]);
});
