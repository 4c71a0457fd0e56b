import type { BarcodeSymbology } from "#shared/templates/blocks.ts";
import { escapeHtml } from "../css.ts";
import { encodeCode39 } from "./code39.ts";
import { encodeCode128 } from "./code128.ts";
import { encodeEan8, encodeEan13, encodeUpcA } from "./ean.ts";
import { darkRuns } from "./runs.ts";
import type { BarcodeSymbol } from "./symbol.ts";

const BARCODE_QUIET_MODULES = 10;
const MIN_BAR_HEIGHT_PT = 4;
const VALUE_SIZE_PT = 7;

const ENCODERS: Record<BarcodeSymbology, (value: string) => BarcodeSymbol> = {
  code128: (value) => encodeCode128(value),
  ean13: encodeEan13,
  ean8: encodeEan8,
  upca: encodeUpcA,
  code39: encodeCode39,
};

export function encodeBarcode(symbology: BarcodeSymbology, value: string): BarcodeSymbol {
  return ENCODERS[symbology](value);
}

/** All lengths in points. */
export function barcodeSvg(options: {
  symbology: BarcodeSymbology;
  value: string;
  moduleWidthPt: number;
  heightPt: number;
  showValue: boolean;
  color?: string;
  fontFamily?: string;
}): string {
  const { moduleWidthPt, showValue, color = "#000000", fontFamily = "monospace" } = options;
  const { bits, text } = encodeBarcode(options.symbology, options.value);
  const width = ((bits.length + 2 * BARCODE_QUIET_MODULES) * moduleWidthPt).toFixed(2);
  const textBand = showValue ? VALUE_SIZE_PT + 2 : 0;
  const barHeight = Math.max(options.heightPt - textBand, MIN_BAR_HEIGHT_PT);
  const height = barHeight + textBand;

  const bars = darkRuns(Array.from(bits, (module) => module === "1")).map(({ start, length }) => {
    const x = ((start + BARCODE_QUIET_MODULES) * moduleWidthPt).toFixed(3);
    return `<rect x="${x}" y="0" width="${(length * moduleWidthPt).toFixed(3)}" height="${barHeight.toFixed(2)}"/>`;
  });
  const label = escapeHtml(text);
  const caption = showValue
    ? `<text x="${(Number(width) / 2).toFixed(2)}" y="${(height - 1).toFixed(2)}" text-anchor="middle" font-family="${escapeHtml(fontFamily)}" font-size="${VALUE_SIZE_PT}" letter-spacing="0.5">${label}</text>`
    : "";
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height.toFixed(2)}" width="${width}pt" height="${height.toFixed(2)}pt" fill="${color}" shape-rendering="crispEdges" role="img" aria-label="${label}">${bars.join("")}${caption}</svg>`;
}
