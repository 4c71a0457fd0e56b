import { isValidEan13 } from "#shared/commerce/barcodes.ts";
import { encodeCode128 } from "#ui/documents/codes/code128.ts";
import { encodeEan13 } from "#ui/documents/codes/ean.ts";
import { darkRuns } from "#ui/documents/codes/runs.ts";
import { type LabelSize, labelMarginMm } from "./sizes.ts";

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

const labelEan13Bars = (text: string) => (isValidEan13(text) ? symbolOf(encodeEan13(text).bits) : null);

const labelCode128Bars = (text: string) =>
  /^[ -~]+$/.test(text) ? symbolOf(encodeCode128(text, { inPairs: false }).bits) : null;

interface DrawnSymbol {
  symbol: LabelSymbol;
  moduleMm: number;
}

/** Null when the text cannot be drawn as bars; the label then shows it in letters alone. */
export function labelSymbol(barcode: string): DrawnSymbol | null {
  const ean13 = labelEan13Bars(barcode);
  if (ean13) return { symbol: ean13, moduleMm: EAN13_MODULE_MM };
  const code128 = labelCode128Bars(barcode);
  return code128 && { symbol: code128, moduleMm: CODE128_MODULE_MM };
}

/** How wide the bars come out: as they should be, or narrower where the label has less room. */
export const moduleWidthMm = ({ symbol, moduleMm }: DrawnSymbol, size: LabelSize) =>
  Math.min(moduleMm, (size.widthMm - 2 * labelMarginMm(size)) / symbol.units);

/** On a label printer of 203 dots per inch, finer bars run into one another. */
const LEAST_READABLE_MM = 0.19;

/** Whether no scanner may be able to read the code on a label of this size. */
export function isTooFine(barcode: string, size: LabelSize): boolean {
  const drawn = labelSymbol(barcode);
  return drawn !== null && moduleWidthMm(drawn, size) < LEAST_READABLE_MM;
}
