/*
 * Defines what the salesperson list can show, sort, filter and export, and turns the user's
 * choices into the query for the server. The value "all" marks an unused filter on screen and is
 * dropped from the query.
 */
import { ADDRESS_FIELDS } from "#shared/commerce/fields.ts";
import type {
  SalespersonResponse,
  SalespersonSort,
  SalespersonStatus,
} from "#shared/commerce/salespersons.ts";
import type { SalespersonFilters } from "#ui/data/salespersons.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ExportColumnDef, plainColumn } from "#ui/kit/list/list-export.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";

/** Names the list in what its users have saved: columns and filters. */
export const SALESPERSON_LIST_ID = "salespersons";

/**
 * The tuple gives both the runtime list and the column type. Labels are a full record over that
 * type, so a column added here without a label does not compile.
 */
export const SALESPERSON_COLUMNS = ["code", "phone", "plan", "lastBill", "monthSales", "status"] as const;
export type SalespersonColumn = (typeof SALESPERSON_COLUMNS)[number];
export const SALESPERSON_COLUMN_LABELS: Readonly<Record<SalespersonColumn, string>> = {
  code: translate("salespersons.list.colCode"),
  phone: translate("salespersons.list.colPhone"),
  plan: translate("salespersons.list.colPlan"),
  lastBill: translate("salespersons.list.colLastBill"),
  monthSales: translate("salespersons.list.colMonthSales"),
  status: translate("salespersons.list.colStatus"),
};

/** The server sorts by three of these; the others are still to come. */
export const SALESPERSON_SORT_OPTIONS: readonly SortOption<SalespersonSort>[] = [
  { field: "name", labelKey: "salespersons.sort.name", triggerLabelKey: "salespersons.sort.triggerName" },
  { field: "code", labelKey: "salespersons.sort.code" },
  { key: "lastBill", field: "name", labelKey: "salespersons.sort.lastBill", inert: true },
  { key: "totalSales", field: "name", labelKey: "salespersons.sort.totalSales", inert: true },
  { field: "recent", labelKey: "salespersons.sort.recent" },
];

export interface SalespersonListFilters {
  status: SalespersonStatus | "all";
  planId: string;
}
export const SALESPERSON_FILTER_DEFAULTS: SalespersonListFilters = { status: "all", planId: "all" };

/**
 * Newest come first when sorting by "recent"; other sorts ascend. An empty search with status
 * "active", plan "all" and sort "name" gives status "active", sort "name" and order "asc", with no
 * search or plan.
 */
export const salespersonListQuery = (
  sought: string,
  sort: SalespersonSort,
  { status, planId }: SalespersonListFilters,
): SalespersonFilters => ({
  ...(sought && { search: sought }),
  ...(status !== "all" && { status }),
  ...(planId !== "all" && { commissionPlanId: planId }),
  sort,
  order: sort === "recent" ? "desc" : "asc",
});

/**
 * Each name is both a property of the record and part of a translation key, so it has to exist in
 * both.
 */
const PLAIN_FIELDS = ["email", "joiningDate", ...ADDRESS_FIELDS] as const;

/**
 * A function, so headers are translated when an export asks for them, unlike the column labels
 * above.
 */
export const salespersonExportColumns = (): ExportColumnDef<SalespersonResponse>[] => [
  { header: translate("salespersons.list.colCode"), value: ({ code }) => code, required: true },
  { header: translate("salespersons.list.colName"), value: ({ name }) => name, required: true },
  { header: translate("salespersons.list.colPhone"), value: ({ phone }) => phone, required: true },
  ...PLAIN_FIELDS.map((field) => {
    // Reuses the form's labels: "email" reads salespersons.form.emailLabel. Only joiningDate is
    // exported as a date.
    const header = translate(`salespersons.form.${field}Label`);
    return plainColumn(header, field, field === "joiningDate" ? "date" : "text");
  }),
  plainColumn(translate("salespersons.form.sectionNotes"), "notes"),
  { header: translate("salespersons.list.colStatus"), value: ({ status }) => status, required: true },
];
