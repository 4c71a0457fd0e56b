/*
 * Drives the company settings page in a browser against a server with set answers, and compares
 * what was saved. The tests cover dates that are half typed, the tie between GSTIN and state, the
 * question about item rates once bills charge GST, and which branch the company belongs to. Each
 * one opens the page anew through openSettings, whose saved list collects the profiles that were
 * sent.
 */
import { expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { branchForRequest, branchViewStore } from "#ui/data/branch-view.ts";
import { seeNotice } from "#ui/testing/test-page.tsx";
import { bundleOf, openSettings } from "../test-settings.tsx";

/**
 * The business name is filled because a profile without one is refused before it is sent.
 */
const company = { ...SETTINGS_DEFAULTS.company, businessName: "Suvidha" };

test("a date that is half typed is not saved as none", async () => {
  const { screen, saved } = await openSettings("/settings/company", { settings: { company } });
  const day = screen.getByRole("textbox", { name: "Day" });
  await userEvent.click(day);
  // Day and month without a year, which is neither a date nor an empty field.
  await userEvent.keyboard("0104");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Enter the whole date");
  await expect.element(day).toHaveFocus();
  await userEvent.click(screen.getByRole("button", { name: "Discard" }));
  // No date was stored, so discarding has to clear the typed digits too, although they never made
  // a value.
  await expect.element(day).toHaveValue("");

  await userEvent.click(day);
  await userEvent.keyboard("01042026{Control>}s{/Control}");
  // Exactly one save, with the day read first: 01042026 becomes 2026-04-01. Had the half date been
  // sent, it would stand here before this one.
  await expect.poll(() => saved).toEqual([{ ...company, gstFrom: "2026-04-01" }]);
});

test("the GSTIN names the state, also when another one was stored", async () => {
  const scheme = { gstRegistrationType: "composition" } as const;
  // The stored state contradicts the GSTIN on purpose: 29 is the code of Karnataka, not Kerala.
  const { screen, saved } = await openSettings("/settings/company", {
    settings: { company: { ...company, ...scheme, gstin: "29AAAAA0000A1Z5", state: "Kerala" } },
  });
  const state = screen.getByRole("combobox", { name: "State" });
  await expect.element(state).toHaveValue("Karnataka");
  await expect.element(state).toBeDisabled();
  const gstin = screen.getByRole("textbox", { name: "GSTIN" });
  await userEvent.fill(gstin, "");
  // Without a GSTIN nothing fixes the state, so it can be chosen again. It keeps Karnataka, as the
  // save below shows, and does not fall back to the stored Kerala.
  await expect.element(state).toBeEnabled();
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.poll(() => saved).toEqual([{ ...company, ...scheme, gstin: "", state: "Karnataka" }]);
  // The pressed button is off by now.
  await expect.element(gstin).toHaveFocus();
});

test("a GSTIN that cannot be one is pointed out; the first one leads to the rates of the items", async () => {
  const { screen, saved, router } = await openSettings("/settings/company", {
    permissions: ["settings.global", "inventory.item.manage"],
    settings: { company },
    answers: { "GET /api/v1/inventory/items": { items: [{ id: "i1" }, { id: "i2" }], nextCursor: null } },
  });
  const gstin = screen.getByRole("textbox", { name: "GSTIN" });
  // Five characters instead of fifteen.
  await userEvent.fill(gstin, "29abc");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Enter a valid 15-character GSTIN");
  await expect.element(gstin).toHaveFocus();

  // Typed in small letters, which are accepted and saved as capitals below.
  await userEvent.fill(gstin, "29aaaaa0000a1z5");
  await userEvent.keyboard("{Control>}s{/Control}");
  const question = screen.getByRole("dialog", { name: "Choose the GST rates of 2 items" });
  await userEvent.click(question.getByRole("button", { name: "Choose rates" }));
  await expect.poll(() => router.state.location.pathname).toBe("/items/bulk-edit");
  // The items and the columns to fill travel in the router's state, not in the address.
  expect(router.state.location.state).toEqual({ itemIds: ["i1", "i2"], columns: ["gstRate", "gstType"] });
  // One entry proves that the short GSTIN above was never sent.
  expect(saved).toEqual([{ ...company, gstin: "29AAAAA0000A1Z5", state: "Karnataka" }]);
});

test("a composition shop is led to the rates once its bills charge GST", async () => {
  const { screen, server, saved } = await openSettings("/settings/company", {
    permissions: ["settings.global", "inventory.item.manage"],
    settings: { company },
    answers: {
      "GET /api/v1/inventory/items": { items: [{ id: "i1", name: "Washing powder" }], nextCursor: null },
    },
  });
  const scheme = screen.getByRole("combobox", { name: "GST registration type" });
  await userEvent.fill(screen.getByRole("textbox", { name: "GSTIN" }), "29AAAAA0000A1Z5");
  await userEvent.selectOptions(scheme, "Composition");
  // Under composition the bills charge no GST, so this first save ends with the notice and no
  // question about rates.
  await seeNotice(screen.getByText("Saved", { exact: true }), userEvent.keyboard("{Control>}s{/Control}"));
  await userEvent.selectOptions(scheme, "Regular");
  await userEvent.keyboard("{Control>}s{/Control}");
  const question = screen.getByRole("dialog", { name: "Choose the GST rate of 1 item" });
  await expect.element(question).toHaveTextContent("Washing powder");
  // One save as composition and one as regular; only the second led to the question.
  expect(saved).toHaveLength(2);
  const { asked } = server;
  const lastSave = asked.lastIndexOf("PUT /api/v1/settings/company");
  // The first request for items comes after the last save, which also proves that the composition
  // save did not ask for them.
  expect(asked.indexOf("GET /api/v1/inventory/items")).toBeGreaterThan(lastSave);
  // Her own list may have said 18%.
  await userEvent.click(question.getByRole("button", { name: "They are right" }));
  await expect.element(screen.getByRole("button", { name: "They are right" })).not.toBeInTheDocument();
});

test("whoever has more items than are led to hears of the others", async () => {
  // One full page. The answer gives the same cursor each time, so the list never ends by itself
  // and the page has to stop at 1000, after ten pages of 100.
  const items = Array.from({ length: 100 }, (_, index) => ({ id: `i${index}` }));
  const { screen } = await openSettings("/settings/company", {
    permissions: ["settings.global", "inventory.item.manage"],
    settings: { company },
    answers: { "GET /api/v1/inventory/items": { items, nextCursor: "next" } },
  });
  await userEvent.fill(screen.getByRole("textbox", { name: "GSTIN" }), "29AAAAA0000A1Z5");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(screen.getByRole("dialog")).toHaveTextContent("These are the first 1000");
  await userEvent.click(screen.getByRole("button", { name: "Choose rates" }));
});

test("a GSTIN that was entered here is the branch's registration at once", async () => {
  // This object is changed further down. The answer for the branches is a function, so a later
  // request reads the object as it is by then.
  const registration = { id: "g1", gstin: null as string | null, scheme: "unregistered", state: null };
  const { screen, router } = await openSettings("/settings/company", {
    permissions: ["settings.global", "branches.manage"],
    settings: { company: { ...company, gstRegistrationType: "unregistered" } },
    answers: { "GET /api/v1/branches": () => ({ branches: [], registrations: [registration] }) },
  });
  await userEvent.fill(screen.getByRole("textbox", { name: "GSTIN" }), "29AAAAA0000A1Z5");
  const scheme = screen.getByRole("combobox", { name: "GST registration type" });
  await expect.element(scheme).toHaveTextContent("Regular");
  // Plays the server's part, which turns the saved company into a registration. It has to happen
  // before the save, so that whatever is loaded afterwards finds the new GSTIN.
  Object.assign(registration, { gstin: "29AAAAA0000A1Z5", scheme: "regular" });
  await seeNotice(screen.getByText("Saved", { exact: true }), userEvent.keyboard("{Control>}s{/Control}"));
  await router.navigate("/settings/branches");
  // The branches page has to show the number without a reload of the whole app.
  await expect.element(screen.getByRole("cell", { name: "29AAAAA0000A1Z5", exact: true })).toBeVisible();
});

test("while another branch is in view, the company is the counter's own all the same", async () => {
  // The device belongs to one branch while the user looks at another; branchForRequest decides
  // which of them a request names.
  branchViewStore.setDeviceBranch("own");
  branchViewStore.setSelection("other");
  apiConfig.getBranchHeader = branchForRequest;
  // The store and apiConfig are shared by the tests of this module, so they are put back even if
  // this test fails.
  onTestFinished(() => {
    delete apiConfig.getBranchHeader;
    branchViewStore.setDeviceBranch(null);
    branchViewStore.clearSelection();
  });
  const own = { ...company, gstin: "33AABCU9603R1ZM", state: "Tamil Nadu" };
  // Only the GSTIN differs, and that is enough: the state field follows it, so the wrong company
  // would show Karnataka.
  const others = { ...own, gstin: "29AAAAA0000A1Z5" };
  const { screen, router } = await openSettings("/settings/company", {
    answers: {
      "GET /api/v1/settings": (_, headers) =>
        bundleOf({ company: headers.get(BRANCH_HEADER) === "other" ? others : own }),
    },
  });
  const state = screen.getByRole("combobox", { name: "State" });
  await expect.element(state).toHaveValue("Tamil Nadu");
  // Leaving and coming back checks that the second visit shows the counter's own company as well.
  await router.navigate("/settings/display");
  await expect.element(screen.getByRole("heading", { name: "Display" })).toBeVisible();
  await router.navigate("/settings/company");
  await expect.element(state).toHaveValue("Tamil Nadu");
  // Nothing was edited, so the profile on show must not count as a change against the stored one.
  await expect.element(screen.getByRole("button", { name: "Save" })).toBeDisabled();
});
