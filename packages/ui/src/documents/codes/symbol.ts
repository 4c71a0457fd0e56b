import type { BarcodeSymbology } from "#shared/templates/blocks.ts";

export interface BarcodeSymbol {
  /** "1" for a bar module, "0" for a space; without the quiet zones. */
  bits: string;
  /** As it is printed under the bars. */
  text: string;
  symbology: BarcodeSymbology;
}

export class BarcodeError extends Error {
  override readonly name = "BarcodeError";
}
