/*
 * Fills the seeded shop with its staff and can print them as a sign-in list. The order of STAFF
 * matters: seedStaff takes ids from a person's place in it, and both seedStaff and staffList take
 * phone numbers from there. Each person becomes a record among the practice's people and then a
 * member of the shop under the same id. Roles and branches have to be in the shop before seedStaff
 * runs.
 */
import { hashSecret, type Person } from "../people.ts";
import type { Practice, Shop } from "../store.ts";
import { seededId } from "./ids.ts";

/** Everybody in the seeded shop signs in with this password. */
export const STAFF_PASSWORD = "practice-shop";

/** Who can sign in, by phone, e-mail or user name; `branch` is the only one they work at. */
export const STAFF = [
  { username: "owner", name: "Ilavan Thorat", role: "Owner", branch: null, pin: "482913" },
  { username: "manager", name: "Meghali Suvarnan", role: "Manager", branch: null, pin: "715208" },
  { username: "cashier", name: "Tarun Kesavel", role: "Cashier", branch: 0, pin: "260417" },
  { username: "cashier2", name: "Nilofar Chandrik", role: "Cashier", branch: 1, pin: "938146" },
  { username: "stock", name: "Bhaven Arolkar", role: "Inventory Manager", branch: null, pin: "574920" },
  { username: "accounts", name: "Sarvani Dhupal", role: "Accountant", branch: null, pin: "806352" },
  { username: "viewer", name: "Pavit Lonare", role: "Viewer", branch: null, pin: "193775" },
  { username: "sales", name: "Jhanvi Morekar", role: "Salesman", branch: 0, pin: "641089" },
] as const;

const staffEmail = (username: string) => `${username}@practice-shop.example`;
/**
 * Counted from one and padded to two digits: the cashier at index 2 gets the number ending in 03.
 * Moving an entry of STAFF gives other people other numbers.
 */
const staffPhone = (index: number) => `+9160000000${String(index + 1).padStart(2, "0")}`;

/** Who can sign in to the seeded shop, in words. */
export function staffList(): string {
  const width = Math.max(...STAFF.map(({ role }) => role.length));
  const lines = STAFF.map(({ role, username, pin }, index) =>
    [role.padEnd(width), username.padEnd(8), staffPhone(index).slice(3), `PIN ${pin}`].join("  "),
  );
  return [`Sign in with the password "${STAFF_PASSWORD}":`, ...lines.map((line) => `  ${line}`)].join("\n");
}

/**
 * The shared password is hashed once and that hash goes to everybody, while each PIN gets its own.
 */
export async function seedStaff(practice: Practice, shop: Shop): Promise<void> {
  const passwordHash = await hashSecret(STAFF_PASSWORD);
  const pinHashes = await Promise.all(STAFF.map(({ pin }) => hashSecret(pin)));
  const branches = shop.branches.all();
  for (const [index, { username, name, role, branch }] of STAFF.entries()) {
    const person: Person = {
      id: seededId("person", index),
      name,
      phone: staffPhone(index),
      email: staffEmail(username),
      username,
      passwordHash,
      wrongPasswords: 0,
      lockedUntil: 0,
    };
    practice.people.put(person);
    // STAFF names a branch by its position in the shop's list. A position that the shop lacks ends
    // as null, just like somebody with no fixed branch.
    joinShop(shop, person.id, roleNamed(shop, role), branch === null ? null : (branches[branch]?.id ?? null));
    // Has to follow joinShop, which puts the member with an empty PIN.
    shop.members.change(person.id, {
      pinHash: pinHashes[index] ?? null,
      pinUpdatedAt: new Date().toISOString(),
    });
  }
}

/**
 * Throws for an unknown name, so a role that is misspelt in STAFF stops the seeding.
 */
export function roleNamed(shop: Shop, name: string): string {
  const role = shop.roles.all().find((known) => known.name === name);
  if (!role) throw new Error(`The shop has no role ${name}`);
  return role.id;
}

export function joinShop(
  shop: Shop,
  personId: string,
  roleId: string,
  branchId: string | null,
  /** Now, for somebody who joins by himself. */
  lastActiveAt: string | null = null,
): void {
  shop.members.put({
    id: personId,
    roleId,
    branchId,
    status: "active",
    platformAccess: { desktop: true, web: true, mobile: true },
    lastActiveAt,
    pinHash: null,
    pinUpdatedAt: null,
    deviceIds: [],
  });
}
