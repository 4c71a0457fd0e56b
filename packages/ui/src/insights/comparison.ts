import type { InsightWindow } from "#shared/reports/insights.ts";
import { addDays } from "#shared/rules/business-date.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";

/** Which days the figures are compared with; null when there are none. */
export function comparisonText({
  comparison,
  partial,
  to,
  previousFrom,
  previousTo,
}: InsightWindow): string | null {
  if (comparison === "none" || !previousFrom || !previousTo) return null;
  const isOneDay = previousFrom === previousTo;
  // On the first of a month, that month is held against one day as well.
  if (partial && isOneDay && addDays(previousTo, 1) === to) {
    return translate("insights.comparison.partialToday");
  }
  const text = translate(partial ? "insights.comparison.partial" : "insights.comparison.whole");
  return fillPlaceholders(isOneDay ? text.replace(" - {to}", "") : text, {
    from: formatCellDate(previousFrom),
    to: formatCellDate(previousTo),
  });
}
