/*
 * Draws horizontal bars with a label on the left and the formatted value on the right. `ChartBox`
 * measures the width and calls back with it, and the columns are then worked out: labels get what
 * they need within limits, values a fixed width, bars the rest. All bars share one scale, so their
 * lengths can be compared.
 */
import { ChartBox, Drawing } from "./chart-box.tsx";
import { rightRoundedBarPath } from "./paths.ts";
import { fitLabel, LABEL_GAP, labelWidth, niceCeil } from "./scale.ts";

const HBAR_ROW_HEIGHT = 30;
const HBAR_THICKNESS = 10;
const HBAR_LABEL_SHARE = 0.36;
/** For long labels. */
const MOST_LABEL_SHARE = 0.48;
const VALUE_WIDTH = 56;

export interface BarPoint {
  label: string;
  value: number;
}

interface HBarChartProps {
  points: readonly BarPoint[];
  format: (value: number) => string;
  description: string;
  /** Stands for an empty label. */
  unlabelled?: string;
}

/** A ranking: one bar a row, in the order given. */
export function HBarChart({ points, format, description, unlabelled = "" }: HBarChartProps) {
  // The 0 covers an empty list and negative values; `niceCeil` makes 1 of it, so dividing by
  // `scale` below is never a division by zero.
  const scale = niceCeil(Math.max(0, ...points.map((point) => point.value)));
  const height = points.length * HBAR_ROW_HEIGHT;
  // With no points this is -Infinity, which the `Math.max` in `start` replaces by the least label
  // share.
  const widest = Math.max(...points.map(({ label }) => labelWidth(label || unlabelled)));
  return (
    <ChartBox height={height} description={description}>
      {(width) => {
        // At a width of 400 the label column is held between 144 and 192: a widest label of 170
        // gives 170, one of 250 gives 192.
        const start = Math.ceil(
          Math.min(width * MOST_LABEL_SHARE, Math.max(width * HBAR_LABEL_SHARE, widest)),
        );
        // With that label of 170, 400 - 170 - 56 leaves 174 for the bars. A very narrow chart gets
        // 0, since a negative width is not valid in SVG.
        const room = Math.max(0, width - start - VALUE_WIDTH);
        return (
          <Drawing width={width} height={height}>
            {points.map(({ label, value }, row) => {
              const middle = row * HBAR_ROW_HEIGHT + HBAR_ROW_HEIGHT / 2;
              const top = middle - HBAR_THICKNESS / 2;
              const name = label || unlabelled;
              return (
                // biome-ignore lint/suspicious/noArrayIndexKey: a row is its place in the ranking; names may repeat.
                <g key={row}>
                  {/* Its edge cuts what is wider than reckoned, such as Tamil letters. */}
                  <svg
                    aria-hidden="true"
                    y={middle - HBAR_ROW_HEIGHT / 2}
                    width={start - LABEL_GAP}
                    height={HBAR_ROW_HEIGHT}
                  >
                    <text y={HBAR_ROW_HEIGHT / 2 + 4}>
                      {fitLabel(name, start)}
                      <title>{name}</title>
                    </text>
                  </svg>
                  <rect
                    x={start}
                    y={top}
                    width={room}
                    height={HBAR_THICKNESS}
                    rx={HBAR_THICKNESS / 2}
                    className="fill-line-soft"
                  />
                  <path
                    d={rightRoundedBarPath(start, top, (value / scale) * room, HBAR_THICKNESS)}
                    className="fill-accent"
                  />
                  <text x={start + room + 8} y={middle + 4} className="fill-ink font-medium">
                    {format(value)}
                  </text>
                </g>
              );
            })}
          </Drawing>
        );
      }}
    </ChartBox>
  );
}
