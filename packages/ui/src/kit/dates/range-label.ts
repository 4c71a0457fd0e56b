import { translate } from "#ui/i18n/translate.ts";
import type { DateRangeValue } from "./range.ts";

/** "This Month"; a range of one's own is "Custom range". */
export const dateRangePresetLabel = ({ preset }: Pick<DateRangeValue, "preset">) =>
  translate(preset === "custom" ? "common.dateRange.customRange" : `common.dateRange.${preset}`);
