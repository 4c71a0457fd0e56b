/*
 * Draws a row of toggle buttons, one per ageing band, with its label, amount and a line below. It
 * keeps no state: the parent passes the chosen band, and a click reports the new one through
 * onChoose. An amount that is not yet known shows as "-", and its lower line stays blank but keeps
 * its height.
 */
import { guideId } from "#ui/guides/registry.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

interface AgeingBand<Band extends string> {
  /**
   * Used as the React key and compared with chosen, so no two bands may share it.
   */
  band: Band;
  label: string;
  /** Unknown until it is read; ₹0.00 would be a claim. */
  amount: string | undefined;
  sub: string;
  /**
   * Draws the dot before the label. A band without one gets a sunken ground until it is chosen.
   */
  colour?: string;
  guide: string;
}

interface BandStripProps<Band extends string> {
  bands: readonly AgeingBand<Band>[];
  chosen: Band;
  /**
   * Runs on every click, also on the chosen band; the parent decides what that means.
   */
  onChoose: (band: Band) => void;
}

/** What is owed, by when it is due; each figure narrows the list to its parties. */
export const BandStrip = <Band extends string>({ bands, chosen, onChoose }: BandStripProps<Band>) => (
  <div className="flex flex-none border-b border-line">
    {bands.map(({ band, label, amount, sub, colour, guide }) => (
      <button
        key={band}
        type="button"
        aria-pressed={band === chosen}
        className={classList(
          "min-w-0 flex-1 border-l border-line px-4 py-2 text-left first:border-l-0 focus-visible:-outline-offset-2",
          band === chosen ? "bg-accent-soft shadow-[inset_0_-2px_0_var(--accent)]" : "hover:bg-hover",
          !colour && band !== chosen && "bg-sunken",
        )}
        onClick={() => onChoose(band)}
        {...guideId(guide)}
      >
        <span className="flex items-center gap-1.5 text-label text-ink-2">
          {colour && <span className="size-2 flex-none rounded-[2px]" style={{ background: colour }} />}
          <span className="truncate">{label}</span>
        </span>
        <span className="block truncate text-title font-semibold">
          {amount === undefined ? "-" : formatRupees(amount)}
        </span>
        <span className="block min-h-[1lh] truncate text-label text-ink-3">
          {amount !== undefined && sub}
        </span>
      </button>
    ))}
  </div>
);
