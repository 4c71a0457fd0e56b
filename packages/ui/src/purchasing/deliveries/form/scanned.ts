import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { fullName, namesOf } from "#ui/goods/names-of.ts";
import type { Goods } from "#ui/goods/with-goods.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import type { DeliveryDraft } from "./draft.ts";
import { outstandingOf, type ReceiptLineDraft, tickedLines, unscannedLines } from "./lines.ts";

/** Whoever types how many there are has counted them, also where the same number stood there. */
export const countedByHand = (line: ReceiptLineDraft): ReceiptLineDraft => ({
  ...line,
  isProposed: false,
  isTicked: false,
});

/** Once its quantity has changed, somebody has counted the line. */
export const counted = (before: ReceiptLineDraft, line: ReceiptLineDraft): ReceiptLineDraft =>
  line.quantity === before.quantity ? line : countedByHand(line);

/** Whoever scans what was ordered counts it: what the line proposed is not on top of that. */
export function countedByScan(
  line: ReceiptLineDraft,
  { id }: Pick<ItemWithCostResponse, "id">,
  { quantity }: Goods,
): ReceiptLineDraft {
  if (line.itemId !== id) return line;
  if (!line.isProposed) return { ...line, isTicked: false };
  return { ...line, quantity: "0", isProposed: false, isScanned: true, isTicked: quantity === "1" };
}

const linesText = (about: "text" | "ticked", lines: readonly { name: string }[]) =>
  translate(`purchasing.receive.unscanned.${about}`, { lines: namesOf(lines) });

/** "Tea 1 of 24" */
const withOrdered = (line: ReceiptLineDraft) => ({
  name: `${fullName(line)} ${translate("purchasing.receive.unscanned.ofOrdered", {
    scanned: formatQty(line.quantity),
    ordered: quantityText(outstandingOf(line)),
  })}`,
});

/**
 * An order may be counted by scanning every piece, or one of each to tick it off: what was not scanned, or only once, is asked
 * about. Null where the answer is to go on counting.
 */
export async function askWhatArrived(
  draft: DeliveryDraft,
  modelOf: (line: ReceiptLineDraft) => string | null | undefined,
): Promise<DeliveryDraft | null> {
  const unscanned = unscannedLines(draft.lines);
  const ticked = tickedLines(draft.lines);
  const withModel = (line: ReceiptLineDraft) => ({ ...line, model: modelOf(line) });
  if (draft.posted || unscanned.length + ticked.length === 0) return draft;
  const answer = await ask({
    title: translate("purchasing.receive.unscanned.title"),
    text: [
      ...(unscanned.length > 0 ? [linesText("text", unscanned.map(withModel))] : []),
      ...(ticked.length > 0 ? [linesText("ticked", ticked.map(withModel).map(withOrdered))] : []),
    ].join(". "),
    choices: [
      { id: "arrived", label: translate("purchasing.receive.unscanned.arrived") },
      { id: "missing", label: translate("purchasing.receive.unscanned.missing") },
    ],
  });
  if (answer === null) return null;
  const settled = (line: ReceiptLineDraft): ReceiptLineDraft => {
    const isTicked = ticked.includes(line);
    if (!isTicked && !unscanned.includes(line)) return line;
    const arrived = isTicked ? quantityText(outstandingOf(line)) : line.quantity;
    const scanned = isTicked ? line.quantity : "0";
    return {
      ...line,
      isProposed: false,
      isTicked: false,
      quantity: answer === "arrived" ? arrived : scanned,
    };
  };
  return { ...draft, lines: draft.lines.map(settled) };
}
