/*
 * Describes the estimate list as data for the shared record list: its texts, the leading number
 * column, the chosen columns, filters, sorts and period. Columns turn an estimate into a text or
 * element, and may add a look, a title or the field they sort by. The object is built once, when
 * the module loads, so its labels are translated then, while the functions in it run per estimate.
 */
import type { EstimateResponse, ListEstimatesQuery } from "#shared/commerce/estimates.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { listOf } from "#ui/lists/record-list.tsx";
import { PEOPLE_FILTERS } from "../people-filters.ts";
import { formatDateOrDash } from "./estimate.ts";
import { EstimateStatusPill } from "./status-pill.tsx";

/** What customers were offered. */
export const ESTIMATES = listOf<EstimateResponse, ListEstimatesQuery>()({
  id: "estimates",
  guide: "estimates.estimate-list",
  guides: {
    range: "range-btn",
    rangePanel: "range-panel",
    filter: "filters-btn",
    tickAll: "select-all",
    tick: "select-row",
  },
  title: translate("nav.estimates"),
  searchLabel: translate("estimates.list.searchPlaceholder"),
  loadError: translate("estimates.list.loadError"),
  offline: translate("estimates.list.offlineNotice"),
  empty: {
    icon: "fileDoc",
    title: translate("estimates.list.empty"),
    hint: translate("estimates.list.emptyHint"),
    noMatch: translate("estimates.list.noResults"),
  },
  ticks: {
    all: translate("estimates.list.selectAll"),
    one: translate("estimates.list.selectRow"),
    isQuiet: true,
  },
  rows: "tall",
  actionsWidth: 132,
  // The number serves as the name of a row, so it should stay the text by which users know an
  // estimate.
  nameOf: (estimate) => estimate.estimateNumber,
  lead: {
    label: translate("estimates.list.colNumber"),
    width: 112,
    sort: "estimateNumber",
    look: "font-medium",
    // The comparison gives false for an unedited estimate, which React leaves out; a bare
    // `editCount &&` would print the 0.
    cell: ({ estimateNumber, editCount }) => (
      <>
        {estimateNumber}
        {editCount > 0 && (
          <span className="block">
            <ToneBadge tone="warning">{translate("billing.edit.edited")}</ToneBadge>
          </span>
        )}
      </>
    ),
  },
  columnChoice: {
    title: translate("estimates.list.columnsTitle"),
    subtitle: translate("estimates.list.columnsSub"),
  },
  columns: {
    customer: {
      label: translate("words.customer"),
      width: 132,
      sort: "customerName",
      // Makes the same test as `customerOf`, so the muted look and the walk-in text come together.
      // Change one and the other has to follow.
      look: ({ customerName }) => (customerName ? "font-medium" : "text-ink-2"),
      title: customerOf,
      cell: customerOf,
    },
    date: {
      label: translate("words.date"),
      width: 94,
      sort: "date",
      // `2026-06-12` is shown as `12 Jun 2026`.
      cell: (estimate) => formatDateOrDash(estimate.estimateDate),
    },
    valid: {
      label: translate("estimates.list.colValid"),
      width: 94,
      isWide: true,
      // Branches on the same status as the cell below: `converted` mutes the word that replaces
      // the date, while `expired` colours a date that stays visible. Other statuses get no class.
      look: ({ status }) =>
        status === "converted" ? "text-ink-3" : status === "expired" ? "text-warning-ink" : undefined,
      // The status is asked before the date, so a converted estimate shows the word even when
      // `validUntil` is set. For the others a null date becomes a dash.
      cell: ({ status, validUntil }) =>
        status === "converted" ? translate("estimates.list.converted") : formatDateOrDash(validUntil),
    },
    items: {
      label: translate("words.items"),
      width: 66,
      isAmount: true,
      isPending: true,
      isExtra: true,
      // The column is marked as pending, so its cell is a fixed dash and reads nothing from the
      // estimate.
      cell: () => "-",
    },
    amount: {
      label: translate("words.amount"),
      width: 90,
      isAmount: true,
      sort: "total",
      look: "font-medium",
      // Only the text is rounded; the estimate keeps its exact total, which the delete dialog
      // shows with `formatRupees`.
      cell: (estimate) => formatRupeesRounded(estimate.total),
    },
    status: {
      label: translate("words.status"),
      width: 90,
      cell: (estimate) => <EstimateStatusPill status={estimate.status} />,
    },
  },
  filters: {
    status: {
      label: translate("words.status"),
      options: [
        { value: "all", label: "All" },
        { value: "open", label: "Open", dot: "var(--accent)" },
        { value: "accepted", label: "Accepted", dot: "var(--success-ink)" },
        { value: "expired", label: "Expired", dot: "var(--warning-ink)" },
        { value: "converted", label: "Converted" },
      ],
    },
    ...PEOPLE_FILTERS,
  },
  sorts: [
    { field: "date", labelKey: "words.date" },
    { field: "total", labelKey: "words.amount" },
    { field: "estimateNumber", labelKey: "estimates.list.colNumber" },
    { field: "customerName", labelKey: "words.customer" },
  ],
  first: { sort: "date", order: "desc" },
  turnsInPanel: true,
  period: ["dateFrom", "dateTo"],
});

/**
 * Treats an empty name like a missing one. It must stay a function declaration: the object above
 * reads it while the module loads, which works through hoisting, whereas a `const` here would
 * throw at that point.
 */
function customerOf({ customerName }: EstimateResponse): string {
  return customerName || translate("estimates.list.walkin");
}
