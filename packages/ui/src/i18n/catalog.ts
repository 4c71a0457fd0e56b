/*
 * Gathers the text sections into one object and derives from it the type of the keys that may be
 * used to ask for a text. The name of each import becomes the first part of its keys, so
 * "firstRun" counts and not the file name "first-run", and renaming an import changes the keys. A
 * new section needs both an import and a member in the object. The object is checked with
 * "satisfies" rather than annotated, because an annotation would widen it to TextGroup and the
 * exact member names would be lost to the key type.
 */
import { account } from "./account.ts";
import { accounting } from "./accounting.ts";
import { analytics } from "./analytics.ts";
import { auth } from "./auth.ts";
import { billing } from "./billing.ts";
import { commission } from "./commission.ts";
import { common } from "./common.ts";
import { counterparty } from "./counterparty.ts";
import { customers } from "./customers.ts";
import { dashboard } from "./dashboard.ts";
import { devices } from "./devices.ts";
import { estimates } from "./estimates.ts";
import { expenses } from "./expenses.ts";
import { features } from "./features.ts";
import { firstRun } from "./first-run.ts";
import { insights } from "./insights.ts";
import { inventory } from "./inventory.ts";
import { invoiceSeries } from "./invoice-series.ts";
import { ledger } from "./ledger.ts";
import { loyalty } from "./loyalty.ts";
import { nav } from "./nav.ts";
import { notifications } from "./notifications.ts";
import { payments } from "./payments.ts";
import { printing } from "./printing.ts";
import { profile } from "./profile.ts";
import { purchaseReturns } from "./purchase-returns.ts";
import { purchases } from "./purchases.ts";
import { purchasing } from "./purchasing.ts";
import { reports } from "./reports.ts";
import { returns } from "./returns.ts";
import { salespersons } from "./salespersons.ts";
import { savedAddresses } from "./saved-addresses.ts";
import { search } from "./search.ts";
import { settings } from "./settings.ts";
import { setup } from "./setup.ts";
import { sharing } from "./sharing.ts";
import { suppliers } from "./suppliers.ts";
import { support } from "./support.ts";
import { templates } from "./templates.ts";
import { transfers } from "./transfers.ts";
import { upgrade } from "./upgrade.ts";
import { words } from "./words.ts";

/** A text, or a group of them. */
export interface TextGroup {
  /**
   * Refers to itself, so groups may nest to any depth, but a number, a list or a function as a
   * member fails the check on the catalog.
   */
  readonly [member: string]: string | TextGroup;
}

/** Every text of the page, one section a file. */
export const messageCatalog = {
  common,
  words,
  nav,
  auth,
  notifications,
  savedAddresses,
  invoiceSeries,
  settings,
  dashboard,
  analytics,
  insights,
  customers,
  loyalty,
  commission,
  estimates,
  suppliers,
  salespersons,
  billing,
  sharing,
  inventory,
  accounting,
  reports,
  purchases,
  purchaseReturns,
  returns,
  counterparty,
  ledger,
  payments,
  expenses,
  purchasing,
  search,
  devices,
  profile,
  account,
  firstRun,
  features,
  upgrade,
  support,
  setup,
  templates,
  printing,
  transfers,
} satisfies TextGroup;

/**
 * Maps each member to its key or keys, and the index at the end turns that map into a union. For
 * "common" with a text "save" the inner step gives "save" and the outer one "common.save". A group
 * yields no key of its own, just those of its texts. Names such as "sales.up" under insights.msg
 * become never, which drops out of the union together with everything below them.
 */
type KeysOf<Group> = {
  // A member with a dot in its own name is read from its group, never by a key.
  [Name in keyof Group & string]: Name extends `${string}.${string}` ? never : Group[Name] extends string ? Name : `${Name}.${KeysOf<Group[Name]>}`;
}[keyof Group & string];

/** The key of a text that exists: "common.save". */
export type TextKey = KeysOf<typeof messageCatalog>;
