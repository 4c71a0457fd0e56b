import { useState } from "react";
import type { PrinterEntry } from "#shared/printing/config.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { printerErrorText } from "#ui/printing/errors.ts";

/** The id of the printer that is being tested, and what sends a test page. */
export function usePrinterTest() {
  const { print } = usePlatform();
  const showToast = useToast();
  const [testing, setTesting] = useState<string | null>(null);

  async function test(entry: PrinterEntry): Promise<void> {
    setTesting(entry.id);
    try {
      await print.test(entry);
      const message = fillPlaceholders(translate("settings.printer.testSent"), { printer: entry.label });
      showToast({ tone: "success", message });
    } catch (error) {
      showToast({ tone: "error", message: printerErrorText(error) });
    } finally {
      // Ends no test but its own.
      setTesting((now) => (now === entry.id ? null : now));
    }
  }
  return [testing, test] as const;
}
