import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

/** In place of what is not known: no answer is no zero. */
export const NO_FIGURE = "-";
export const figure = (amount: string | undefined) =>
  amount === undefined ? NO_FIGURE : formatRupees(amount);

interface KpiCardProps {
  icon?: IconName;
  label: string;
  value: string;
  /** The change against the period before, as a figure; null when there was none. */
  delta?: string | null | undefined;
  deltaUnit?: string;
  riseIsGood?: boolean;
  /** What the change is measured against. */
  comparison?: string;
  /** Stands in place of the change. */
  caption?: string | undefined;
  /** Somebody has to act on it. */
  isBad?: boolean;
  /** The figure that people came for stands on the plate. The last one, if any. */
  main?: boolean;
  guide: string;
}

/** The headline figures of a report, parted by lines. */
export const ReportKpiGrid = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-start gap-y-2">{children}</div>
);

type FigureNotes = Partial<Omit<KpiCardProps, "label" | "value" | "main" | "guide">>;

interface ReportFiguresProps extends FigureNotes {
  /** By what their help ids end with: label and value, and what is said of this one alone. */
  figures: Readonly<Record<string, readonly [label: string, value: string, notes?: FigureNotes]>>;
  main?: string;
  /** "reports.sales" */
  guide: string;
}

/** The headline figures of a report by their names. The other notes hold for all of them. */
export const ReportFigures = ({ figures, main, guide, ...shared }: ReportFiguresProps) => (
  <ReportKpiGrid>
    {Object.entries(figures).map(([name, [label, value, notes]]) => (
      <KpiCard
        key={name}
        label={label}
        value={value}
        {...shared}
        {...notes}
        main={name === main}
        guide={`${guide}.${name}`}
      />
    ))}
  </ReportKpiGrid>
);

export function KpiCard(props: KpiCardProps) {
  const { icon, label, value, isBad, main, guide } = props;
  if (main) {
    return (
      <div className="plate-in-row" title={value} {...guideId(guide)}>
        <Plate
          inline
          label={label}
          amount={value.replace("₹", "")}
          className={classList(isBad && "text-plate-due!")}
        />
        <KpiNote {...props} />
      </div>
    );
  }
  return (
    <div className="min-w-40 border-l border-line px-5 first:border-l-0 first:pl-0" {...guideId(guide)}>
      <div className="flex items-center gap-1.5 text-label text-ink-2">
        {icon && <Icon name={icon} className="text-ink-3" />}
        {label}
      </div>
      <div
        className={classList("max-w-60 truncate text-figure font-semibold", isBad && "text-danger-ink")}
        title={value}
      >
        {value}
      </div>
      <KpiNote {...props} />
    </div>
  );
}

function KpiNote(props: KpiCardProps) {
  const { delta, deltaUnit = "%", riseIsGood = true, comparison, caption } = props;
  const note = caption ?? (delta === null ? translate("reports.noComparison") : undefined);
  if (note === undefined && delta === undefined) return null;
  const isRise = Number(delta) >= 0;
  return (
    <div className="flex h-4 items-center gap-1 text-label text-ink-3">
      {note ?? (
        <>
          <span className={classList("flex items-center gap-1", isRise !== riseIsGood && "text-danger-ink")}>
            <Icon name={isRise ? "trendLineUp" : "trendLineDown"} size={12} />
            {isRise && "+"}
            {delta}
            {deltaUnit}
          </span>
          {comparison}
        </>
      )}
    </div>
  );
}
