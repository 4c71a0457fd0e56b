/*
 * Drives the printer settings against a fake print platform that keeps its configuration in
 * memory. The tests compare what the page shows with what was stored, and cover a refused write, a
 * failed test print and a configuration that cannot be read.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { DEFAULT_PRINTER_CONFIG, type PrinterConfig } from "#shared/printing/config.ts";
import { seeNotice } from "#ui/testing/test-page.tsx";
import { openSettings } from "../test-settings.tsx";

/** A counter with one laser and one receipt printer installed. */
async function openPrinters(refuses = false) {
  // Wrapped in an object so that a test sees later writes: `setConfig` replaces `config`, while
  // the returned `counter` stays the same.
  const counter = { config: DEFAULT_PRINTER_CONFIG };
  const print = {
    getConfig: async () => counter.config,
    setConfig: async (config: PrinterConfig) => {
      // Thrown before the assignment, so a refused change leaves the stored configuration as it
      // was.
      if (refuses) throw new Error("refused");
      counter.config = config;
      return config;
    },
    // The second printer has no display name, and the tests find its row by "POS-58", its system
    // name.
    listPrinters: async () => [
      { name: "laser", displayName: "Office laser", isDefault: true },
      { name: "POS-58", displayName: "", isDefault: false },
    ],
    // Fails in every test; the page is expected to turn this into a readable sentence.
    test: async () => {
      throw new Error("unreachable|no route");
    },
  };
  const { screen } = await openSettings("/settings/printer", { permissions: [], platform: { print } });
  const row = (name: string) => screen.getByRole("row", { name });
  // Waits until the printers are listed, so that no test acts on a page still loading.
  await expect.element(row("Office laser")).toBeVisible();
  return { screen, row, counter };
}

test("the first network printer prints the receipts, and a test that fails says why", async () => {
  const { screen, row, counter } = await openPrinters();
  await userEvent.click(screen.getByRole("button", { name: "Add network printer" }));
  const save = screen.getByRole("button", { name: "Save" });
  // Types without clicking a field first, so it also relies on the dialog focusing the name field
  // and on Tab leading to the host.
  await userEvent.keyboard("Counter printer{Tab}10.0.0.9");
  // Above 65535, the highest TCP port, so the entry is invalid and saving stays disabled.
  await userEvent.fill(screen.getByRole("textbox", { name: "Port" }), "70000");
  await expect.element(save).toBeDisabled();
  await userEvent.fill(screen.getByRole("textbox", { name: "Port" }), "9100");
  // A locator is looked up when it is used, so it can be made before the row exists.
  const added = row("Counter printer");
  await seeNotice(added.getByText("Saved"), userEvent.click(save));

  await expect.element(added.getByRole("combobox", { name: "Use for" })).toHaveValue("receipts");
  // The role was never chosen by hand: the first network printer got it on saving.
  expect(counter.config.receiptsPrinterId).toBe(counter.config.printers[0]?.id);
  await userEvent.click(added.getByRole("button", { name: "Test" }));
  await expect
    .element(
      screen.getByText("Could not reach the printer. Check that it is switched on and on the same network."),
    )
    .toBeVisible();
  // The failure message must not take the keyboard focus away from the button.
  await expect.element(added.getByRole("button", { name: "Test" })).toHaveFocus();
});

test("another paper takes the use away that no longer fits", async () => {
  const { row, counter } = await openPrinters();
  const roll = row("POS-58");
  await userEvent.selectOptions(roll.getByRole("combobox", { name: "Use for" }), "Receipts");
  // Polled because the write is asynchronous. An installed printer is stored under "sys:" and its
  // system name.
  await expect.poll(() => counter.config.receiptsPrinterId).toBe("sys:POS-58");
  await userEvent.selectOptions(roll.getByRole("combobox", { name: "Paper" }), "A4");
  // A4 is no receipt paper, so the role is cleared and not kept on a printer that cannot fill it.
  // The documents role can then be given to the same printer.
  await expect.poll(() => counter.config.receiptsPrinterId).toBeNull();
  await userEvent.selectOptions(roll.getByRole("combobox", { name: "Use for" }), "Invoices & documents");
  await expect.poll(() => counter.config.documentsPrinterId).toBe("sys:POS-58");
});

test("a change that the counter could not keep is taken back", async () => {
  const { screen } = await openPrinters(true);
  const auto = screen.getByRole("switch", { name: "Print the receipt automatically" });
  await userEvent.click(auto);
  await expect.element(screen.getByText(/could not keep that change/)).toBeVisible();
  // Checked as before the click: the refused change must not stay on screen.
  await expect.element(auto).toBeChecked();
});

test("printers that could not be read are neither shown as none nor written over", async () => {
  // Rejects every read, so the page never gets a configuration to start from.
  const getConfig = () => Promise.reject(new Error("unreadable"));
  const { screen } = await openSettings("/settings/printer", { platform: { print: { getConfig } } });
  await expect.element(screen.getByText("This counter’s printers could not be read.")).toBeVisible();
  // Adding a printer here would save a new configuration over the one that could not be read.
  await expect.element(screen.getByRole("button", { name: "Add network printer" })).not.toBeInTheDocument();
});
