/*
 * Checks the plain functions behind the users page without drawing anything: filtering and sorting
 * the team, building and validating forms, ordering roles and permissions, and the rules for
 * rights. Small builders supply complete records, so each test states just the fields it depends
 * on. The form tests mostly compare whole results, which also catches a field that should have
 * been left out.
 */
import { expect, test } from "vitest";
import type { Branch } from "#shared/commerce/branches.ts";
import type { RoleResponse, TeamMember } from "#shared/staff/team.ts";
import { compareRoles, permissionGroups, roleDeleteBlockedText, withKeys } from "./roles.ts";
import {
  checkLocalStaff,
  invitationFrom,
  memberUpdateFrom,
  userFormFrom,
  validateInvite,
} from "./staff-form.ts";
import { EMPTY_USER_FILTER, filterAndSortTeam, lastActiveText, type UserFilter } from "./team-list.ts";

/**
 * The name doubles as the id and the changes are spread last, so a test can override any default,
 * including with null.
 */
const member = (name: string, changes: Partial<TeamMember> = {}): TeamMember => ({
  id: name,
  kind: "member",
  name,
  email: null,
  phone: null,
  roleId: "r1",
  roleName: "Cashier",
  branchId: null,
  branchName: null,
  status: "active",
  lastActiveAt: null,
  isOwner: false,
  platformAccess: null,
  ...changes,
});
const role = (name: string, changes: Partial<RoleResponse> = {}): RoleResponse => ({
  id: name,
  name,
  description: null,
  isSystem: true,
  memberCount: 0,
  pendingInviteCount: 0,
  permissionKeys: [],
  ...changes,
});
const branch = (id: string): Branch => ({
  id,
  name: id,
  code: id,
  invoiceCode: null,
  registrationId: "g1",
  isTrading: true,
  isActive: true,
  numberMode: "counter_offline",
});

/**
 * Deliberately out of alphabetical order, so a sort that did nothing would fail. Just Zubin has
 * ever been active, and Asha has no role.
 */
const team = [
  member("Zubin", { lastActiveAt: "2026-06-01T10:00:00Z" }),
  member("Asha", { status: "invited", roleId: null, roleName: null }),
  member("Meena", { status: "inactive", email: "meena@shop.test" }),
];
/**
 * Runs the real filter and sort, then reduces the result to names, since the order and the
 * selection are what matter here.
 */
const names = (search: string, filter: Partial<UserFilter>, sort: Parameters<typeof filterAndSortTeam>[3]) =>
  filterAndSortTeam(team, search, { ...EMPTY_USER_FILTER, ...filter }, sort).map(({ name }) => name);

test("the team is searched, narrowed and sorted", () => {
  const byName = { field: "name", order: "asc" } as const;
  expect(names(" MEENA@ ", {}, byName)).toEqual(["Meena"]);
  expect(names("", { roleIds: ["r1"] }, byName)).toEqual(["Meena", "Zubin"]);
  expect(names("", { status: "invited" }, byName)).toEqual(["Asha"]);
  // Statuses follow a set order of active, invited, inactive, not the alphabet, which would put
  // inactive before invited.
  expect(names("", {}, { field: "status", order: "asc" })).toEqual(["Zubin", "Asha", "Meena"]);
  // Asha and Meena were never active, so they tie as the oldest and fall back to their names.
  // Descending reverses the whole order, the tie included, giving Zubin, Meena, Asha.
  expect(names("", {}, { field: "lastActive", order: "asc" })).toEqual(["Asha", "Meena", "Zubin"]);
  expect(names("", {}, { field: "lastActive", order: "desc" })).toEqual(["Zubin", "Meena", "Asha"]);
});

// The cases sit on the edges of the units: 59,999 ms is still just now and 60,000 ms is one
// minute. The negative case covers a time slightly ahead of this clock.
test.each([
  [-5000, "Just now"],
  [59_999, "Just now"],
  [60_000, "1 min ago"],
  [3_600_000, "1 hour ago"],
  [7_200_000, "2 hours ago"],
  [86_400_000, "1 day ago"],
  [3 * 86_400_000, "3 days ago"],
])("%i ms ago reads %j", (elapsed, text) => {
  // The last activity is placed at time zero, so the elapsed milliseconds can be passed directly
  // as the current time.
  expect(lastActiveText("1970-01-01T00:00:00Z", elapsed)).toBe(text);
});

