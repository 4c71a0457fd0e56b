import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { readQuestion } from "#ui/kit/overlay/question.fixture.ts";
import { holdRequests, Refused, seeNotice, signedIn } from "#ui/testing/test-page.tsx";
import { bundleOf, openSettings } from "../test-settings.tsx";

/**
 * In the order of the document, so a comparison checks the order of the links as well as their
 * names.
 */
const panelNames = (nav: Element) => [...nav.querySelectorAll("a")].map((link) => link.textContent);

test("the navigation lists what this person may see", async () => {
  const { screen } = await openSettings("/settings/shortcuts", { permissions: ["settings.view"] });
  const nav = screen.getByRole("navigation");
  await expect.element(nav.getByRole("link", { name: "Shortcuts" })).toHaveAttribute("aria-current", "page");
  // The whole list is compared, so a panel listed without the right to it fails here just as a
  // missing one does.
  await expect
    .poll(() => panelNames(nav.element()))
    .toEqual(["Saved addresses", "Price tiers", "Display", "Printer", "Shortcuts"]);
  // What is listed there under "Everywhere" holds here too.
  await userEvent.keyboard("{Control>}k{/Control}");
  // The shell draws a palette host and the global shortcuts of its own; without them the keys
  // would do nothing here.
  await expect.element(screen.getByRole("dialog").getByRole("combobox")).toHaveFocus();
  await userEvent.keyboard("{Escape}");
});

test("a search finds a setting behind another panel's tabs and shows it", async () => {
  // No panel is named in the address, so the shell falls back to the first one listed, which is
  // Company.
  const { screen, path } = await openSettings("/settings");
  await expect.element(screen.getByRole("heading", { name: "Company" })).toBeVisible();
  const search = screen.getByRole("searchbox", { name: "Search settings" });
  // The label has a hyphen where this has a space, and the setting must be found all the same.
  await userEvent.type(search, "round off");
  await userEvent.click(screen.getByRole("button", { name: "Show round-off as a line" }));
  await expect.poll(path).toBe("/settings/billing");
  // The text belongs to the shell and not to the panel, so it outlives the move to Billing and
  // another hit can be picked.
  await expect.element(search).toHaveValue("round off");
  // The same words also stand among the hits in the navigation, which comes first in the document.
  // The last match is the row in the panel.
  const row = screen.getByText("Show round-off as a line", { exact: true }).last();
  await expect.element(row).toBeInViewport();
  await expect.element(screen.getByRole("switch", { name: "Show round-off as a line" })).toHaveFocus();
  await expect
    .element(screen.getByRole("tab", { name: "Payment & Tax" }))
    .toHaveAttribute("aria-selected", "true");

  await userEvent.fill(search, "no such thing");
  await expect.element(screen.getByText("No setting matches that.")).toBeVisible();
});

test("a setting of a panel that is slow to read is shown once it is there, unless the person has gone on", async () => {
  const { screen } = await openSettings("/settings", {
    answers: {
      "GET /api/v1/settings/fields/supplier": { fields: [] },
      "GET /api/v1/settings/fields/customer": { fields: [] },
    },
  });
  const search = screen.getByRole("searchbox", { name: "Search settings" });
  // Asked for by its radio group, because the button of the hit in the navigation bears the same
  // name.
  const shownChoice = (field: string) =>
    screen.getByRole("radiogroup", { name: field }).getByRole("radio", { name: "On", exact: true });
  const rest = (ms: number) => new Promise((later) => setTimeout(later, ms));

  // Held before the click, since the click opens the panel that sends this request. The function
  // that comes back lets the answer through.
  const answerSuppliers = holdRequests("fields/supplier");
  await userEvent.fill(search, "contact persons");
  await userEvent.click(screen.getByRole("button", { name: "Contact persons" }));
  // The panel stays without its fields for over a second. A reveal that looked just once, or gave
  // up early, would miss the row.
  await rest(1_200);
  answerSuppliers();
  await expect.element(shownChoice("Contact persons")).toHaveFocus();

  const answerCustomers = holdRequests("fields/customer");
  await userEvent.fill(search, "credit limit");
  await userEvent.click(screen.getByRole("button", { name: "Credit limit" }));
  // This is the person going on: the pick must be dropped, though its panel is still drawn once
  // the answer is there.
  await userEvent.click(search);
  answerCustomers();
  await expect.element(shownChoice("Credit limit")).toBeVisible();
  // A reveal that comes late needs time to take the focus away; checked at once, the next line
  // could pass too early.
  await rest(100);
  await expect.element(search).toHaveFocus();
});

