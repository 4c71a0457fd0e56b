/*
 * Edits settings in rendered panels and checks how unsaved changes, newer stored values and a save
 * come together in the draft. The first test passes new settings to the provider by hand and
 * watches a text box. The other two swap the answer of the test server between the edit and the
 * save, then compare what was sent.
 */
import { createMemoryRouter, RouterProvider } from "react-router";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { ChargePreset } from "#shared/settings/billing.ts";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { Settings, useSettings } from "#ui/data/settings.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { CompanySettingsPanel } from "../company/company-panel.tsx";
import { bundleOf, openSettings } from "../test-settings.tsx";

const Panel = () => <CompanySettingsPanel panel="company" canEdit settings={useSettings()} />;

test("a change made elsewhere shows at once, but never over what is being typed", async () => {
  // One router serves all three renders, so the panel stays mounted and its draft lives on between
  // them.
  const router = createMemoryRouter([{ path: "*", Component: Panel }]);
  const shopOf = (businessName: string) => (
    <Settings value={bundleOf({ company: { ...SETTINGS_DEFAULTS.company, businessName } })}>
      <RouterProvider router={router} />
    </Settings>
  );
  const screen = await render(shopOf("First"), { wrapper: onPlatform(testPlatform()) });
  const name = screen.getByRole("textbox", { name: "Business name" });
  await screen.rerender(shopOf("Second"));
  await expect.element(name).toHaveValue("Second");
  await userEvent.fill(name, "Mine");
  // The draft is dirty by now, so this value is not copied into it.
  await screen.rerender(shopOf("Third"));
  await expect.element(name).toHaveValue("Mine");
  await userEvent.click(screen.getByRole("button", { name: "Discard" }));
  // Discarding takes the newest stored value, not "Second", on which the typing began.
  await expect.element(name).toHaveValue("Third");
});

test("what a colleague changed meanwhile stays, also beside a change in the same part", async () => {
  const { screen, server, saved } = await openSettings("/settings/billing");
  await userEvent.click(screen.getByRole("tab", { name: "Corrections & returns" }));
  await userEvent.click(screen.getByRole("switch", { name: "Allow editing posted vouchers" }));
  // One change lies in a field untouched here, the other in the same record as the switch, under
  // another key.
  const theirs = { returnWindowDays: 7, documentEditing: { purchase: { allowEdit: true } } };
  server.change({
    "GET /api/v1/settings": bundleOf({ billing: { ...SETTINGS_DEFAULTS.billing, ...theirs } }),
  });
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  // The merge goes down into the record: "purchase" did not change here and comes from the store,
  // "voucher" did and comes from the draft.
  const documentEditing = { ...theirs.documentEditing, voucher: { allowEdit: true } };
  await expect.poll(() => saved).toMatchObject([{ ...theirs, documentEditing }]);
});

test("two people change the saved charges, and what each did stays", async () => {
  const charge = (at: number, label: string): ChargePreset => ({
    id: `00000000-0000-4000-8000-00000000000${at}`,
    label,
    amount: "10.00",
    gstRate: "0",
  });
  const billing = (...chargePresets: ChargePreset[]) => ({
    billing: { ...SETTINGS_DEFAULTS.billing, chargePresets },
  });
  const [packing, loading, delivery] = [charge(1, "Packing"), charge(2, "Loading"), charge(3, "Delivery")];
  const { screen, server, saved } = await openSettings("/settings/billing", {
    settings: billing(packing, loading),
  });
  await userEvent.fill(screen.getByRole("textbox", { name: "Charge name" }).first(), "Gift wrap");
  // Somebody else takes one away and adds another.
  server.change({ "GET /api/v1/settings": bundleOf(billing(packing, delivery)) });
  await userEvent.click(screen.getByRole("button", { name: "Save", exact: true }));
  // Rows are matched by id: 1 keeps the new label, 2 stays removed as it was not edited here, and
  // 3 is taken over.
  const chargePresets = [{ ...packing, label: "Gift wrap" }, delivery];
  await expect.poll(() => saved).toMatchObject([{ chargePresets }]);
});
