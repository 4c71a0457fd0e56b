/*
 * Turns the filters set on a report into lines of text for its exported file, and holds the list
 * of party filters from which the filter rows on screen are built too. The hook runs during
 * render; the function it returns looks up names later, when a file is made.
 */
import type { StockReason } from "#shared/commerce/stock.ts";
import { reportFilters } from "#shared/reports/report-ids.ts";
import { CUSTOMER_CHOICES, SALESPERSON_CHOICES, SUPPLIER_CHOICES, useChoiceNames } from "#ui/data/choices.ts";
import { detailLine } from "#ui/export/heading.ts";
import { translate } from "#ui/i18n/translate.ts";

export interface ReportFilters {
  customerIds: string[];
  supplierIds: string[];
  salespersonIds: string[];
  status: string;
}

export const PARTY_FILTERS = [
  { key: "customerIds", name: "customer", searchLabel: "searchCustomers", source: CUSTOMER_CHOICES },
  { key: "supplierIds", name: "supplier", searchLabel: "searchSuppliers", source: SUPPLIER_CHOICES },
  {
    key: "salespersonIds",
    name: "salesperson",
    searchLabel: "searchSalespersons",
    source: SALESPERSON_CHOICES,
  },
] as const;

/** Every filter that is set, as a line under the title of the exported file. */
export function useFilterDetails(reportId: string) {
  const choiceNames = useChoiceNames();
  const { keys, statuses } = reportFilters(reportId);
  return async (filters: ReportFilters, movement: StockReason | null): Promise<string[]> => {
    // Ids kept under a key that this report does not take are passed over, as is an empty list.
    const used = PARTY_FILTERS.filter(({ key }) => keys.includes(key) && filters[key].length > 0);
    // Names are looked up side by side, yet Promise.all keeps the order of PARTY_FILTERS.
    const parties = await Promise.all(
      used.map(async ({ key, name, source }) =>
        detailLine(translate(`reports.filter.${name}`), await choiceNames(source, filters[key])),
      ),
    );
    const status = statuses && filters.status;
    return [
      ...parties,
      ...(status
        ? [detailLine(translate("reports.filter.status"), translate(`reports.status.${status}`))]
        : []),
      ...(movement
        ? [detailLine(translate("words.type"), translate(`reports.movementType.${movement}`))]
        : []),
    ];
  };
}
