/*
 * Exercises the print handlers from the channel call down to the bytes or PDF that leave the
 * counter. `openCounter` joins a migrated in-memory database, fakes for the renderer, queue,
 * desktop and save dialog, and the handlers under test. Roll jobs go to a printer fixture that
 * listens on a real port, or into the `jobs` array when the printer belongs to the system's queue.
 * Sheets pass through the fake renderer first, whose output names its source, so a test can follow
 * a document to the end. Failures are compared as "code|message" strings, the form in which the
 * page gets them.
 */
import { readdirSync, readFileSync, statSync } from "node:fs";
import { dirname } from "node:path";
import SqliteDatabase from "better-sqlite3";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { migrateLocalDb } from "#main/mirror/migrate.ts";
import { PRINTER_META_KEY, readPrinterConfig, writePrinterConfig } from "#main/print/config.ts";
import { networkPrinter, readWhole, startPrinter } from "#main/print/printer.fixture.ts";
import { DEFAULT_PRINTER_CONFIG, type PrinterConfig, type PrinterEntry } from "#shared/printing/config.ts";
import type { PrintDocumentPayload } from "#shared/printing/payloads.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import type { Desktop, Paper, PrintQueue, SaveFile } from "#shell/types.ts";
import { openCalls } from "./page.fixture.ts";
import { registerPrintIpc } from "./print.ts";

/**
 * Built from the network entry with the fields of a system printer laid over it. The id has to be
 * the one derived from `device`, since a sheet's paper is looked up by that id. The label holds
 * markup characters on purpose, for the test of the test sheet.
 */
const sheetPrinter: PrinterEntry = {
  ...networkPrinter(9100),
  id: "sys:office",
  connection: "system",
  label: 'Office <1> & "2"',
  device: "office",
  host: null,
  paper: "a4",
};
const A5_PAGE = "<style>@page { size: 148mm 210mm; margin: 10mm }</style>Bill";

/**
 * A new folder for each test, so that leftovers of one job can't be taken for those of another.
 */
let folder: string;
beforeEach(() => {
  folder = testFolder();
  // Temporary files of a job must be gone when it ends.
  vi.stubEnv("TMPDIR", folder);
  // Vitest runs a function returned from `beforeEach` after the test, so every test in the file
  // also checks that its job folders were removed, those with failing jobs included.
  return () => {
    vi.unstubAllEnvs();
    expect(readdirSync(folder).filter((name) => name.startsWith("tobrenk-print-"))).toEqual([]);
  };
});

/**
 * Gives a counter whose stored configuration is the default with `changes` laid over it. Calling
 * it twice in one test gives two independent counters, each with its own database and job list.
 */
function openCounter(changes: Partial<PrinterConfig> = {}) {
  const db = new SqliteDatabase(":memory:");
  migrateLocalDb(db);
  onTestFinished(() => void db.close());
  const paper: Paper = {
    toPdf: vi.fn(async (file) => {
      // The folder around the file must be closed to group and others: mode 0o700 masked with
      // 0o077 gives 0, while 0o755 would give 0o055. Windows has no such bits, so the check is
      // left out there.
      if (process.platform !== "win32") expect(statSync(dirname(file)).mode & 0o077).toBe(0);
      return Buffer.from(`PDF of ${readFileSync(file, "utf8")}`);
    }),
    close: async () => {},
  };
  // The file is read while `print` runs, because the job deletes it afterwards and a stored path
  // would point to nothing.
  const jobs: { data: Buffer }[] = [];
  const printQueue: PrintQueue = {
    listPrinters: async () => [],
    print: vi.fn(async (file, options) => void jobs.push({ ...options, data: readFileSync(file) })),
  };
  const desktop: Desktop = {
    openExternal: () => {},
    revealFile: vi.fn(),
    showErrorBox: async () => {},
  };
  // Null stands for a person who closes the save dialog; tests that want a saved file set a path.
  const saveFile = vi.fn<SaveFile>(async () => null);
  const { calls, call } = openCalls();
  const assertPermission = vi.fn();
  registerPrintIpc({ calls, db, paper, printQueue, desktop, saveFile, assertPermission });
  const config = writePrinterConfig(db, { ...DEFAULT_PRINTER_CONFIG, ...changes });
  return { config, call, assertPermission, db, paper, printQueue, desktop, saveFile, jobs };
}

const withReceiptPrinter = (entry: PrinterEntry) =>
  openCounter({ printers: [entry], receiptsPrinterId: entry.id });

/**
 * A one-line roll document. `columns` is the width it was laid out for, which has to fit the
 * counter's paper.
 */
const roll = (copies: number, columns = 48): PrintDocumentPayload => ({
  render: { ops: [{ kind: "line", text: "Tea" }], columns, dropped: [], skipped: [] },
  copies,
});

