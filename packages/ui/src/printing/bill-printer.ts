import type { OfflineBill } from "#shared/sync/offline-documents.ts";
import { receiptShopHeader } from "#ui/data/bill-texts.ts";
import { useSettings } from "#ui/data/settings.ts";
import type { PrintDocRef } from "./keys.ts";
import { useTellLetters } from "./tell-letters.ts";
import { usePrint } from "./use-print.ts";

/** What the counter prints bills with the moment they are saved. */
export function useBillPrinter() {
  const { print, printOfflineBill, printerConfig, thermalReady } = usePrint();
  const tellLetters = useTellLetters();
  const { company } = useSettings();
  return {
    auto: printerConfig?.autoPrintOnFinalize ?? false,
    print: (bill: PrintDocRef) => {
      if (thermalReady) tellLetters(bill.saved?.items ?? []);
      return print(bill, { withSale: true });
    },
    printOfflineBill: (bill: OfflineBill) => {
      if (thermalReady) tellLetters(bill.lines);
      return printOfflineBill(bill, receiptShopHeader(company));
    },
  };
}
