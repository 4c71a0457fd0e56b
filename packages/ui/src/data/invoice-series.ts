/*
 * Reads the invoice series, offers those a new bill may use, and changes them. Every reader shares
 * one cached list, taken from the server or, while it is away, from the counter's copy. Each
 * change goes through one mutation that also refreshes that copy and the next numbers.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { type InvoiceSeries, STANDARD_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import type { SyncInvoiceSeries } from "#shared/sync/tables.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { useBillingPolicy } from "./billing-policy.ts";
import { useCurrentBranchId } from "./current-branch.ts";
import { useCopyToCounter } from "./device-state.ts";
import { withOfflineFallback } from "./offline-read.ts";
import { INVOICE_SERIES_QUERY_KEYS, NEXT_NUMBER_QUERY_KEY } from "./sales-keys.ts";
import { useSettings } from "./settings.ts";
import type { RecordChange } from "./writes.ts";

export const INVOICE_SERIES_STALE_MS = 5 * 60_000;

/** The counter's copy does not say whether a series was used: to be safe, it was. */
export const seriesFromMirror = ({ updatedAt: _, ...series }: SyncInvoiceSeries): InvoiceSeries => ({
  ...series,
  used: true,
});

export function useInvoiceSeries() {
  const { db } = usePlatform();
  return useQuery({
    queryKey: INVOICE_SERIES_QUERY_KEYS.all,
    staleTime: INVOICE_SERIES_STALE_MS,
    queryFn: () =>
      withOfflineFallback(
        db,
        async () => (await api.invoiceSeries.list()).series,
        async () => (await db.invoiceSeries()).map(seriesFromMirror),
      ),
    // The cache keeps the fallback's whole answer; callers get the bare list.
    select: ({ data }) => data,
  });
}

export const invoiceSeriesLabel = (series: Pick<InvoiceSeries, "name" | "prefix">) =>
  `${series.name} (${series.prefix})`;

/**
 * Null without an id, for an unknown one, and until the list is there.
 */
export function useInvoiceSeriesLabel(id: string | null | undefined): string | null {
  const series = useInvoiceSeries().data?.find((known) => known.id === id);
  return series ? invoiceSeriesLabel(series) : null;
}

/** Which series a new bill of this branch may be numbered in. */
export function useInvoiceSeriesPicker() {
  const branchId = useCurrentBranchId();
  const { invoiceSeriesEnabled } = useBillingPolicy();
  const all = useInvoiceSeries().data ?? [];
  const standardPrefix = useSettings().numbering.formats.invoice.prefix;

  // The list covers all branches, so other branches' series and retired ones are dropped here. A
  // retired default therefore no longer counts as the default.
  const series = all.filter((known) => known.branchId === branchId && !known.retired);
  const defaultValue = series.find((known) => known.isDefault)?.id ?? STANDARD_INVOICE_SERIES;
  const standard = standardPrefix
    ? translate("invoiceSeries.standardNamed", { prefix: standardPrefix })
    : translate("invoiceSeries.standard");
  // An empty choice means that nobody has picked yet, and stands for the default.
  const shown = (choice: string) => choice || defaultValue;
  return {
    show: invoiceSeriesEnabled && series.length > 0,
    options: [
      { value: STANDARD_INVOICE_SERIES, label: standard },
      ...series.map((known) => ({ value: known.id, label: invoiceSeriesLabel(known) })),
    ],
    defaultValue,
    shown,
    // A choice that is not among this branch's series, such as the standard one, gets the prefix
    // from the settings. With a default series prefixed "B" and no choice made, the answer is "B".
    prefix: (choice: string) => series.find((known) => known.id === shown(choice))?.prefix ?? standardPrefix,
  };
}

/** Done when the series and the next numbers are both read again. */
function useInvoiceSeriesMutation<Input>(write: (input: Input) => Promise<unknown>) {
  const queryClient = useQueryClient();
  const copyToCounter = useCopyToCounter();
  // Both are invalidated together, since a changed series can change which number comes next.
  const readBoth = () =>
    Promise.all([
      queryClient.invalidateQueries({ queryKey: INVOICE_SERIES_QUERY_KEYS.all }),
      queryClient.invalidateQueries({ queryKey: NEXT_NUMBER_QUERY_KEY }),
    ]);
  return useMutation({
    mutationFn: write,
    onSuccess: () => {
      // Started but not waited for. The returned promise below is what keeps the mutation pending
      // until both readings are done.
      copyToCounter();
      return readBoth();
    },
    // It may have been done all the same.
    onError: () => void readBoth(),
  });
}

export const useCreateInvoiceSeries = () => useInvoiceSeriesMutation(api.invoiceSeries.create);
/**
 * A mutation takes a single argument, so id and input travel as one object and are parted here.
 */
export const useUpdateInvoiceSeries = () =>
  useInvoiceSeriesMutation(({ id, input }: RecordChange<Parameters<typeof api.invoiceSeries.update>[1]>) =>
    api.invoiceSeries.update(id, input),
  );
export const useRemoveInvoiceSeries = () => useInvoiceSeriesMutation(api.invoiceSeries.remove);
