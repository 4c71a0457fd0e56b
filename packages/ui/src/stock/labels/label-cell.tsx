/*
 * Draws one label from an item and a size, stacking name, bars, code and price. Font sizes,
 * padding and gaps are shares of the label's height, so the proportions hold at any size.
 * labelSymbol turns the barcode into bars; where it gives nothing, the bars are left out and the
 * text rows stay.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import type { LabelSize } from "./sizes.ts";
import { type LabelSymbol, labelSymbol } from "./symbol.ts";

/**
 * Rounding hides floating point noise: 25 * 0.07 is 1.7500000000000002 and becomes "1.75mm".
 */
const mm = (length: number) => `${Number(length.toFixed(3))}mm`;
/** Shares of the label's height. */
const MARGIN = 0.07;
const NAME_HEIGHT = 0.14;
const CODE_HEIGHT = 0.1;
const PRICE_HEIGHT = 0.15;

/** One sticker, drawn in millimetres. */
export function LabelCell({ item, size }: { item: ItemWithCostResponse; size: LabelSize }) {
  const { widthMm, heightMm } = size;
  const margin = heightMm * MARGIN;
  const barcode = item.barcode ?? "";
  const drawn = labelSymbol(barcode);
  const fontSize = (share: number) => ({ fontSize: mm(heightMm * share) });
  return (
    <div
      className="label-cell"
      style={{ width: mm(widthMm), height: mm(heightMm), padding: mm(margin), gap: mm(margin / 2) }}
    >
      <div className="label-text label-strong" style={fontSize(NAME_HEIGHT)}>
        {item.displayName || item.name}
      </div>
      <div className="label-bars">
        {drawn && <LabelBarcodeSvg {...drawn} maxWidthMm={widthMm - 2 * margin} />}
      </div>
      <div className="label-text label-code" style={fontSize(CODE_HEIGHT)}>
        {barcode}
      </div>
      <div className="label-text label-strong" style={fontSize(PRICE_HEIGHT)}>
        {formatRupees(item.mrp ?? item.sellingPrice)}
      </div>
    </div>
  );
}

interface LabelBarcodeSvgProps {
  symbol: LabelSymbol;
  /**
   * The wanted width of one unit, and its upper limit.
   */
  moduleMm: number;
  maxWidthMm: number;
}

/** Bars as wide as they should be, or narrower where the label has less room. */
function LabelBarcodeSvg({ symbol: { bars, units }, moduleMm, maxWidthMm }: LabelBarcodeSvgProps) {
  // With 95 units of 0.33 mm the bars take 31.35 mm. If only 28.5 mm are free, a unit shrinks to
  // 0.3 mm, all bars alike, so their ratios stay.
  return (
    <svg
      aria-hidden="true"
      viewBox={`0 0 ${units} 1`}
      preserveAspectRatio="none"
      shapeRendering="crispEdges"
      style={{ width: mm(units * Math.min(moduleMm, maxWidthMm / units)) }}
    >
      <path d={bars.map(({ x, width }) => `M${x} 0h${width}v1h-${width}z`).join("")} />
    </svg>
  );
}
