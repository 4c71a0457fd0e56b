/*
 * Lets counters copy the shop's data and send back what they made offline. The manifest names the
 * tables a caller may have, in the order to pull them; each pull then runs through permission
 * check, device lookup and changes, which pages through a table from the caller's cursor. A row
 * maker per table shapes a stored row for the counter. It gives null for a row that is no longer
 * active and undefined for one outside what this counter is sent. The POST routes hand over to the
 * ingest functions.
 */
import { MoneyAccountBundleSchema } from "#shared/accounting/money-accounts.ts";
import type { Branch } from "#shared/commerce/branches.ts";
import { convertUnitPrice } from "#shared/commerce/listed-price.ts";
import { toRupees } from "#shared/money/paise.ts";
import { DEVICE_ID_HEADER } from "#shared/server/headers.ts";
import type { SyncDeviceUser } from "#shared/staff/pin.ts";
import {
  SYNC_BILL_WINDOW_DAYS,
  SYNC_TABLE_PERMISSION,
  SyncBillSchema,
  type SyncBranch,
  SyncCustomerSchema,
  SyncItemSchema,
  type SyncPage,
  SyncPullQuerySchema,
  type SyncTable,
  SyncTableSchema,
} from "#shared/sync/tables.ts";
import { type Call, openBranchesOf } from "../call.ts";
import { forbidden, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import type { BillRow, CustomerRow, Device, ItemRow, Shop } from "../store.ts";
import type { ChangePage } from "../table.ts";
import { settledOn } from "../trade/bill-money.ts";
import { customerBalance } from "../trade/customers.ts";
import { ingestBill, ingestCustomer, ingestDraft, ingestEstimate } from "../trade/ingest.ts";
import { currentStock, unitsOf } from "../trade/item-view.ts";
import { givenNumbers, goOnBehind } from "../trade/numbers.ts";
import { isListedAt } from "../trade/owners.ts";
import { branchPriceOf, usualTier } from "../trade/prices.ts";
import { factorText } from "../trade/quantities.ts";

/** A counter holds the settings first: they say whether it may hold the rest. */
const PULL_ORDER: SyncTable[] = [
  "settings",
  "branches",
  "series",
  "invoiceSeries",
  "templates",
  "priceTiers",
  "items",
  "customers",
  "users",
  "moneyAccounts",
  "savedAddresses",
  "bills",
];

/**
 * The row makers build rows without updatedAt, so the schemas they parse with must not ask for it.
 */
const untimed = { updatedAt: true } as const;
const ItemRowSchema = SyncItemSchema.omit(untimed);
const CustomerRowSchema = SyncCustomerSchema.omit(untimed);
const BillRowSchema = SyncBillSchema.omit(untimed);

function itemRow(shop: Shop, branchId: string, item: ItemRow) {
  if (!isListedAt([branchId], item)) return undefined;
  // A price of the branch itself replaces the item's selling price; without one, the item's own is
  // used.
  const own = branchPriceOf(item, branchId);
  const { basis, priceFactor } = unitsOf(shop, item, true);
  // Offline, an item is sold in its primary unit only.
  const perPrimary = (price: string) =>
    item.priceUnitId ? convertUnitPrice(price, factorText(basis.stockFactor), priceFactor) : price;
  // Prices go through perPrimary so that they fit the uom sent with them. The && leaves an empty
  // mrp or minimum price as it is instead of converting it.
  return ItemRowSchema.parse({
    ...item,
    uom: basis.primary?.code ?? "",
    sellingPrice: perPrimary(own ?? item.sellingPrice),
    mrp: item.mrp && perPrimary(item.mrp),
    minSellingPrice: item.minSellingPrice && perPrimary(item.minSellingPrice),
    stockHint: currentStock(shop, item, [branchId]),
    // A counter is told one price for everybody: its branch's own comes before that of the usual tier.
    tierPrices: item.tierPrices
      .filter(({ tierId }) => !own || tierId !== usualTier(shop)?.id)
      .map((tier) => ({ ...tier, price: perPrimary(tier.price) })),
  });
}

/** Nobody sells to an archived customer, so counters don't hold them. */
function customerRow(shop: Shop, branchId: string, customer: CustomerRow) {
  // The branch test comes before the status test, so an archived customer of another branch gives
  // undefined, not null.
  if (!isListedAt([branchId], customer)) return undefined;
  if (customer.status !== "active") return null;
  const { addressLine1, addressLine2, area, city, state, pincode } = customer;
  // Empty parts are dropped, so no stray commas appear: a first line "12 Main Road" and the city
  // "Pune" give "12 Main Road, Pune". With no parts at all the address is sent as null.
  const address = [addressLine1, addressLine2, area, city, state, pincode].filter(Boolean).join(", ");
  return CustomerRowSchema.parse({
    ...customer,
    duesBalance: toRupees(customerBalance(shop, customer.id)),
    billingAddress: address || null,
  });
}

function billRow(shop: Shop, bill: BillRow, oldest: string) {
  // Both times are ISO text in UTC, which sorts in order of time, so comparing strings is enough.
  if (bill.status === "draft" || bill.createdAt < oldest) return undefined;
  // The stored number is an object with series, year and sequence. Its parts are spread out first,
  // and then number is overwritten with the printed bill number, so the order of these lines
  // matters. Line positions count from 0 and lineNo from 1.
  return BillRowSchema.parse({
    ...bill,
    ...(bill.number ?? { seriesCode: null, financialYear: null, seq: null }),
    number: bill.billNumber,
    amountPaid: settledOn(shop, bill).amountPaid,
    items: bill.items.map((line) => ({
      ...line,
      name: line.itemName,
      uomFactor: line.unitFactor,
      discount: line.discountAmount,
      lineNo: line.position + 1,
      pointsShare: line.pointsShare ?? "0.00",
    })),
  });
}

function branchRow(shop: Shop, branch: Branch): Omit<SyncBranch, "updatedAt"> {
  // The tax details belong to the registration, so they are copied into the branch row for the
  // counter.
  const { gstin, scheme, state, gstFrom } = shop.registrations.find(branch.registrationId);
  return { ...branch, gstin, scheme, state, gstFrom };
}

function userRow(
  call: Call,
  device: Device | undefined,
  id: string,
): Omit<SyncDeviceUser, "updatedAt"> | null | undefined {
  const { shop, practice } = call;
  const member = shop.members.find(id);
  // A person goes to just those devices they are assigned to, because the row carries their pin
  // hash.
  if (!member.deviceIds.includes(device?.id ?? "")) return undefined;
  // Losing desktop access has the same effect here as being made inactive.
  if (member.status !== "active" || !member.platformAccess.desktop) return null;
  // Permissions come from the role, not the member row. A changed role therefore has to mark its
  // members as changed, which the roles collection does with touch; otherwise counters would go on
  // with the old rights.
  const role = shop.roles.find(member.roleId);
  return {
    id,
    name: practice.people.find(id).name,
    pinHash: member.pinHash,
    pinUpdatedAt: member.pinUpdatedAt,
    permissions: role.permissionKeys,
    roleName: role.name,
    branchIds: openBranchesOf(shop, member),
  };
}

function changes(call: Call, table: SyncTable, device: Device | undefined): ChangePage {
  const { cursor, limit } = call.filters(SyncPullQuerySchema);
  const { shop } = call;
  // A known device is served for its own branch, whichever branch the call names.
  const branchId = device?.branchId ?? call.branchId;
  // The window moves with the clock. At 30 days, a bill made 31 days ago would no longer be sent.
  const oldest = new Date(call.now.getTime() - SYNC_BILL_WINDOW_DAYS * 86_400_000).toISOString();
  // There is no default case: a name added to SyncTable needs its own case, or the function no
  // longer returns a page for it.
  switch (table) {
    case "priceTiers":
      return shop.priceTiers.changedSince(cursor, limit, (tier) => (tier.isActive ? tier : null));
    case "items":
      return shop.items.changedSince(cursor, limit, (item) => itemRow(shop, branchId, item));
    case "customers":
      return shop.customers.changedSince(cursor, limit, (customer) => customerRow(shop, branchId, customer));
    case "settings":
      return shop.settings.changedSince(cursor, limit, (row) => ({ ...row, scope: "company", scopeId: "" }));
    case "users":
      return shop.members.changedSince(cursor, limit, ({ id }) => userRow(call, device, id));
    case "bills":
      return shop.bills.changedSince(cursor, limit, (bill) => billRow(shop, bill, oldest));
    case "templates":
      return shop.templates.changedSince(cursor, limit, (slot) => slot);
    case "branches": {
      // A counter brings its cursor back, and so tells a restored server which numbers customers hold already.
      const [place, ...numbers] = cursor?.split(" ") ?? [];
      // The cursor of this table has several parts split by spaces: "42 A B" gives the place "42"
      // and the numbers A and B. A first pull has no cursor, and so no place and no numbers. This
      // runs before givenNumbers below, so that the new cursor is built after the returned numbers
      // are taken in.
      goOnBehind(shop, numbers);
      // The table itself gets the place alone, since the rest of the cursor means nothing to it.
      const page = shop.branches.changedSince(place, limit, (branch) => branchRow(shop, branch));
      return { ...page, cursor: [page.cursor, ...givenNumbers(shop, branchId)].join(" ") };
    }
    case "savedAddresses":
      return shop.savedAddresses.changedSince(cursor, limit, (address) => address);
    case "series":
      // A counter gets the marks of the series it bills under, not those of other counters.
      return shop.seriesMarks.changedSince(cursor, limit, (mark) =>
        mark.seriesCode === device?.seriesCode ? mark : undefined,
      );
    case "invoiceSeries":
      return shop.invoiceSeries.changedSince(cursor, limit, (own) =>
        own.branchId === branchId ? own : undefined,
      );
    case "moneyAccounts":
      return shop.moneyAccounts.changedSince(cursor, limit, (account) =>
        MoneyAccountBundleSchema.parse(account),
      );
  }
}

/** What a bill is reckoned by: whoever may bill gets it. */
const BILLING_RULES: readonly SyncTable[] = ["settings", "branches", "moneyAccounts"];

const isOffered = (call: Call, table: SyncTable) => {
  // A null permission means that the table is open to whoever reaches the route. The manifest and
  // pull both ask here, so a table that is listed can also be fetched.
  const permission = SYNC_TABLE_PERMISSION[table];
  const isNeeded = BILLING_RULES.includes(table) && call.may("billing.invoice.create");
  return permission === null || isNeeded || call.may(permission);
};

function pull(call: Call): SyncPage {
  const { data: table } = SyncTableSchema.safeParse(call.param("table"));
  // A name outside the schema is refused as not found before permissions are looked up, because
  // the lookup needs a known table.
  if (!table) throw notFound(`The table ${call.param("table")}`);
  if (!isOffered(call, table)) throw forbidden("You don't have permission to do this");
  // The device id in the query goes before the one in the header. A call without a known device
  // still works, with the branch of the call.
  const device = call.shop.devices.get(call.query.deviceId ?? call.header(DEVICE_ID_HEADER));
  if (device) device.lastSeenAt = call.time;
  return { table, ...changes(call, table, device) };
}

/**
 * The extra names from the switches are added to the manifest without the permission test. Pulling
 * one that the schema doesn't know ends in not found.
 */
export const syncRoutes = [
  route("GET /sync/manifest", "shop", (call) => ({
    tables: [
      ...PULL_ORDER.filter((table) => isOffered(call, table)),
      ...call.frame.switches.unknownSyncTables,
    ],
  })),
  route("GET /sync/{table}", "shop", pull),
  route("POST /sync/bills", "shop", ingestBill),
  route("POST /sync/drafts", "shop", ingestDraft),
  route("POST /sync/estimates", "shop", ingestEstimate),
  route("POST /sync/customers", "shop", ingestCustomer),
];
