/*
 * Answers the page's print requests and keeps the counter's printer configuration. Receipts, roll
 * documents and the drawer kick become bytes that `receiptRoll` sends to the receipt printer,
 * while pages go through `printSheet` as HTML for a system printer. Jobs are registered through
 * `answer`, which turns what they throw into the error form the page understands. The printer list
 * and the configuration are registered directly and handle their failures themselves.
 */
import { ZodError } from "zod";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { readPrinterConfig, writePrinterConfig } from "#main/print/config.ts";
import { renderDrawerKick } from "#main/print/escpos/builder.ts";
import { renderReceipt } from "#main/print/escpos/receipt.ts";
import { renderTestPage } from "#main/print/escpos/test-page.ts";
import { acceptPayload, bridgeError, firstProblem, PrintFailure } from "#main/print/failure.ts";
import { encodeDocumentJob, NO_PRINTER_CHOSEN, NO_RECEIPT_PRINTER, printJob } from "#main/print/job.ts";
import { testSheetHtml } from "#main/print/page-options.ts";
import { printHtmlPage, savePdfAs } from "#main/print/pages.ts";
import {
  documentsDevice,
  findPrinter,
  isEntryReady,
  isPrintable,
  isRollPaper,
  PrinterEntrySchema,
  receiptPrinter,
  receiptWidth,
  systemPrinterId,
} from "#shared/printing/config.ts";
import {
  PrintPagePayloadSchema,
  PrintPdfPayloadSchema,
  ReceiptDataSchema,
} from "#shared/printing/payloads.ts";
import type { FamilyServices } from "./services.ts";

interface PrintFamily
  extends Pick<FamilyServices, "calls" | "db" | "paper" | "printQueue" | "desktop" | "saveFile"> {
  /** Throws unless the person at the counter holds the key. */
  assertPermission: (key: string) => void;
}

/** The configuration is read for each job, so that a change holds from the next one on. */
export function registerPrintIpc({
  calls,
  db,
  paper,
  printQueue,
  desktop,
  saveFile,
  assertPermission,
}: PrintFamily): void {
  function answer(channel: string, work: (payload: unknown) => Promise<unknown>) {
    calls.handle(channel, async (payload) => {
      try {
        // The `await` is needed: a promise returned bare would reject outside this `try`, and its
        // error would miss `bridgeError`.
        return await work(payload);
      } catch (error) {
        throw bridgeError(error);
      }
    });
  }

  // Width and printer come from one reading of the configuration, so bytes laid out for one paper
  // can't go to a printer set up with another in between. Throws when no receipt printer is
  // usable, before a caller renders anything.
  function receiptRoll() {
    const config = readPrinterConfig(db);
    if (!isPrintable(config)) throw new PrintFailure("not-configured", NO_RECEIPT_PRINTER);
    const send = (bytes: Uint8Array) => printJob(bytes, receiptPrinter(config), { printQueue });
    return { width: receiptWidth(config), send };
  }

  async function printSheet(html: string, deviceName: string | null, copies: number) {
    // Catches null and the empty string alike.
    if (!deviceName) throw new PrintFailure("not-configured", NO_PRINTER_CHOSEN);
    // Undefined for a device that has no entry in the configuration, as when the page names a
    // printer of its own choice.
    const size = findPrinter(readPrinterConfig(db), systemPrinterId(deviceName))?.paper;
    await printHtmlPage(html, { deviceName, copies, paper: size }, { paper, printQueue });
  }

  answer(IPC_CHANNELS.printReceipt, async (payload) => {
    const { width, send } = receiptRoll();
    await send(renderReceipt(acceptPayload(ReceiptDataSchema, payload, "The print job"), { width }));
  });

  answer(IPC_CHANNELS.printDocument, async (payload) => {
    const { width, send } = receiptRoll();
    // Encoded once and sent `copies` times; three copies are three jobs with the same bytes. The
    // first that fails leaves the loop, so the rest are not sent.
    const { bytes, copies } = encodeDocumentJob(payload, width);
    // A receipt printer takes one connection at a time.
    for (let copy = 0; copy < copies; copy += 1) await send(bytes);
  });

  answer(IPC_CHANNELS.printOpenDrawer, async () => {
    assertPermission("billing.invoice.create");
    await receiptRoll().send(renderDrawerKick());
  });

  answer(IPC_CHANNELS.printPage, async (payload) => {
    const { html, copies, deviceName } = acceptPayload(PrintPagePayloadSchema, payload, "The document");
    // `??` steps in only for a device that was not given. An empty name stays empty and is refused
    // in `printSheet`, instead of ending up at the documents printer.
    await printSheet(html, deviceName ?? documentsDevice(readPrinterConfig(db)), copies);
  });

  answer(IPC_CHANNELS.printPdf, (payload) => {
    const { html, fileName } = acceptPayload(PrintPdfPayloadSchema, payload, "The document");
    return savePdfAs(html, fileName, { paper, desktop, saveFile });
  });

  answer(IPC_CHANNELS.printTest, async (payload) => {
    // The entry comes from the request and not from the store, so a printer can be tried before it
    // is saved. `data` is undefined when the shape is wrong.
    const { data: printer } = PrinterEntrySchema.safeParse(payload);
    if (!printer || !isEntryReady(printer)) {
      throw new PrintFailure("not-configured", "Fill in the printer details first.");
    }
    const { paper: size, connection, device } = printer;
    if (isRollPaper(size)) return printJob(renderTestPage(size), printer, { printQueue });
    // Sheets can go only through the system's queue. A network entry therefore passes null and is
    // refused, even if it carries a device name.
    await printSheet(testSheetHtml(printer), connection === "system" ? device : null, 1);
  });

  // A queue that can't be asked gives an empty list.
  calls.handle(IPC_CHANNELS.printListPrinters, () => printQueue.listPrinters().catch(() => []));
  calls.handle(IPC_CHANNELS.printerConfigGet, () => readPrinterConfig(db));
  calls.handle(IPC_CHANNELS.printerConfigSet, (config) => {
    try {
      return writePrinterConfig(db, config);
    } catch (error) {
      // A broken rule is cut down to its first problem, readable as one sentence; other errors
      // pass unchanged.
      throw error instanceof ZodError ? new Error(firstProblem(error)) : error;
    }
  });
}
