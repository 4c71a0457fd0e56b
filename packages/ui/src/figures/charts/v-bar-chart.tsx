/*
 * Draws a row of standing bars, one for each point, in slots of equal width. Heights are measured
 * against niceCeil of the highest value, so the tallest bar may end below the top. Where slots are
 * narrow, values and labels are thinned out, but a transparent area over the full slot still gives
 * both as its title.
 */
import { ChartBox, Drawing } from "./chart-box.tsx";
import type { BarPoint } from "./h-bar-chart.tsx";
import { topRoundedBarPath } from "./paths.ts";
import { niceCeil } from "./scale.ts";

const VBAR_HEIGHT = 120;
/**
 * Holds the value above a bar of full height, whose text then stands at 136 - 120 - 5 = 11.
 */
const VBAR_TOP_PAD = 16;
const VBAR_LABEL_BAND = 18;
const VBAR_MIN_WIDTH = 4;
const VBAR_MAX_WIDTH = 22;
/** In a narrower slot, only the highest bar has its value above it. */
const VBAR_LABEL_ALL_MIN = 34;
const VBAR_CHAR_WIDTH = 6.2;

interface VBarChartProps {
  /**
   * The labels serve as keys, so no two points may share one.
   */
  points: readonly BarPoint[];
  format: (value: number) => string;
  description: string;
}

/** A profile, such as the hours of a day. */
export function VBarChart({ points, format, description }: VBarChartProps) {
  const highest = Math.max(0, ...points.map((point) => point.value));
  const base = VBAR_TOP_PAD + VBAR_HEIGHT;
  return (
    <ChartBox height={base + VBAR_LABEL_BAND} description={description}>
      {(width) => {
        const slot = points.length ? width / points.length : 0;
        // A slot of 20 gives a bar of 11, one of 60 stops at 22, and one of 5 still gets 4.
        const barWidth = Math.min(VBAR_MAX_WIDTH, Math.max(VBAR_MIN_WIDTH, slot * 0.55));
        // An estimate from the number of characters, with a gap of 6. Five characters take 37, so
        // slots of 20 show every second label.
        const longest = Math.max(1, ...points.map((point) => point.label.length)) * VBAR_CHAR_WIDTH + 6;
        const labelEvery = points.length ? Math.max(1, Math.ceil(longest / slot)) : 1;
        /** The middle of a text that stays inside the chart. */
        const inside = (text: string, middle: number) => {
          // Near an edge the text is pushed inwards: with five characters, half is 15.5, and a
          // middle of 6 becomes 15.5. If the text is wider than the chart, the left end wins.
          const half = (text.length * VBAR_CHAR_WIDTH) / 2;
          return Math.max(half, Math.min(width - half, middle));
        };
        return (
          <Drawing width={width} height={base + VBAR_LABEL_BAND}>
            <line x1={0} x2={width} y1={base + 0.5} y2={base + 0.5} className="stroke-line" />
            {points.map(({ label, value }, index) => {
              const middle = slot * (index + 0.5);
              // With a highest value of 340 the scale ends at 500, and that bar is 81.6 high. If
              // all values are 0 the scale is 1, and the bars have no path.
              const barHeight = (value / niceCeil(highest)) * VBAR_HEIGHT;
              const text = format(value);
              // Bars that tie for the highest value are all labelled, and a 0 never is.
              const hasValue = value > 0 && (slot >= VBAR_LABEL_ALL_MIN || value === highest);
              return (
                <g key={label}>
                  <path
                    d={topRoundedBarPath(middle - barWidth / 2, base, barWidth, barHeight)}
                    className="fill-accent"
                  />
                  {hasValue && (
                    <text
                      x={inside(text, middle)}
                      y={base - barHeight - 5}
                      textAnchor="middle"
                      className="fill-ink"
                    >
                      {text}
                    </text>
                  )}
                  {index % labelEvery === 0 && (
                    <text x={inside(label, middle)} y={base + 13} textAnchor="middle">
                      {label}
                    </text>
                  )}
                  <rect
                    x={slot * index}
                    y={0}
                    width={slot}
                    height={base + VBAR_LABEL_BAND}
                    className="fill-transparent"
                  >
                    <title>{`${label}: ${text}`}</title>
                  </rect>
                </g>
              );
            })}
          </Drawing>
        );
      }}
    </ChartBox>
  );
}