test("unsaved changes hold whoever leaves, until they are given up", async () => {
  const { screen, path } = await openSettings("/settings/company", {
    settings: { company: { ...SETTINGS_DEFAULTS.company, businessName: "Suvidha" } },
  });
  const name = screen.getByRole("textbox", { name: "Business name" });
  await userEvent.fill(name, "Suvidha Stores");
  await userEvent.click(screen.getByRole("link", { name: "Display" }));
  const question = screen.getByRole("dialog", { name: "Leave without saving?" });
  // The focus starts on the answer that loses nothing, so the Enter below keeps the typed name.
  await expect.element(question.getByRole("button", { name: "Keep editing" })).toHaveFocus();
  await readQuestion();
  await userEvent.keyboard("{Enter}");
  // Once the question has gone the answer has taken effect, so the path can be read a single time.
  await expect.element(question).not.toBeInTheDocument();
  expect(path()).toBe("/settings/company");
  await expect.element(name).toHaveValue("Suvidha Stores");

  await userEvent.click(screen.getByRole("link", { name: "Display" }));
  await userEvent.click(question.getByRole("button", { name: "Leave without saving" }));
  await expect.element(screen.getByRole("heading", { name: "Display" })).toBeVisible();
  await userEvent.click(screen.getByRole("link", { name: "Company" }));
  // Company is drawn anew from the saved settings, so the name that was given up must not come
  // back.
  await expect.element(name).toHaveValue("Suvidha");
});

test("a search moves on to the first panel that it leaves, but never from typed work", async () => {
  const { screen } = await openSettings("/settings");
  const search = screen.getByRole("searchbox", { name: "Search settings" });
  // With no panel in the address, the one shown follows the first that the search leaves: "bill"
  // takes it from Company to Billing.
  await userEvent.fill(search, "bill");
  await expect.element(screen.getByRole("heading", { name: "Billing", exact: true })).toBeVisible();
  // An empty search lists everything again, which brings Company and its fields back.
  await userEvent.fill(search, "");
  const name = screen.getByRole("textbox", { name: "Business name" });
  await userEvent.fill(name, "Suvidha");
  // Now a name is typed but not saved, so the shell notes "bill" as passed over and stays on
  // Company.
  await userEvent.fill(search, "bill");
  // Waits until the navigation has been narrowed. Before that the panel would have had no cause to
  // move, and the next check would prove nothing.
  await expect.element(screen.getByRole("link", { name: "Modules" })).not.toBeInTheDocument();
  await expect.element(name).toHaveValue("Suvidha");
  const save = screen.getByRole("button", { name: "Save" });
  await userEvent.click(save);
  await expect.element(save).toBeDisabled();
  // Nothing is half typed after the save, yet the query is still the one passed over, so the panel
  // stays. Another query would be free to move it.
  await expect.element(name).toBeVisible();
});

test("a save sends the whole section; a refused one keeps what was typed", async () => {
  // The PAN is never touched below, but has to be in what is sent, because a save carries the
  // whole section.
  const company = { ...SETTINGS_DEFAULTS.company, businessName: "Suvidha", pan: "AAAAA0000A" };
  const { screen, server, saved } = await openSettings("/settings/company", { settings: { company } });
  const save = screen.getByRole("button", { name: "Save" });
  const name = screen.getByRole("textbox", { name: "Business name" });
  // A lone space counts as no name. This attempt sends nothing: the list of saves further down
  // holds just one entry.
  await userEvent.fill(name, " ");
  await userEvent.click(save);
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Business name is required");

  await userEvent.fill(name, "Suvidha Stores");
  // The key press is already under way when seeNotice gets it, so the notice is watched for while
  // the save runs and not after it.
  await seeNotice(screen.getByText("Saved", { exact: true }), userEvent.keyboard("{Control>}s{/Control}"));
  await expect.element(save).toBeDisabled();
  expect(saved).toEqual([{ ...company, businessName: "Suvidha Stores" }]);

  server.change({
    "PUT /api/v1/settings/company": new Refused(422, "That name is taken"),
  });
  await userEvent.fill(name, "Other");
  await userEvent.click(save);
  await expect.element(screen.getByText("That name is taken")).toBeVisible();
  // The refused change is still unsaved, so it can be sent again without typing.
  await expect.element(save).toBeEnabled();
  await expect.element(name).toHaveValue("Other");
});

