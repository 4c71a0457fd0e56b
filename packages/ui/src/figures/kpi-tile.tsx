import { guideId } from "#ui/guides/registry.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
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
  /** It stands on the plate, at the right end. */
  accented?: boolean;
  onClick?: (() => void) | undefined;
  guide: string;
}

type TileNotes = Omit<KpiTileProps, "label" | "value" | "accented" | "guide">;

interface KpiTilesProps {
  /** By what their help ids end with: label, value, and what else is said of it. */
  figures: Readonly<Record<string, readonly [label: string, value: string, notes?: TileNotes] | false>>;
  /** The figure that people came for. */
  main?: string;
  /** "insights.detail-dues" */
  guide: string;
}

/** The headline figures of a screen, parted by lines. Tab goes through them as they stand, the plate last. */
export const KpiTiles = ({ figures, main, guide }: KpiTilesProps) => (
  <div className="flex flex-none flex-wrap gap-y-2 border-b border-line py-2 [reading-flow:flex-visual] empty:hidden [&>.kpi-tile~.kpi-tile]:border-l">
    {Object.entries(figures).map(([name, figure]) => {
      if (!figure) return null;
      const [label, value, notes] = figure;
      return (
        <KpiTile
          key={name}
          label={label}
          value={value}
          accented={name === main}
          {...notes}
          guide={`${guide}.stat-${name}`}
        />
      );
    })}
  </div>
);

function KpiTile(props: KpiTileProps) {
  const { label, value, accented = false, onClick, guide } = props;
  const look = accented
    ? "plate-in-row group order-last mr-4 rounded-(--radius-lg)"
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
        <span className="plate plate-inline">
          <span className="text-label text-plate-ink-2">{name}</span>
          <span className="text-total font-semibold">{value}</span>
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
    <PlainButton className={look} onClick={onClick} guide={guide}>
      {content}
    </PlainButton>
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
    <span className={classList("flex gap-1 text-label text-ink-3", !accented && "pt-0.5")}>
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
