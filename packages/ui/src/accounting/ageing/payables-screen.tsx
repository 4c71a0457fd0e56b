import type { PayableRow, PayablesQuery } from "#shared/reports/party-balances.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { useExport } from "#ui/export/use-export.ts";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import type { Column } from "#ui/kit/list/columns.tsx";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BAND_COLOURS } from "../band-colours.ts";
import { AgeingScreen, useAgeingFilter } from "./ageing-screen.tsx";
import { AgeingParty, AgeingRowAction } from "./parts.tsx";
import { nextDueLabel, nextDueTone } from "./texts.ts";

const BANDS = [
  {
    band: "notDue",
    label: "accounting.ap.notDue",
    sub: "accounting.ap.withinTerms",
    colour: BAND_COLOURS.fine,
    guide: "not-due",
  },
  { band: "dueIn7Days", label: "accounting.ap.dueIn7", colour: BAND_COLOURS.late, guide: "due-7" },
  { band: "overdue", label: "accounting.ap.overdue", colour: BAND_COLOURS.overdue, guide: "overdue" },
  {
    band: "msme",
    label: "accounting.ap.msme",
    sub: "accounting.ap.msmeSub",
    colour: BAND_COLOURS.soon,
    guide: "msme",
  },
] as const;

const COLUMNS: readonly Column<PayableRow>[] = [
  {
    label: translate("accounting.ap.colSupplier"),
    width: 290,
    title: (row) => row.supplierName,
    cell: ({ supplierName, billCount, gstin }) => {
      const bills = pluralize(billCount, translate("accounting.ap.bill"), translate("accounting.ap.bills"));
      return <AgeingParty name={supplierName} sub={bills + (gstin ? ` · GSTIN ${gstin}` : "")} />;
    },
  },
  {
    label: translate("accounting.ap.colPayable"),
    width: 110,
    isAmount: true,
    look: "font-semibold",
    cell: (row) => formatRupees(row.payable),
  },
  {
    label: translate("accounting.ap.colNextDue"),
    width: 120,
    cell: ({ nextDueDate, nextDueDays }) => (
      <>
        <span className="block">{nextDueDate ? formatDayMonthYear(nextDueDate) : "-"}</span>
        {nextDueDays !== null && (
          <ToneBadge tone={nextDueTone(nextDueDays)}>{nextDueLabel(nextDueDays)}</ToneBadge>
        )}
      </>
    ),
  },
  {
    label: translate("accounting.ap.colMsme"),
    width: 110,
    look: ({ isMsme }) => (isMsme ? undefined : "text-ink-3"),
    cell: ({ isMsme }) =>
      isMsme ? (
        <ToneBadge tone="warning">
          <Icon name="shield" size={12} />
          {translate("accounting.ap.msme45Day")}
        </ToneBadge>
      ) : (
        "-"
      ),
  },
];

/** Which suppliers the shop owes, and by when. */
export function PayablesScreen() {
  const narrowing = useAgeingFilter<(typeof BANDS)[number]["band"]>("ap");
  const list = useReadAnswer(api.accounting.payables, narrowing.filter);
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
          disabled={rows.length === 0}
          list={list}
          onExport={(format) => void exportFile(format, payablesExport(rows, narrowedTo(list.answered)))}
          guide="accounting.ap.export"
        />
      }
      keyOf={(row) => row.supplierId}
      rowProps={(row) => ({
        named: row.supplierName,
        className: "group cursor-default",
        ...guideId("accounting.ap.supplier-row"),
      })}
      columns={(onRecord) => [
        ...COLUMNS,
        {
          label: "",
          width: 112,
          isAmount: true,
          cell: (supplier) => {
            const isOwed = Number(supplier.payable) > 0;
            return (
              canPay && (
                <AgeingRowAction
                  label={translate("accounting.ap.pay")}
                  title={translate(isOwed ? "accounting.ap.recordPayment" : "accounting.ap.nothingToPay")}
                  inert={!isOwed}
                  onClick={() => onRecord({ kind: "supplier", supplier })}
                  guide="accounting.ap.row-pay"
                />
              )
            );
          },
        },
      ]}
    />
  );
}

/** A line each, for the file. */
function narrowedTo({ search, band }: Filters<PayablesQuery>): string[] {
  const label = BANDS.find((one) => one.band === band)?.label;
  return [...(search ? [`“${search}”`] : []), ...(label ? [translate(label)] : [])];
}

const payablesExport = (rows: readonly PayableRow[], details: readonly string[]): ExportSpec => ({
  fileBase: "payables",
  title: translate("accounting.ap.title"),
  details,
  table: {
    columns: [
      { header: translate("accounting.ap.colSupplier"), type: "text" },
      { header: "GSTIN", type: "text" },
      { header: translate("accounting.ap.colNextDue"), type: "date" },
      { header: translate("accounting.ap.colMsme"), type: "text" },
      { header: translate("accounting.ap.colPayable"), type: "money" },
    ],
    rows: rows.map(({ supplierName, gstin, nextDueDate, isMsme, payable }) => [
      supplierName,
      gstin,
      nextDueDate,
      isMsme ? translate("accounting.ap.msme45Day") : null,
      payable,
    ]),
  },
});
