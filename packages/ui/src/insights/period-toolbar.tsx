/*
 * Draws the period control above a set of figures and, once an answer has arrived, a note on what
 * they are compared with. The chosen period comes in from the parent and goes back through
 * onRange, so nothing is kept here. The button's label follows from the selection, while the
 * comparison text follows from the window of the answer and is left out until there is one.
 */
import type { ReactNode } from "react";
import type { InsightWindow } from "#shared/reports/insights.ts";
import { PERIOD_PRESETS, type PeriodSelection } from "#shared/reports/periods.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";
import { comparisonText } from "./comparison.ts";

interface PeriodToolbarProps {
  range: PeriodSelection;
  onRange: (range: DateRangeValue) => void;
  /** Of the answer, once it is there. */
  window?: InsightWindow | undefined;
  guidePrefix: string;
}

/** The days that the figures cover, and those that they are compared with. */
export const PeriodToolbar = ({ range, onRange, window, guidePrefix }: PeriodToolbarProps) => (
  <>
    <PeriodButton
      label={rangeLabel(range)}
      value={range}
      presets={PERIOD_PRESETS}
      onChange={onRange}
      guide={`${guidePrefix}.range-btn`}
      panelGuide={`${guidePrefix}.range-panel`}
    />
    {window && <ComparisonLabel window={window} guide={`${guidePrefix}.comparison`} />}
  </>
);

function rangeLabel(range: PeriodSelection): string {
  // A preset has a translated name of its own; only a custom period is spelled out in dates.
  if (range.preset !== "custom") return translate(`common.dateRange.${range.preset}`);
  // The Set folds equal ends together: a period that starts and ends on the same day gives one
  // date without a dash, any other gives two joined by one.
  return [...new Set([range.from, range.to])].map(formatCellDate).join(" – ");
}

function ComparisonLabel({ window, guide }: { window: InsightWindow; guide: string }) {
  const text = comparisonText(window);
  // Without a comparison text the span shows the translated "none" wording and carries no guide
  // id.
  return (
    <span className="text-label text-ink-3" {...(text && guideId(guide))}>
      {text ?? translate("insights.comparison.none")}
    </span>
  );
}

/** In place of the period, where the figures are always those of today. */
export const AsOfToday = (): ReactNode => (
  <span className="text-label text-ink-3">{translate("analytics.asOfToday")}</span>
);