test("each copy of a roll document has a connection of its own", async () => {
  const printer = await startPrinter();
  const { call } = withReceiptPrinter(networkPrinter(printer.port));
  await call(IPC_CHANNELS.printDocument, roll(3));
  // `\x1b` takes exactly two hex digits, so `\x1ba` is the escape byte followed by the letter a. A
  // whole job is the reset, the alignment, the line and the alignment again, and it has to arrive
  // three times unchanged.
  expect(printer.jobs.map((job) => job.toString("latin1"))).toEqual(
    Array(3).fill("\x1b@\x1ba\0Tea\n\x1ba\0"),
  );
  expect(printer.connections.size).toBe(3);
});

// The printer finishes the first job and then switches off, so the second copy finds nobody
// listening. Which of the two codes comes back depends on how the connection fails; either way the
// third copy is never tried.
test("the first copy that fails stops the rest", async () => {
  const printer = await startPrinter((connection, finish) =>
    readWhole(connection, (job) => {
      finish(job);
      printer.switchOff();
    }),
  );
  const { call } = withReceiptPrinter(networkPrinter(printer.port));
  await expect(call(IPC_CHANNELS.printDocument, roll(3))).rejects.toThrow(/^(refused|unreachable)\|/);
  expect(printer.jobs).toHaveLength(1);
});

test("the drawer opens with seven bytes and no paper", async () => {
  const printer = await startPrinter();
  const { call, assertPermission } = withReceiptPrinter(networkPrinter(printer.port));
  await call(IPC_CHANNELS.printOpenDrawer);
  // Two bytes reset the printer and five open the drawer. Any text or line feed would show here as
  // extra bytes.
  expect(printer.jobs.map((job) => job.toString("hex"))).toEqual(["1b401b700019fa"]);
  assertPermission.mockImplementation(() => {
    throw new Error("Nobody who may bill is signed in.");
  });
  await expect(call(IPC_CHANNELS.printOpenDrawer)).rejects.toThrow("Nobody who may bill");
  // Still the one job from before: the permission is asked before anything is sent.
  expect(printer.jobs).toHaveLength(1);
});

test("a receipt printer on a cable gets the same bytes through the system's queue", async () => {
  const { call, jobs } = withReceiptPrinter({ ...sheetPrinter, paper: "80mm" });
  await call(IPC_CHANNELS.printOpenDrawer);
  // `raw` makes the queue pass the bytes on as they are instead of rendering them as a document.
  expect(jobs).toEqual([
    { deviceName: "office", copies: 1, raw: true, data: Buffer.from("1b401b700019fa", "hex") },
  ]);
});

test("what can't be printed says why before anything is sent", async () => {
  const none = openCounter();
  // Nothing has to listen on port 9, since both jobs for this counter are refused before a
  // connection is opened.
  const narrow = withReceiptPrinter(networkPrinter(9, { paper: "58mm" }));
  // The pairs also fix which complaint wins. On the roll, the missing printer is reported before
  // the payload is looked at, so "nonsense" gives "not-configured". For a page the payload comes
  // first, so empty HTML is called malformed although no printer is chosen either. Eleven copies
  // break the limit of ten before the width is compared.
  const refusals = [
    [none, IPC_CHANNELS.printReceipt, {}],
    [none, IPC_CHANNELS.printDocument, "nonsense"],
    [none, IPC_CHANNELS.printPage, { html: "Bill" }],
    [none, IPC_CHANNELS.printPage, { html: "" }],
    [none, IPC_CHANNELS.printTest, networkPrinter(9100, { host: " " })],
    // A sheet for a network printer would come out of another one.
    [none, IPC_CHANNELS.printTest, networkPrinter(9100, { paper: "a4", device: "office" })],
    [narrow, IPC_CHANNELS.printDocument, roll(1)],
    [narrow, IPC_CHANNELS.printDocument, roll(11)],
  ] as const;
  const messages = [];
  for (const [counter, channel, payload] of refusals) {
    messages.push(await counter.call(channel, payload).catch((error) => error.message));
  }
  expect(messages).toEqual([
    "not-configured|This counter has no receipt printer set up.",
    "not-configured|This counter has no receipt printer set up.",
    "not-configured|No printer has been chosen for this counter.",
    "os-error|The document was malformed: Too small: expected string to have >=1 characters",
    "not-configured|Fill in the printer details first.",
    "not-configured|No printer has been chosen for this counter.",
    "width-mismatch|This document was laid out for a 48-column roll and this counter is set to 58mm. Open it again to reprint.",
    "os-error|The print job was malformed: Too big: expected number to be <=10",
  ]);
  expect(none.jobs).toEqual([]);
});

