import { businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";

const monthOf = (date: string) => date.slice(0, "2026-12".length);

/** Its month may stand in a return already. */
export const isOfEarlierMonth = (date: string) => monthOf(date) < monthOf(businessToday());

/** For whoever takes back a document. */
export const EarlierMonthNote = ({ date }: { date: string }) =>
  isOfEarlierMonth(date) && <Note tone="warning">{translate("billing.edit.gstNote")}</Note>;
