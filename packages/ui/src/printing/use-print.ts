import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import {
  documentsDevice,
  findPrinter,
  isPrintable,
  type PrinterConfig,
  receiptWidth,
} from "#shared/printing/config.ts";
import type { ReceiptData, RenderOptions, RenderResult } from "#shared/printing/payloads.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { OfflineBill } from "#shared/sync/offline-documents.ts";
import { stayFor } from "#ui/data/awaited-work.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { embedDocumentFonts } from "#ui/export/embed-fonts.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { isPrinterSilent, NoLocalTemplateError, printerErrorText, printFailure } from "./errors.ts";
import type { PrintDocRef } from "./keys.ts";
import { clampCopies } from "./print-choices.ts";
import { printerConfigQuery, usePrinterConfig } from "./printer-config.ts";
import { renderQuery, useDocumentRenderer } from "./render.ts";
import { useHtmlPrint, useReadPrinterConfig } from "./use-html-print.ts";

export type PrintTarget = "thermal" | "page";

interface PrintOptions {
  /** Left out: the receipt roll where one is ready, else paper. */
  target?: PrintTarget;
  copies?: number;
  /** Left out: the shop's own layout. */
  templateId?: string;
  /** Asks for the printer of a sheet, also where one is remembered. */
  otherPrinter?: boolean;
  /** Printed with a sale: a counter that goes on without a printer leaves it out. */
  withSale?: boolean;
}

export const pdfFileName = ({ kind, number }: Pick<PrintDocRef, "kind" | "number">) =>
  `${number ?? kind}.pdf`;

const hasReadyRoll = (config: PrinterConfig | undefined) => config !== undefined && isPrintable(config);

/** Whoever waits for the paper looks at the printer first. */
const FAILURE_SHOWN_MS = 12_000;

/** Draws one document in the form that its printer takes. */
type Renderer = (options: RenderOptions) => Promise<RenderResult>;