test("without the right to edit, everything is shown and nothing can be changed", async () => {
  // The right to view opens the panel; editing needs "settings.global", which is left out.
  const { screen } = await openSettings("/settings/modules", { permissions: ["settings.view"] });
  await expect.element(screen.getByRole("switch", { name: "Enable expenses" })).toBeDisabled();
  await expect.element(screen.getByRole("button", { name: "Save" })).not.toBeInTheDocument();
});

test("what this computer keeps is there for whom the shop refuses its settings", async () => {
  // This person may bill but neither view nor edit settings, and the server refuses to read them
  // out. What billing needs comes from the platform's own store.
  const { screen, router } = await openSettings("/settings/company", {
    permissions: ["billing.invoice.create"],
    answers: { "GET /api/v1/settings": new Refused(403, "No") },
    platform: {
      db: { settings: () => Promise.resolve({ billing: {} }), moneyAccounts: () => Promise.resolve([]) },
    },
  });
  await expect.element(screen.getByText("Settings unavailable")).toBeVisible();
  await router.navigate("/settings/display");
  await expect.element(screen.getByRole("switch", { name: "POS bill" })).toBeVisible();
  // No panel has this name, so none can be marked as open to all. Without the right to view, the
  // denial comes before the note for an unknown address.
  await router.navigate("/settings/nothing");
  await expect.element(screen.getByText("Ask an owner or manager for access.")).toBeVisible();
});

test("settings that could not be read are asked for again", async () => {
  const { screen, server } = await openSettings("/settings/company", {
    answers: { "GET /api/v1/settings": new Refused(500, "The shop is busy") },
  });
  const retry = screen.getByRole("button", { name: "Retry" });
  await expect.element(retry).toBeVisible();
  // Has to be in place before the press, or Retry would meet the same 500.
  server.change({ "GET /api/v1/settings": bundleOf() });
  await userEvent.click(retry);
  await expect.element(screen.getByRole("textbox", { name: "Business name" })).toBeVisible();
});

test("a module that is switched off leaves the navigation once it is saved", async () => {
  const { screen, server } = await openSettings("/settings/modules");
  const loyalty = screen.getByRole("link", { name: "Loyalty" });
  // Seen first, so that its absence at the end is a change and not a link that was never there.
  await expect.element(loyalty).toBeVisible();
  await userEvent.click(screen.getByRole("switch", { name: "Enable loyalty" }));
  const modules = { ...SETTINGS_DEFAULTS.modules, loyaltyEnabled: false };
  // The link follows the modules in this answer and not the switch on the panel. It is set before
  // the save, so that reading it again afterwards brings the new state.
  server.change({
    "GET /api/v1/me": { ...signedIn, permissions: ["settings.global"], modules },
  });
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.element(loyalty).not.toBeInTheDocument();
});

test("what a colleague changed since the panel was opened stays", async () => {
  const { screen, server, saved } = await openSettings("/settings/company", {
    settings: { company: { ...SETTINGS_DEFAULTS.company, businessName: "Suvidha", city: "Kochi" } },
  });
  await userEvent.fill(screen.getByRole("textbox", { name: "Business name" }), "Suvidha Stores");
  // The colleague changed the city from Kochi to Kollam while this panel was open with the old
  // one.
  const theirs = { ...SETTINGS_DEFAULTS.company, businessName: "Suvidha", city: "Kollam" };
  server.change({ "GET /api/v1/settings": bundleOf({ company: theirs }) });
  await userEvent.keyboard("{Control>}s{/Control}");
  // The section sent is the colleague's newest with just the typed name laid over it. Sending the
  // section as it was opened would put Kochi back.
  await expect.poll(() => saved).toEqual([{ ...theirs, businessName: "Suvidha Stores" }]);
});
