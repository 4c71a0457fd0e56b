import type { ModulesSettings } from "#shared/settings/modules.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import type { ModuleKey } from "#ui/session/module-rules.ts";

type ModuleSwitch = Extract<keyof ModulesSettings, `${string}Enabled`>;

/** What somebody needs to see a place in the navigation. */
export interface NavNeeds {
  permission?: string;
  /** A second one, needed as well. */
  alsoPermission?: string;
  moduleFlag?: ModuleSwitch;
  /** The module, where the path does not tell it. */
  feature?: ModuleKey;
  /** Only a shop with several branches has it. */
  multiBranch?: true;
}

export interface NavEntry extends NavNeeds {
  key: string;
  labelKey: TextKey;
  /** None while the place is still to come. */
  to?: string;
  /** Places below the path that have an entry of their own. */
  notUnder?: readonly string[];
  /** Stands for its own path alone, not for those below. */
  exact?: true;
  comingSoon?: true;
}

export interface NavGroupEntry extends NavNeeds {
  id: string;
  labelKey: TextKey;
  icon: IconName;
  items: readonly NavEntry[];
  /** Of a group without entries. */
  to?: string;
}

const purchasing = { permission: "purchasing.view", moduleFlag: "purchasingEnabled" } as const;
const accounting = { permission: "accounting.view", moduleFlag: "accountingEnabled" } as const;

export const navTree: readonly NavGroupEntry[] = [
  {
    id: "ng-sales",
    labelKey: "nav.sales",
    icon: "sales",
    items: [
      { key: "invoices", labelKey: "nav.invoices", to: "/bills", permission: "billing.view" },
      {
        key: "estimates",
        labelKey: "nav.estimates",
        to: "/estimates",
        permission: "estimates.view",
        moduleFlag: "estimatesEnabled",
      },
      { key: "sales-return", labelKey: "nav.salesReturn", to: "/returns", permission: "billing.view" },
      {
        key: "e-invoicing",
        labelKey: "nav.eInvoicing",
        permission: "billing.view",
        feature: "gst_compliance",
        comingSoon: true,
      },
    ],
  },
  {
    id: "ng-inventory",
    labelKey: "nav.inventory",
    icon: "inventory",
    items: [
      {
        key: "items",
        labelKey: "nav.items",
        to: "/items",
        permission: "inventory.view",
        notUnder: ["/items/transfers"],
      },
      { key: "groups", labelKey: "nav.properties", to: "/properties", permission: "inventory.view" },
      {
        key: "transfers",
        labelKey: "nav.transfers",
        to: "/items/transfers",
        permission: "inventory.view",
        multiBranch: true,
      },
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
        to: "/suppliers",
        permission: "suppliers.view",
        notUnder: ["/suppliers/ledger"],
      },
      {
        key: "supplier-ledger",
        labelKey: "nav.supplierLedger",
        to: "/suppliers/ledger",
        permission: "suppliers.view",
      },
      { key: "purchases", labelKey: "nav.purchases", to: "/purchases", ...purchasing },
      { key: "purchase-orders", labelKey: "nav.purchaseOrders", to: "/purchase-orders", ...purchasing },
      {
        key: "purchase-returns",
        labelKey: "nav.purchaseReturns",
        to: "/purchase-returns",
        permission: "purchasing.return.view",
        moduleFlag: "purchasingEnabled",
      },
    ],
  },
  {
    id: "ng-customers",
    labelKey: "nav.customers",
    icon: "customers",
    items: [
      {
        key: "all-customers",
        labelKey: "nav.allCustomers",
        to: "/customers",
        permission: "customers.view",
        notUnder: ["/customers/ledger", "/customers/loyalty"],
      },
      { key: "ledger", labelKey: "nav.ledger", to: "/customers/ledger", permission: "customers.view" },
      {
        key: "loyalty",
        labelKey: "nav.loyalty",
        to: "/customers/loyalty",
        permission: "loyalty.view",
        moduleFlag: "loyaltyEnabled",
      },
    ],
  },
  {
    id: "ng-expenses",
    labelKey: "nav.expenses",
    icon: "expense",
    to: "/expenses",
    permission: "expenses.view",
    moduleFlag: "expensesEnabled",
    items: [],
  },
  {
    id: "ng-accounting",
    labelKey: "nav.accounting",
    icon: "accounting",
    ...accounting,
    items: [
      { key: "acct-overview", labelKey: "nav.acctOverview", to: "/accounting", exact: true },
      { key: "chart-of-accounts", labelKey: "nav.chartOfAccounts", to: "/accounting/coa" },
      { key: "acct-ledger", labelKey: "nav.acctLedgers", to: "/accounting/ledgers" },
      { key: "receivables", labelKey: "nav.receivables", to: "/accounting/receivables" },
      { key: "payables", labelKey: "nav.payables", to: "/accounting/payables" },
      { key: "journal-entries", labelKey: "nav.journalEntries", to: "/accounting/journal-entries" },
      { key: "gst-settlement", labelKey: "nav.gstSettlement", to: "/accounting/gst-settlement" },
    ],
  },
  {
    id: "ng-bank",
    labelKey: "nav.bankPayments",
    icon: "acctCashBank",
    ...accounting,
    items: [
      { key: "bank-cash", labelKey: "nav.bankCash", to: "/accounting/bank-cash" },
      { key: "payments", labelKey: "nav.payments", to: "/accounting/payments" },
    ],
  },
  {
    id: "ng-salesman",
    labelKey: "nav.salesTeam",
    icon: "salesman",
    moduleFlag: "salespersonEnabled",
    items: [
      {
        key: "salesman",
        labelKey: "nav.salespersons",
        to: "/sales-team",
        permission: "salespersons.view",
        notUnder: ["/sales-team/commissions", "/sales-team/commission-plans"],
      },
      {
        key: "commission-plans",
        labelKey: "nav.commissionPlans",
        to: "/sales-team/commission-plans",
        permission: "commission.view",
        alsoPermission: "salespersons.view",
        moduleFlag: "commissionEnabled",
      },
      {
        key: "commission-ledger",
        labelKey: "nav.commissionLedger",
        to: "/sales-team/commissions",
        permission: "commission.view",
        moduleFlag: "commissionEnabled",
      },
    ],
  },
  {
    id: "ng-reports",
    labelKey: "nav.reports",
    icon: "reports",
    to: "/reports",
    permission: "reports.view",
    items: [],
  },
  {
    id: "ng-insights",
    labelKey: "nav.insights",
    icon: "insights",
    to: "/insights",
    permission: "reports.view",
    items: [],
  },
];

