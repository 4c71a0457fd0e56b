import { expect, test } from "vitest";
import { MODULES_SETTINGS_DEFAULTS, type ModulesSettings } from "#shared/settings/modules.ts";
import { moduleEnabled } from "#ui/session/module-rules.ts";
import { placeNeeds, whyClosed } from "#ui/session/places.ts";
import { activeNavGroup, isNavEntryCurrent, isNavGroupVisible, isNavItemVisible } from "./nav-rules.ts";
import { navTree } from "./nav-tree.ts";

test.each([
  ["/reports/profit-loss?period=month", "accounting", ["reports.view"]],
  ["/customers/loyalty", "loyalty", ["loyalty.view"]],
  ["/customers/ledger", "customers", ["customers.view"]],
  ["/customers/c1/edit", "customers", ["customers.edit"]],
  ["/sales-team/commissions", "commission", ["commission.view"]],
  ["/sales-team/new", "salespersons", ["salespersons.create"]],
  ["/sales-team/s1", "salespersons", ["salespersons.edit"]],
  ["/purchase-returns/r1/edit", "purchasing", ["purchasing.edit_issued"]],
  ["/accounting/coa", "accounting", ["accounting.view"]],
  // Only a new voucher lands at the counter; a posted one keeps its branch.
  ["/accounting/vouchers/new?edit=v1", "accounting", ["accounting.journal.create"]],
  ["/returnsx", undefined, undefined],
  ["/profile", undefined, undefined],
])("%s asks for the module %s and the rights %j", (path, module, rights) => {
  expect(placeNeeds(path)).toEqual({ ...(module && { module }), ...(rights && { rights }) });
});

test.each([
  ["/items/transfers", "ng-inventory", "transfers"],
  ["/items/new", "ng-inventory", "items"],
  ["/customers/loyalty", "ng-customers", "loyalty"],
  ["/accounting", "ng-accounting", "acct-overview"],
  ["/accounting/payments", "ng-bank", "payments"],
  ["/accounting/vouchers/new", "ng-accounting", undefined],
  ["/sales-team/commission-plans/1", "ng-salesman", "commission-plans"],
  ["/expenses", null, undefined],
])("%s lies in %s, with %s marked", (path, group, entry) => {
  expect(activeNavGroup(path, navTree)).toBe(group);
  const marked = navTree.flatMap(({ items }) => items).filter((item) => isNavEntryCurrent(item, path));
  expect(marked.map((item) => item.key)).toEqual(entry ? [entry] : []);
});

/** The entries that somebody with these rights sees, by group. */
function places(rights: string[], switches: ModulesSettings = {}, multiBranch = false) {
  const modules = { ...MODULES_SETTINGS_DEFAULTS, ...switches };
  const can = (permission: string) => rights.includes(permission);
  const hasModule = (module?: string | null) => !module || moduleEnabled(modules, module);
  const mayOpen = (path: string) => whyClosed(path, hasModule, can) === null;
  const access = { can, hasModule, mayOpen, multiBranch };
  const visible = navTree.filter((group) => isNavGroupVisible(group, access));
  return Object.fromEntries(
    visible.map(({ id, items }) => [
      id,
      items.filter((entry) => isNavItemVisible(entry, access)).map((entry) => entry.key),
    ]),
  );
}

test("who may make invoices or estimates comes to the till", () => {
  const open = ["billing.invoice.create", "estimates.create", "estimates.view"].filter(
    (right) =>
      whyClosed(
        "/billing/quick",
        () => true,
        (asked) => asked === right,
      ) === null,
  );
  expect(open).toEqual(["billing.invoice.create", "estimates.create"]);
});

test("people see the places that their role and their shop have", () => {
  expect(places([])).toEqual({});
  expect(places(["billing.view", "estimates.view"], { estimatesEnabled: false })).toEqual({
    "ng-sales": ["invoices", "sales-return", "e-invoicing"],
  });
  expect(places(["inventory.view"])).toEqual({ "ng-inventory": ["items", "groups"] });
  expect(places(["inventory.view"], {}, true)).toEqual({ "ng-inventory": ["items", "groups", "transfers"] });
  expect(places(["commission.view"])).toEqual({ "ng-salesman": ["commission-ledger"] });
  expect(places(["commission.view", "salespersons.view"], { commissionEnabled: false })).toEqual({
    "ng-salesman": ["salesman"],
  });
  expect(places(["reports.view", "expenses.view"], { expensesEnabled: false })).toEqual({
    "ng-reports": [],
    "ng-insights": [],
  });
});
