import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { CompanySettingsPanel } from "../company/company-panel.tsx";
import { bundleOf } from "../test-settings.tsx";

const panelOf = (businessName: string) => (
  <ToastProvider>
    <CompanySettingsPanel
      panel="company"
      canEdit
      settings={bundleOf({ company: { ...SETTINGS_DEFAULTS.company, businessName } })}
    />
  </ToastProvider>
);

test("a change made elsewhere shows at once, but never over what is being typed", async () => {
  const screen = await render(panelOf("First"), { wrapper: onPlatform(testPlatform()) });
  const name = screen.getByRole("textbox", { name: "Business name" });
  await screen.rerender(panelOf("Second"));
  await expect.element(name).toHaveValue("Second");
  await userEvent.fill(name, "Mine");
  await screen.rerender(panelOf("Third"));
  await expect.element(name).toHaveValue("Mine");
  await userEvent.click(screen.getByRole("button", { name: "Discard" }));
  await expect.element(name).toHaveValue("Third");
});
