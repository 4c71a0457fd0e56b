/*
 * Lists the reports in groups and offers two searches by name and a lookup by path. Entries are
 * made by three helpers: one for a report with a screen of its own, one for a table report whose
 * path follows from its id, and one for a report that has a reason instead of a route. The list is
 * built once, when the module loads, so the `translate` calls in it run then. It is the same for
 * all shops; `feature` and `multiBranch` are marks that visible-reports.ts filters by.
 */
import type { ReportTableId } from "#shared/reports/report-ids.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { REPORT_PATHS, reportTablePath } from "#ui/paths/reports.ts";
import type { ModuleKey } from "#ui/session/module-rules.ts";

/**
 * The search is trimmed and case is ignored, so " BANK " finds "Cash & Bank Book". A blank search
 * becomes "", which any text includes.
 */
const holds = (text: string, search: string) => text.toLowerCase().includes(search.trim().toLowerCase());

/** All of them for an empty search. */
export const filterReportsByName = (reports: readonly ReportCatalogEntry[], search: string) =>
  reports.filter(({ name }) => holds(name, search));

/** A category that is found by its own name keeps all its reports. */
export const filterHubGroups = (groups: readonly ReportCatalogGroup[], search: string) =>
  groups
    .map((group) => ({
      group,
      reports: holds(group.label, search) ? group.reports : filterReportsByName(group.reports, search),
    }))
    .filter(({ reports }) => reports.length > 0);

/**
 * `route` and `reason` go together: deferredReport sets a null route with a reason, and the other
 * two helpers set a route and no reason.
 */
export interface ReportCatalogEntry {
  /**
   * HIDDEN_REPORTS in visible-reports.ts names tax reports by this id as plain text, so renaming
   * one here without its entry there would make it show.
   */
  id: string;
  /**
   * The text that a search is matched against.
   */
  name: string;
  /** Pinned until the user chooses pins of his own. */
  pinned: boolean;
  /** Null for a report that has no screen yet. */
  route: string | null;
  /** Why it has none. */
  reason?: string;
  /** Sets branches side by side: nothing for a shop with one. */
  multiBranch?: boolean;
}

/**
 * A group without `feature`, such as sales or inventory, is still checked, with an undefined key.
 */
export interface ReportCatalogGroup {
  id: string;
  /** The module without which the whole group is left out. */
  feature?: ModuleKey;
  /**
   * Also searched by filterHubGroups: "sales" matches the Sales label and so keeps that group
   * whole, whatever its reports are called.
   */
  label: string;
  icon: IconName;
  /**
   * The filters keep this order, as they leave entries out but don't sort.
   */
  reports: readonly ReportCatalogEntry[];
}

/**
 * Here `id` and `route` are independent: "pnl" stands at REPORT_PATHS.profitLoss. A report is
 * unpinned unless the fourth argument says otherwise.
 */
const screenReport = (id: string, name: string, route: string, pinned = false): ReportCatalogEntry => ({
  id,
  name,
  pinned,
  route,
});

/**
 * The id does three jobs: it identifies the entry, makes the path and picks the translated title.
 * That title is a default, so Day Book passes a name of its own, and has to pass `pinned` as well
 * to reach that place.
 */
const tableReport = (
  id: ReportTableId,
  pinned = false,
  name = translate(`reports.table.${id}.title`),
): ReportCatalogEntry => ({ id, name, pinned, route: reportTablePath(id) });

/**
 * The type admits three reasons, and the one given ends a translation key under
 * `reports.deferred`. As the route is null, reportIdForPath finds no such report by any path.
 */
const deferredReport = (
  id: string,
  name: string,
  reason: "noStatementScreen" | "noSupplierCredit" | "loyalty",
): ReportCatalogEntry => ({
  id,
  name,
  pinned: false,
  route: null,
  reason: translate(`reports.deferred.${reason}`),
});

/** Every report there is, in the order shown. */
export const reportCatalog: readonly ReportCatalogGroup[] = [
  {
    id: "financial",
    feature: "accounting",
    label: "Financial",
    icon: "rptDoc",
    reports: [
      tableReport("all-txn"),
      tableReport("daybook", false, "Day Book"),
      screenReport("cashbook", "Cash & Bank Book", REPORT_PATHS.cashBook),
      screenReport("pnl", "Profit & Loss", REPORT_PATHS.profitLoss, true),
      screenReport("balance", "Balance Sheet", REPORT_PATHS.balanceSheet),
      screenReport("trial", "Trial Balance", REPORT_PATHS.trialBalance),
      { ...screenReport("compare", "Compare Branches", REPORT_PATHS.branchCompare), multiBranch: true },
      screenReport("cashflow", "Cash Flow", REPORT_PATHS.cashFlow),
      tableReport("expense-rpt"),
      tableReport("recv-aging"),
      tableReport("pay-aging"),
    ],
  },
  {
    id: "sales",
    label: "Sales",
    icon: "rptSales",
    reports: [
      screenReport("sales-sum", "Sales Summary", REPORT_PATHS.salesSummary, true),
      tableReport("by-cust"),
      tableReport("by-item"),
      tableReport("by-cat"),
      tableReport("by-tag"),
      tableReport("by-sp"),
      tableReport("counter"),
      { ...tableReport("by-branch"), multiBranch: true },
      tableReport("bill-profit"),
      tableReport("estimates"),
      tableReport("commission"),
      tableReport("commission-item"),
    ],
  },
  {
    id: "returns",
    feature: "returns",
    label: "Returns",
    icon: "rptReturns",
    reports: [tableReport("sales-ret"), tableReport("purch-ret")],
  },
  {
    id: "purchase",
    feature: "purchasing",
    label: "Purchase",
    icon: "rptPurchase",
    reports: [
      tableReport("purch-sum"),
      tableReport("purch-item"),
      tableReport("purch-cat"),
      tableReport("vendor-pay"),
      deferredReport("supp-stmt", "Supplier Statement", "noStatementScreen"),
      deferredReport("vendor-cred", "Vendor Credits", "noSupplierCredit"),
    ],
  },
  {
    id: "customers",
    feature: "customers",
    label: "Customers",
    icon: "rptCustomers",
    reports: [
      screenReport("cust-stmt", "Customer Statement", REPORT_PATHS.customerStatement, true),
      tableReport("cust-profit"),
      tableReport("cust-aging"),
      deferredReport("loyalty-rpt", "Loyalty Report", "loyalty"),
    ],
  },
  {
    id: "inventory",
    label: "Inventory",
    icon: "rptInventory",
    reports: [
      tableReport("inv-sum", true),
      tableReport("item-stock", true),
      tableReport("stock-mov"),
      tableReport("inv-adj"),
      tableReport("item-profit"),
      tableReport("item-sales"),
      tableReport("low-stock"),
      tableReport("dead-stock"),
    ],
  },
  {
    id: "gst",
    feature: "gst_compliance",
    label: "GST / Tax",
    icon: "rptGst",
    reports: [
      screenReport("gstr1", "GSTR-1", REPORT_PATHS.gstr1, true),
      tableReport("gstr3b"),
      tableReport("gstr2"),
      tableReport("gstr9"),
      tableReport("gst-comp"),
    ],
  },
];

/** The report that stands at a path, whether or not the shop can use it. */
export const reportIdForPath = (path: string) =>
  reportCatalog.flatMap(({ reports }) => reports).find(({ route }) => route === path)?.id ?? null;
