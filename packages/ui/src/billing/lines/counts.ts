import { addQuantities } from "./decimals.ts";
import type { CartLine } from "./line.ts";
import { setLineUnit } from "./prices.ts";
import { lineUnitValue } from "./units.ts";

// What somebody has counted may come from several batches, at several prices. It then stands in several lines, of which
// the first is the one that was counted: the others follow it.

/** A price that was typed is for all of the line, whatever its goods come from. */
export const isListed = ({ typedPrice, agreedBatch }: CartLine) =>
  typedPrice === null || typedPrice === agreedBatch?.price;

const countOf = (line: CartLine) =>
  isListed(line) && line.itemId !== null && line.batchQuantity !== undefined
    ? `${line.itemId} ${lineUnitValue(line)} ${line.firstBatchId ?? ""}`
    : line.uid;

/** The lines that were made of one count. */
export function countsOf(lines: readonly CartLine[]): CartLine[][] {
  const counts = new Map<string, CartLine[]>();
  for (const line of lines) {
    const known = counts.get(countOf(line));
    // Two lines of one batch were never one count.
    if (known && !known.some(({ batchId }) => batchId === line.batchId)) known.push(line);
    else counts.set(known ? line.uid : countOf(line), [line]);
  }
  return [...counts.values()];
}

const madeWith = (lines: readonly CartLine[], uid: string): readonly CartLine[] => {
  const count = countsOf(lines).find(([first]) => first?.uid === uid) ?? [];
  return count.slice(1);
};

export const isTyped = ({ quantity, batchQuantity }: CartLine) => quantity !== batchQuantity;

/**
 * How many there are of what was counted. A number that was typed into the first of its lines is for all of them: the others
 * were made of the number before.
 */
export function quantityOf(count: readonly CartLine[]): string {
  const [first, ...others] = count;
  const counted = first && isTyped(first) ? others.filter(isTyped) : others;
  return counted.reduce((sum, line) => addQuantities(sum, line.quantity), first?.quantity ?? "");
}

const wholes = new WeakMap<CartLine, { others: readonly CartLine[]; whole: CartLine }>();

function wholeOf([first, ...others]: readonly CartLine[]): CartLine[] {
  if (!first || others.length === 0) return first ? [first] : [];
  const known = wholes.get(first);
  if (known?.others.length === others.length && known.others.every((line, at) => line === others[at]))
    return [known.whole];
  const whole = { ...first, quantity: quantityOf([first, ...others]) };
  wholes.set(first, { others, whole });
  return [whole];
}

const counted = new WeakMap<readonly CartLine[], readonly CartLine[]>();

/** The lines as they were counted. They, and the list of them, are the same objects until something changes. */
export function countedLines(lines: readonly CartLine[]): readonly CartLine[] {
  if (lines.every(({ batchQuantity }) => batchQuantity === undefined)) return lines;
  const known = counted.get(lines) ?? countsOf(lines).flatMap(wholeOf);
  counted.set(lines, known);
  return known;
}

/** The number is for all that was counted with the line. */
export function setCount(lines: readonly CartLine[], uid: string, quantity: string): readonly CartLine[] {
  const others = madeWith(lines, uid);
  return lines.flatMap((line) => {
    if (others.includes(line)) return [];
    return line.uid === uid ? { ...line, quantity } : line;
  });
}

/** All that was counted is meant in the other unit. */
export function setCountUnit(lines: readonly CartLine[], uid: string, unit: string): readonly CartLine[] {
  const whole = countedLines(lines).find((line) => line.uid === uid);
  const gathered = whole ? setCount(lines, uid, whole.quantity) : lines;
  return gathered.map((line) => (line.uid === uid ? setLineUnit(line, unit) : line));
}

/** The count of a line as it was, with all that came after it as it is. */
export function countAsBefore(
  lines: readonly CartLine[],
  before: readonly CartLine[],
  uid: string,
): readonly CartLine[] {
  const count = countsOf(before).find(([first]) => first?.uid === uid) ?? [];
  const [first, ...others] = count;
  const isOfIt = (line: CartLine) => count.some((known) => known.uid === line.uid);
  return lines.flatMap((line) => {
    if (line.uid === uid) return [first ?? line, ...others];
    return isOfIt(line) ? [] : line;
  });
}
