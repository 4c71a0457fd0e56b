import type { PayableRow } from "#shared/reports/party-balances.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportSpec } from "#ui/lib/export-table.ts";

export const payablesExport = (rows: readonly PayableRow[], details: readonly string[]): ExportSpec => ({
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
