import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "react-router";
import {
  assignPrinterRole,
  documentsDevice,
  firstRollPrinter,
  type PrinterConfig,
  receiptPrinter,
  rememberDocumentsPrinter,
} from "#shared/printing/config.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { embedDocumentFonts } from "#ui/export/embed-fonts.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { PRINT_QUERY_KEYS } from "./keys.ts";
import { printerConfigQuery } from "./printer-config.ts";
import {
  goesWithoutPrinter,
  questionAnswered,
  setWithoutPrinter,
  usePrinterPromptStore,
} from "./printer-prompt.ts";

/** The printer configuration as it is at the moment of printing; none when it cannot be read. */
export function useReadPrinterConfig(): () => Promise<PrinterConfig | undefined> {
  const queryClient = useQueryClient();
  const { print } = usePlatform();
  return () => readForWork(queryClient, printerConfigQuery(print)).catch(() => undefined);
}

interface HtmlPrintOptions {
  /** Asks for the printer, also where one is remembered. */
  otherPrinter?: boolean;
  /** Printed with a sale, not asked for by itself: a counter that goes without a printer leaves it out. */
  withSale?: boolean;
  /** Prints the same as a receipt, where the picked printer turns out to be the counter's first roll printer. */
  onRoll?: ((config: PrinterConfig) => Promise<void>) | undefined;
}

type Printers = Platform["print"];

const listPrinters = (printers: Printers) => printers.listPrinters().catch(() => []);

const labelOf = async (printers: Printers, device: string) =>
  (await listPrinters(printers)).find(({ name }) => name === device)?.displayName || device;

/** Makes a printer the counter's own for documents, but for the one that prints its receipts: they would end with it. */
async function rememberPrinter(printers: Printers, device: string): Promise<PrinterConfig> {
  const label = await labelOf(printers, device);
  // Read last: a computer may take seconds to list its printers, and somebody set up another one meanwhile.
  const config = await printers.getConfig();
  if (receiptPrinter(config)?.device === device) return config;
  return printers.setConfig(rememberDocumentsPrinter(config, device, label));
}

/** Whether the question for a printer was last asked for a sale's paper. */
let isAskedForSale = false;

/** Prints a whole HTML document on paper. Answers false when no printer was picked. */
export function useHtmlPrint() {
  const navigate = useNavigate();
  const toast = useToast();
  const queryClient = useQueryClient();
  const { print: printers } = usePlatform();
  const readConfig = useReadPrinterConfig();
  return async function printHtml(
    html: string,
    title: string | null,
    copies: number,
    { otherPrinter = false, withSale = false, onRoll }: HtmlPrintOptions = {},
  ): Promise<boolean> {
    if (!printers.page) {
      const { printHtmlInFrame } = await import("./frame.ts");
      await printHtmlInFrame(await embedDocumentFonts(html), title);
      return true;
    }
    const config = await readConfig();
    const remembered = config?.pageSilent && !otherPrinter ? documentsDevice(config) : null;
    if (!remembered && withSale && goesWithoutPrinter()) {
      if ((await listPrinters(printers)).length === 0) return false;
      setWithoutPrinter(false);
    }
    const { open, ask, answer } = usePrinterPromptStore.getState();
    if (!remembered && open && (withSale || isAskedForSale)) {
      // A new question would end the open one, and its paper with it. Where one of the two is a sale's, this one waits.
      await questionAnswered();
      return printHtml(html, title, copies, { otherPrinter, withSale, onRoll });
    }
    if (!remembered) isAskedForSale = withSale;
    let wantsFile = false;
    const instead = (choose: () => void) => () => {
      choose();
      answer(null);
    };
    const waysOut = {
      addPrinter: instead(() => void navigate(SETTINGS_PATHS.panel("printer"))),
      savePdf: printers.pdf
        ? instead(() => {
            wantsFile = true;
          })
        : undefined,
    };
    // One job for another printer changes nothing, nor does one where the shop wants to be asked.
    const proposes = !otherPrinter && config?.pageSilent !== false;
    const deviceName = remembered ?? (await ask(waysOut, proposes));
    if (wantsFile) {
      const path = await printers.savePdf(await embedDocumentFonts(html), `${title ?? "document"}.pdf`);
      if (path) toast({ tone: "success", message: `${translate("printing.pdfSaved")} ${path}` });
    }
    if (!deviceName) return false;
    const isRemembered = !remembered && usePrinterPromptStore.getState().remember;
    if (isRemembered && onRoll && config) {
      const roll = firstRollPrinter(config, deviceName, await labelOf(printers, deviceName));
      if (roll) {
        const stored = await printers.setConfig(assignPrinterRole(config, roll, "receipts"));
        try {
          await onRoll(stored);
        } catch (error) {
          await printers.setConfig(config);
          throw error;
        }
        queryClient.setQueryData(PRINT_QUERY_KEYS.printerConfig, stored);
        return true;
      }
    }
    await printers.printPage(await embedDocumentFonts(html), { copies, deviceName });
    if (isRemembered) {
      // Only one that took its first job. Where it cannot be remembered, the next document asks again.
      await rememberPrinter(printers, deviceName)
        .then((stored) => queryClient.setQueryData(PRINT_QUERY_KEYS.printerConfig, stored))
        .catch(() => {});
    }
    return true;
  };
}
