import { MAX_PRINT_COPIES } from "#shared/printing/payloads.ts";
import { droppedFieldsSummary } from "#shared/templates/bindings.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import type { PrintDocKind } from "./keys.ts";

export const MIN_PRINT_COPIES = 1;

export const PRINT_TITLE_KEYS: Readonly<Record<PrintDocKind, TextKey>> = {
  invoice: "printing.docInvoice",
  estimate: "printing.docEstimate",
  purchase_order: "printing.docPurchaseOrder",
};

export const clampCopies = (copies: number) => Math.min(MAX_PRINT_COPIES, Math.max(MIN_PRINT_COPIES, copies));

export function parseCopies(typed: string): number {
  const copies = Number.parseInt(typed, 10);
  return Number.isNaN(copies) ? MIN_PRINT_COPIES : clampCopies(copies);
}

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
  const note = fillPlaceholders(translate("printing.dropped"), { fields });
  return more ? `${note} ${fillPlaceholders(translate("printing.droppedMore"), { count: more })}` : note;
}
