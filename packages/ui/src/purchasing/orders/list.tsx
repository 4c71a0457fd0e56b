/*
 * Describes the list of purchase orders as data: its columns, filters, sorts, period, ticks and
 * export. The shared list code reads this description, and the screen supplies rows that already
 * carry the alias. The total on screen goes through amountOf, which prefers the current total,
 * while the export takes the approved figures straight from the order. Both helpers are function
 * declarations, so the description can refer to them before they appear.
 */
import {
  type ListPurchaseOrdersQuery,
  PURCHASE_ORDER_STATUSES,
  type PurchaseOrderResponse,
} from "#shared/commerce/purchase-orders.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { SUPPLIER_CHOICES } from "#ui/data/choices.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportColumnDef } from "#ui/kit/list/list-export.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { listOf } from "#ui/lists/record-list.tsx";
import { DocumentNumber, PurchaseOrderStatusPill } from "../status-pills.tsx";
import { PURCHASE_ORDER_STATUS_LABELS } from "../statuses.ts";
import { itemCountText } from "../texts.ts";

/**
 * The server's answer has no alias. The key is required although its value may be undefined, so
 * whoever builds a row has to look the alias up or say that there is none.
 */
export interface ListedOrder extends PurchaseOrderResponse {
  /** The supplier's business name. */
  alias: string | undefined;
}

/** What the shop has asked its suppliers for. */
export const PURCHASE_ORDERS = listOf<ListedOrder, ListPurchaseOrdersQuery>()({
  id: "purchase-orders",
  guide: "purchasing.purchase-orders",
  guides: { tickAll: "select-all", tick: "select-row" },
  title: translate("nav.purchaseOrders"),
  searchLabel: translate("purchasing.list.search"),
  loadError: translate("purchasing.list.loadError"),
  empty: {
    icon: "purchase",
    title: translate("purchasing.list.empty"),
    hint: translate("purchasing.list.emptyHint"),
    noMatch: translate("purchasing.list.noMatch"),
    noMatchHint: translate("purchasing.list.noMatchHint"),
  },
  ticks: { all: translate("purchasing.list.selectAll"), one: translate("purchasing.list.selectOne") },
  rows: "roomy",
  actionsWidth: 132,
  nameOf: (order) => order.poNumber,
  lead: {
    label: translate("purchasing.list.colPoNumber"),
    width: 112,
    sort: "poNumber",
    look: "font-medium",
    title: (order) => order.poNumber,
    cell: ({ poNumber, editCount }) => <DocumentNumber number={poNumber} editCount={editCount} />,
  },
  columnChoice: { subtitle: translate("inventory.list.columnsSubtitle") },
  columns: {
    supplier: {
      label: translate("words.supplier"),
      width: 140,
      sort: "supplier",
      // The cell cuts long names off, so the tooltip gives them in full, one per line. Filtering
      // drops a missing alias, which would otherwise leave an empty second line.
      title: ({ supplierName, alias }) => [supplierName, alias].filter(Boolean).join("\n"),
      cell: ({ supplierName, alias }) => (
        <>
          <div className="truncate">{supplierName}</div>
          {alias && <div className="truncate text-label text-ink-3">{alias}</div>}
        </>
      ),
    },
    items: {
      label: translate("words.items"),
      width: 62,
      isAmount: true,
      isWide: true,
      // Counts lines, not quantities: a single line of 12.5 kg is one item.
      cell: (order) => itemCountText(order.lines.length),
    },
    total: {
      label: translate("words.total"),
      width: 80,
      isAmount: true,
      sort: "total",
      // Without an amount the dash is muted, so that it does not read as a figure.
      look: (order) => (amountOf(order) ? "font-medium" : "text-ink-3"),
      title: (order) => {
        if (!amountOf(order)) return translate("purchasing.list.noEstimate");
        // Compared as numbers, because "500.0" and "500.00" are different strings for the same
        // sum. A total of "500.00" with a current total of "450.00" gets the hint; without a
        // current total the two are equal and there is none.
        const hasMoved = Number(amountOf(order)) !== Number(order.total);
        return hasMoved ? translate("purchasing.list.currentTotalHint") : null;
      },
      cell: (order) => {
        const amount = amountOf(order);
        return amount ? formatRupeesRounded(amount) : "—";
      },
    },
    status: {
      label: translate("words.status"),
      width: 128,
      cell: (order) => <PurchaseOrderStatusPill status={order.status} />,
    },
    // Counters keep their choice of columns under this name.
    expectedDate: {
      label: translate("purchasing.form.poDate"),
      width: 94,
      sort: "date",
      // Falls back to a dash when the formatted date comes out empty.
      cell: (order) => formatDayMonthYear(order.poDate) || <span className="text-ink-3">-</span>,
    },
  },
  filterPanel: { applyLabel: translate("common.apply"), firstRow: "status", keepsOnClose: true },
  filters: {
    status: {
      label: translate("words.status"),
      options: [
        { value: "all", label: translate("words.all") },
        ...PURCHASE_ORDER_STATUSES.map((value) => ({
          value,
          label: translate(PURCHASE_ORDER_STATUS_LABELS[value].shortKey),
        })),
      ],
    },
    supplierIds: {
      id: "supplier",
      asks: "supplierId",
      label: translate("words.supplier"),
      source: SUPPLIER_CHOICES,
      onlyOne: translate("purchasing.filter.oneSupplierOnly"),
      searchLabel: translate("purchasing.filter.searchSuppliers"),
      noneLabel: translate("purchasing.filter.noSuppliers"),
      listGuide: "suppliers",
    },
  },
  sorts: [
    { field: "date", labelKey: "purchasing.sort.poDate" },
    { field: "supplier", labelKey: "words.supplier" },
    { field: "total", labelKey: "words.total" },
    { field: "status", labelKey: "words.status" },
  ],
  first: { sort: "date", order: "desc" },
  period: ["dateFrom", "dateTo"],
  bar: { sortHeadKey: "purchases.col.poNumber", sortPanelWidth: 192 },
  file: { name: "purchase-orders", right: "purchasing.export", columns: exportColumns },
});

