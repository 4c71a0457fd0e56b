/*
 * Measures how long a receipt takes from the call of the print channel to the first byte at a
 * network printer. The printer is a local TCP server, and a temporary folder holds the database
 * with the printer settings. untilFirstByte times one send and repeat gives the median of 100. The
 * baseline sends bytes rendered beforehand over a plain socket, so it has no rendering or settings
 * in it.
 */
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { type AddressInfo, connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { openCalls } from "#main/ipc/page.fixture.ts";
import { registerPrintIpc } from "#main/ipc/print.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "#main/mirror/open.ts";
import { writePrinterConfig } from "#main/print/config.ts";
import { renderReceipt } from "#main/print/escpos/receipt.ts";
import { DEFAULT_PRINTER_CONFIG } from "#shared/printing/config.ts";
import type { ReceiptData } from "#shared/printing/payloads.ts";
import { openPaper } from "#shell/paper.ts";
import { thisSystem } from "#shell/system/this-system.ts";
import { type Measurement, median } from "./measurement.ts";

const LINES = 40;
const ROUNDS = 100;
const BUDGET_MS = 50;

/**
 * The sums agree: 40 lines of 1,080.00 make 43,200.00, and less 200.00 with 2,150.00 of tax that
 * is 45,150.00.
 */
const receipt: ReceiptData = {
  shop: { name: "Sharma General Stores", phone: "9876543210", gstin: "27ABCDE1234F1Z5" },
  number: "INV-0042",
  dateLabel: "31 Dec 2026",
  customerName: "Asha Rao",
  customerPhone: null,
  billedByName: null,
  lines: Array.from({ length: LINES }, (_, index) => ({
    itemName: `Basmati rice, long grain, old stock, 5 kg, no. ${index}`,
    quantity: "2",
    uom: "bag",
    unitPrice: "540.00",
    lineTotal: "1,080.00",
  })),
  subtotal: "43,200.00",
  discountAmount: "200.00",
  taxAmount: "2,150.00",
  roundOff: "0.00",
  total: "45,150.00",
  payments: [{ method: "upi", amount: "45,150.00" }],
  balanceDue: null,
};

export async function run(): Promise<Measurement[]> {
  const userDataDir = mkdtempSync(join(tmpdir(), "tobrenk-bench-"));
  const printer = createServer();
  // Port 0 lets the system choose a free port. It is known only once the server listens, so the
  // address is read after that event.
  printer.listen(0, "127.0.0.1");
  await once(printer, "listening");
  const { port } = printer.address() as AddressInfo;

  const db = openLocalDb({ filename: join(userDataDir, LOCAL_DB_FILENAME) });
  const entry = { connection: "network", label: "Counter", device: null, host: "127.0.0.1", port } as const;
  // receiptsPrinterId must equal the id of an entry in printers, as it is how the receipt finds
  // its way to this server.
  writePrinterConfig(db, {
    ...DEFAULT_PRINTER_CONFIG,
    printers: [{ ...entry, id: "net:1", paper: "80mm" }],
    receiptsPrinterId: "net:1",
  });
  const { calls, call } = openCalls();
  const paper = openPaper({ userDataDir });
  const system = { printQueue: thisSystem.printQueue, desktop: thisSystem.desktop };
  registerPrintIpc({ calls, db, paper, ...system, saveFile: async () => null, assertPermission: () => {} });

  async function untilFirstByte(send: () => Promise<unknown>): Promise<number> {
    // The listeners are in place before the send begins, so that no early connection is missed.
    // They serve one connection each, which is why the rounds must run one after another.
    const arrived = new Promise<number>((resolve) => {
      printer.once("connection", (connection) => {
        connection.once("data", () => resolve(performance.now()));
      });
    });
    const start = performance.now();
    // The time is taken in the data handler, so a send that finishes later does not lengthen it.
    // Waiting for the send as well keeps it out of the next round and passes on its failure.
    const [first] = await Promise.all([arrived, send()]);
    return first - start;
  }
  async function repeat(send: () => Promise<unknown>): Promise<number> {
    const times: number[] = [];
    for (let round = 0; round < ROUNDS; round += 1) times.push(await untilFirstByte(send));
    return median(times);
  }

  const bytes = renderReceipt(receipt);
  const value = await repeat(() => call(IPC_CHANNELS.printReceipt, receipt));
  // resume discards whatever comes back; without reading, the socket would not see the other side
  // end, and close would not come.
  const baseline = await repeat(() => once(connect(port, "127.0.0.1").resume().end(bytes), "close"));
  printer.close();
  // The database file lies in the folder, so it is closed before the folder is removed.
  db.close();
  rmSync(userDataDir, { recursive: true, maxRetries: 10 });
  return [
    {
      name: `a receipt of ${LINES} lines, first byte printed`,
      value,
      baseline,
      unit: "ms",
      budget: `under ${BUDGET_MS} ms`,
      passed: value < BUDGET_MS,
    },
  ];
}