export interface QuickCreateItem extends NavNeeds {
  key: string;
  labelKey: TextKey;
  icon: IconName;
  to: string;
}

/** What can be made from anywhere, in the groups of its menu. */
export const quickCreateItems: readonly (readonly QuickCreateItem[])[] = [
  [
    {
      key: "item",
      labelKey: "nav.newItem",
      icon: "item",
      permission: "inventory.item.manage",
      to: "/items/new",
    },
    {
      key: "customer",
      labelKey: "nav.newCustomer",
      icon: "user",
      permission: "customers.create",
      to: "/customers/new",
    },
    {
      key: "sales-return",
      labelKey: "nav.newSalesReturn",
      icon: "salesReturn",
      permission: "returns.create",
      to: "/returns?new=1",
    },
  ],
  [
    {
      key: "supplier",
      labelKey: "nav.newSupplier",
      icon: "purchase",
      permission: "suppliers.create",
      to: "/suppliers/new",
    },
    {
      key: "purchase-order",
      labelKey: "nav.newPurchaseOrder",
      icon: "purchase",
      permission: "purchasing.create",
      moduleFlag: "purchasingEnabled",
      to: "/purchase-orders/new",
    },
    {
      key: "purchase",
      labelKey: "nav.newPurchase",
      icon: "receiveItems",
      permission: "purchasing.receive",
      moduleFlag: "purchasingEnabled",
      to: "/purchase-orders/receive",
    },
    {
      key: "purchase-return",
      labelKey: "nav.newPurchaseReturn",
      icon: "salesReturn",
      permission: "purchasing.return.create",
      moduleFlag: "purchasingEnabled",
      to: "/purchase-returns?new=1",
    },
  ],
  [
    {
      key: "expense",
      labelKey: "nav.newExpense",
      icon: "expense",
      permission: "expenses.create",
      moduleFlag: "expensesEnabled",
      to: "/expenses/new",
    },
    {
      key: "account",
      labelKey: "nav.newAccount",
      icon: "accounting",
      permission: "accounting.account.manage",
      moduleFlag: "accountingEnabled",
      to: "/accounting/accounts/new",
    },
    {
      key: "voucher",
      labelKey: "nav.newVoucher",
      icon: "acctJournal",
      permission: "accounting.journal.create",
      moduleFlag: "accountingEnabled",
      to: "/accounting/vouchers/new",
    },
  ],
];

/** What the counter can show from its own copy. */
export const OFFLINE_NAV_ENTRIES: readonly string[] = ["invoices", "items", "all-customers", "estimates"];
export const OFFLINE_NAV_GROUPS: readonly string[] = ["ng-sales", "ng-inventory", "ng-customers"];
