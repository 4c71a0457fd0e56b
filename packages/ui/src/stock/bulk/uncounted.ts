import { fullName, namesOf } from "#ui/goods/names-of.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { type BulkStockLine, isPerhapsUncounted, newStockOf } from "./line.ts";

/** As many as somebody reads before an answer. */
const NAMED = 20;

/** "Crackers 100 g: 98 → 1"; without the 98 while it can't be read. */
function withFigures(line: BulkStockLine) {
  const { currentStock } = line.item;
  const before = currentStock === null ? "" : `${formatQty(currentStock)} `;
  return { name: `${fullName(line.item)}: ${before}→ ${formatQty(newStockOf(line) ?? currentStock)}` };
}

/** What was scanned once may be counted, or still wait for its quantity. Answers which of the lines are sent. */
export async function askWhatIsMeant(lines: readonly BulkStockLine[]): Promise<readonly BulkStockLine[]> {
  const uncounted = lines.filter(isPerhapsUncounted);
  if (uncounted.length === 0) return lines;
  const text = translate("inventory.bulkStock.uncounted.text");
  const answer = await ask({
    title: translate("inventory.bulkStock.uncounted.title"),
    text: fillPlaceholders(text, { lines: namesOf(uncounted.map(withFigures), NAMED) }),
    choices: [
      { id: "leaveOut", label: translate("inventory.bulkStock.uncounted.leaveOut") },
      { id: "update", label: translate("inventory.bulkStock.uncounted.update"), loses: true },
    ],
  });
  if (answer === "leaveOut") return lines.filter((line) => !isPerhapsUncounted(line));
  return answer === "update" ? lines : [];
}
