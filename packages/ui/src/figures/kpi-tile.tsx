import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

interface KpiTileProps {
  label: string;
  value: string;
  /** The change against the period before, in percent. Null when there is nothing to compare with. */
  deltaPct?: number | null;
  /** A rise is bad. */
  inverted?: boolean;
  /** A remark in place of a change. */
  neutralChip?: string;
  subLabel?: string | undefined;
  /** The figure that people came for: it stands on the plate, at the right end. One in a row. */
  accented?: boolean;
  onClick?: () => void;
  guide: string;
}

/** The headline figures of a screen, parted by lines. Tab goes through them as they stand, the plate last. */
export const KpiTiles = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-none flex-wrap gap-y-2 border-b border-line py-2 [reading-flow:flex-visual] empty:hidden [&>.kpi-tile~.kpi-tile]:border-l">
    {children}
  </div>
);

export function KpiTile(props: KpiTileProps) {
  const { label, value, accented = false, onClick, guide } = props;
  const look = accented
    ? "group order-last mr-4 ml-auto flex flex-col rounded-(--radius-lg)"
    : classList(
        "kpi-tile group flex flex-col border-line px-4 text-left focus-visible:-outline-offset-2",
        onClick && "hover:bg-hover",
      );
  const name = (
    <>
      {label}
      {onClick && (
        <span aria-hidden="true" className="invisible absolute pl-0.5 group-hover:visible">
          →
        </span>
      )}
    </>
  );
  const content = (
    <>
      {accented ? (
        <span className="plate plate-tile">
          <span className="block text-label text-plate-ink-2">{name}</span>
          <span className="block text-total font-semibold">{value}</span>
        </span>
      ) : (
        <>
          <span className="block text-label text-ink-2">{name}</span>
          <span className="block truncate text-figure font-semibold" title={value}>
            {value}
          </span>
        </>
      )}
      <TileNote {...props} />
    </>
  );
  return onClick ? (
    <button type="button" className={look} onClick={onClick} {...guideId(guide)}>
      {content}
    </button>
  ) : (
    <div className={look} {...guideId(guide)}>
      {content}
    </div>
  );
}

function TileNote({ deltaPct, inverted = false, neutralChip, subLabel, accented }: KpiTileProps) {
  const hasChange = typeof deltaPct === "number";
  // "vs previous day" says nothing without a change.
  const words = deltaPct === null ? undefined : subLabel;
  if (!hasChange && !neutralChip && !words) return null;
  return (
    <span className={classList("flex gap-1 pt-0.5 text-label text-ink-3", accented && "px-3")}>
      {hasChange && <ChangeText arrow={deltaPct >= 0 ? "↑" : "↓"} percent={deltaPct} inverted={inverted} />}
      {neutralChip && <span className="font-medium text-ink-2">{neutralChip}</span>}
      {words}
    </span>
  );
}

interface ChangeTextProps {
  arrow: string;
  percent: number;
  /** A rise is bad. */
  inverted: boolean;
}

/** "↑ 12%", and "0%" when nothing moved. Only bad news has a colour: somebody has to look into it. */
export const ChangeText = ({ arrow, percent, inverted }: ChangeTextProps) => (
  <span
    className={classList(
      "font-medium whitespace-nowrap",
      percent !== 0 && percent > 0 === inverted ? "text-danger-ink" : "text-ink-2",
    )}
  >
    {percent !== 0 && `${arrow} `}
    {Math.abs(percent)}%
  </span>
);
