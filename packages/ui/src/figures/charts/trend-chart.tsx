/*
 * Draws a trend as a filled area and a line, with the period before as a dashed line, and shows
 * the figures of the point nearest to the pointer. TrendChart words the labels and blanks the
 * values still to come, then TrendDrawing draws at the width that ChartBox hands over. Both lines,
 * the ticks and the dot are scaled by the same niceMax(max), so they agree with each other. The
 * hovered index is the only state, and the guide line, the dot and the tooltip follow from it.
 */
import { type PointerEvent, useState } from "react";
import type { TrendGrain } from "#shared/reports/dashboards.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { bucketLabel, isToCome } from "../labels.ts";
import { ChartBox, Drawing } from "./chart-box.tsx";
import { REFERENCE_LINE, SERIES_LINE } from "./legend.tsx";
import { areaPath, linePath } from "./paths.ts";
import { nearestIndex, niceMax, niceTicks, pointX } from "./scale.ts";

const TREND_AXIS_WIDTH = 44;
const TREND_LABEL_BAND = 16;
/** Room for half of the uppermost tick's text. */
const TOP_PAD = 8;

interface TrendPoint {
  /** As the server names it: "2025-09-05T14". */
  label: string;
  /**
   * A number even for an hour to come: TrendChart tells those by their label and blanks them.
   */
  value: number;
  /** Null where the period before has no such point. */
  previous: number | null;
}

interface TrendChartProps {
  points: readonly TrendPoint[];
  grain: TrendGrain;
  format: (value: number) => string;
  seriesLabel: string;
  referenceLabel: string;
  description: string;
  height?: number;
}

/** This period against the one before. */
export function TrendChart({ height = 150, description, points, grain, ...rest }: TrendChartProps) {
  // isToCome compares the raw label with the clock, so it has to read point.label and not the
  // worded one. The previous value stays, so an hour to come can still show its counterpart.
  const shown = points.map((point) => ({
    ...point,
    label: bucketLabel(point.label, grain),
    value: isToCome(point.label) ? null : point.value,
  }));
  return (
    <ChartBox height={height} description={description}>
      {(width) => <TrendDrawing {...rest} points={shown} width={width} height={height} />}
    </ChartBox>
  );
}

interface TrendDrawingProps extends Omit<TrendChartProps, "description" | "grain" | "points"> {
  /**
   * The label is worded by now. A null value gets no place on the line, no dot and no row in the
   * tooltip.
   */
  points: readonly (Omit<TrendPoint, "value"> & { value: number | null })[];
  width: number;
  height: number;
}

