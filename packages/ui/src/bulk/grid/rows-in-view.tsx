import { Fragment, type ReactElement, type UIEvent, useState } from "react";
import { rem } from "#ui/kit/theme/rem.ts";
import { drawnRows, SCROLL_STEP } from "./drawn-rows.ts";

/** Of the window's pixels to those at 100 % interface scale. */
export const scale = () => Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16;

/** Where each row begins and, at the end, where the last one ends. */
export function rowTops<Row>(rows: readonly Row[], heightOf: (row: Row) => number): number[] {
  const tops = [0];
  for (const row of rows) tops.push((tops.at(-1) ?? 0) + heightOf(row));
  return tops;
}

/** The height of a row is known beforehand: of thousands only those in view need to be drawn. */
export function useRowsInView(tops: readonly number[]) {
  const [firstInView, setFirstInView] = useState(0);
  const count = tops.length - 1;
  return {
    /** For the element that scrolls. */
    onScroll({ currentTarget }: UIEvent) {
      const hidden = currentTarget.scrollTop / scale();
      const first = tops.findLastIndex((top) => top <= hidden);
      setFirstInView(Math.floor(first / SCROLL_STEP) * SCROLL_STEP);
    },
    /** The rows around the view, and the one at the place that is kept with so many around it. */
    draw(row: (place: number) => ReactElement, kept: number, around = 0) {
      const drawn = drawnRows(count, firstInView, kept, around);
      /** From the end of one row to the beginning of another. */
      const gap = (after = -1, before = count) => (tops[before] ?? 0) - (tops[after + 1] ?? 0);
      return (
        <>
          {drawn.map((place, index) => {
            const element = row(place);
            return (
              <Fragment key={element.key}>
                <Gap height={gap(drawn[index - 1], place)} />
                {element}
              </Fragment>
            );
          })}
          <Gap height={gap(drawn.at(-1))} />
        </>
      );
    },
  };
}

/** In the place of rows that are not drawn. */
function Gap({ height }: { height: number }) {
  if (height <= 0) return null;
  return (
    <tr>
      <td className="p-0!" style={{ height: rem(height) }} />
    </tr>
  );
}
