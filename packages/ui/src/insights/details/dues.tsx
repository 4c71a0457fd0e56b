import type { DuesDetail as DuesFigures } from "#shared/reports/dashboard-details.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useDashboardDetail } from "#ui/data/dashboard.ts";
import { CardSection, SectionNote, SectionRow } from "#ui/figures/card-section.tsx";
import { customerCountText } from "#ui/figures/cards/figure-cards.tsx";
import { HBarChart } from "#ui/figures/charts/h-bar-chart.tsx";
import { KpiTiles } from "#ui/figures/kpi-tile.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import {
  formatCount,
  formatRupees,
  formatRupeesCompact,
  formatRupeesRounded,
  sumAmountsExact,
} from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { useWayTo } from "#ui/session/places.ts";
import { type DetailProps, InsightQueryState } from "../detail-page.tsx";
import { DetailTable } from "../detail-table.tsx";

const GUIDE = "insights.detail-dues";

type Receivables = DuesFigures["receivables"];
const BANDS = ["current", "days1To30", "days31To60", "days60Plus"] as const;

/** What customers owe, as of today. */
export function DuesDetail({ query, toolbar }: DetailProps) {
  const read = useDashboardDetail("dues", query);
  return (
    <InsightQueryState toolbar={toolbar()} query={read}>
      {(detail) => <DuesDetailBody {...detail.receivables} />}
    </InsightQueryState>
  );
}

const DuesDetailBody = ({ aging, rows }: Receivables) => (
  <>
    <KpiTiles
      figures={{
        total: [translate("analytics.kpi.dues"), formatRupeesRounded(aging.total)],
        customers: [translate("analytics.kpi.dueCustomers"), formatCount(aging.customerCount)],
        overdue: [
          translate("analytics.kpi.overdue"),
          formatRupeesRounded(
            sumAmountsExact(aging.days1To30.amount, aging.days31To60.amount, aging.days60Plus.amount),
          ),
        ],
        current: [translate("analytics.kpi.notDue"), formatRupeesRounded(aging.current.amount)],
      }}
      main="total"
      guide={GUIDE}
    />
    <SectionRow>
      <Aging aging={aging} />
    </SectionRow>
    <DueCustomers rows={rows} count={aging.customerCount} />
  </>
);

function Aging({ aging }: Pick<Receivables, "aging">) {
  const openBooks = useWayTo()(ACCOUNTING_ROUTES.receivables);
  return (
    <CardSection
      title={translate("analytics.aging.title")}
      meta={translate("analytics.aging.meta")}
      control={
        openBooks && (
          <Button variant="ghost" size="sm" onClick={openBooks}>
            {translate("analytics.openReceivables")}
          </Button>
        )
      }
      guide={`${GUIDE}.aging`}
    >
      <HBarChart
        points={BANDS.map((band) => ({
          label: translate(`analytics.aging.${band}`),
          value: Number(aging[band].amount),
        }))}
        format={formatRupeesCompact}
        description={translate("analytics.aging.title")}
      />
    </CardSection>
  );
}

function DueCustomers({ rows, count }: Pick<Receivables, "rows"> & { count: number }) {
  const wayTo = useWayTo();
  return (
    <CardSection
      title={translate("analytics.dueCustomers")}
      meta={customerCountText(count)}
      guide={`${GUIDE}.table`}
      flush
    >
      {rows.length === 0 ? (
        <SectionNote flush>{translate("analytics.noDues")}</SectionNote>
      ) : (
        <DetailTable
          rows={rows}
          keyOf={({ customerId, invoice }) => customerId ?? invoice?.id ?? ""}
          wayOf={({ customerId, invoice }) =>
            wayTo(customerId ? CUSTOMER_PATHS.ledgerOf(customerId) : BILLING_ROUTES.bill(invoice?.id ?? ""))
          }
          columns={[
            { head: translate("analytics.col.customer"), isText: true, cell: (row) => row.customerName },
            { head: translate("analytics.col.phone"), isText: true, cell: (row) => row.phone ?? "—" },
            { head: translate("analytics.col.openInvoices"), cell: (row) => row.openInvoices },
            {
              head: translate("analytics.col.outstanding"),
              cell: (row) => (
                <span className="font-medium text-danger-ink">{formatRupees(row.outstanding)}</span>
              ),
            },
            { head: translate("analytics.col.overdue"), cell: (row) => formatRupees(row.overdue) },
            {
              head: translate("analytics.col.oldest"),
              cell: ({ oldestInvoiceDate, oldestInvoiceDays }) =>
                oldestInvoiceDate
                  ? translate("analytics.oldestDays", {
                      date: formatDayMonthYear(oldestInvoiceDate),
                      days: oldestInvoiceDays ?? 0,
                    })
                  : "—",
            },
          ]}
        />
      )}
    </CardSection>
  );
}
