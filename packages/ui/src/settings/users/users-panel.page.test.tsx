/*
 * Runs the users settings page in a real browser against scripted server answers, covering people,
 * roles and the sign-in rules. Each test opens the page through openUsers, acts on it as a user
 * would, and then checks both the visible text and the request bodies gathered in sent or saved.
 * Several tests swap the server's answers halfway, so the order of swap, click and check is part
 * of what is tested. Comparing the whole list of bodies also proves that a blocked save sent
 * nothing.
 */
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SECURITY_SETTINGS_DEFAULTS } from "#shared/settings/security.ts";
import type { RoleResponse, TeamMember } from "#shared/staff/team.ts";
import { counterAuth, keepIn, Refused } from "#ui/testing/test-page.tsx";
import { openSettings } from "../test-settings.tsx";

// Stored browser state would otherwise leak from one test into the next. The fixed viewport keeps
// width-dependent layout the same on every run.
beforeEach(async () => {
  localStorage.clear();
  await page.viewport(1366, 680);
});

/**
 * A built-in role holding one of the two permissions in the catalog below, so its billing group is
 * partly on.
 */
const cashier: RoleResponse = {
  id: "r1",
  name: "Cashier",
  description: null,
  isSystem: true,
  memberCount: 1,
  pendingInviteCount: 0,
  permissionKeys: ["billing.view"],
};
/**
 * Has a phone but no email, so the list shows the formatted number, which the tests use to tell
 * that the row has loaded.
 */
const ravi: TeamMember = {
  id: "u2",
  kind: "member",
  name: "Ravi Kale",
  email: null,
  phone: "+919840012345",
  roleId: "r1",
  roleName: "Cashier",
  branchId: null,
  branchName: null,
  status: "active",
  lastActiveAt: null,
  isOwner: false,
  platformAccess: { desktop: true, web: true, mobile: true },
};
const EVERYTHING = ["users.view", "users.invite", "users.manage", "users.remove", "roles.manage"];

/**
 * Opens the page with a small scripted server. Passing null as the team makes the first read fail
 * with a 500, which differs from an empty list. The bodies of the writes end up in sent, in the
 * order they were made.
 */
async function openUsers(
  permissions = EVERYTHING,
  edition: "cloud" | "standalone" = "cloud",
  team: TeamMember[] | null = [ravi],
  role = cashier,
) {
  const sent: unknown[] = [];
  const keep = (answer: object) => keepIn(sent, answer);
  // The one piece of server state that changes: the GET answer is a function, so a read after a
  // POST includes the new role.
  let roles = [role];
  const opened = await openSettings("/settings/users", {
    permissions: ["settings.global", ...permissions],
    platform: { edition, auth: counterAuth },
    answers: {
      "GET /api/v1/users": team ? { items: team } : new Refused(500, "INTERNAL"),
      "GET /api/v1/roles": () => ({ items: roles }),
      "GET /api/v1/permissions": {
        items: ["billing.view", "billing.export"].map((key) => ({
          key,
          module: "billing",
          description: key,
        })),
      },
      "POST /api/v1/users/invitations": keep({}),
      "POST /api/v1/users/local": keep(new Refused(409, "That username is taken")),
      "PATCH /api/v1/users/u2": keep({ items: [{ ...ravi, status: "inactive" }] }),
      "POST /api/v1/roles": (body) => {
        sent.push(body);
        // The order of the spreads matters: the typed name and keys override the cashier's, and
        // the fields the server decides come last so the body cannot override them.
        const role = { ...cashier, ...(body as object), id: "r2", isSystem: false, memberCount: 0 };
        roles = [...roles, role];
        return role;
      },
    },
  });
  return { ...opened, sent };
}

test("an invitation names what is missing, keeps what was typed and is sent whole", async () => {
  const { screen, sent } = await openUsers();
  await userEvent.click(screen.getByRole("button", { name: "Invite user" }));
  // Typed without clicking a field first, so this relies on the dialog putting the focus in the
  // name field. Two spaces must still count as no name.
  await userEvent.keyboard("  ");
  await userEvent.fill(screen.getByRole("textbox", { name: "Mobile number" }), "98765");
  await userEvent.click(screen.getByRole("button", { name: "Send invite" }));
  await expect.element(screen.getByText("Enter this person’s name")).toBeVisible();
  await userEvent.fill(screen.getByRole("textbox", { name: "Full name" }), "Meena");
  // Correcting one field clears that field's message and leaves the other standing: the name error
  // goes while the five-digit number is still reported.
  await expect.element(screen.getByText("Enter this person’s name")).not.toBeInTheDocument();
  await expect.element(screen.getByText("Enter a 10-digit mobile number")).toBeVisible();

  await userEvent.fill(screen.getByRole("textbox", { name: "Mobile number" }), "9876543210");
  await userEvent.click(screen.getByRole("button", { name: "Send invite" }));
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  await expect.element(screen.getByText("“Create account” with the number +91 98765 43210")).toBeVisible();
  // A single entry shows that the first, invalid attempt never reached the server. The ten digits
  // gained +91, and the role is the sole one on offer, taken without being chosen.
  expect(sent).toEqual([{ name: "Meena", phone: "+919876543210", roleId: "r1" }]);
});

