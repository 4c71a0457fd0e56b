import type { PurchaseReceiptListItem } from "#shared/commerce/goods-receipts.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportColumnDef } from "#ui/kit/list/list-export.ts";
import { amountDifference } from "#ui/lib/money-format.ts";

export const purchasesExportColumns = (): ExportColumnDef<PurchaseReceiptListItem>[] => [
  { header: translate("purchases.col.receiptNumber"), value: (row) => row.receiptNumber, required: true },
  { header: translate("purchases.col.poNumber"), value: (row) => row.poNumber },
  { header: translate("purchases.col.supplier"), value: (row) => row.supplierName, required: true },
  { header: translate("purchases.col.date"), value: (row) => row.receivedAt, type: "date", required: true },
  {
    header: translate("purchases.export.supplierInvoice"),
    value: (row) => row.supplierInvoiceNumber,
    field: "supplierInvoiceNumber",
  },
  { header: translate("purchases.col.items"), value: (row) => row.lineCount, type: "int", required: true },
  { header: translate("purchases.col.value"), value: (row) => row.totalCost, type: "money", required: true },
  { header: translate("purchases.export.returned"), value: (row) => row.returnedValue, type: "money" },
  {
    header: translate("purchases.export.netValue"),
    value: (row) =>
      Number(row.returnedValue) > 0 ? amountDifference(row.totalCost, row.returnedValue) : null,
    type: "money",
  },
  { header: translate("purchases.col.payment"), value: (row) => row.paymentStatus, required: true },
  { header: translate("purchases.export.paid"), value: (row) => row.amountPaid, type: "money" },
  { header: translate("purchases.export.amountDue"), value: (row) => row.amountDue, type: "money" },
  { header: translate("purchases.export.receivedBy"), value: (row) => row.receivedByName },
  { header: translate("purchases.export.notes"), value: (row) => row.notes, field: "notes" },
];