test("a sheet goes to the documents printer as a PDF on its own paper", async () => {
  const { call, jobs } = openCounter({ printers: [sheetPrinter], documentsPrinterId: sheetPrinter.id });
  // Page sizes are in thousandths of a millimetre, so 148mm becomes 148_000. The document's own A5
  // wins over the A4 in the printer's entry.
  await call(IPC_CHANNELS.printPage, { html: A5_PAGE, copies: 2 });
  // A named device goes before the documents printer. "upstairs" has no entry in the
  // configuration, so no paper is known for it.
  await call(IPC_CHANNELS.printPage, { html: "<style>@page { size: A4 }</style>", deviceName: "upstairs" });
  expect(jobs).toMatchObject([
    {
      deviceName: "office",
      copies: 2,
      pageSize: { width: 148_000, height: 210_000 },
      data: Buffer.from(`PDF of ${A5_PAGE}`),
    },
    { deviceName: "upstairs", copies: 1, pageSize: null },
  ]);
  const small = openCounter({
    printers: [{ ...sheetPrinter, paper: "a5" }],
    documentsPrinterId: sheetPrinter.id,
  });
  // The reverse case: an A4 document on a printer that holds A5 takes the printer's size and is
  // marked to shrink, or its edges would be lost.
  await small.call(IPC_CHANNELS.printPage, { html: "<style>@page { size: 210mm 297mm }</style>" });
  expect(small.jobs).toMatchObject([{ pageSize: { width: 148_000, height: 210_000 }, shrinks: true }]);
  // Blanks are a printer that can't be found, not the one for documents.
  await expect(call(IPC_CHANNELS.printPage, { html: "Bill", deviceName: " " })).rejects.toThrow(
    "not-configured|No printer has been chosen for this counter.",
  );
});

test.each([
  [
    "printer not found: counter",
    "os-error|That printer is no longer available. Choose it again in Settings - Printer.",
  ],
  ["out of toner", "os-error|The printer did not accept the job (out of toner)."],
  [
    "ENOSPC: no space left on device, write",
    "os-error|The disk of this computer is full. Make room on it, then print again.",
  ],
])("a sheet that the queue refuses with %j", async (reason, message) => {
  const { call, printQueue } = openCounter();
  // Rejects the next job only. The reason on the left is what the queue says; the right side is
  // what the person gets to read.
  vi.mocked(printQueue.print).mockRejectedValueOnce(new Error(reason));
  await expect(call(IPC_CHANNELS.printTest, sheetPrinter)).rejects.toThrow(message);
});

test("the test sheet shows the printer's name as it is written", async () => {
  const { call, jobs } = openCounter();
  await call(IPC_CHANNELS.printTest, { ...sheetPrinter, paper: "a5" });
  // Markup characters arrive as numeric references, 60 for the opening bracket and 38 for the
  // ampersand, so a name can't turn into tags.
  expect(String(jobs[0]?.data)).toContain("<p>Office &#60;1&#62; &#38; &#34;2&#34; · A5</p>");
});

test("a document is saved as a PDF where the person wants it, and shown there", async () => {
  const { call, desktop, paper, saveFile } = openCounter();
  const save = (fileName: string) => call(IPC_CHANNELS.printPdf, { html: "Bill", fileName });
  // Giving up in the dialog is no error: the answer is null, and no folder is opened.
  expect(await save("A/B 01")).toBeNull();
  expect(desktop.revealFile).not.toHaveBeenCalled();

  saveFile.mockResolvedValue("/shop/bill.pdf");
  expect(await save("चालान")).toBe("/shop/bill.pdf");
  expect(desktop.revealFile).toHaveBeenCalledExactlyOnceWith("/shop/bill.pdf");
  // The slash becomes a dash, since it would otherwise split the name into folders. None of the
  // Devanagari name is kept, which leaves the fallback "document.pdf".
  expect(saveFile.mock.calls.map(([pdf, name]) => [String(pdf), name])).toEqual([
    ["PDF of Bill", "A-B 01.pdf"],
    ["PDF of Bill", "document.pdf"],
  ]);

  vi.mocked(paper.toPdf).mockRejectedValueOnce(new Error("The document took too long to render."));
  await expect(save("bill.PDF")).rejects.toThrow("os-error|The document took too long to render.");
  vi.mocked(paper.toPdf).mockRejectedValueOnce(new Error("ENOSPC: no space left on device, open"));
  await expect(save("bill.PDF")).rejects.toThrow("os-error|The disk of this computer is full.");
  // Two calls from the saves above and none from the failures: the PDF is made before the person
  // is asked where to put it.
  expect(saveFile).toHaveBeenCalledTimes(2);
});

test("a configuration that breaks a rule leaves the stored one; a damaged one reads as none", async () => {
  const { config, call, db } = openCounter({ printers: [sheetPrinter] });
  // One character over the longest label allowed. The message comes without a "code|" prefix,
  // because saving the configuration is not a print job.
  const printers = [{ ...sheetPrinter, label: "x".repeat(81) }];
  await expect(call(IPC_CHANNELS.printerConfigSet, { ...config, printers })).rejects.toThrow(/^Too big/);
  expect(readPrinterConfig(db).printers).toEqual([sheetPrinter]);
  // Cuts the stored JSON short behind the handler's back; reading must fall back to the defaults
  // instead of throwing.
  db.prepare("UPDATE meta SET value = '{' WHERE key = ?").run(PRINTER_META_KEY);
  expect(readPrinterConfig(db)).toEqual(DEFAULT_PRINTER_CONFIG);
});
