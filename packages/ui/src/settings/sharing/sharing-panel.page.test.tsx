/*
 * Follows one placeholder in the browser from the click on its button to the settings that are
 * saved.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { openSettings } from "../test-settings.tsx";

test("a placeholder is put behind a stored message, and the other documents keep theirs", async () => {
  // The invoice message ends in a space and the estimate has an entry of its own, so a lost
  // character or a lost neighbour would show up.
  const sharing = {
    ...SETTINGS_DEFAULTS.sharing,
    window: { invoice: { message: "Your bill: " }, estimate: { showMessage: false } },
  };
  const { screen, saved } = await openSettings("/settings/sharing", { settings: { sharing } });
  await userEvent.click(screen.getByRole("tab", { name: "Invoice" }));
  // The box has not been clicked before, so this also proves that its cursor starts behind the
  // stored text.
  await userEvent.click(screen.getByRole("button", { name: "{amount}" }));
  const message = screen.getByRole("textbox", { name: "Default message" });
  await expect.element(message).toHaveValue("Your bill: {amount}");
  await expect.element(message).toHaveFocus();
  await userEvent.click(screen.getByRole("button", { name: "Save", exact: true }));
  const window = { ...sharing.window, invoice: { message: "Your bill: {amount}" } };
  await expect.poll(() => saved).toEqual([{ ...sharing, window }]);
});