/** What it comes to by now; nothing without an estimate. */
function amountOf({ total, currentTotal }: PurchaseOrderResponse): string | null {
  // Only a missing current total falls back to the approved one; a current total of "0" is kept
  // and then counts as no amount.
  const amount = currentTotal ?? total;
  // The string itself is returned, not the parsed number, so the figure reaches the formatter
  // unchanged. Zero and text that is not a number both fail the comparison and give null, which
  // callers show as a dash.
  return Number(amount) > 0 ? amount : null;
}

/** The orders' own figures, as they were approved. */
function exportColumns(): ExportColumnDef<PurchaseOrderResponse>[] {
  // Built on each call. The values are the raw ones, not the cells' texts: the status is its key
  // and not its translated label, and the type tells how dates, counts and money are to be
  // written.
  return [
    { header: translate("purchasing.list.colPoNumber"), value: (row) => row.poNumber, required: true },
    { header: translate("words.supplier"), value: (row) => row.supplierName, required: true },
    {
      header: translate("purchasing.form.poDate"),
      value: (row) => row.poDate,
      type: "date",
      required: true,
    },
    { header: translate("words.status"), value: (row) => row.status, required: true },
    {
      header: translate("words.items"),
      // A plain number here, where the list shows a text made from the same count.
      value: (row) => row.lines.length,
      type: "int",
      required: true,
    },
    { header: translate("purchasing.form.subtotal"), value: (row) => row.subtotal, type: "money" },
    { header: translate("words.gst"), value: (row) => row.gstTotal, type: "money" },
    {
      header: translate("words.total"),
      // Does not go through amountOf. An order approved at "500.00" that now comes to "450.00" is
      // listed with 450 but exported with 500.
      value: (row) => row.total,
      type: "money",
      required: true,
    },
    { header: translate("purchasing.form.shipTo"), value: (row) => row.shipTo, field: "shipTo" },
    {
      header: translate("purchasing.form.notesToSupplier"),
      // The field key is "notes", not the name of the property that is read, so renaming one does
      // not rename the other.
      value: (row) => row.notesToSupplier,
      field: "notes",
    },
    {
      header: translate("purchasing.form.internalNotes"),
      value: (row) => row.internalNotes,
      field: "internalNotes",
    },
  ];
}
