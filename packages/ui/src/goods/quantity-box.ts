import { QtyString } from "#shared/money/text-forms.ts";
import { formatQty } from "#ui/lib/money-format.ts";

interface QuantityLine {
  uid: string;
  quantity: string;
}

/** What came last of a line that had some already, or that came in another unit than the line is counted in. */
export interface LastShare {
  quantity: string;
  /** How much of the line's unit one of these is. */
  size: number;
  unit: string;
}

/** The quantity beside the item search: that of the next item, or of what was added last. */
export interface QuantityBox {
  text: string;
  lineUid: string | null;
  /** What the line held when the text was typed; a later change of the line shows in the box. */
  lineQuantity: string;
  /** The text is for this share of the line; null when it is for the whole line. */
  share: { before: number; size: number; unit: string } | null;
}

export const emptyQuantityBox: QuantityBox = { text: "1", lineUid: null, lineQuantity: "", share: null };

export const boxForLine = ({ uid, quantity }: QuantityLine, last?: LastShare): QuantityBox => ({
  text: last?.quantity ?? quantity,
  lineUid: uid,
  lineQuantity: quantity,
  share: last
    ? { before: Number(quantity) - Number(last.quantity) * last.size, size: last.size, unit: last.unit }
    : null,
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

/** Once somebody has changed the line itself, the box is for all of it. */
export const shareOfBox = (box: QuantityBox, line: QuantityLine | undefined) =>
  line && line.quantity === box.lineQuantity ? box.share : null;

/** Null for what is no quantity above 0 (yet): "2." is 2 and ".5" is 0.5. */
function readable(typed: string): string | null {
  const text = typed.trim().replace(/\.$/, "").replace(/^\./, "0.");
  return QtyString.safeParse(text).success && Number(text) > 0 ? formatQty(text) : null;
}

/** What typing in the box makes of it, and of the quantity of its line. */
export function typedQuantity(box: QuantityBox, line: QuantityLine | undefined, text: string): QuantityBox {
  if (!line) return { ...emptyQuantityBox, text };
  const share = shareOfBox(box, line);
  const quantity = readable(text);
  const whole = quantity && share ? formatQty(share.before + Number(quantity) * share.size) : quantity;
  return { ...box, share, text, lineQuantity: whole ?? line.quantity };
}

/** How many the next item brings: what was typed for it, as far as it reads. */
export function nextQuantity(box: QuantityBox, lines: readonly QuantityLine[]): string {
  if (lineOfBox(box, lines)) return emptyQuantityBox.text;
  return readable(boxText(box, lines)) ?? emptyQuantityBox.text;
}
