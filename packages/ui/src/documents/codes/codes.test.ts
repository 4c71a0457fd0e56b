/*
 * Checks the barcode, QR and payment link encoders from outside: how long a symbol gets, which
 * message a refused value brings, and the exact text of a link.
 */
import { expect, test } from "vitest";
import { barcodeSvg, encodeBarcode } from "./barcode.ts";
import { qrMatrix } from "./qr.ts";
import { upiPayLink } from "./upi.ts";

test.each([
  ["eight digits go in pairs", "12345678", 4],
  ["six digits after letters are worth a switch", "AB123456", 6],
  ["five digits are not", "AB12345", 7],
  ["an odd run pairs what it can", "1234567", 6],
])("Code 128: %s", (_, value, symbols) => {
  // The start and check symbols take 11 modules each like the data, and the stop takes 13. Four
  // pairs give 11 * 6 + 13 = 79.
  const modules = 11 * (symbols + 2) + 13;
  expect(encodeBarcode("code128", value).bits).toHaveLength(modules);
});

// The check digit of 890123456789 works out as 0, so a final 1 is refused. The Code 39 message
// names "É" because the value is upper-cased before it is looked up.
test.each([
  ["code128", "", "Code 128 needs a value."],
  ["code128", "₹12", 'Code 128 (subset B) cannot encode "₹".'],
  ["ean13", "8901234567891", "EAN-13 check digit does not match."],
  ["ean13", "12345", "EAN-13 needs 12 or 13 digits."],
  ["ean8", "12A4567", "EAN-8 takes digits only."],
  ["ean8", "123456789", "EAN-8 needs 7 or 8 digits."],
  ["upca", "1234567890123", "UPC-A needs 11 or 12 digits."],
  ["code39", "café", 'Code 39 cannot encode "É".'],
] as const)("%s refuses %j", (symbology, value, message) => {
  expect(() => encodeBarcode(symbology, value)).toThrow(message);
});

test("a barcode that is too low for its text keeps bars to scan", () => {
  const svg = barcodeSvg({
    symbology: "ean8",
    value: "1234567",
    moduleWidthPt: 1,
    heightPt: 2,
    showValue: true,
  });
  expect(svg).toContain('height="4.00"');
});

test("a QR code that holds too much says so", () => {
  expect(() => qrMatrix("x".repeat(3000))).toThrow(
    "This value is too long to encode as a QR code (3000 characters).",
  );
});

const payee = { vpa: "shop@bank", name: "Asha & Sons" };
const start = "upi://pay?pa=shop%40bank&pn=Asha%20%26%20Sons";

// The note has 51 characters, of which 50 stay: 49 letters and one whole emoji.
test.each([
  ["an amount as it is printed", { amount: "₹1,180.00" }, "&am=1180.00&cu=INR"],
  ["no amount for zero", { amount: "0.00" }, "&cu=INR"],
  [
    "a note cut between characters",
    { note: `${"x".repeat(49)}🎉🎉` },
    `&tn=${"x".repeat(49)}%F0%9F%8E%89&cu=INR`,
  ],
])("a payment link has %s", (_, given, end) => {
  expect(upiPayLink({ ...payee, ...given })).toBe(start + end);
});

test("a payment link needs a UPI ID", () => {
  expect(() => upiPayLink({ ...payee, vpa: "9800000000" })).toThrow("A UPI ID looks like name@bank.");
});
