import type { ThermalOp, ThermalRender } from "#shared/printing/payloads.ts";
import { asPrintedOnRoll, center, rule } from "#shared/printing/roll-text.ts";
import { fitText } from "./fit-text.ts";

function pictureLines(op: ThermalOp, columns: number): string[] {
  switch (op.kind) {
    case "line":
      if (op.align === "center") return center(op.text, columns);
      // Left-aligned text passes unchanged, whereas right-aligned text is filled or cut to the
      // roll's width.
      return [op.align === "right" ? fitText(op.text, columns, "right") : op.text];
    case "rule":
      return [rule(columns, op.char)];
    case "feed":
      return Array<string>(op.count).fill("");
    case "qr":
      return center("[ QR CODE ]", columns);
    case "barcode":
      return [...center("|| |||| | ||| ||", columns), ...center(op.value, columns)];
    case "cut":
      return [rule(columns, "·")];
  }
}

/** The receipt as plain text, to be shown before it is printed: with the letters that the printer has. */
export function thermalOpsToText({ ops, columns }: ThermalRender): string {
  return asPrintedOnRoll(ops.flatMap((op) => pictureLines(op, columns)).join("\n"));
}
