import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportColumnDef } from "#ui/kit/list/list-export.ts";

/** The orders' own figures, as they were approved. */
export const purchaseOrderExportColumns = (): ExportColumnDef<PurchaseOrderResponse>[] => [
  { header: translate("purchasing.list.colPoNumber"), value: ({ poNumber }) => poNumber, required: true },
  {
    header: translate("purchasing.list.colSupplier"),
    value: ({ supplierName }) => supplierName,
    required: true,
  },
  {
    header: translate("purchasing.export.poDate"),
    value: ({ poDate }) => poDate,
    type: "date",
    required: true,
  },
  { header: translate("purchasing.list.colStatus"), value: ({ status }) => status, required: true },
  {
    header: translate("purchasing.list.colItems"),
    value: ({ lines }) => lines.length,
    type: "int",
    required: true,
  },
  { header: translate("purchasing.export.subtotal"), value: ({ subtotal }) => subtotal, type: "money" },
  { header: translate("purchasing.export.gst"), value: ({ gstTotal }) => gstTotal, type: "money" },
  {
    header: translate("purchasing.list.colTotal"),
    value: ({ total }) => total,
    type: "money",
    required: true,
  },
  { header: translate("purchasing.export.shipTo"), value: ({ shipTo }) => shipTo, field: "shipTo" },
  {
    header: translate("purchasing.export.notesToSupplier"),
    value: ({ notesToSupplier }) => notesToSupplier,
    field: "notes",
  },
  {
    header: translate("purchasing.export.internalNotes"),
    value: ({ internalNotes }) => internalNotes,
    field: "internalNotes",
  },
];