test("an invitation says where its role holds only where there is a choice", () => {
  const roles = [role("Owner"), role("Cashier")];
  const typed = { name: " Ravi ", phone: "9840012345", email: " " };
  // With a single branch no branchId is sent, and a blank email is dropped. The preselected role
  // is Cashier although Owner comes first in the list.
  expect(invitationFrom({ ...userFormFrom(null, roles, [branch("b1")]), ...typed })).toEqual({
    name: "Ravi",
    phone: "+919840012345",
    roleId: "Cashier",
  });
  const branches = [branch("b1"), branch("b2")];
  expect(userFormFrom(null, roles, branches).branchId).toBe("b1");
  const ravi = member("Ravi");
  const form = userFormFrom(ravi, roles, branches);
  // An untouched form gives an empty update, even though the member has no branch and two exist.
  // Only a real choice of b2 adds branchId.
  expect(memberUpdateFrom(form, ravi)).toEqual({});
  expect(memberUpdateFrom({ ...form, branchId: "b2" }, ravi)).toEqual({ branchId: "b2" });
});

test.each([
  ["  ", "98765", "", { name: "Enter this person’s name", phone: "Enter a 10-digit mobile number" }],
  ["Ravi", "", "ravi@shop", { phone: "Enter a mobile number", email: "Enter a valid email address" }],
  ["Ravi", "9840012345", "ravi@.com", { email: "Enter a valid email address" }],
  ["Ravi", "9840012345", "ravi@shop.co.in", {}],
])("an invitation of %j, %j, %j", (name, phone, email, errors) => {
  // Starts from a form without roles or branches, so the errors come purely from the three typed
  // fields.
  expect(validateInvite({ ...userFormFrom(null, [], []), name, phone, email })).toEqual(errors);
});

test.each([
  [{ username: "ab" }, { problem: "Use 3–30 letters, numbers, dots or underscores" }],
  [{ username: "ravi-k" }, { problem: "Use 3–30 letters, numbers, dots or underscores" }],
  [{ repeated: "" }, { problem: "The passwords do not match" }],
  [{ name: " " }, { problem: "Required" }],
  [{}, { member: { name: "Ravi", username: "ravi.k", password: "counter 9", roleId: "r1" } }],
])("staff with %o", (changes, outcome) => {
  // A valid form by itself; each case spoils one field. The capitals and spaces in the username
  // show that it is normalised to "ravi.k".
  const form = {
    name: "Ravi",
    username: " Ravi.K ",
    password: "counter 9",
    repeated: "counter 9",
    roleId: "r1",
  };
  expect(checkLocalStaff({ ...form, ...changes })).toEqual(outcome);
});

test("roles and permissions stand in the order in which a shopkeeper reads them", () => {
  const roles = [
    role("Night team", { isSystem: false }),
    role("Auditor"),
    role("Cashier"),
    role("Owner"),
    role("Bakers", { isSystem: false }),
  ];
  // Built-in roles come first in a set order, so Cashier precedes Auditor against the alphabet.
  // The shop's own roles follow by name.
  expect(roles.sort(compareRoles).map(({ name }) => name)).toEqual([
    "Owner",
    "Cashier",
    "Auditor",
    "Bakers",
    "Night team",
  ]);

  // Mixes known keys with two that have no set place. The unknown billing right goes to the end of
  // its group, and the unknown module lands under Other, after the named groups.
  const catalog = [
    "drones.fly",
    "activity.view",
    "billing.new_right",
    "billing.invoice.void",
    "billing.view",
  ];
  const groups = permissionGroups(
    catalog.map((key) => ({ key, module: key.split(".")[0] ?? "", description: key })),
  );
  expect(groups.map(({ label, entries }) => [label, ...entries.map(({ key }) => key)])).toEqual([
    ["Billing & Sales", "billing.view", "billing.invoice.void", "billing.new_right"],
    ["Record history", "activity.view"],
    ["Other", "drones.fly"],
  ]);
});

test("a role in use cannot be deleted", () => {
  // Members are reported before invitations: with one member and two invitations, the text speaks
  // of 1 user.
  const text = (memberCount: number, pendingInviteCount: number) =>
    roleDeleteBlockedText(role("Bakers", { memberCount, pendingInviteCount }));
  expect(text(0, 0)).toBeNull();
  expect(text(1, 2)).toMatch(/^This role is assigned to 1 user\./);
  expect(text(0, 2)).toMatch(/^This role is assigned to 2 pending invitations\./);
});

test("the right to make invoices brings what the till needs for it, and goes alone", () => {
  const seller = withKeys(["customers.view"], ["billing.invoice.create"], true);
  expect(seller).toEqual([
    "customers.view",
    "billing.invoice.create",
    "billing.view",
    "inventory.view",
    "salespersons.view",
  ]);
  // Taking the right away removes that key alone. The three that came with it stay, since they may
  // be wanted for themselves; toSpliced drops index 1 from a copy.
  expect(withKeys(seller, ["billing.invoice.create"], false)).toEqual(seller.toSpliced(1, 1));
});
