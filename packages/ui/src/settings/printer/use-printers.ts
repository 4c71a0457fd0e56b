/*
 * Reads the counter's printer config and offers a change function that writes the cache first and
 * the platform second. If the platform refuses, a toast says so and the config is read again.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { PrinterConfig } from "#shared/printing/config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { PRINT_QUERY_KEYS } from "#ui/printing/keys.ts";
import { usePrinterConfig } from "#ui/printing/printer-config.ts";

/** This counter's printers, and how to change them: a change shows at once and is kept by the main process. */
export function usePrinters() {
  const { print } = usePlatform();
  const queryClient = useQueryClient();
  const showToast = useToast();
  const { data: config, error, refetch } = usePrinterConfig();
  const queryKey = PRINT_QUERY_KEYS.printerConfig;

  async function change(changed: PrinterConfig): Promise<boolean> {
    // Takes the place of the whole cached config, so changed must be complete and not just the
    // fields that differ.
    queryClient.setQueryData(queryKey, changed);
    try {
      await print.setConfig(changed);
      return true;
    } catch {
      showToast({ tone: "error", message: translate("settings.printer.notSaved") });
      await queryClient.invalidateQueries({ queryKey });
      // Tells the caller not to show the change as saved; the user has already been told of the
      // failure.
      return false;
    }
  }
  return { config, error, refetch, change };
}
