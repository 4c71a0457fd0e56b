import { parseMilli, quantityText } from "../cart/decimals.ts";
import type { CartLine } from "../cart/line.ts";

/** The quantity beside the item search: that of the next item, or of the line that was added last. */
export interface QuantityBox {
  text: string;
  lineUid: string | null;
  /** What the line held when the text was typed; a later change of the line shows in the box. */
  lineQuantity: string;
}

export const emptyQuantityBox: QuantityBox = { text: "1", lineUid: null, lineQuantity: "" };

export const boxForLine = ({ uid, quantity }: CartLine): QuantityBox => ({
  text: quantity,
  lineUid: uid,
  lineQuantity: quantity,
});

/** The line that the box speaks of, while it is in the cart. */
export const lineOfBox = (box: QuantityBox, lines: readonly CartLine[]) =>
  box.lineUid === null ? undefined : lines.find((line) => line.uid === box.lineUid);

export function boxText(box: QuantityBox, lines: readonly CartLine[]): string {
  if (box.lineUid === null) return box.text;
  const line = lineOfBox(box, lines);
  if (!line) return emptyQuantityBox.text;
  return line.quantity === box.lineQuantity ? box.text : line.quantity;
}

/** What typing in the box makes of it, and of the quantity of its line. */
export function typedQuantity(box: QuantityBox, line: CartLine | undefined, typed: string): QuantityBox {
  const text = typed;
  if (!line) return { ...emptyQuantityBox, text };
  const quantity = parseMilli(text);
  return { ...box, text, lineQuantity: quantity > 0n ? quantityText(quantity) : line.quantity };
}

/** How many the next item brings: what was typed for it, and never less than one. */
export function nextQuantity(box: QuantityBox, lines: readonly CartLine[]): string {
  if (lineOfBox(box, lines)) return "1";
  const quantity = parseMilli(boxText(box, lines));
  return quantity < 1000n ? "1" : quantityText(quantity);
}
