/*
 * Joins the endpoint groups into the one `api` table and can tell, for a function of that table,
 * under which names it stands there. On import the table is walked once, nested groups included,
 * and the functions become the keys of a map that `nameOf` reads. So
 * `nameOf(api.expenses.recurring.list)` gives "expenses", "recurring", "list". Lookup goes by
 * identity: a wrapper around an endpoint, or a bound copy of it, is unknown and makes `nameOf`
 * throw.
 */
import { accounting } from "./groups/accounting.ts";
import { activity, notifications, search } from "./groups/activity.ts";
import { commission, commissionPlans } from "./groups/commission.ts";
import { devices, support, sync } from "./groups/devices.ts";
import { messages, sharing, templates } from "./groups/documents.ts";
import { expenses } from "./groups/expenses.ts";
import { firstRun } from "./groups/first-run.ts";
import { brands, categories, invoiceSeries, items, priceTiers, tags, units } from "./groups/items.ts";
import { counterparty, customers, ledger, loyalty, suppliers } from "./groups/parties.ts";
import { payments, receipts } from "./groups/payments.ts";
import { salespersons, savedAddresses } from "./groups/people.ts";
import { purchaseReturns, purchasing } from "./groups/purchasing.ts";
import { dashboard, insights, reports } from "./groups/reports.ts";
import { bills, estimates, returns } from "./groups/sales.ts";
import { account, accountPin, auth, me } from "./groups/session.ts";
import { branches, customFields, fields, gstRegistrations, settings } from "./groups/shop.ts";
import { roles, users } from "./groups/staff.ts";
import { stock, stockTransfers } from "./groups/stock.ts";

/** Every route of the shop's server that the page uses: `api.bills.finalize(id, { payments })`. */
export const api = {
  me,
  auth,
  account,
  accountPin,
  users,
  roles,
  branches,
  gstRegistrations,
  settings,
  customFields,
  fields,
  notifications,
  devices,
  sync,
  firstRun,
  support,
  templates,
  sharing,
  messages,
  activity,
  search,
  items,
  brands,
  units,
  tags,
  categories,
  priceTiers,
  invoiceSeries,
  stock,
  stockTransfers,
  bills,
  estimates,
  returns,
  receipts,
  payments,
  customers,
  counterparty,
  savedAddresses,
  salespersons,
  loyalty,
  ledger,
  suppliers,
  purchasing,
  purchaseReturns,
  expenses,
  commissionPlans,
  commission,
  accounting,
  reports,
  dashboard,
  insights,
};

const names = new Map<unknown, readonly string[]>();
/**
 * Whatever is not a function is taken for a group and walked, so the table must hold only
 * functions and objects of them: a non-empty string in it would recurse without end.
 */
function nameEach(group: object, path: readonly string[] = []) {
  for (const [name, member] of Object.entries(group)) {
    if (typeof member === "function") names.set(member, [...path, name]);
    else nameEach(member, [...path, name]);
  }
}
// Has to come after `api`, and runs once: an endpoint put into the table later has no name.
nameEach(api);

/** What an endpoint is called in the table: "purchasing", "get". */
export function nameOf(endpoint: unknown): readonly string[] {
  const name = names.get(endpoint);
  if (!name) throw new Error("Only an endpoint of the table has a name");
  return name;
}
