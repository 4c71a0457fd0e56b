import { latinDigits } from "./spelling.ts";

/** As a packet bears it: the codes that a shop gives itself have letters, or fewer digits. */
export const isBarcode = (code: string) => /^\d{8,14}$/.test(code);

/** "8 901063 014459", as a packet shows it, is 8901063014459 to the scanner. Other codes may have blanks in them. */
export function itemCodeText(text: string): string {
  const code = latinDigits(text.trim());
  const digits = code.replace(/\s/g, "");
  return isBarcode(digits) ? digits : code;
}

interface CodedItem {
  barcode: string | null;
  itemCode?: string | null;
  /** The short code for fast billing. */
  aliasCode: string | null;
  itemUnits?: readonly { id: string; barcode: string | null }[];
}

/** So many digits are left of the shortest barcode whose zeros were dropped; a shop's own codes are shorter. */
const LEAST_LEFT = 6;

/** Spreadsheets drop the zeros in front of a barcode, and scanners send one more or less. */
export function barcodeWithoutZeros(typed: string): string {
  const code = itemCodeText(typed);
  const left = code.replace(/^0+/, "");
  return isBarcode(code) && left.length >= LEAST_LEFT ? left : code;
}

/** Whether this is a code of the item, and of which of its packs; its barcodes with or without the zeros in front. */
export const matchCode = (item: CodedItem, typed: string) =>
  matchExactCode(item, typed) ?? matchExactCode(item, typed, barcodeWithoutZeros);

export function matchExactCode(
  item: CodedItem,
  typed: string,
  codeOf = itemCodeText,
): { packId: string | null } | null {
  const code = codeOf(typed);
  if (code === "") return null;
  const isMeant = (own: string | null | undefined) => codeOf(own ?? "") === code;
  if ([item.barcode, item.itemCode, item.aliasCode].some(isMeant)) return { packId: null };
  const pack = item.itemUnits?.find(({ barcode }) => isMeant(barcode));
  return pack ? { packId: pack.id } : null;
}
