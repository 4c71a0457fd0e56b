/*
 * Pins the exact bytes that receipts, single roll operations and the drawer kick send to the
 * printer. The bytes are compared as Latin-1 strings, where one byte is one character, so commands
 * can be written as escapes beside the text they affect. Where the output is split at line feeds,
 * a command stands at the start of the entry for the line that follows it.
 */
import { expect, test } from "vitest";
import type { ReceiptData, ThermalOp } from "#shared/printing/payloads.ts";
import { EscPosBuilder, renderDrawerKick } from "./builder.ts";
import { thermalOpsToEscPos } from "./ops.ts";
import { renderReceipt } from "./receipt.ts";

const asText = (bytes: Uint8Array) => Buffer.from(bytes).toString("latin1");
const printed = (...ops: ThermalOp[]) => asText(thermalOpsToEscPos({ ops }, "58mm"));

/**
 * The amounts cover both sides of the layout's conditions: the zero tax and round-off must leave
 * no row, while the discount and the balance must print. The second line has no unit and carries a
 * rupee sign, which prints as a space: "1 x  100.00".
 */
const receipt: ReceiptData = {
  shop: {
    name: "Sharma General Stores",
    addressLines: ["12, MG Road, Pune 411001"],
    phone: "9876543210",
    gstin: "27ABCDE1234F1Z5",
  },
  number: "INV-0042",
  dateLabel: "31 Dec 2026",
  customerName: "Asha Rao",
  customerPhone: null,
  billedByName: null,
  lines: [
    {
      itemName: "Basmati rice, long grain, 5 kg",
      quantity: "2",
      uom: "bag",
      unitPrice: "540.00",
      lineTotal: "1,080.00",
    },
    { itemName: "Tea", quantity: "1", uom: "", unitPrice: "₹100.00", lineTotal: "₹100.00" },
  ],
  subtotal: "1,180.00",
  discountAmount: "80.00",
  taxAmount: "0.00",
  roundOff: "0.00",
  total: "1,100.00",
  payments: [{ method: "cash", amount: "1,000.00" }],
  balanceDue: "100.00",
  footerLines: ["Thank you"],
};

test("a receipt on an 80 mm roll", () => {
  // No options are given, so this also pins the defaults: 48 columns, a cut and no drawer kick.
  // Double height leaves the width alone, so the TOTAL row is still padded to 48. The four line
  // feeds before the cut show up as the end of the "\x1ba\x00" entry and the three empty ones.
  expect(asText(renderReceipt(receipt)).split("\n")).toEqual([
    "\x1b@\x1ba\x01\x1bE\x01\x1d!\x01Sharma General Stores",
    "\x1d!\x00\x1bE\x0012, MG Road, Pune 411001",
    "9876543210",
    "GSTIN: 27ABCDE1234F1Z5",
    "\x1ba\x00------------------------------------------------",
    "Bill                                    INV-0042",
    "Date                                 31 Dec 2026",
    "Customer                                Asha Rao",
    "------------------------------------------------",
    "Basmati rice, long grain, 5 kg",
    "2 bag x 540.00                          1,080.00",
    "Tea",
    "1 x  100.00                               100.00",
    "------------------------------------------------",
    "Subtotal                                1,180.00",
    "Discount                                  -80.00",
    "\x1bE\x01\x1d!\x01TOTAL                                   1,100.00",
    "\x1d!\x00\x1bE\x00------------------------------------------------",
    "cash                                    1,000.00",
    "\x1bE\x01BALANCE DUE                               100.00",
    "\x1bE\x00------------------------------------------------",
    "\x1ba\x01Thank you",
    "\x1ba\x00",
    "",
    "",
    "",
    "\x1dVB\x00",
  ]);
});

