/*
 * Draws a debt as one clickable block: the total, a bar divided by age, and a legend with the
 * amount of each part. Widths are computed from the amounts on every render, and bar and legend
 * walk the same segments, so colours and order match.
 */
import { toPaiseSigned } from "#shared/money/paise.ts";
import { guideId } from "#ui/guides/registry.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";

interface AgeingSegment {
  /**
   * Also the React key, so it must be unique within one bar.
   */
  label: string;
  amount: string;
  colour: string;
}

interface AgeingBarProps {
  label: string;
  total: string;
  segments: readonly AgeingSegment[];
  onOpen: () => void;
  guide: string;
}

/** A segment's share of the whole, in percent. */
function segmentWidth(amount: string, total: string): number {
  const whole = toPaiseSigned(total);
  // Both amounts become numbers before the division, because bigint division would cut every share
  // below the whole to 0. With "250.00" of "1000.00" it is 25000 / 100000 * 100 = 25. A total of
  // zero or less gives 0 and avoids dividing by zero.
  return whole > 0n ? (Number(toPaiseSigned(amount)) / Number(whole)) * 100 : 0;
}

/** How much of a debt is due when. */
export const AgeingBar = ({ label, total, segments, onOpen, guide }: AgeingBarProps) => (
  <button
    type="button"
    className="block w-full border-t border-line-soft px-4 py-2 text-left hover:bg-hover focus-visible:-outline-offset-2"
    onClick={onOpen}
    {...guideId(guide)}
  >
    <span className="flex items-baseline justify-between gap-3">
      <span className="text-label font-medium text-ink-2">{label}</span>
      <span className="text-title font-semibold">{formatRupeesRounded(total)}</span>
    </span>
    <span className="my-1.5 flex h-2 overflow-hidden rounded-(--radius-sm) bg-press">
      {segments.map((segment) => (
        <span
          key={segment.label}
          style={{ width: `${segmentWidth(segment.amount, total)}%`, background: segment.colour }}
        />
      ))}
    </span>
    <span className="flex flex-wrap gap-x-4 text-label text-ink-3">
      {segments.map((segment) => (
        <span key={segment.label} className="flex items-center gap-1.5">
          <span className="size-2 flex-none rounded-[2px]" style={{ background: segment.colour }} />
          {segment.label} <span className="text-ink-2">{formatRupeesRounded(segment.amount)}</span>
        </span>
      ))}
    </span>
  </button>
);
