import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { useToday } from "#ui/data/day.ts";
import { useDevice } from "#ui/data/device-state.ts";
import { useInvoiceSeriesPicker } from "#ui/data/invoice-series.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { NEXT_NUMBER_QUERY_KEY } from "#ui/data/sales-keys.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import type { PosDocType } from "../constants.ts";
import { BEGINS_SALE } from "../hand-over/next-customer.ts";
import { changedNumber } from "../sale/open-bill.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";

/** The number that a document saved now would get; null while nobody can tell. */
export function useNextDocumentNumber(docType: PosDocType, series: string): string | null {
  // In an outage the counter numbers by itself.
  const isOffline = useOfflineMode();
  // By its own clock, which somebody has called wrong, the server may tell a number of another year; or one that somebody
  // holds, whose paper it does not have.
  const isWrong = useDevice(({ clocks, sync }) => clocks?.believed === "computer" || sync.isBehind);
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
  return (!isOffline && !isWrong && data?.number) || null;
}

interface DocumentNumberFieldProps {
  bill: Pick<OpenBillState, "docType" | "saved" | "invoiceSeries" | "patch">;
  /** Given where the series can be chosen. */
  seriesGuide?: string;
  className?: string;
}

/** The number of the document that is being changed, or else the next one. */
export function DocumentNumberField(props: DocumentNumberFieldProps) {
  const changed = changedNumber(props.bill);
  if (changed === null) return <NextNumber {...props} />;
  return <span className={classList("truncate", props.className)}>{changed}</span>;
}

/** With the choice of its series in front, where the shop has several. */
function NextNumber({ bill, seriesGuide, className }: DocumentNumberFieldProps) {
  const { docType, invoiceSeries: series, patch } = bill;
  const number = useNextDocumentNumber(docType, series);
  const picker = useInvoiceSeriesPicker();
  const auto = <span className="text-ink-3">{translate("billing.pos.autoNumber")}</span>;
  // One that was chosen before the counter went to another branch has to be given up there.
  const isOffered = picker.options.some(({ value }) => value === picker.shown(series));
  if (!seriesGuide || docType === "estimate" || (isOffered && !picker.show)) {
    return <span className={classList("truncate", className)}>{number ?? auto}</span>;
  }

  const prefix = isOffered ? picker.prefix(series) : "";
  const rest = number?.startsWith(prefix) ? number.slice(prefix.length) : number;
  return (
    <span className={classList("flex min-w-0 items-center gap-1", className)}>
      <SelectDropdown
        {...BEGINS_SALE}
        ariaLabel={translate("invoiceSeries.series")}
        value={picker.shown(series)}
        options={picker.options}
        onChange={(invoiceSeries) => patch({ invoiceSeries })}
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
