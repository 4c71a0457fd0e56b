import { pluralize, translate } from "#ui/i18n/translate.ts";

/** "3 items" */
export const itemCount = (count: number) =>
  pluralize(count, translate("words.itemOne"), translate("words.itemMany"));
