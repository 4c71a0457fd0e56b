/*
 * Lists the columns for exporting purchase orders, each with a header and a function that takes
 * its value from the order. It is a function and not a constant, so the headers are translated at
 * each call. The amounts are `subtotal`, `gstTotal` and `total`, so an export can differ from the
 * list on screen, which prefers `currentTotal`.
 */
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportColumnDef } from "#ui/kit/list/list-export.ts";

/** The orders' own figures, as they were approved. */
export const purchaseOrderExportColumns = (): ExportColumnDef<PurchaseOrderResponse>[] => [
  { header: translate("purchasing.list.colPoNumber"), value: (row) => row.poNumber, required: true },
  { header: translate("purchasing.list.colSupplier"), value: (row) => row.supplierName, required: true },
  { header: translate("purchasing.export.poDate"), value: (row) => row.poDate, type: "date", required: true },
  { header: translate("purchasing.list.colStatus"), value: (row) => row.status, required: true },
  {
    header: translate("purchasing.list.colItems"),
    // The number of lines, as in the list: two lines of ten pieces each export as 2.
    value: (row) => row.lines.length,
    type: "int",
    required: true,
  },
  { header: translate("purchasing.export.subtotal"), value: (row) => row.subtotal, type: "money" },
  { header: translate("purchasing.export.gst"), value: (row) => row.gstTotal, type: "money" },
  { header: translate("purchasing.list.colTotal"), value: (row) => row.total, type: "money", required: true },
  { header: translate("purchasing.export.shipTo"), value: (row) => row.shipTo, field: "shipTo" },
  {
    header: translate("purchasing.export.notesToSupplier"),
    // The `field` below is "notes", although the value comes from `notesToSupplier`; the two names
    // must not be taken for one.
    value: (row) => row.notesToSupplier,
    field: "notes",
  },
  {
    header: translate("purchasing.export.internalNotes"),
    // Kept apart from the notes to the supplier by a column and a `field` of its own, and not
    // marked as required.
    value: (row) => row.internalNotes,
    field: "internalNotes",
  },
];