test("a team that could not be read does not pass for an empty one", async () => {
  const { screen, server } = await openUsers(["users.view"], "cloud", null);
  await expect.element(screen.getByText("Could not load the team.")).toBeVisible();
  // The server recovers before Retry is clicked, so the second read finds Ravi.
  server.change({ "GET /api/v1/users": { items: [ravi] } });
  await userEvent.click(screen.getByRole("button", { name: "Retry" }));
  await expect.element(screen.getByText("+91 98400 12345")).toBeVisible();
});

test("one device of a person is changed and the others are left alone; without the right there is only a look", async () => {
  const { screen, sent } = await openUsers();
  await userEvent.click(screen.getByRole("button", { name: "Edit" }));
  await userEvent.click(screen.getByRole("switch", { name: "Web app" }));
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  // The scripted answer calls Ravi inactive although the request touches just a device. Seeing the
  // word therefore shows that the server's answer, not the local form, reached the screen.
  await expect.element(screen.getByText("Inactive")).toBeVisible();
  // Only the switch that moved is sent. Sending desktop and mobile as well could overwrite a
  // change somebody else made to them.
  expect(sent).toEqual([{ platformAccess: { web: false } }]);
  // The first page has to go before the second opens, or its Edit and Invite buttons would still
  // be in the document for the absence checks.
  await screen.unmount();

  const { screen: viewer } = await openUsers(["users.view"]);
  await userEvent.click(viewer.getByRole("button", { name: "View" }));
  await expect.element(viewer.getByRole("combobox", { name: "Role" })).toBeDisabled();
  // query() gives null for a missing element instead of throwing, so three absences fit into one
  // comparison.
  const buttons = ["Edit", "Invite user", "Save"].map((name) => viewer.getByRole("button", { name }).query());
  expect(buttons).toEqual([null, null, null]);
});

test("a shop without phone sign-in adds staff by username", async () => {
  const { screen, sent } = await openUsers(EVERYTHING, "standalone");
  await userEvent.click(screen.getByRole("button", { name: "Add staff" }));
  // The panel's button and the dialog's submit button share the name Add staff, so the lookup is
  // limited to the dialog.
  const save = screen.getByRole("dialog").getByRole("button", { name: "Add staff" });
  await userEvent.keyboard("Meena");
  await userEvent.fill(screen.getByRole("textbox", { name: "Username" }), " Meena.I ");
  await userEvent.fill(screen.getByLabelText("Starting password"), "counter 9");
  await userEvent.click(save);
  await expect.element(screen.getByText("The passwords do not match")).toBeVisible();
  await userEvent.fill(screen.getByLabelText("Confirm password"), "counter 9");
  await userEvent.click(save);
  await expect.element(screen.getByText("That username is taken")).toBeVisible();
  // The mismatch was caught before sending, so just the second click is recorded, even though the
  // server then refused it. The username arrives trimmed and in lower case: " Meena.I " becomes
  // "meena.i".
  expect(sent).toEqual([{ name: "Meena", username: "meena.i", password: "counter 9", roleId: "r1" }]);
});

test("a built-in role is copied, renamed and given more rights", async () => {
  const { screen, sent, server } = await openUsers();
  await userEvent.click(screen.getByRole("tab", { name: "Roles & Permissions" }));
  // A built-in role cannot be edited in place, which is why the test goes on through Duplicate.
  await expect.element(screen.getByRole("switch", { name: "billing.view" })).toBeDisabled();
  await userEvent.click(screen.getByRole("button", { name: "Duplicate" }));
  const name = screen.getByRole("textbox", { name: "Role name" });
  await expect.element(name).toHaveValue("Cashier (copy)");
  await expect.element(name).toHaveFocus();
  // Differs from the existing Cashier only in case, and must still count as the same name.
  await userEvent.fill(name, "cashier");
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.element(screen.getByText("A role with this name already exists")).toBeVisible();

  await userEvent.fill(name, "Head cashier");
  const all = screen.getByRole("switch", { name: "All Billing & Sales permissions" });
  // The copy has one of the two billing rights, hence mixed. A click on a mixed switch turns the
  // whole group on, so both keys are sent below.
  await expect.element(all).toHaveAttribute("aria-checked", "mixed");
  await userEvent.click(all);
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.element(screen.getByText("Saved")).toBeVisible();
  await expect.element(screen.getByRole("button", { name: /^Head cashier/ })).toHaveAttribute("aria-current");
  expect(sent).toEqual([{ name: "Head cashier", permissionKeys: ["billing.view", "billing.export"] }]);

  // A colleague takes a right away; saving something else here must not give it back.
  const theirs = { ...cashier, id: "r2", isSystem: false, permissionKeys: ["billing.view"] };
  // The server now has one right for this role while the page last saved two. The later rename
  // must therefore go out with the server's shorter list.
  server.change({
    "GET /api/v1/roles": { items: [cashier, theirs] },
    "PATCH /api/v1/roles/r2": keepIn(sent, theirs),
  });
  await userEvent.fill(name, "Shift lead");
  // Going on to another role drops no change without a word.
  await userEvent.click(screen.getByRole("button", { name: /^Cashier/ }).first());
  await userEvent.click(screen.getByRole("button", { name: "Keep editing" }));
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  // Slicing off the first entry skips the POST from the earlier save. Polling is needed because
  // the PATCH is sent some time after the click.
  await expect.poll(() => sent.slice(1)).toEqual([{ name: "Shift lead", permissionKeys: ["billing.view"] }]);
});

