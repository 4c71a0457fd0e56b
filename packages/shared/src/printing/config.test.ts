/*
 * Checks how a counter's printer settings are changed and read. The functions return new configs
 * and leave their input alone, so the tests can share one starting config. Stored role ids and
 * usable roles are checked apart, because an id counts only while its printer fits the role.
 */
import { expect, test } from "vitest";
import {
  assignPrinterRole,
  DEFAULT_PRINTER_CONFIG,
  documentsDevice,
  guessPaperFromName,
  isPrintable,
  mergeInstalledPrinters,
  type PrinterEntry,
  receiptPrinter,
  receiptWidth,
  rememberDocumentsPrinter,
  removePrinterEntry,
  upsertPrinterEntry,
} from "./config.ts";

const roll: PrinterEntry = {
  id: "net:1",
  connection: "network",
  label: "Counter",
  device: null,
  host: "192.168.1.50",
  port: 9100,
  paper: "58mm",
};
/**
 * The id equals systemPrinterId("office"), by which the picker and the merge find this entry from
 * its queue name.
 */
const sheet: PrinterEntry = {
  id: "sys:office",
  connection: "system",
  label: "Office",
  device: "office",
  host: null,
  port: 9100,
  paper: "a4",
};
const shop = assignPrinterRole(
  assignPrinterRole(DEFAULT_PRINTER_CONFIG, roll, "receipts"),
  sheet,
  "documents",
);

test("receipts go to the roll, documents to the sheet printer", () => {
  expect([receiptPrinter(shop), receiptWidth(shop), isPrintable(shop), documentsDevice(shop)]).toEqual([
    roll,
    "58mm",
    true,
    "office",
  ]);
});

test("a printer whose paper no longer fits loses its role", () => {
  // A4 over a network connection fits neither role, so the roll loses receipts, while the sheet
  // printer keeps its own.
  expect(upsertPrinterEntry(shop, { ...roll, paper: "a4" })).toMatchObject({
    receiptsPrinterId: null,
    documentsPrinterId: "sys:office",
  });
  expect(upsertPrinterEntry(shop, { ...sheet, paper: "a5" }).documentsPrinterId).toBe("sys:office");
});

test("a printer has one role at a time, and none after it is removed", () => {
  // On 80mm paper the sheet printer gives up documents and takes receipts over from the roll,
  // which stays in the list.
  const moved = assignPrinterRole(shop, { ...sheet, paper: "80mm" }, "receipts");
  expect(moved).toMatchObject({ receiptsPrinterId: "sys:office", documentsPrinterId: null });
  expect(assignPrinterRole(moved, sheet, null).receiptsPrinterId).toBeNull();
  expect(removePrinterEntry(moved, "sys:office")).toMatchObject({
    printers: [roll],
    receiptsPrinterId: null,
  });
});

test("a role that names a printer which does not fit counts as none", () => {
  const wrong = { ...shop, receiptsPrinterId: sheet.id, documentsPrinterId: roll.id };
  expect([receiptPrinter(wrong), receiptWidth(wrong), isPrintable(wrong), documentsDevice(wrong)]).toEqual([
    null,
    "80mm",
    false,
    null,
  ]);
});

test("the picker's choice becomes the documents printer and takes sheets from then on", () => {
  const receipts = assignPrinterRole(shop, { ...sheet, paper: "80mm" }, "receipts");
  // The counter already has a receipt printer, this very one, so the choice is not taken for a
  // first roll. Its paper turns from 80mm to a4 in place; the receipts id stays but no longer
  // counts.
  const remembered = rememberDocumentsPrinter({ ...receipts, pageSilent: false }, "office");
  expect(remembered).toMatchObject({
    printers: [roll, sheet],
    documentsPrinterId: "sys:office",
    receiptsPrinterId: "sys:office",
    pageSilent: true,
  });
  expect(receiptPrinter(remembered)).toBeNull();
});

// "POS_58" needs its underscore read as a blank, or no word boundary precedes 58. "Printer 580"
// and "Deposit desk" show that 58 and "pos" must be whole words.
test.each([
  ["POS-58 Printer", "58mm"],
  ["POS_58", "58mm"],
  ["Printer 58 mm", "58mm"],
  ["EPSON TM-T82", "80mm"],
  ["Counter 80mm", "80mm"],
  ["HP LaserJet", "a4"],
  ["Printer 580", "a4"],
  ["Deposit desk", "a4"],
])("%s takes %s", (name, paper) => {
  expect(guessPaperFromName(name)).toBe(paper);
});

test("the computer's printers come before those that only the counter knows", () => {
  const displayName = "T".repeat(100);
  // "office" keeps its saved label over the system's display name. "Thermal" is new: its name
  // suggests 80mm, and its label is cut from 100 to 80 characters.
  const rows = mergeInstalledPrinters(shop, [
    { name: "office", displayName: "Office LaserJet", isDefault: true },
    { name: "Thermal", displayName, isDefault: false },
  ]);
  const found = {
    ...sheet,
    id: "sys:Thermal",
    label: displayName.slice(0, 80),
    device: "Thermal",
    paper: "80mm",
  };
  expect(rows).toEqual([
    { entry: sheet, saved: true, installed: true, osDefault: true },
    { entry: found, saved: false, installed: true, osDefault: false },
    { entry: roll, saved: true, installed: false, osDefault: false },
  ]);
});
