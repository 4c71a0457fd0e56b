/*
 * Describes the list of bills as data: its columns, filters, sort orders and opening state, all
 * handed to listOf. The cell functions turn a bill into content when a row is drawn, with
 * BillNumber and TwoLines for the cells that need more than a plain text. The list opens on
 * today's finalized bills, latest date first. Titles and labels are translated once, as the module
 * loads, whereas texts inside the cell functions are looked up at drawing.
 */
import type { ListBillsQuery } from "#shared/commerce/bills.ts";
import { PAYMENT_METHODS } from "#shared/commerce/fields.ts";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import type { ListedBill } from "#ui/data/bills.ts";
import { SALESPERSON_CHOICES } from "#ui/data/choices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { listOf } from "#ui/lists/record-list.tsx";
import { PEOPLE_FILTERS } from "../people-filters.ts";
import { billDay } from "./bill-day.ts";
import { BillPaymentPill } from "./payment-pill.tsx";
import { useInvoiceSeriesFilter } from "./series-filter.ts";

/**
 * Shared by the payment status, payment type and due filters; the status filter has a translated
 * one of its own. The const assertion keeps the value as the literal "all" and not just a string.
 */
const ALL = { value: "all", label: "All" } as const;

/** The shop's register of invoices. */
export const BILLS = listOf<ListedBill, ListBillsQuery>()({
  id: "bills",
  guide: "billing.bills",
  guides: {
    range: "date-range-btn",
    rangePanel: "date-range-panel",
    table: "list",
    tickAll: "select-all",
    tick: "select-row",
  },
  title: translate("nav.invoices"),
  searchLabel: translate("billing.bills.searchPlaceholder"),
  offline: translate("billing.bills.offlineNotice"),
  ticks: { all: translate("billing.bills.selectAll"), one: translate("billing.bills.selectRow") },
  rows: "roomy",
  actionsWidth: 140,
  // Falls back to an empty text, not to the dash that the number cell shows, as a dash would name
  // nothing.
  nameOf: ({ billNumber, draftNumber }) => billNumber ?? draftNumber ?? "",
  columnChoice: { subtitle: translate("billing.bills.columnsSub"), iconOnly: false },
  columns: {
    number: {
      label: translate("billing.bills.sortByInvoiceNo"),
      width: 116,
      sort: "billNumber",
      look: "font-medium",
      // The sort field is billNumber alone, though a draft shows its draftNumber in this column.
      cell: (bill) => <BillNumber bill={bill} />,
    },
    date: {
      label: translate("words.date"),
      width: 100,
      sort: "date",
      // The day and its note both come from billDay, so the wording of dates is decided there.
      // TwoLines is a const set further down, which works because it is looked up only when the
      // cell runs; calling the cell while this module loads would throw.
      cell: (bill) => {
        const { day, note } = billDay(bill);
        return <TwoLines first={day} second={note} />;
      },
    },
    customer: {
      label: translate("words.customer"),
      width: 140,
      sort: "customerName",
      // With || an empty name is treated like a missing one: the walk-in text takes its place, in
      // normal weight. The phone still shows below it if there is one.
      cell: ({ customerName, customerPhone }) => (
        <TwoLines
          first={customerName || translate("billing.bills.walkIn")}
          second={customerPhone}
          isMain={Boolean(customerName)}
        />
      ),
    },
    amount: {
      label: translate("words.amount"),
      width: 90,
      isAmount: true,
      sort: "total",
      look: "font-medium",
      // Sorted by the field total, so the order follows the stored amount and not the rounded
      // text.
      cell: (bill) => formatRupeesRounded(bill.total),
    },
    payment: {
      label: translate("words.payment"),
      width: 110,
      // This column names no sort field. Sorting by what is owed is offered through "due" in
      // sorts, which has no column.
      cell: (bill) => <BillPaymentPill bill={bill} />,
    },
    salesperson: {
      label: translate("words.salesperson"),
      width: 110,
      isExtra: true,
      isWide: true,
      // Gives the bare name, without the dash, so a bill with no salesperson hands over no text
      // for a tooltip.
      title: (bill) => bill.salespersonName,
      // Only null or undefined turns into the dash; an empty name would stay empty.
      cell: (bill) => bill.salespersonName ?? "-",
    },
    gst: {
      label: translate("billing.bills.colGst"),
      width: 80,
      isAmount: true,
      isExtra: true,
      isWide: true,
      // Tax of the whole bill, rounded like the amount column, so the two can be read side by
      // side.
      cell: (bill) => formatRupeesRounded(bill.taxAmount),
    },
    margin: {
      label: translate("billing.bills.colMargin"),
      width: 80,
      isExtra: true,
      isPending: true,
      // Takes no bill at all: the column shows a dash in each row and is marked isPending.
      cell: () => "-",
    },
  },
  filters: {
    status: {
      label: translate("words.status"),
      options: [
        { value: "all", label: translate("words.all") },
        { value: "finalized", label: translate("billing.bills.tabIssued") },
        { value: "voided", label: translate("billing.bills.tabCancelled") },
        { value: "draft", label: translate("billing.bills.tabDrafts") },
        { value: "edited", label: translate("billing.edit.edited"), asks: { edited: true } },
      ],
    },
    paymentStatus: {
      id: "payment-status",
      label: translate("billing.bills.filterPaymentStatus"),
      options: [
        ALL,
        { value: "paid", label: "Paid", dot: "var(--success-ink)" },
        { value: "partial", label: "Partial", dot: "var(--warning-ink)" },
        { value: "credit", label: "Credit", dot: "var(--danger-ink)" },
      ],
    },
    paymentType: {
      id: "payment-type",
      label: translate("billing.bills.filterPaymentType"),
      options: [
        ALL,
        ...PAYMENT_METHODS.map((value) => ({ value, label: translate(`billing.pos.method.${value}`) })),
        { value: "credit-acc", label: "Credit acc." },
        { value: "cheque", label: "Cheque", inert: true },
      ],
    },
    dueBand: {
      id: "due",
      label: translate("billing.bills.sortByDue"),
      options: [
        ALL,
        { value: "has-due", label: "Has dues" },
        { value: "overdue", label: "Overdue" },
        { value: "no-due", label: "Fully paid" },
      ],
    },
    customerIds: PEOPLE_FILTERS.customerIds,
    salespersonIds: {
      id: "salesperson",
      label: translate("words.salesperson"),
      source: SALESPERSON_CHOICES,
      searchLabel: translate("billing.bills.filterSearchSalespersons"),
    },
    createdByIds: PEOPLE_FILTERS.createdByIds,
    invoiceSeries: {
      id: "series",
      label: translate("invoiceSeries.series"),
      isOfShop: true,
      options: [{ value: ALL_INVOICE_SERIES as string, label: translate("invoiceSeries.allSeries") }],
      // Calls a hook, so it must itself be run as one: during render, and at the same place each
      // time. If the series filter is not to be shown it gives an empty list; the fixed options
      // above hold just the entry for all series.
      useOptions: () => {
        const { show, options } = useInvoiceSeriesFilter();
        return show ? options : [];
      },
    },
  },
  sorts: [
    { field: "date", labelKey: "words.date" },
    { field: "total", labelKey: "words.amount" },
    { field: "due", labelKey: "billing.bills.sortByDue" },
    { field: "billNumber", labelKey: "billing.bills.sortByInvoiceNo" },
    { field: "customerName", labelKey: "words.customer" },
  ],
  first: { sort: "date", order: "desc", range: { preset: "today" }, filters: { status: "finalized" } },
  turnsInPanel: true,
  period: ["dateFrom", "dateTo"],
});