function TrendDrawing(props: TrendDrawingProps) {
  const { points, format, seriesLabel, referenceLabel, width, height } = props;
  const [hovered, setHovered] = useState<number | null>(null);
  const plotWidth = Math.max(0, width - TREND_AXIS_WIDTH);
  const plotHeight = height - TREND_LABEL_BAND - TOP_PAD;
  const values = points.map((point) => point.value);
  const previous = points.map((point) => point.previous);
  // One maximum for both periods, so that their lines can be compared. A null counts as 0, and the
  // leading 0 keeps an empty list from giving -Infinity. With a maximum of 0, niceMax gives 1, so
  // nothing is divided by 0.
  const max = Math.max(0, ...[...values, ...previous].map(Number));
  // Amounts and counts are written whole: a tick of 0.5 would say 1.
  const ticks = niceTicks(max).filter(Number.isInteger);
  // Also undefined when the list is empty or has become shorter than the hovered index; then
  // neither guide line nor tooltip appears.
  const point = hovered === null ? undefined : points[hovered];
  const x = pointX(hovered ?? 0, points.length, plotWidth);

  const follow = (event: PointerEvent<HTMLElement>) => {
    const box = event.currentTarget.getBoundingClientRect();
    // Screen pixels become units of the drawing before the axis is taken off. If a width of 444 is
    // shown 888 pixels wide, a pointer 488 pixels from the left gives 488 / 888 * 444 - 44 = 200,
    // the middle of a plot of 400. Over the axis the result is negative, and nearestIndex takes
    // the first point.
    const at = ((event.clientX - box.left) / box.width) * width - TREND_AXIS_WIDTH;
    setHovered(nearestIndex(at, points.length, plotWidth));
  };

  return (
    <div onPointerMove={follow} onPointerLeave={() => setHovered(null)}>
      <Drawing width={width} height={height}>
        <g transform={`translate(0 ${TOP_PAD})`}>
          {ticks.map((tick) => {
            // Divided by niceMax as the lines are, not by the last tick kept, which can be lower.
            // A maximum of 1.5 has the ticks 0, 0.5, 1 and 1.5, of which 0 and 1 are left; 1 then
            // stands at two thirds of the height.
            const y = plotHeight - (tick / niceMax(max)) * plotHeight;
            return (
              <g key={tick}>
                <line x1={TREND_AXIS_WIDTH} x2={width} y1={y} y2={y} className="stroke-line-soft" />
                <text x={TREND_AXIS_WIDTH - 6} y={y + 4} textAnchor="end" className="fill-ink-3">
                  {format(tick)}
                </text>
              </g>
            );
          })}
        </g>
        <g
          transform={`translate(${TREND_AXIS_WIDTH} ${TOP_PAD})`}
          strokeLinecap="round"
          strokeLinejoin="round"
        >
          <path d={areaPath(values, max, plotWidth, plotHeight)} className="fill-accent" opacity={0.08} />
          <path
            d={linePath(previous, max, plotWidth, plotHeight)}
            fill="none"
            strokeWidth={1.5}
            strokeDasharray="4 3"
            className={REFERENCE_LINE}
          />
          <path
            d={linePath(values, max, plotWidth, plotHeight)}
            fill="none"
            strokeWidth={2}
            className={SERIES_LINE}
          />
          {point && (
            <>
              <line x1={x} x2={x} y1={0} y2={plotHeight} className="stroke-line" />
              {point.value !== null && (
                <circle
                  cx={x}
                  cy={plotHeight - (point.value / niceMax(max)) * plotHeight}
                  r={4}
                  strokeWidth={2}
                  className="fill-accent stroke-surface"
                />
              )}
            </>
          )}
        </g>
        {labelledPoints(points.length).map((index) => (
          <text
            key={index}
            x={TREND_AXIS_WIDTH + pointX(index, points.length, plotWidth)}
            y={height - 3}
            textAnchor={index === 0 ? "start" : index === points.length - 1 ? "end" : "middle"}
          >
            {points[index]?.label}
          </text>
        ))}
      </Drawing>
      {point && (
        <ChartTooltip x={TREND_AXIS_WIDTH + x} width={width} title={point.label}>
          {point.value !== null && (
            <TooltipRow colour="bg-accent" label={seriesLabel} value={format(point.value)} />
          )}
          {point.previous !== null && (
            <TooltipRow colour="bg-line-strong" label={referenceLabel} value={format(point.previous)} />
          )}
        </ChartTooltip>
      )}
    </div>
  );
}

/** The first, the middle and the last point. */
const labelledPoints = (count: number) =>
  count > 0 ? [...new Set([0, Math.floor((count - 1) / 2), count - 1])] : [];

interface ChartTooltipProps {
  /**
   * Counted from the left edge of the whole drawing, axis included. At a width of 500, an x of 310
   * is beyond 300, so the box hangs 200 from the right edge and grows to the left.
   */
  x: number;
  width: number;
  title: string;
  children: React.ReactNode;
}

/** Stands beside the point, on the side with more room. */
const ChartTooltip = ({ x, width, title, children }: ChartTooltipProps) => (
  <div
    aria-hidden="true"
    className="pointer-events-none absolute top-0 z-(--z-sticky) min-w-40 rounded-(--radius) bg-raised px-2 py-1.5 text-label shadow-popover"
    style={x > width * 0.6 ? { right: rem(width - x + 10) } : { left: rem(x + 10) }}
  >
    <div className="font-medium">{title}</div>
    {children}
  </div>
);

const TooltipRow = ({ colour, label, value }: { colour: string; label: string; value: string }) => (
  <div className="flex items-center gap-1.5 text-ink-2">
    <span className={`size-2 rounded-full ${colour}`} />
    <span className="flex-1">{label}</span>
    <span className="pl-2 font-medium text-ink">{value}</span>
  </div>
);
