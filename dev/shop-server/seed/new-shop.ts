/*
 * Sets up a bare shop that can trade: company setting, registration, branch, roles, units, price
 * tier, layouts, money accounts and ledger accounts, in that order. Ids come from makeId, which is
 * random for an ordinary new shop and repeatable for the seeded one. The seeding counts on the
 * indexes used here, since it replaces or continues these rows by the same kinds and numbers.
 */
import { randomUUID } from "node:crypto";
import type { UnitFamily } from "#shared/commerce/units.ts";
import { Shop } from "../store.ts";
import { seedAccounts } from "./accounts.ts";
import { seedLayouts } from "./layouts.ts";
import { SYSTEM_ROLES } from "./permissions.ts";

/**
 * The factor tells how many of the family's smallest measure a unit holds, so 2 dozen are 24
 * pieces and 3 kg are 3000 grams. Boxes, packets and bags have neither family nor factor, because
 * what they hold differs from item to item.
 */
const UNITS: [code: string, name: string, family: UnitFamily | null, baseFactor: string | null][] = [
  ["pcs", "Pieces", "count", "1"],
  ["dozen", "Dozen", "count", "12"],
  ["kg", "Kilogram", "weight", "1000"],
  ["gram", "Gram", "weight", "1"],
  ["litre", "Litre", "volume", "1000"],
  ["ml", "Millilitre", "volume", "1"],
  ["metre", "Metre", "length", "100"],
  ["box", "Box", null, null],
  ["packet", "Packet", null, null],
  ["bag", "Bag", null, null],
];

interface NewShop {
  name: string;
  slug: string;
  ownerPhone?: string | null;
  /** Ids that stay the same at every start, for the seeded shop. */
  makeId?: (kind: string, index: number) => string;
}

/** What every shop has from its first minute: one branch, the built-in roles, units, tier and money accounts. */
export function openShop({ name, slug, ownerPhone, makeId = () => randomUUID() }: NewShop): Shop {
  const shop = new Shop(name, slug, makeId("shop", 0), makeId("organization", 0));
  // Keeps the last ten digits, so a country code in front is dropped: +916000000000 becomes
  // 6000000000. Without a phone the field is undefined.
  const company = { businessName: name, primaryPhone: ownerPhone?.slice(-10) };
  shop.settings.put({ id: makeId("setting", 0), key: "company", value: company });

  // Kept in a variable because the branch below must point to this registration.
  const registrationId = makeId("registration", 0);
  // A shop starts outside GST, without a number or a state, until its registration is filled in.
  shop.registrations.put({
    id: registrationId,
    gstin: null,
    scheme: "unregistered",
    state: null,
    isActive: true,
    gstFrom: null,
    compositionRate: null,
  });
  shop.branches.put({
    id: makeId("branch", 0),
    name: "Main branch",
    code: "MAIN",
    invoiceCode: null,
    registrationId,
    isTrading: true,
    isActive: true,
    numberMode: "counter_offline",
  });

  // The place in the list is the index of the id, so new roles belong at the end if seeded ids are
  // to stay as they are.
  for (const [index, role] of SYSTEM_ROLES.entries()) {
    shop.roles.put({
      id: makeId("role", index),
      isSystem: true,
      memberCount: 0,
      pendingInviteCount: 0,
      ...role,
    });
  }
  for (const [index, [code, unitName, family, baseFactor]] of UNITS.entries()) {
    const id = makeId("unit", index);
    shop.units.put({
      id,
      code,
      name: unitName,
      family,
      baseFactor,
      isSystem: true,
      isActive: true,
      itemCount: 0,
    });
  }
  // The only default tier. Further ones start from index 1, and seedItems tells them from this one
  // by isDefault.
  shop.priceTiers.put({
    id: makeId("tier", 0),
    name: "Retail",
    isDefault: true,
    isActive: true,
    isBuiltin: true,
    sortOrder: 0,
    itemPriceCount: 0,
  });
  seedLayouts(shop, new Date().toISOString(), makeId);
  // Cash takes index 0 and bank index 1. Both are open to all branches, as branchId is null, and
  // the bank's details stay empty until someone enters them.
  for (const [index, kind] of (["cash", "bank"] as const).entries()) {
    shop.moneyAccounts.put({
      id: makeId("money-account", index),
      kind,
      code: kind === "cash" ? "1101" : "1201",
      name: kind === "cash" ? "Cash" : "Bank",
      bankName: null,
      accountName: null,
      accountNumber: null,
      ifsc: null,
      bankAccountType: null,
      upiId: null,
      showOnInvoice: false,
      isInvoiceDefault: false,
      branchId: null,
      isActive: true,
      isSystem: true,
      hasOpeningBalance: false,
    });
  }
  seedAccounts(shop, new Date().toISOString(), makeId);
  return shop;
}
