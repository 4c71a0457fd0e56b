/*
 * Holds the sidebar's places, the quick-create choices and the two offline lists as plain data;
 * nothing here looks at who is signed in or where they are. The sidebar hands the tree to
 * `activeNavGroup` with the current path and draws a `NavGroup` for each group, while the flyout
 * draws the entries of one group. The quick-create menu passes its blocks through
 * `isNavItemVisible`, which reads the needs declared here. Keys and ids are shared by plain string
 * with the offline lists, so renaming one means changing it in both places.
 */
import type { TextKey } from "#ui/i18n/catalog.ts";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { INSIGHTS_PATH } from "#ui/paths/insights.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { PURCHASE_ORDER_ROUTES, PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { REPORT_PATHS } from "#ui/paths/reports.ts";
import { ESTIMATE_ROUTES, RETURN_ROUTES } from "#ui/paths/sales.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import type { ModuleKey } from "#ui/session/module-rules.ts";

/** What somebody needs to see an entry beyond what its path asks for. */
export interface NavNeeds {
  /**
   * Left out where the path already asks for enough. E-invoicing has no path to ask for anything,
   * so it names `billing.view` itself. This is a plain string, so a misspelt permission still
   * compiles.
   */
  permission?: string;
  /**
   * Typed as a `ModuleKey`, so the compiler checks the name, unlike the permission above. It can
   * stand together with a permission, as on e-invoicing.
   */
  module?: ModuleKey;
  /** Only a shop with several branches has it. */
  multiBranch?: true;
}

/**
 * `to`, `notUnder` and `exact` together settle which entry is marked as the current one. At
 * `/items/transfers` the items entry would match as well, since its list lies above; `notUnder`
 * takes that branch away from it, so Transfers alone is marked.
 */
export interface NavEntry extends NavNeeds {
  /**
   * Serves as the React key and as the end of the guide id, as in `nav.sidebar.flyout-invoices`.
   * Two entries of one group must not share it.
   */
  key: string;
  /**
   * A key and not the text itself: the flyout passes it to `translate` each time it draws the row.
   */
  labelKey: TextKey;
  /** None while the place is still to come. */
  to?: string;
  /** Places below the path that have an entry of their own. */
  notUnder?: readonly string[];
  /** Stands for its own path alone, not for those below. */
  exact?: true;
  /**
   * Set on e-invoicing, which has no `to` either. The flyout disables a row because its `to` is
   * missing and does not read this flag, so setting the flag alone leaves the row clickable there.
   */
  comingSoon?: true;
}

/**
 * Comes in two shapes: a heading with entries and no `to`, or a single link with a `to` and an
 * empty `items`, as Expenses, Reports and Insights are. The type does not enforce the choice, so
 * new groups have to keep to one of the two.
 */
export interface NavGroupEntry extends NavNeeds {
  /**
   * The sidebar compares this with the open group and with the active one. Two groups with the
   * same id would open and light up together.
   */
  id: string;
  labelKey: TextKey;
  icon: IconName;
  /**
   * Required even for a group that is a plain link, because the flyout hook reads `items.length`
   * without a check and shows nothing when it is 0. The order here is the order of the rows.
   */
  items: readonly NavEntry[];
  /** Of a group without entries. */
  to?: string;
}

/**
 * Groups appear down the sidebar in this order. An entry whose path lies above another entry's
 * needs `notUnder` or `exact`, or both would count as current: the customer list gives up its
 * ledger and loyalty branches, and the accounting hub stands for its own path alone. When adding a
 * place below an existing entry, extend that entry's `notUnder` too.
 */
