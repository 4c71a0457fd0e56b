import type { ActivityChange } from "#shared/accounting/activity-log.ts";
import { findText, translate } from "#ui/i18n/translate.ts";

/** "Total: 1000.00 → 1200.00" */
export function billEditChangeText({ field, from, to }: ActivityChange): string {
  const label = findText(`billing.edit.field.${field}`) ?? field;
  const none = translate("billing.edit.field.none");
  return `${label}: ${from ?? none} → ${to ?? none}`;
}
