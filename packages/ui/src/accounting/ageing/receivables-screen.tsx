import type { ReceivableRow } from "#shared/reports/party-balances.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useReceivables } from "#ui/data/accounting.ts";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useWayTo } from "#ui/session/places.ts";
import { BAND_COLOURS } from "../band-colours.ts";
import { AgeingScreen } from "./ageing-screen.tsx";
import { AgeingPartyCell, AgeingRowAction } from "./parts.tsx";
import { invoiceAgeLabel, oldestInvoiceTone } from "./texts.ts";
import { useAgeingFilter } from "./use-ageing-filter.ts";

const BANDS = [
  {
    band: "current",
    label: "accounting.ar.current",
    sub: "accounting.ar.notYetDue",
    colour: BAND_COLOURS.fine,
    guide: "accounting.ar.band-current",
  },
  {
    band: "days1To30",
    label: "accounting.ar.days1To30",
    sub: null,
    colour: BAND_COLOURS.soon,
    guide: "accounting.ar.band-1-30",
  },
  {
    band: "days31To60",
    label: "accounting.ar.days31To60",
    sub: null,
    colour: BAND_COLOURS.late,
    guide: "accounting.ar.band-31-60",
  },
  {
    band: "days60Plus",
    label: "accounting.ar.days60Plus",
    sub: null,
    colour: BAND_COLOURS.overdue,
    guide: "accounting.ar.band-60-plus",
  },
] as const;

/** Which customers owe the shop, and since when. */
export function ReceivablesScreen() {
  const narrowing = useAgeingFilter<(typeof BANDS)[number]["band"]>("ar");
  const list = useReceivables(narrowing.filter);
  const canRecord = usePermission("billing.payment.record");
  return (
    <AgeingScreen
      book="ar"
      bands={BANDS}
      narrowing={narrowing}
      list={list}
      parties={list.data?.aging.customerCount}
      canRecord={canRecord}
      heads={
        <>
          <TableHeadCell>{translate("accounting.ar.colCustomer")}</TableHeadCell>
          <TableHeadCell align="right" className="w-[14%]">
            {translate("accounting.ar.colOutstanding")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-[14%]">
            {translate("accounting.ar.colCurrent")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-[14%] pr-6!">
            {translate("accounting.ar.colOverdue")}
          </TableHeadCell>
          <TableHeadCell className="w-[16%]">{translate("accounting.ar.colOldest")}</TableHeadCell>
          <TableHeadCell className="w-28" />
        </>
      }
      columns={6}
    >
      {(row, onRecord) => (
        <ReceivableTableRow
          key={row.customerId}
          row={row}
          canRecord={canRecord}
          onReceipt={() => {
            const { customerId: id, customerName: name, outstanding: due } = row;
            onRecord({ kind: "customer", id, name, due });
          }}
        />
      )}
    </AgeingScreen>
  );
}

interface ReceivableTableRowProps {
  row: ReceivableRow;
  canRecord: boolean;
  onReceipt: () => void;
}

function ReceivableTableRow({ row, canRecord, onReceipt }: ReceivableTableRowProps) {
  const wayTo = useWayTo();
  const { customerId, customerName, phone, openInvoices, overdue, oldestInvoiceDate, oldestInvoiceDays } =
    row;
  const invoices = pluralize(
    openInvoices,
    translate("accounting.ar.openInvoice"),
    translate("accounting.ar.openInvoices"),
  );
  const isLate = Number(overdue) > 0;
  return (
    <TableRow
      named={customerName}
      className="group cursor-default"
      onClick={wayTo(CUSTOMER_PATHS.view(customerId))}
      {...guideId("accounting.ar.customer-row")}
    >
      <AgeingPartyCell name={customerName} sub={[invoices, phone].filter(Boolean).join(" · ")} />
      <TableCell align="right" className="font-semibold">
        {formatRupees(row.outstanding)}
      </TableCell>
      <TableCell align="right">{formatRupees(row.current)}</TableCell>
      <TableCell
        align="right"
        className={isLate ? "pr-6! font-semibold text-danger-ink" : "pr-6! text-ink-3"}
      >
        {isLate ? formatRupees(overdue) : "-"}
      </TableCell>
      <TableCell>
        <span className="block">{oldestInvoiceDate ? formatDayMonthYear(oldestInvoiceDate) : "-"}</span>
        {oldestInvoiceDays !== null && (
          <ToneBadge tone={oldestInvoiceTone(oldestInvoiceDays)}>
            {invoiceAgeLabel(oldestInvoiceDays)}
          </ToneBadge>
        )}
      </TableCell>
      <AgeingRowAction
        label={translate("accounting.ar.receipt")}
        title={translate("accounting.ar.receipt")}
        inert={!canRecord}
        onClick={onReceipt}
        guide="accounting.ar.row-receipt"
      />
    </TableRow>
  );
}