test("whoever has a role is listed with its new name", async () => {
  // Uses a role that is not built in, because the name of a built-in one cannot be changed.
  const { screen, server } = await openUsers(EVERYTHING, "cloud", [ravi], { ...cashier, isSystem: false });
  await expect.element(screen.getByRole("cell", { name: "Cashier" })).toBeVisible();
  await userEvent.click(screen.getByRole("tab", { name: "Roles & Permissions" }));
  await userEvent.fill(screen.getByRole("textbox", { name: "Role name" }), "Till");
  const renamed = { ...cashier, isSystem: false, name: "Till" };
  // The answers change before the save, so whatever is read again afterwards carries the new name.
  // The member record repeats its role's name, so the team answer has to change along with the
  // role.
  Object.assign(server.answers ?? {}, {
    "PATCH /api/v1/roles/r1": renamed,
    "GET /api/v1/roles": { items: [renamed] },
    "GET /api/v1/users": { items: [{ ...ravi, roleName: "Till" }] },
  });
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  // Without exact, a longer text that contains the word would match too.
  await expect.element(screen.getByText("Saved", { exact: true })).toBeVisible();
  await userEvent.click(screen.getByRole("tab", { name: "Users" }));
  await expect.element(screen.getByRole("cell", { name: "Till" })).toBeVisible();
});

test("a new role whose answer was lost is found by the second save", async () => {
  const { screen, server } = await openUsers();
  // Taken before the answers change, so the replacement can still call the original handler.
  const make = server.answers?.["POST /api/v1/roles"] as (body: unknown) => object;
  let tries = 0;
  server.change({
    "POST /api/v1/roles": (body) => {
      tries += 1;
      // The role really is created and joins the GET list, and then the caller is told that the
      // request failed. That is how a lost answer looks from the page.
      make(body);
      return new Refused(503, "The line dropped");
    },
  });
  await userEvent.click(screen.getByRole("tab", { name: "Roles & Permissions" }));
  await userEvent.click(screen.getByRole("button", { name: "Duplicate" }));
  await userEvent.fill(screen.getByRole("textbox", { name: "Role name" }), "Night shift");
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.element(screen.getByText("The line dropped")).toBeVisible();
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.element(screen.getByText("Saved")).toBeVisible();
  await expect.element(screen.getByRole("button", { name: /^Night shift/ })).toHaveAttribute("aria-current");
  // The second save must recognise the role in the server's list. Another POST would have made a
  // second Night shift.
  expect(tries).toBe(1);
});

test("of two quick changes to the sign-in rules neither is lost", async () => {
  const { screen, saved } = await openUsers();
  await userEvent.click(screen.getByRole("tab", { name: "Login & Security" }));
  const switches = ["Require strong passwords", "PIN login at billing terminal"];
  await expect.element(screen.getByRole("switch", { name: "Require strong passwords" })).toBeEnabled();
  for (const name of switches) {
    const element = screen.getByRole("switch", { name }).element();
    // Plain DOM clicks run one after the other with no await between them, so the second change
    // starts before the first save can have been answered.
    (element as HTMLElement).click();
  }
  await expect.poll(() => saved).toHaveLength(2);
  // The second save carries both changes. Had it been built from the settings as first loaded, it
  // would have undone the strong-password rule.
  expect(saved[1]).toEqual({
    ...SECURITY_SETTINGS_DEFAULTS,
    requireStrongPassword: true,
    pinLoginEnabled: false,
  });

  const idle = screen.getByRole("spinbutton", { name: "Session timeout" });
  // An emptied field falls back to its stored value on leaving, whereas 500 stays to be corrected
  // and shows the allowed range. The count of saves below proves that neither was sent.
  await userEvent.fill(idle, "");
  await userEvent.keyboard("{Tab}");
  await expect.element(idle).toHaveValue("15");
  await userEvent.fill(idle, "500");
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByText("Enter a number from 0 to 480")).toBeVisible();
  expect(saved).toHaveLength(2);
  await userEvent.fill(idle, "120");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => saved.slice(2)).toMatchObject([{ idleTimeoutMinutes: 120 }]);

  // PIN login was switched off earlier in this test, so the length of a PIN can no longer be
  // chosen.
  const pinLength = screen.getByRole("radiogroup", { name: "PIN length" });
  await expect.element(pinLength).toHaveAttribute("aria-disabled", "true");
});
