import type { ActivityChange } from "#shared/accounting/activity-log.ts";
import { billing } from "#ui/i18n/billing.ts";
import { translate } from "#ui/i18n/translate.ts";

const { none: _, ...labels } = billing.edit.field;
/** What an edited document's trail can name, by the names that people know. */
export const EDIT_FIELD_LABELS: Readonly<Record<string, string>> = labels;

/** "Total: 1000.00 → 1200.00" */
export function billEditChangeText({ field, from, to }: ActivityChange): string {
  const label = Object.hasOwn(EDIT_FIELD_LABELS, field) ? EDIT_FIELD_LABELS[field] : field;
  const none = translate("billing.edit.field.none");
  return `${label}: ${from ?? none} → ${to ?? none}`;
}
