import { QtyString } from "#shared/money/text-forms.ts";
import { formatQty } from "#ui/lib/money-format.ts";

interface QuantityLine {
  uid: string;
  quantity: string;
}

/** The quantity beside the item search: that of the next item, or of the line that was added last. */
export interface QuantityBox {
  text: string;
  lineUid: string | null;
  /** What the line held when the text was typed; a later change of the line shows in the box. */
  lineQuantity: string;
}

export const emptyQuantityBox: QuantityBox = { text: "1", lineUid: null, lineQuantity: "" };

export const boxForLine = ({ uid, quantity }: QuantityLine): QuantityBox => ({
  text: quantity,
  lineUid: uid,
  lineQuantity: quantity,
});

/** The line that the box speaks of, while it is in the list. */
export const lineOfBox = <Line extends QuantityLine>(box: QuantityBox, lines: readonly Line[]) =>
  box.lineUid === null ? undefined : lines.find((line) => line.uid === box.lineUid);

export function boxText(box: QuantityBox, lines: readonly QuantityLine[]): string {
  if (box.lineUid === null) return box.text;
  const line = lineOfBox(box, lines);
  if (!line) return emptyQuantityBox.text;
  return line.quantity === box.lineQuantity ? box.text : line.quantity;
}

/** Null for what is no quantity above 0 (yet): "2." is 2 and ".5" is 0.5. */
function readable(typed: string): string | null {
  const text = typed.trim().replace(/\.$/, "").replace(/^\./, "0.");
  return QtyString.safeParse(text).success && Number(text) > 0 ? formatQty(text) : null;
}

/** What typing in the box makes of it, and of the quantity of its line. */
export function typedQuantity(box: QuantityBox, line: QuantityLine | undefined, text: string): QuantityBox {
  if (!line) return { ...emptyQuantityBox, text };
  return { ...box, text, lineQuantity: readable(text) ?? line.quantity };
}

/** How many the next item brings: what was typed for it, as far as it reads. */
export function nextQuantity(box: QuantityBox, lines: readonly QuantityLine[]): string {
  if (lineOfBox(box, lines)) return emptyQuantityBox.text;
  return readable(boxText(box, lines)) ?? emptyQuantityBox.text;
}
