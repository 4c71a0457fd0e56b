import { isValidEan13 } from "#shared/commerce/barcodes.ts";
import { encodeCode128 } from "#ui/documents/codes/code128.ts";
import { encodeEan13 } from "#ui/documents/codes/ean.ts";
import { darkRuns } from "#ui/documents/codes/runs.ts";

const EAN13_MODULE_MM = 0.33;
const CODE128_MODULE_MM = 0.25;

/** The dark bars from left to right, counted in modules. */
export interface LabelSymbol {
  bars: readonly { x: number; width: number }[];
  units: number;
}

const symbolOf = (bits: string): LabelSymbol => ({
  bars: darkRuns(Array.from(bits, (bit) => bit === "1")).map(({ start, length }) => ({
    x: start,
    width: length,
  })),
  units: bits.length,
});

export const labelEan13Bars = (text: string) =>
  isValidEan13(text) ? symbolOf(encodeEan13(text).bits) : null;

export const labelCode128Bars = (text: string) =>
  /^[ -~]+$/.test(text) ? symbolOf(encodeCode128(text, { inPairs: false }).bits) : null;

/** Null when the text cannot be drawn as bars; the label then shows it in letters alone. */
export function labelSymbol(barcode: string): { symbol: LabelSymbol; moduleMm: number } | null {
  const ean13 = labelEan13Bars(barcode);
  if (ean13) return { symbol: ean13, moduleMm: EAN13_MODULE_MM };
  const code128 = labelCode128Bars(barcode);
  return code128 && { symbol: code128, moduleMm: CODE128_MODULE_MM };
}
