/*
 * Sends one receipt through the real encoder and network sender to the practice printer, and
 * compares the plain text that it reports.
 */
import { expect, test } from "vitest";
import { thermalOpsToEscPos } from "#main/print/escpos/ops.ts";
import { printToNetwork } from "#main/print/network.ts";
import { startPracticePrinter } from "./practice-printer.ts";

test("the practice printer shows what would come out on paper", async () => {
  const receipts: string[] = [];
  const printer = await startPracticePrinter((text) => receipts.push(text));
  const bytes = thermalOpsToEscPos(
    {
      ops: [
        { kind: "line", text: "Sharma Stores", align: "center", bold: true, double: true },
        { kind: "rule", char: "=" },
        { kind: "line", text: "Tea                        20.00" },
        { kind: "qr", value: "upi://pay?am=20", size: 4 },
        { kind: "barcode", value: "8901", symbology: "code128", height: 40 },
        { kind: "cut" },
      ],
    },
    "58mm",
  );
  await printToNetwork(bytes, "127.0.0.1", printer.port);
  // The server closes only after its connections, and a connection ends after its receipt was
  // reported.
  await printer.close();
  // The widest uncentred line has 32 characters, so the 13 of the shop's name get (32 - 13) >> 1 =
  // 9 blanks.
  expect(receipts).toEqual([
    `         Sharma Stores
================================
Tea                        20.00
      [QR upi://pay?am=20]
         [barcode 8901]`,
  ]);
});
