import type { PayableRow, PayablesQuery } from "#shared/reports/party-balances.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { Filters } from "#ui/api/calls.ts";
import { usePayables } from "#ui/data/accounting.ts";
import { useExport } from "#ui/export/use-export.ts";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BAND_COLOURS } from "../band-colours.ts";
import { AgeingScreen } from "./ageing-screen.tsx";
import { AgeingPartyCell, AgeingRowAction } from "./parts.tsx";
import { payablesExport } from "./payables-export.ts";
import { nextDueLabel, nextDueTone } from "./texts.ts";
import { useAgeingFilter } from "./use-ageing-filter.ts";

const BANDS = [
  {
    band: "notDue",
    label: "accounting.ap.notDue",
    sub: "accounting.ap.withinTerms",
    colour: BAND_COLOURS.fine,
    guide: "accounting.ap.band-not-due",
  },
  {
    band: "dueIn7Days",
    label: "accounting.ap.dueIn7",
    sub: null,
    colour: BAND_COLOURS.late,
    guide: "accounting.ap.band-due-7",
  },
  {
    band: "overdue",
    label: "accounting.ap.overdue",
    sub: null,
    colour: BAND_COLOURS.overdue,
    guide: "accounting.ap.band-overdue",
  },
  {
    band: "msme",
    label: "accounting.ap.msme",
    sub: "accounting.ap.msmeSub",
    colour: BAND_COLOURS.soon,
    guide: "accounting.ap.band-msme",
  },
] as const;

/** Which suppliers the shop owes, and by when. */
export function PayablesScreen() {
  const narrowing = useAgeingFilter<(typeof BANDS)[number]["band"]>("ap");
  const list = usePayables(narrowing.filter);
  const rows = list.data?.rows ?? [];
  const canPay = usePermission("accounting.payable.pay");
  const exportFile = useExport();
  return (
    <AgeingScreen
      book="ap"
      bands={BANDS}
      narrowing={narrowing}
      list={list}
      parties={list.data?.aging.supplierCount}
      canRecord={canPay}
      tools={
        <ExportButton
          right="reports.export"
          size="tool"
          label={translate("accounting.ap.export")}
          disabled={rows.length === 0}
          list={list}
          onExport={(format) => void exportFile(format, payablesExport(rows, narrowedTo(list.answered)))}
          guide="accounting.ap.export"
        />
      }
      heads={
        <>
          <TableHeadCell>{translate("accounting.ap.colSupplier")}</TableHeadCell>
          <TableHeadCell align="right" className="w-[16%] pr-6!">
            {translate("accounting.ap.colPayable")}
          </TableHeadCell>
          <TableHeadCell className="w-[16%]">{translate("accounting.ap.colNextDue")}</TableHeadCell>
          <TableHeadCell className="w-[12%]">{translate("accounting.ap.colMsme")}</TableHeadCell>
          <TableHeadCell className="w-28" />
        </>
      }
      columns={5}
    >
      {(row, onRecord) => (
        <PayableTableRow
          key={row.supplierId}
          row={row}
          onPay={canPay ? () => onRecord({ kind: "supplier", supplier: row }) : undefined}
        />
      )}
    </AgeingScreen>
  );
}

/** A line each, for the file. */
function narrowedTo({ search, band }: Filters<PayablesQuery>): string[] {
  const label = BANDS.find((one) => one.band === band)?.label;
  return [...(search ? [`“${search}”`] : []), ...(label ? [translate(label)] : [])];
}

interface PayableTableRowProps {
  row: PayableRow;
  /** Only for who may pay. */
  onPay: (() => void) | undefined;
}

function PayableTableRow({ row, onPay }: PayableTableRowProps) {
  const { supplierName, gstin, billCount, payable, nextDueDate, nextDueDays, isMsme } = row;
  const bills = pluralize(billCount, translate("accounting.ap.bill"), translate("accounting.ap.bills"));
  const isOwed = Number(payable) > 0;
  return (
    <TableRow
      named={supplierName}
      className="group cursor-default"
      {...guideId("accounting.ap.supplier-row")}
    >
      <AgeingPartyCell name={supplierName} sub={bills + (gstin ? ` · GSTIN ${gstin}` : "")} />
      <TableCell align="right" className="pr-6! font-semibold">
        {formatRupees(payable)}
      </TableCell>
      <TableCell>
        <span className="block">{nextDueDate ? formatDayMonthYear(nextDueDate) : "-"}</span>
        {nextDueDays !== null && (
          <ToneBadge tone={nextDueTone(nextDueDays)}>{nextDueLabel(nextDueDays)}</ToneBadge>
        )}
      </TableCell>
      <TableCell className={isMsme ? undefined : "text-ink-3"}>
        {isMsme ? (
          <ToneBadge tone="warning">
            <Icon name="shield" size={12} />
            {translate("accounting.ap.msme45Day")}
          </ToneBadge>
        ) : (
          "-"
        )}
      </TableCell>
      {onPay ? (
        <AgeingRowAction
          label={translate("accounting.ap.pay")}
          title={translate(isOwed ? "accounting.ap.recordPayment" : "accounting.ap.nothingToPay")}
          inert={!isOwed}
          onClick={onPay}
          guide="accounting.ap.row-pay"
        />
      ) : (
        <TableCell />
      )}
    </TableRow>
  );
}
