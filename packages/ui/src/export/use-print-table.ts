/*
 * Sends the same HTML page that the PDF export uses to a printer. The spec is awaited, named after
 * its shop, rendered and printed, and a toast tells the outcome.
 */
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { printerErrorText } from "#ui/printing/errors.ts";
import { useHtmlPrint } from "#ui/printing/use-html-print.ts";
import { tablePdfHtml } from "./table-page.ts";
import { useShopName } from "./use-export.ts";

/** Prints a table on paper. Tells how it went and never throws. */
export function usePrintTable() {
  const toast = useToast();
  const printHtml = useHtmlPrint();
  const shopNameOn = useShopName();
  return async (given: ExportSpec | Promise<ExportSpec>): Promise<void> => {
    try {
      const spec = await given;
      // A falsy result ends it without a toast; only an exception is shown as an error.
      if (!(await printHtml(await tablePdfHtml(spec, shopNameOn(spec)), spec.title, 1))) return;
      toast({ tone: "success", message: translate("printing.sent") });
    } catch (error) {
      toast({ tone: "error", message: printerErrorText(error) });
    }
  };
}