/** Prints documents and tells how it went. */
export function usePrint() {
  const toast = useToast();
  const queryClient = useQueryClient();
  const { db, print: printers } = usePlatform();
  const { data: printerConfig } = usePrinterConfig();
  const readConfig = useReadPrinterConfig();
  const { renderOfflineBill } = useDocumentRenderer();
  const printHtml = useHtmlPrint();
  const [busy, setBusy] = useState(false);

  // Waiting for what is at hand would let the screen be drawn anew first, and the receipt of a saved bill after it.
  const heldConfig = () => queryClient.getQueryData(printerConfigQuery(printers).queryKey);

  const confirm = (message: string) => toast({ tone: "success", message });
  /** `number`: of a bill that is no longer on the screen. */
  const complain = (error: unknown, number: string | null = null) => {
    const reason = printerErrorText(error);
    const text = translate(isPrinterSilent(error) ? "printing.perhapsPrinted" : "printing.notPrinted");
    const message = number
      ? fillPlaceholders(text, { number, reason, keys: shortcutLabel("palette") })
      : reason;
    toast({ tone: "error", message, duration: FAILURE_SHOWN_MS });
  };

  const rendererOf =
    (doc: PrintDocRef): Renderer =>
    (options) =>
      readForWork(queryClient, renderQuery(db, doc, options));

  const printOnRoll = async (
    render: Renderer,
    config: PrinterConfig | undefined,
    { copies = 1, templateId }: PrintOptions = {},
  ) => {
    const thermalWidth = config ? receiptWidth(config) : "80mm";
    const { ops } = await render({ format: "thermal-ops", thermalWidth, templateId });
    if (!ops) throw printFailure("The server returned no printable content.");
    await printers.printDocument(ops, { copies });
  };

  const renderPage = async (render: Renderer, templateId?: string) =>
    (await render({ format: "html", templateId })).body;

  /** The road of every single document, whoever draws it. */
  const deliver = async (render: Renderer, number: string | null, options: PrintOptions) => {
    const config = heldConfig() ?? (await readConfig());
    const { target = hasReadyRoll(config) ? "thermal" : "page", templateId } = options;
    const copies = clampCopies(options.copies ?? 1);
    if (target === "thermal") await printOnRoll(render, config, { copies, templateId });
    else {
      const onRoll = options.target
        ? undefined
        : (now: PrinterConfig) => printOnRoll(render, now, { copies });
      const html = await renderPage(render, templateId);
      if (!(await printHtml(html, number, copies, { ...options, onRoll }))) return;
    }
    confirm(translate("printing.sent"));
  };

  /** Runs one job of the person's: busy meanwhile, its failure told and passed on. */
  const run = async (job: () => Promise<void>, number?: string | null) => {
    setBusy(true);
    try {
      await stayFor(job().then(() => true));
    } catch (error) {
      complain(error, number);
      throw error;
    } finally {
      setBusy(false);
    }
  };

  const print = (doc: PrintDocRef, options: PrintOptions = {}) =>
    run(() => deliver(rendererOf(doc), doc.number, options), options.withSale ? doc.number : null);

  /** With the shop's own layouts, one copy of each; the first failure stops the rest. Answers how many were sent. */
  const printMany = async (docs: readonly PrintDocRef[]): Promise<number> => {
    const all = docs.length;
    let sent = 0;
    const send = async () => {
      const config = await readConfig();
      if (hasReadyRoll(config)) {
        for (const doc of docs) {
          await printOnRoll(rendererOf(doc), config);
          sent += 1;
        }
        return;
      }
      const { mergeHtmlPages, printBatches } = await import("./merge-pages.ts");
      const pages: string[] = [];
      for (const doc of docs) pages.push(await renderPage(rendererOf(doc)));
      for (const batch of printBatches(pages)) {
        if (!(await printHtml(mergeHtmlPages(batch), null, 1))) return;
        sent += batch.length;
      }
    };
    const explain = (error: unknown) => {
      if (sent === 0) throw error;
      const values = { count: sent, all, reason: printerErrorText(error) };
      throw printFailure(translate("printing.sentSome", values));
    };
    await run(async () => {
      await send().catch(explain);
      if (sent < all) return;
      confirm(translate(all === 1 ? "printing.sentOne" : "printing.sentMany", { count: all }));
    }).catch(() => {});
    return sent;
  };

  const savePdf = (doc: PrintDocRef, { templateId }: Pick<PrintOptions, "templateId"> = {}) =>
    run(async () => {
      const html = await embedDocumentFonts(await renderPage(rendererOf(doc), templateId));
      const path = await printers.savePdf(html, pdfFileName(doc));
      if (path) confirm(`${translate("printing.pdfSaved")} ${path}`);
    });

  /** For a counter that holds no layout. */
  const printPlainReceipt = async (bill: OfflineBill, shop: ReceiptData["shop"], otherwise: Error) => {
    const { number } = bill.number;
    if (!hasReadyRoll(await readConfig())) return complain(otherwise, number);
    const { billToReceiptData } = await import("./offline-bill.ts");
    const receipt = billToReceiptData(bill, shop, formatDayMonthYear(bill.invoiceDate));
    await printers.printReceipt(receipt).catch((error) => complain(error, number));
  };

  /** A bill just issued without the server. */
  const printOfflineBill = (bill: OfflineBill, shop: ReceiptData["shop"]) => {
    const { number } = bill.number;
    const printed = deliver((options) => renderOfflineBill(bill, options), number, { withSale: true }).catch(
      (error) =>
        error instanceof NoLocalTemplateError
          ? printPlainReceipt(bill, shop, error)
          : complain(error, number),
    );
    return stayFor(printed.then(() => true));
  };

  return {
    thermalReady: printers.supported && hasReadyRoll(printerConfig),
    pdfSupported: printers.pdf,
    /** The printer that takes sheets without a question. */
    sheetPrinter:
      printers.page && printerConfig?.pageSilent && documentsDevice(printerConfig)
        ? (findPrinter(printerConfig, printerConfig.documentsPrinterId)?.label ?? null)
        : null,
    printerConfig,
    busy,
    print,
    printMany,
    savePdf,
    printOfflineBill,
    printHtml,
  };
}
