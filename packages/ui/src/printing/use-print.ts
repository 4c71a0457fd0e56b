import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isPrintable, type PrinterConfig, receiptWidth } from "#shared/printing/config.ts";
import type { ReceiptData, RenderOptions, RenderResult, ThermalRender } from "#shared/printing/payloads.ts";
import type { OfflineBill } from "#shared/sync/offline-documents.ts";
import { embedDocumentFonts } from "#ui/export/embed-fonts.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { NoLocalTemplateError, printerErrorText, printFailure } from "./errors.ts";
import type { PrintDocRef } from "./keys.ts";
import { mergeHtmlPages, printBatches } from "./merge-pages.ts";
import { clampCopies } from "./print-choices.ts";
import { printerConfigQuery, usePrinterConfig } from "./printer-config.ts";
import { renderQuery, useDocumentRenderer } from "./render.ts";
import { useHtmlPrint, useReadPrinterConfig } from "./use-html-print.ts";

export type PrintTarget = "thermal" | "page";

export interface PrintOptions {
  /** Left out: the receipt roll where one is ready, else paper. */
  target?: PrintTarget;
  copies?: number;
  /** Left out: the shop's own layout. */
  templateId?: string;
}

export const pdfFileName = ({ kind, number }: Pick<PrintDocRef, "kind" | "number">) =>
  `${number ?? kind}.pdf`;

const hasReadyRoll = (config: PrinterConfig | undefined) => config !== undefined && isPrintable(config);

function operationsOf({ ops }: RenderResult, complaint: string): ThermalRender {
  if (!ops) throw printFailure(complaint);
  return ops;
}

/** Whoever waits for the paper looks at the printer first. */
const FAILURE_SHOWN_MS = 12_000;

const NO_SERVER_CONTENT = "The server returned no printable content.";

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
  const complain = (error: unknown) =>
    toast({ tone: "error", message: printerErrorText(error), duration: FAILURE_SHOWN_MS });

  const render = ({ kind, id }: PrintDocRef, options: RenderOptions) =>
    queryClient.fetchQuery(renderQuery(db, kind, id, options));

  const renderRoll = async (doc: PrintDocRef, config: PrinterConfig | undefined, templateId?: string) => {
    const thermalWidth = config ? receiptWidth(config) : "80mm";
    const rendered = await render(doc, { format: "thermal-ops", thermalWidth, templateId });
    return operationsOf(rendered, NO_SERVER_CONTENT);
  };

  const renderPage = async (doc: PrintDocRef, templateId?: string) =>
    (await render(doc, { format: "html", templateId })).body;

  /** Runs one job of the person's: busy meanwhile, its failure told and passed on. */
  const run = async (job: () => Promise<void>) => {
    setBusy(true);
    try {
      await job();
    } catch (error) {
      complain(error);
      throw error;
    } finally {
      setBusy(false);
    }
  };

  const print = (doc: PrintDocRef, { target, copies = 1, templateId }: PrintOptions = {}) =>
    run(async () => {
      const config = heldConfig() ?? (await readConfig());
      const count = clampCopies(copies);
      if ((target ?? (hasReadyRoll(config) ? "thermal" : "page")) === "thermal") {
        await printers.printDocument(await renderRoll(doc, config, templateId), { copies: count });
      } else if (!(await printHtml(await renderPage(doc, templateId), doc.number, count))) {
        return;
      }
      confirm(translate("printing.sent"));
    });

  /** With the shop's own layouts, one copy of each; the first failure stops the rest. */
  const printMany = (docs: readonly PrintDocRef[]) => {
    if (docs.length === 0) return Promise.resolve();
    return run(async () => {
      const config = await readConfig();
      if (hasReadyRoll(config)) {
        for (const doc of docs) await printers.printDocument(await renderRoll(doc, config), { copies: 1 });
      } else {
        const pages: string[] = [];
        for (const doc of docs) pages.push(await renderPage(doc));
        for (const batch of printBatches(pages)) {
          if (!(await printHtml(mergeHtmlPages(batch), null, 1))) return;
        }
      }
      confirm(fillPlaceholders(translate("printing.sentMany"), { count: docs.length }));
    }).catch(() => {});
  };

  const savePdf = (doc: PrintDocRef, { templateId }: Pick<PrintOptions, "templateId"> = {}) =>
    run(async () => {
      const html = await embedDocumentFonts(await renderPage(doc, templateId));
      const path = await printers.savePdf(html, pdfFileName(doc));
      if (path) confirm(`${translate("printing.pdfSaved")} ${path}`);
    });

  const printLocalReceipt = async (receipt: ReceiptData) => {
    if (!hasReadyRoll(await readConfig())) return;
    await printers.printReceipt(receipt).catch(complain);
  };

  /** A bill just issued without the server. The receipt stands in where the counter holds no layout. */
  const printOfflineBill = async (bill: OfflineBill, receipt: ReceiptData) => {
    const config = heldConfig() ?? (await readConfig());
    const roll = hasReadyRoll(config) && config ? receiptWidth(config) : null;
    try {
      if (roll) {
        const rendered = await renderOfflineBill(bill, { format: "thermal-ops", thermalWidth: roll });
        const operations = operationsOf(rendered, "The layout produced nothing to print.");
        await printers.printDocument(operations, { copies: 1 });
      } else {
        const { body } = await renderOfflineBill(bill, { format: "html" });
        if (!(await printHtml(body, bill.number.number, 1))) return;
      }
      confirm(translate("printing.sent"));
    } catch (error) {
      if (roll && error instanceof NoLocalTemplateError) await printLocalReceipt(receipt);
      else complain(error);
    }
  };

  return {
    thermalReady: printers.supported && hasReadyRoll(printerConfig),
    pdfSupported: printers.pdf,
    printerConfig,
    busy,
    print,
    printMany,
    savePdf,
    printLocalReceipt,
    printOfflineBill,
    printHtml,
  };
}
