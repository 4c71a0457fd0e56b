import type { ThermalWidth } from "#shared/printing/config.ts";
import type { ThermalOp, ThermalRender } from "#shared/printing/payloads.ts";
import { EscPosBuilder } from "./builder.ts";

/** Every step leaves the printer in plain, left-aligned state. */
function print(roll: EscPosBuilder, op: ThermalOp) {
  switch (op.kind) {
    case "line":
      if (op.bold) roll.bold(true);
      if (op.double) roll.size("double-height");
      roll.align(op.align ?? "left").line(op.text);
      if (op.double) roll.size("normal");
      if (op.bold) roll.bold(false);
      return roll.align("left");
    case "rule":
      return roll.rule(op.char);
    case "feed":
      return roll.feed(op.count);
    case "qr":
      return roll.align("center").qr(op.value, op.size, "H").align("left");
    case "barcode":
      return roll.align("center").barcode(op.value, op.symbology, op.height).align("left");
    case "cut":
      return roll.cut();
  }
}

/** The bytes of a roll document; it is cut only where it says so. */
export function thermalOpsToEscPos({ ops }: Pick<ThermalRender, "ops">, width: ThermalWidth): Uint8Array {
  const roll = new EscPosBuilder(width);
  for (const op of ops) print(roll, op);
  return roll.build();
}
