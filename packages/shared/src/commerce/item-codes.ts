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

/** Whether this is a code of the item, and of which of its packs. */
export function matchCode(item: CodedItem, typed: string): { packId: string | null } | null {
  const code = itemCodeText(typed);
  if (code === "") return null;
  const isMeant = (own: string | null | undefined) => itemCodeText(own ?? "") === code;
  if ([item.barcode, item.itemCode, item.aliasCode].some(isMeant)) return { packId: null };
  const pack = item.itemUnits?.find(({ barcode }) => isMeant(barcode));
  return pack ? { packId: pack.id } : null;
}
