import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { type BulkGridDescriptor, columnLabelOf } from "./columns.ts";

/** Asked where the shop takes a record twice: whether to save also what it has already. */
export async function areSavedAgain(
  count: number,
  { rowNounOneKey, rowNounManyKey }: BulkGridDescriptor,
): Promise<boolean> {
  const isOne = count === 1;
  const words = { n: count, records: translate(isOne ? rowNounOneKey : rowNounManyKey) };
  const title = translate(isOne ? "inventory.bulk.known.titleOne" : "inventory.bulk.known.title");
  const choice = await ask({
    title: fillPlaceholders(title, words),
    text: translate("inventory.bulk.known.text"),
    choices: [
      { id: "save", label: translate("inventory.bulk.known.save") },
      { id: "leave-out", label: translate("inventory.bulk.known.leaveOut") },
    ],
  });
  return choice === "save";
}

/** Says that the shop's record has something else in these columns, and keeps it. */
export function keptText(
  keys: readonly string[],
  { columns, rowNounManyKey }: BulkGridDescriptor,
): string | undefined {
  if (keys.length === 0) return undefined;
  const labels = keys.map((key) => columnLabelOf(columns, key)).join(", ");
  const words = { records: translate(rowNounManyKey), columns: labels };
  return translate("inventory.bulk.known.kept", words);
}
