/*
 * Describes the returns list as data for the shared record list: its texts, columns, filters,
 * sorts and period fields. The row type and the query type are fixed in the first call of listOf,
 * and the definition is checked against them in the second. Labels are translated once, when the
 * module loads, not on each render. The list starts with the latest date first.
 */
import type { ListReturnsQuery, ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatQty, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { listOf } from "#ui/lists/record-list.tsx";
import { PEOPLE_FILTERS } from "../people-filters.ts";
import { ReturnStatusPill } from "./status-pill.tsx";

/** What customers have brought back. */
export const RETURNS = listOf<ReturnResponse, ListReturnsQuery>()({
  id: "returns",
  columnsId: "sales-returns",
  guide: "returns.return-list",
  guides: { search: "search", filter: "filters", sort: "sort", table: undefined },
  title: translate("returns.title"),
  searchLabel: translate("returns.searchPlaceholder"),
  loadError: translate("returns.loadError"),
  empty: {
    icon: "salesReturn",
    title: translate("returns.emptyTitle"),
    hint: translate("returns.emptyHint"),
    noMatch: translate("returns.noMatch"),
  },
  rows: "roomy",
  nameOf: (goods) => goods.returnNumber,
  lead: {
    label: translate("returns.col.number"),
    width: 126,
    look: "font-medium",
    // The edited badge sits in a block of its own, so it falls below the number. An editCount of 0
    // shows the number alone.
    cell: ({ returnNumber, editCount }) => (
      <>
        {returnNumber}
        {editCount > 0 && (
          <span className="block">
            <ToneBadge tone="warning">{translate("billing.edit.edited")}</ToneBadge>
          </span>
        )}
      </>
    ),
  },
  columns: {
    invoice: {
      label: translate("returns.detail.againstInvoice"),
      width: 120,
      isWide: true,
      // A return without an invoice number shows a dash, where the detail pane speaks of an open
      // invoice.
      cell: (goods) => goods.billNumber ?? "-",
    },
    customer: {
      label: translate("words.customer"),
      width: 140,
      // The title gets the name as it is, possibly null, while the cell below puts a dash in its
      // place, so the dash does not become a title.
      title: (goods) => goods.customerName,
      cell: (goods) => goods.customerName ?? "-",
    },
    date: {
      label: translate("words.date"),
      width: 104,
      cell: (goods) => formatDayMonthYear(goods.returnDate),
    },
    items: {
      label: translate("words.items"),
      width: 56,
      isAmount: true,
      isWide: true,
      // This is the return's unitCount, not its number of lines, so it can differ from the number
      // in the detail pane's items heading, which counts lines.
      cell: (goods) => formatQty(goods.unitCount),
    },
    refund: {
      label: translate("returns.col.refund"),
      width: 108,
      isAmount: true,
      look: "font-medium",
      // The minus is plain text put before the formatted amount, so the total is expected to be
      // positive: 500 reads as minus 500. The column shows the whole value of the return, even
      // where part of it was applied to the invoice, while the page header adds up the refunded
      // part.
      cell: (goods) => `−${formatRupeesRounded(goods.total)}`,
    },
    status: {
      label: translate("words.status"),
      width: 112,
      // The same pill is the badge of the detail drawer, so a status looks alike in both places.
      cell: (goods) => <ReturnStatusPill status={goods.status} />,
    },
  },
  filterPanel: { title: translate("returns.filterTitle") },
  filters: {
    status: {
      label: translate("words.status"),
      options: [
        { value: "all", label: "All" },
        { value: "refunded", label: "Refunded", dot: "var(--success-ink)" },
        { value: "adjusted", label: "Adjusted", dot: "var(--accent)" },
        { value: "credit", label: "Store credit", dot: "var(--warning-ink)" },
        { value: "pending", label: "Pending", dot: "var(--ink-3)" },
        { value: "voided", label: "Voided", dot: "var(--danger-ink)" },
      ],
    },
    ...PEOPLE_FILTERS,
  },
  sorts: [
    { field: "date", labelKey: "words.date" },
    { field: "amount", labelKey: "words.amount" },
    { field: "returnNumber", labelKey: "returns.col.number" },
  ],
  first: { sort: "date", order: "desc" },
  turnsInPanel: true,
  period: ["from", "to"],
});
