import { pluralize, translate } from "#ui/i18n/translate.ts";

/** "15 days" */
export const daysText = (days: number) =>
  pluralize(days, translate("suppliers.viewModal.dayOne"), translate("suppliers.viewModal.dayMany"));
