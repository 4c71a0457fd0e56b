/*
 * Builds the whole practice server in memory: a newly opened shop, then its furnishings, staff,
 * items, customers, opening balances and bills. Each step reads what earlier ones put into the
 * shop, so their order matters. Ids come from a kind and an index instead of chance, which lets a
 * later step replace a row of an earlier one by using the same pair.
 */
import { NUMBERING_SETTINGS_DEFAULTS } from "#shared/rules/numbering.ts";
import type { Frame } from "../call.ts";
import { Practice, type Shop } from "../store.ts";
import { salespersonCode } from "../trade/numbers.ts";
import { seedBills } from "./bills.ts";
import { seedCustomers } from "./customers.ts";
import { seededGstin, seededId } from "./ids.ts";
import { seedClock, seedItems } from "./items.ts";
import { openShop } from "./new-shop.ts";
import { seedOpenings } from "./openings.ts";
import { seedStaff } from "./staff.ts";

/** "empty" is a server on which no shop has been set up. */
export type ShopSize = "empty" | "small" | "large";

/**
 * The small shop stops where copied bills would begin, so all of its bills go through the real
 * rules.
 */
const COUNTS = {
  small: { items: 315, customers: 40, bills: 400 },
  large: { items: 50_000, customers: 100_000, bills: 30_000 },
};

export async function seedPractice(size: ShopSize, frame: Omit<Frame, "practice">): Promise<Practice> {
  const practice = new Practice();
  if (size === "empty") return practice;
  const shop = openShop({ name: "Suvidha Kirana Corner", slug: "suvidha-kirana-corner", makeId: seededId });
  // Stays the same across restarts, as the ids of the shop do.
  practice.serverId = seededId("server", 0);
  practice.shops.set(shop.id, shop);
  // Has to come before the goods and customers: stock is laid in for each branch that exists by
  // then, and wholesale prices need a second tier.
  furnish(shop);
  await seedStaff(practice, shop);

  // Read once, so that the items, balances and bills agree on the opening day even if midnight
  // passes meanwhile.
  const clock = seedClock();
  const counts = COUNTS[size];
  seedItems(shop, counts.items, clock);
  seedCustomers(shop, counts.customers, clock.opened);
  seedOpenings(shop, clock.opened);
  // The openings are made before this, while no bill has yet sold anything from the shelves.
  seedBills({ ...frame, practice }, shop, counts.bills, clock.opened);
  return practice;
}

/** A second branch, a GST registration, further price tiers, a bank account, salespersons and a saved address. */
function furnish(shop: Shop): void {
  const [main] = shop.branches.all();
  const [registration] = shop.registrations.all();
  if (!main || !registration) return;
  const gst = { gstin: seededGstin("29AAAAA0000A1Z"), scheme: "regular", state: "Karnataka" } as const;
  // Spreading the old row keeps its id, to which the branches refer, so both branches trade under
  // this GSTIN.
  shop.registrations.put({ ...registration, ...gst });
  shop.branches.put({ ...main, name: "Market Road" });
  // A copy of the first branch as openShop made it; what isn't named here, such as the
  // registration and the way of numbering, is shared.
  shop.branches.put({
    ...main,
    id: seededId("branch", 1),
    name: "Station Road",
    code: "STN",
    invoiceCode: "SR",
  });

  const company = {
    businessName: shop.name,
    legalName: "Suvidha Kirana Corner (practice)",
    primaryPhone: "6000000000",
    gstin: gst.gstin,
    gstRegistrationType: gst.scheme,
    addressLine1: "12, Market Road",
    city: "Chandpur",
    state: gst.state,
    pin: "560010",
  };
  // The same id as the company setting made by openShop, so this replaces it and doesn't add a
  // second one.
  shop.settings.put({ id: seededId("setting", 0), key: "company", value: company });
  shop.settings.put({
    id: seededId("setting", 1),
    key: "billing",
    value: { allowSaveDraft: true, allowLinePriceEdit: true },
  });
  // The default format is spread and only its prefix changed, so its other parts remain as they
  // are.
  const { formats } = NUMBERING_SETTINGS_DEFAULTS;
  shop.settings.put({
    id: seededId("setting", 2),
    key: "numbering",
    // With "RET", the credit notes of Station Road would be longer than GST allows.
    value: { formats: { return: { ...formats.return, prefix: "R" } } },
  });

  // Tier 0 is the built-in "Retail", hence the index + 1. "Wholesale" must stay first, because
  // seedItems gives its wholesale prices to the first tier that isn't the default.
  for (const [index, name] of ["Wholesale", "Staff"].entries()) {
    const tier = { isDefault: false, isActive: true, isBuiltin: false, itemPriceCount: 0 };
    shop.priceTiers.put({ id: seededId("tier", index + 1), name, sortOrder: index + 1, ...tier });
  }
  const bank = shop.moneyAccounts.all().find((account) => account.kind === "bank");
  if (bank) {
    shop.moneyAccounts.put({
      ...bank,
      name: "Current account",
      bankName: "Practice Bank",
      accountName: shop.name,
      accountNumber: "000012345678",
      ifsc: "PRAC0000001",
      bankAccountType: "current",
      upiId: "suvidha@practicebank",
      showOnInvoice: true,
      isInvoiceDefault: true,
    });
    // The ledger account has the same id as the money account and holds its own copy of the name,
    // so both must be renamed.
    shop.accounts.change(bank.id, { name: "Current account" });
  }

  const createdAt = new Date().toISOString();
  // The code is asked for inside the loop, after the person before has been stored, so that it can
  // take earlier codes into account.
  for (const [index, name] of ["Omkari Vaidyan", "Rishabh Tolani", "Kavisha Nerurkar"].entries()) {
    shop.salespersons.put({
      id: seededId("salesperson", index),
      code: salespersonCode(shop),
      name,
      phone: String(6_000_200_000 + index),
      email: null,
      joiningDate: null,
      addressLine1: null,
      addressLine2: null,
      area: null,
      city: null,
      state: null,
      pincode: null,
      notes: null,
      status: "active",
      commissionPlanId: null,
      createdAt,
      updatedAt: createdAt,
    });
  }
  const parts = [
    { key: "line1", value: "Godown 4, Station Yard" },
    { key: "city", value: "Rampeth" },
    { key: "state", value: "Karnataka" },
    { key: "pincode", value: "560021" },
  ];
  shop.savedAddresses.put({
    id: seededId("address", 0),
    name: "Godown",
    phone: null,
    parts,
    createdAt,
    updatedAt: createdAt,
  });
}
