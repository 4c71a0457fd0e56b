/*
 * Prints a page that shows whether the chosen roll width fits the printer. The rules and rows are
 * laid out to the builder's full column count, 48 on an 80mm roll, and the long sentences wrap at
 * it.
 */
import type { ThermalWidth } from "#shared/printing/config.ts";
import { EscPosBuilder } from "./builder.ts";

export function renderTestPage(width: ThermalWidth = "80mm"): Uint8Array {
  const roll = new EscPosBuilder(width);
  return roll
    .align("center")
    .bold(true)
    .size("double-height")
    .text("Tobrenk")
    .size("normal")
    .bold(false)
    .text("Printer test")
    .align("left")
    .rule()
    .row("Roll width", width)
    .row("Columns", String(roll.columns))
    .rule()
    .text("If this line wraps neatly and the rules above reach both edges, the roll width is set correctly.")
    .text("This printer has the letters A-Z alone. In a name in another script each letter prints as ?")
    .rule("=")
    .cut()
    .build();
}
