import { detailLine } from "#ui/export/heading.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useInvoiceSeriesFilter } from "#ui/sales/bills/series-filter.ts";

/** "Sep 2026 · GSTIN 29AAAAA0000A1Z5"; whose return it is, is known with its answer. */
export const gstHeading = (period: string, registration: { gstin: string | null } | undefined) =>
  registration
    ? `${period} · ${translate("reports.gst.gstin")} ${registration.gstin ?? translate("reports.gst.noGstin")}`
    : period;

/** What the rows of a file were narrowed to, in words. */
export function useNarrowedDetails() {
  const { options } = useInvoiceSeriesFilter();
  return ({ search, invoiceSeries }: { search?: string | null; invoiceSeries?: string | null }): string[] => {
    const series = options.find(({ value }) => value === invoiceSeries)?.label ?? invoiceSeries;
    return [
      ...(search ? [`“${search}”`] : []),
      ...(series ? [detailLine(translate("invoiceSeries.series"), series)] : []),
    ];
  };
}
