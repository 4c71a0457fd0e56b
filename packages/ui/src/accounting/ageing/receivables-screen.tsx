import type { ReceivableRow } from "#shared/reports/party-balances.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { advanceText } from "#ui/data/customers.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import type { Column } from "#ui/kit/list/columns.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useWayTo } from "#ui/session/places.ts";
import { BAND_COLOURS } from "../band-colours.ts";
import { AgeingScreen, useAgeingFilter } from "./ageing-screen.tsx";
import { AgeingParty, AgeingRowAction } from "./parts.tsx";
import { invoiceAgeLabel, oldestInvoiceTone } from "./texts.ts";

const BANDS = [
  {
    band: "current",
    label: "accounting.ar.current",
    sub: "accounting.ar.notYetDue",
    colour: BAND_COLOURS.fine,
    guide: "current",
  },
  { band: "days1To30", label: "accounting.ar.days1To30", colour: BAND_COLOURS.soon, guide: "1-30" },
  { band: "days31To60", label: "accounting.ar.days31To60", colour: BAND_COLOURS.late, guide: "31-60" },
  {
    band: "days60Plus",
    label: "accounting.ar.days60Plus",
    colour: BAND_COLOURS.overdue,
    guide: "60-plus",
  },
] as const;

const COLUMNS: readonly Column<ReceivableRow>[] = [
  {
    label: translate("accounting.ar.colCustomer"),
    width: 250,
    title: (row) => row.customerName,
    cell: ({ customerName, phone, invoice, openInvoices }) => {
      // Who left no name stands there by the invoice's number.
      const isNameless = invoice?.billNumber === customerName;
      const invoices = isNameless
        ? translate("words.walkIn")
        : (invoice?.billNumber ??
          pluralize(
            openInvoices,
            translate("accounting.ar.openInvoice"),
            translate("accounting.ar.openInvoices"),
          ));
      return <AgeingParty name={customerName} sub={[invoices, phone].filter(Boolean).join(" · ")} />;
    },
  },
  {
    label: translate("accounting.ar.colOutstanding"),
    width: 120,
    isAmount: true,
    look: "font-semibold",
    cell: (row) => (
      <>
        {formatRupees(row.outstanding)}
        <span className="block truncate text-label font-normal text-ink-3">{advanceText(row)}</span>
      </>
    ),
  },
  {
    label: translate("accounting.ar.colCurrent"),
    width: 90,
    isAmount: true,
    cell: (row) => formatRupees(row.current),
  },
  {
    label: translate("accounting.ar.colOverdue"),
    width: 100,
    isAmount: true,
    look: ({ overdue }) => (Number(overdue) > 0 ? "font-semibold text-danger-ink" : "text-ink-3"),
    cell: ({ overdue }) => (Number(overdue) > 0 ? formatRupees(overdue) : "-"),
  },
  {
    label: translate("accounting.ar.colOldest"),
    width: 120,
    cell: ({ oldestInvoiceDate, oldestInvoiceDays }) => (
      <>
        <span className="block">{oldestInvoiceDate ? formatDayMonthYear(oldestInvoiceDate) : "-"}</span>
        {oldestInvoiceDays !== null && (
          <ToneBadge tone={oldestInvoiceTone(oldestInvoiceDays)}>
            {invoiceAgeLabel(oldestInvoiceDays)}
          </ToneBadge>
        )}
      </>
    ),
  },
];

/** Which customers owe the shop, and since when. */
export function ReceivablesScreen() {
  const narrowing = useAgeingFilter<(typeof BANDS)[number]["band"]>("ar");
  const list = useReadAnswer(api.accounting.receivables, narrowing.filter);
  const canRecord = usePermission("billing.payment.record");
  const wayTo = useWayTo();
  return (
    <AgeingScreen
      book="ar"
      bands={BANDS}
      narrowing={narrowing}
      list={list}
      parties={list.data?.aging.customerCount}
      canRecord={canRecord}
      keyOf={({ customerId, invoice }) => customerId ?? invoice?.id ?? ""}
      rowProps={({ customerName, customerId, invoice }) => ({
        named: customerName,
        className: "group cursor-default",
        onClick: wayTo(customerId ? CUSTOMER_PATHS.view(customerId) : BILLING_ROUTES.bill(invoice?.id ?? "")),
        ...guideId("accounting.ar.customer-row"),
      })}
      columns={(onRecord) => [
        ...COLUMNS,
        {
          label: "",
          width: 112,
          isAmount: true,
          hasButtons: true,
          cell: ({ customerId: id, customerName: name, outstanding: due, invoice }) => (
            <AgeingRowAction
              label={translate("accounting.ar.receipt")}
              title={translate("accounting.ar.receipt")}
              inert={!canRecord}
              onClick={() => {
                if (id) onRecord({ kind: "customer", id, name, due });
                else if (invoice) onRecord({ kind: "invoice", bill: { ...invoice, customerName: name } });
              }}
              guide="accounting.ar.row-receipt"
            />
          ),
        },
      ]}
    />
  );
}
