import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { OfflineBill } from "#shared/sync/offline-documents.ts";
import { receiptShopHeader } from "#ui/data/bill-texts.ts";
import { useSettings } from "#ui/data/settings.ts";
import type { PrintDocRef } from "./keys.ts";
import { billToReceiptData } from "./offline-bill.ts";
import { usePrint } from "./use-print.ts";

/** What the counter prints bills with the moment they are saved. */
export function useBillPrinter() {
  const { print, printOfflineBill, printerConfig } = usePrint();
  const { company } = useSettings();
  return {
    auto: printerConfig?.autoPrintOnFinalize ?? false,
    print: (bill: PrintDocRef) => print(bill, { withSale: true }),
    printOfflineBill: (bill: OfflineBill) => {
      const shop = receiptShopHeader(company);
      return printOfflineBill(bill, billToReceiptData(bill, shop, formatDayMonthYear(bill.invoiceDate)));
    },
  };
}
