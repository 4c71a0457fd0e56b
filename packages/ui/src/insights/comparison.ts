import type { InsightWindow } from "#shared/reports/insights.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { formatIsoDayMonth } from "#ui/lib/date-format.ts";

/** Which days the figures are compared with; null when there are none. */
export function comparisonText({
  comparison,
  partial,
  previousFrom,
  previousTo,
}: InsightWindow): string | null {
  if (comparison === "none" || !previousFrom || !previousTo) return null;
  if (partial && previousFrom === previousTo) return translate("insights.comparison.partialToday");
  return fillPlaceholders(translate(partial ? "insights.comparison.partial" : "insights.comparison.whole"), {
    from: formatIsoDayMonth(previousFrom),
    to: formatIsoDayMonth(previousTo),
  });
}
