import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import type { PosDocType } from "#ui/billing/constants.ts";
import { useToday } from "#ui/data/day.ts";
import { useInvoiceSeriesPicker } from "#ui/data/invoice-series.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { NEXT_NUMBER_QUERY_KEY } from "#ui/data/sales-keys.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

/** The number that a document saved now would get; null while nobody can tell. */
export function useNextDocumentNumber(docType: PosDocType, series: string): string | null {
  // In an outage the counter numbers by itself.
  const isOffline = useOfflineMode();
  const { data } = useQuery({
    // On 1 April the numbers begin anew.
    queryKey: [...NEXT_NUMBER_QUERY_KEY, docType, docType === "invoice" ? series : "", useToday()],
    staleTime: 60_000,
    retry: false,
    queryFn: () =>
      docType === "estimate"
        ? api.estimates.nextNumber()
        : api.bills.nextNumber(series ? { invoiceSeries: series } : {}),
  });
  return (!isOffline && data?.number) || null;
}

interface DocumentNumberFieldProps {
  docType: PosDocType;
  series?: string;
  onSeries?: ((series: string) => void) | undefined;
  seriesGuide: string;
  className?: string;
}

/** The next number, with the choice of its series in front where the shop has several. */
export function DocumentNumberField(props: DocumentNumberFieldProps) {
  const { docType, series = "", onSeries, seriesGuide, className } = props;
  const number = useNextDocumentNumber(docType, series);
  const picker = useInvoiceSeriesPicker();
  const auto = <span className="text-ink-3">{translate("billing.pos.autoNumber")}</span>;
  // One that was chosen before the counter went to another branch has to be given up there.
  const isOffered = picker.options.some(({ value }) => value === picker.shown(series));
  if (!onSeries || docType === "estimate" || (isOffered && !picker.show)) {
    return <span className={classList("truncate", className)}>{number ?? auto}</span>;
  }

  const prefix = isOffered ? picker.prefix(series) : "";
  const rest = number?.startsWith(prefix) ? number.slice(prefix.length) : number;
  return (
    <span className={classList("flex min-w-0 items-center gap-1", className)}>
      <SelectDropdown
        ariaLabel={translate("invoiceSeries.series")}
        value={picker.shown(series)}
        options={picker.options}
        onChange={onSeries}
        triggerContent={prefix || translate("invoiceSeries.series")}
        menuWidth={220}
        chevronSize={12}
        className="slot-field w-auto! flex-none"
        guide={seriesGuide}
      />
      <span className="truncate">{rest ?? auto}</span>
    </span>
  );
}
