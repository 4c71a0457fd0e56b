import { useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { documentsDevice, type PrinterConfig } from "#shared/printing/config.ts";
import { embedDocumentFonts } from "#ui/export/embed-fonts.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { printHtmlInFrame } from "./frame.ts";
import { printerConfigQuery } from "./printer-config.ts";
import { usePrinterAsk } from "./printer-prompt.ts";

/** The printer configuration as it is at the moment of printing; none when it cannot be read. */
export function useReadPrinterConfig(): () => Promise<PrinterConfig | undefined> {
  const queryClient = useQueryClient();
  const { print } = usePlatform();
  return useCallback(
    () => queryClient.fetchQuery(printerConfigQuery(print)).catch(() => undefined),
    [queryClient, print],
  );
}

/** Prints a whole HTML document on paper. Answers false when no printer was picked. */
export function useHtmlPrint() {
  const { print: printers } = usePlatform();
  const readConfig = useReadPrinterConfig();
  const askForPrinter = usePrinterAsk();
  return useCallback(
    async (html: string, title: string | null, copies: number): Promise<boolean> => {
      if (!printers.page) {
        await printHtmlInFrame(await embedDocumentFonts(html), title);
        return true;
      }
      const config = await readConfig();
      const remembered = config?.pageSilent ? documentsDevice(config) : null;
      const deviceName = remembered ?? (await askForPrinter());
      if (!deviceName) return false;
      await printers.printPage(await embedDocumentFonts(html), { copies, deviceName });
      return true;
    },
    [printers, readConfig, askForPrinter],
  );
}
