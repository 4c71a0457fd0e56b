/*
 * Builds the options by which the bill list can be narrowed to an invoice series. The hook reads
 * the policy, the series and the branches, and puts the two fixed choices first, then the shared
 * prefixes, then each single series.
 */
import {
  ALL_INVOICE_SERIES,
  type InvoiceSeries,
  STANDARD_INVOICE_SERIES,
  seriesPrefixFilter,
} from "#shared/commerce/invoice-series.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useBranches } from "#ui/data/branches.ts";
import { invoiceSeriesLabel, useInvoiceSeries } from "#ui/data/invoice-series.ts";
import { translate } from "#ui/i18n/translate.ts";

/** The prefixes that several branches number with, in the order in which they come first. */
export function sharedSeriesPrefixes(
  series: readonly Pick<InvoiceSeries, "prefix" | "branchId">[],
): string[] {
  // A Set for each prefix counts distinct branches, so one that repeats a prefix counts once. The
  // Map keeps the order of first insertion.
  const branchesOf = new Map<string, Set<string>>();
  for (const { prefix, branchId } of series) {
    branchesOf.set(prefix, (branchesOf.get(prefix) ?? new Set()).add(branchId));
  }
  return [...branchesOf].filter(([, branches]) => branches.size > 1).map(([prefix]) => prefix);
}

/** The series that the list can be narrowed to, of all branches. */
export function useInvoiceSeriesFilter() {
  const { invoiceSeriesEnabled } = useBillingPolicy();
  // Until the data is there an empty list stands in, which also keeps show false.
  const series = useInvoiceSeries().data ?? [];
  const branches = useBranches().data?.branches ?? [];
  // Labels name the branch only when the series belong to more than one; otherwise the name would
  // be the same on each.
  const isSpread = new Set(series.map(({ branchId }) => branchId)).size > 1;
  const branchName = (id: string) => branches.find((branch) => branch.id === id)?.name ?? "";
  return {
    show: invoiceSeriesEnabled && series.length > 0,
    options: [
      { value: ALL_INVOICE_SERIES, label: translate("invoiceSeries.allSeries") },
      { value: STANDARD_INVOICE_SERIES, label: translate("invoiceSeries.standard") },
      ...sharedSeriesPrefixes(series).map((prefix) => ({
        value: seriesPrefixFilter(prefix),
        label: translate("invoiceSeries.prefixAllBranches", { prefix }),
      })),
      ...series.map((one) => ({
        value: one.id,
        label: invoiceSeriesLabel(one) + (isSpread ? ` · ${branchName(one.branchId)}` : ""),
      })),
    ],
  };
}