export const navTree: readonly NavGroupEntry[] = [
  {
    id: "ng-sales",
    labelKey: "nav.sales",
    icon: "sales",
    items: [
      { key: "invoices", labelKey: "nav.invoices", to: BILLING_ROUTES.bills },
      { key: "estimates", labelKey: "nav.estimates", to: ESTIMATE_ROUTES.list },
      { key: "sales-return", labelKey: "nav.salesReturn", to: RETURN_ROUTES.list },
      {
        key: "e-invoicing",
        labelKey: "nav.eInvoicing",
        permission: "billing.view",
        module: "gst_compliance",
        comingSoon: true,
      },
    ],
  },
  {
    id: "ng-inventory",
    labelKey: "nav.inventory",
    icon: "inventory",
    items: [
      { key: "items", labelKey: "words.items", to: ITEM_ROUTES.list, notUnder: [ITEM_ROUTES.transfers] },
      { key: "groups", labelKey: "nav.properties", to: ITEM_ROUTES.properties },
      { key: "transfers", labelKey: "nav.transfers", to: ITEM_ROUTES.transfers, multiBranch: true },
    ],
  },
  {
    id: "ng-suppliers",
    labelKey: "nav.suppliersGroup",
    icon: "supplier",
    items: [
      {
        key: "suppliers",
        labelKey: "nav.allSuppliers",
        to: SUPPLIER_ROUTES.list,
        notUnder: [SUPPLIER_ROUTES.ledger],
      },
      { key: "supplier-ledger", labelKey: "nav.supplierLedger", to: SUPPLIER_ROUTES.ledger },
      { key: "purchases", labelKey: "nav.purchases", to: PURCHASE_ORDER_ROUTES.purchases },
      { key: "purchase-orders", labelKey: "nav.purchaseOrders", to: PURCHASE_ORDER_ROUTES.list },
      { key: "purchase-returns", labelKey: "nav.purchaseReturns", to: PURCHASE_RETURN_ROUTES.list },
    ],
  },
  {
    id: "ng-customers",
    labelKey: "words.customers",
    icon: "customers",
    items: [
      {
        key: "all-customers",
        labelKey: "nav.allCustomers",
        to: CUSTOMER_PATHS.list,
        notUnder: [CUSTOMER_PATHS.ledger, CUSTOMER_PATHS.loyalty],
      },
      { key: "ledger", labelKey: "nav.ledger", to: CUSTOMER_PATHS.ledger },
      { key: "loyalty", labelKey: "nav.loyalty", to: CUSTOMER_PATHS.loyalty },
    ],
  },
  { id: "ng-expenses", labelKey: "words.expenses", icon: "expense", to: EXPENSE_ROUTES.list, items: [] },
  {
    id: "ng-accounting",
    labelKey: "nav.accounting",
    icon: "accounting",
    items: [
      { key: "acct-overview", labelKey: "nav.acctOverview", to: ACCOUNTING_ROUTES.hub, exact: true },
      { key: "chart-of-accounts", labelKey: "nav.chartOfAccounts", to: ACCOUNTING_ROUTES.coa },
      { key: "acct-ledger", labelKey: "nav.acctLedgers", to: ACCOUNTING_ROUTES.ledgers },
      { key: "receivables", labelKey: "nav.receivables", to: ACCOUNTING_ROUTES.receivables },
      { key: "payables", labelKey: "nav.payables", to: ACCOUNTING_ROUTES.payables },
      { key: "journal-entries", labelKey: "nav.journalEntries", to: ACCOUNTING_ROUTES.entries },
      { key: "gst-settlement", labelKey: "nav.gstSettlement", to: ACCOUNTING_ROUTES.gstSettlement },
    ],
  },
  {
    id: "ng-bank",
    labelKey: "nav.bankPayments",
    icon: "acctCashBank",
    items: [
      { key: "bank-cash", labelKey: "nav.bankCash", to: ACCOUNTING_ROUTES.bankCash },
      { key: "payments", labelKey: "words.payments", to: ACCOUNTING_ROUTES.payments },
    ],
  },
  {
    id: "ng-salesman",
    labelKey: "nav.salesTeam",
    icon: "salesman",
    items: [
      {
        key: "salesman",
        labelKey: "nav.salespersons",
        to: SALES_TEAM_ROUTES.list,
        notUnder: [SALES_TEAM_ROUTES.commissionLedger, SALES_TEAM_ROUTES.commissionPlans],
      },
      { key: "commission-plans", labelKey: "nav.commissionPlans", to: SALES_TEAM_ROUTES.commissionPlans },
      { key: "commission-ledger", labelKey: "nav.commissionLedger", to: SALES_TEAM_ROUTES.commissionLedger },
    ],
  },
  { id: "ng-reports", labelKey: "nav.reports", icon: "reports", to: REPORT_PATHS.hub, items: [] },
  { id: "ng-insights", labelKey: "nav.insights", icon: "insights", to: INSIGHTS_PATH, items: [] },
];

/**
 * Unlike a sidebar entry, this must have a `to` and an icon, since its row always leads to a
 * screen. The needs it inherits decide whether the row is offered at all.
 */
interface QuickCreateItem extends NavNeeds {
  /**
   * Must differ across all blocks, not just within its own: it ends the guide id, and the first
   * visible key of a block also keys that block. `bill` is taken, because the menu's own row for a
   * new bill uses `nav.sidebar.quick-create-bill`.
   */
  key: string;
  labelKey: TextKey;
  icon: IconName;
  /**
   * The menu compares this with the current pathname to choose between pushing and replacing. A
   * path with a query string would never match there.
   */
  to: string;
}

/** What can be made from anywhere, in the groups of its menu. */
export const quickCreateItems: readonly (readonly QuickCreateItem[])[] = [
  [
    { key: "item", labelKey: "nav.newItem", icon: "item", to: ITEM_ROUTES.new },
    { key: "customer", labelKey: "nav.newCustomer", icon: "user", to: CUSTOMER_PATHS.new },
    {
      key: "sales-return",
      labelKey: "nav.newSalesReturn",
      icon: "salesReturn",
      permission: "returns.create",
      to: RETURN_ROUTES.pickInvoice,
    },
  ],
  [
    { key: "supplier", labelKey: "nav.newSupplier", icon: "purchase", to: SUPPLIER_ROUTES.new },
    {
      key: "purchase-order",
      labelKey: "nav.newPurchaseOrder",
      icon: "purchase",
      to: PURCHASE_ORDER_ROUTES.new,
    },
    { key: "purchase", labelKey: "nav.newPurchase", icon: "receiveItems", to: PURCHASE_ORDER_ROUTES.receive },
    {
      key: "purchase-return",
      labelKey: "nav.newPurchaseReturn",
      icon: "salesReturn",
      permission: "purchasing.return.create",
      to: PURCHASE_RETURN_ROUTES.pickReceipt,
    },
  ],
  [
    { key: "expense", labelKey: "nav.newExpense", icon: "expense", to: EXPENSE_ROUTES.new },
    { key: "account", labelKey: "nav.newAccount", icon: "accounting", to: ACCOUNTING_ROUTES.accountNew },
    { key: "voucher", labelKey: "nav.newVoucher", icon: "acctJournal", to: ACCOUNTING_ROUTES.voucherNew },
  ],
];

/** What the counter can show from its own copy. */
export const OFFLINE_NAV_ENTRIES: readonly string[] = ["invoices", "items", "all-customers", "estimates"];
/**
 * Ids from `navTree`, written as plain strings, so the compiler does not notice a stale one. The
 * groups of the entries above are all here: invoices and estimates in `ng-sales`, items in
 * `ng-inventory`, all-customers in `ng-customers`. A newly listed entry from another group needs
 * its group added as well.
 */
export const OFFLINE_NAV_GROUPS: readonly string[] = ["ng-sales", "ng-inventory", "ng-customers"];
