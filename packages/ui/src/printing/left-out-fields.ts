import { droppedFieldsSummary } from "#shared/templates/bindings.ts";
import { translate } from "#ui/i18n/translate.ts";

/**
 * Of the fields left out, those that the shop could fill: not every document has an address to ship to, or names the bank
 * account that there is.
 */
export const leftOutByShop = (bindings: readonly string[], hasBankAccount = false) =>
  bindings.filter(
    (binding) => !/^(shipping|custom)\./.test(binding) && !(hasBankAccount && binding.startsWith("bank.")),
  );

/** Which fields of the layout a document leaves empty. */
export function droppedFieldsNote(bindings: readonly string[]): string {
  const { fields, more } = droppedFieldsSummary(bindings);
  const note = translate("printing.dropped", { fields });
  return more ? `${note} ${translate("printing.droppedMore", { count: more })}` : note;
}