/**
 * Shows the bill number, else the draft number, else a dash. A bill edited at least once gets the
 * badge, and one that awaits syncing gets the mark, whose tooltip repeats the text in case it is
 * cut off.
 */
function BillNumber({ bill }: { bill: ListedBill }) {
  const unsynced = translate("common.offlineMode.unsynced");
  return (
    <span className="flex flex-wrap items-center gap-x-1.5">
      {bill.billNumber ?? bill.draftNumber ?? "-"}
      {bill.editCount > 0 && <ToneBadge tone="warning">{translate("billing.edit.edited")}</ToneBadge>}
      {bill.pendingSync && (
        <span title={unsynced} className="truncate text-label font-normal text-warning-ink">
          {unsynced}
        </span>
      )}
    </span>
  );
}

interface TwoLinesProps {
  first: string;
  /**
   * Null and an empty text both leave the lower line out.
   */
  second: string | null;
  /**
   * Sets the first line in medium weight. Dates leave it off; customers set it only for a real
   * name.
   */
  isMain?: boolean;
}

/**
 * Yields a fragment without a table cell around it, since the column definitions above supply
 * content only. Each span is a block, which is what puts the texts on separate lines.
 */
const TwoLines = ({ first, second, isMain = false }: TwoLinesProps) => (
  <>
    <span title={first} className={isMain ? "block truncate font-medium" : "block truncate"}>
      {first}
    </span>
    {second && <span className="block truncate text-label text-ink-3">{second}</span>}
  </>
);
