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

/** How goods are asked for: by a scanned code, or by hand, which may know the item already, or have made it for them. */
export interface Asked {
  code?: string | undefined;
  itemId?: string | undefined;
  isMade?: boolean;
}

/** Goods that were asked for. */
export interface Sought extends Asked {
  /** They were not found, or cannot be in the list. */
  isInVain: boolean;
  /** What has been typed into the search since is perhaps something else. */
  isNamed?: boolean;
  /** How many there are: typed before they were asked for, and since; null for nothing. */
  typedBefore: string | null;
  typed: string | null;
  /** Back to how they came, for a scan that was typed into their quantity meanwhile. */
  asTheyCame?: () => void;
  /** Enter has ended the count: what is chosen now is about the next goods. */
  isCounted: boolean;
}

/** A line whose goods came last. */
interface CountedLine {
  uid: string;
  /** What the line held when the text was typed; a later change of the line shows in the box. */
  quantity: string;
  /** The text is for this share of the line; null when it is for the whole line. */
  share: { before: number; size: number; unit: string } | null;
  isTyped: boolean;
  isCounted: boolean;
}

/**
 * The quantity beside the item search, and whose it is: that of a line, of goods that are sought, which may not be found, or of
 * whatever comes next.
 */
export interface QuantityBox {
  text: string;
  line: CountedLine | null;
  sought: Sought | null;
}

export const emptyQuantityBox: QuantityBox = { text: "1", line: null, sought: null };

export const boxForLine = (
  { uid, quantity }: QuantityLine,
  last?: LastShare,
  isCounted = false,
): QuantityBox => ({
  text: last?.quantity ?? quantity,
  line: {
    uid,
    quantity,
    share: last
      ? { before: Number(quantity) - Number(last.quantity) * last.size, size: last.size, unit: last.unit }
      : null,
    isTyped: false,
    isCounted,
  },
  sought: null,
});

/** The line that the box speaks of, while it is in the list. */
export const lineOfBox = <Line extends QuantityLine>({ line }: QuantityBox, lines: readonly Line[]) =>
  line ? lines.find(({ uid }) => uid === line.uid) : undefined;

export function boxText(box: QuantityBox, lines: readonly QuantityLine[]): string {
  if (!box.line) return box.text;
  const line = lineOfBox(box, lines);
  if (!line) return emptyQuantityBox.text;
  return line.quantity === box.line.quantity ? box.text : line.quantity;
}

/** Once somebody has changed the line itself, the box is for all of it. */
export const shareOfBox = ({ line: held }: QuantityBox, line: QuantityLine | undefined) =>
  held && line?.quantity === held.quantity ? held.share : null;

/** Null for what is no quantity (yet): "2." is 2 and ".5" is 0.5. */
function readable(typed: string): string | null {
  const text = typed.trim().replace(/\.$/, "").replace(/^\./, "0.");
  return QtyString.safeParse(text).success ? formatQty(text) : null;
}

/** "2,5" is no number, and yet somebody has counted: it stands until it is corrected. */
export const isUnreadable = (typed: string) => /\d/.test(typed) && readable(typed) === null;

/** What typing in the box makes of it, and of the quantity of its line. */
export function typedQuantity(box: QuantityBox, line: QuantityLine | undefined, text: string): QuantityBox {
  if (!line || !box.line) return { ...emptyQuantityBox, text };
  const share = shareOfBox(box, line);
  const quantity = readable(text);
  const read = quantity && share ? formatQty(share.before + Number(quantity) * share.size) : quantity;
  const whole = read ?? (isUnreadable(text) ? text : line.quantity);
  return { ...box, text, line: { ...box.line, share, quantity: whole, isTyped: true } };
}

/**
 * Whether what is asked for now may be what was sought in vain: the same once more, a name that no item has, or one that was
 * mistyped. Another code, or an item that the shop has, is something else.
 */
function isSameAgain(sought: Sought, { code, itemId, isMade }: Asked): boolean {
  if (isMade || (code !== undefined && code === sought.code)) return true;
  if (itemId === undefined) return code === undefined;
  return itemId === sought.itemId || (!code && !sought.code && !sought.itemId);
}

/** What was typed for whatever is asked for now; null for nothing. */
export function typedFor({ text, line, sought }: QuantityBox, asked: Asked): string | null {
  if (line) return null;
  if (!sought) return text;
  return sought.isInVain && isSameAgain(sought, asked) ? (sought.typed ?? sought.typedBefore) : null;
}

/** How many come: what was typed for them, as far as it reads. */
export const quantityOf = (typed: string | null) => readable(typed ?? "") ?? emptyQuantityBox.text;
