/*
 * Draws the key to a chart that compares two periods, one swatch and label for each.
 * `comparedPeriods` gives the texts, and the stroke classes and the dash tell the lines apart.
 */
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

/** This period is a solid line, what it is compared with a dashed one. */
export const SERIES_LINE = "stroke-accent";
export const REFERENCE_LINE = "stroke-line-strong";

/** What the two lines stand for. */
export const comparedPeriods = () => ({
  seriesLabel: translate("analytics.thisPeriod"),
  referenceLabel: translate("analytics.previous"),
});

/**
 * `line` is a stroke class set on the svg, and the path inherits its colour. Without `dashed` the
 * dash pattern is undefined, which leaves the line solid.
 */
const LegendSwatch = ({ label, line, dashed }: { label: string; line: string; dashed?: boolean }) => (
  <span className="flex items-center gap-1.5 whitespace-nowrap">
    <svg aria-hidden="true" viewBox="0 0 14 8" className={classList("h-2 w-3.5", line)}>
      <path
        d="M1 4h12"
        strokeWidth="2"
        strokeLinecap="round"
        strokeDasharray={dashed ? "3 2.5" : undefined}
      />
    </svg>
    {label}
  </span>
);

export const ChartLegend = ({ series, reference }: { series: string; reference: string }) => (
  <div className="flex items-center gap-3 text-label text-ink-3">
    <LegendSwatch label={series} line={SERIES_LINE} />
    <LegendSwatch label={reference} line={REFERENCE_LINE} dashed />
  </div>
);