test("a paid receipt on a 58 mm roll wraps what is too long", () => {
  // The new `shop` replaces the whole object, so `addressLines` is missing here and not merely
  // empty.
  const paid = {
    ...receipt,
    shop: { name: "Sharma General Stores and Provisions", phone: null, gstin: null },
    customerName: null,
    discountAmount: "0.00",
    payments: [],
    balanceDue: null,
    footerLines: [],
  };
  // The shop name has 36 characters and the roll 32 columns, so it breaks after "and". Without
  // payments there is one rule after the total, not two. The empty footer leaves two alignment
  // commands side by side, and with `cut: false` the drawer kick comes last, with no feed after
  // it.
  expect(asText(renderReceipt(paid, { width: "58mm", openDrawer: true, cut: false })).split("\n")).toEqual([
    "\x1b@\x1ba\x01\x1bE\x01\x1d!\x01Sharma General Stores and",
    "Provisions",
    "\x1d!\x00\x1bE\x00\x1ba\x00--------------------------------",
    "Bill                    INV-0042",
    "Date                 31 Dec 2026",
    "--------------------------------",
    "Basmati rice, long grain, 5 kg",
    "2 bag x 540.00          1,080.00",
    "Tea",
    "1 x  100.00               100.00",
    "--------------------------------",
    "Subtotal                1,180.00",
    "\x1bE\x01\x1d!\x01TOTAL                   1,100.00",
    "\x1d!\x00\x1bE\x00--------------------------------",
    "\x1ba\x01\x1ba\x00\x1bp\x00\x19\xfa",
  ]);
});

test("a line leaves the printer in its plain state", () => {
  // The resets come after the line feed, so the style covers the whole line and the next operation
  // starts plain.
  expect(printed({ kind: "line", text: "Total", bold: true, double: true })).toBe(
    "\x1b@\x1bE\x01\x1d!\x01\x1ba\x00Total\n\x1d!\x00\x1bE\x00\x1ba\x00",
  );
});

// Unfiltered, the first text would end in the very bytes of a drawer kick. Its control characters
// turn into "?", but \xfa stays, being a printable Latin-1 letter. In the second, the tab becomes
// a space and the emoji a single "?", though it takes two UTF-16 units.
test.each([
  ["the drawer stays shut", "Tea\x1bp\x00\x19\xfa", "Tea?p??\xfa"],
  ["the printer's own letters", "Café ₹10\t🙂 चाय\r", "Café  10 ? ???"],
])("printed text holds no commands: %s", (_, text, sent) => {
  expect(asText(new EscPosBuilder().line(text).build())).toBe(`\x1b@${sent}\n`);
});

test("the drawer opens without printing", () => {
  expect(asText(renderDrawerKick())).toBe("\x1b@\x1bp\x00\x19\xfa");
});

/**
 * The \x3c is the height of 60 that the test passes.
 */
const SETUP = "\x1b@\x1ba\x01\x1dh\x3c\x1dw\x02\x1dH\x02";
// The byte after the symbology is the length of the data as sent, with prefix and doubling:
// "{B12345" gives 7 and "{BA{{B" gives 6. The code39 row has no setup bytes, because the value is
// tested before anything is sent for the bars.
test.each([
  ["12345", "code128", `${SETUP}\x1dkI\x07{B12345\x1ba\x00`],
  ["A{B", "code128", `${SETUP}\x1dkI\x06{BA{{B\x1ba\x00`],
  ["8901234567894", "ean13", `${SETUP}\x1dkC\x0d8901234567894\x1ba\x00`],
  // Bars can't hold it, and the printer would run the rest as commands.
  ["7\x1bp", "code39", "\x1b@\x1ba\x017?p\n\x1ba\x00"],
] as const)("barcode %j as %s", (value, symbology, sent) => {
  expect(printed({ kind: "barcode", value, symbology, height: 60 })).toBe(sent);
});

test("a QR code carries its length in two bytes and the text in UTF-8", () => {
  // The rupee sign takes three bytes in UTF-8, so the text is 300 bytes long. With the three
  // parameter bytes that makes 303, or 0x012f, sent low byte first as \x2f\x01. Counting
  // characters would give 301 and cut the data short.
  const value = `${"x".repeat(297)}₹`;
  expect(printed({ kind: "qr", value, size: 4 })).toBe(
    `\x1b@\x1ba\x01\x1d(k\x04\x001A2\x00\x1d(k\x03\x001C\x04\x1d(k\x03\x001E3\x1d(k\x2f\x011P0${"x".repeat(297)}\xe2\x82\xb9\x1d(k\x03\x001Q0\x1ba\x00`,
  );
});
