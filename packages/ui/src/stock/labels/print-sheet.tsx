/*
 * Lays the labels out as a grid and renders it straight into document.body, outside the element
 * that holds the app. Each item is repeated for its number of copies, and each copy becomes a cell
 * with name, bars, code and price. The cell gets its bars from labelSymbol and their width from
 * moduleWidthMm. Lengths are in millimetres, with margin and font sizes as shares of the label's
 * height, so one layout serves every size.
 */
import { createPortal } from "react-dom";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { TaxPolicy } from "#shared/money/gst.ts";
import { chargedRate } from "#shared/rules/tax-policy.ts";
import { useTaxPolicy } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { priceUnitNote } from "#ui/lib/unit-label.ts";
import { labelName } from "./label-name.ts";
import type { LabelPrice } from "./label-price.ts";
import { type LabelSize, labelMarginMm } from "./sizes.ts";
import { type LabelSymbol, labelSymbol, moduleWidthMm } from "./symbol.ts";
import "./labels.css";

interface LabelPrintSheetProps {
  /** Those that have a barcode. */
  items: readonly ItemWithCostResponse[];
  /**
   * Called for each copy, not once for each item, and again on each render: it has to stay cheap.
   */
  priceOf: (item: ItemWithCostResponse) => LabelPrice;
  /** By item id. */
  quantities: ReadonlyMap<string, number>;
  size: LabelSize;
  perRow: number;
}

/** What the page prints in place of itself. */
export function LabelPrintSheet({ items, priceOf, quantities, size, perRow }: LabelPrintSheetProps) {
  const taxPolicy = useTaxPolicy();
  return createPortal(
    <div
      aria-hidden="true"
      className="tobrenk-print-sheet"
      style={{ gridTemplateColumns: `repeat(${perRow}, ${size.widthMm}mm)` }}
    >
      {items
        .flatMap((item) => copiesOf(item, quantities.get(item.id) ?? 1))
        .map(({ key, item }) => (
          <LabelCell key={key} item={item} price={priceOf(item)} size={size} taxPolicy={taxPolicy} />
        ))}
    </div>,
    document.body,
  );
}

/**
 * The copy's number is part of the key because the same item id occurs several times: item "a"
 * with a count of 3 gives a-0, a-1 and a-2.
 */
const copiesOf = (item: ItemWithCostResponse, count: number) =>
  Array.from({ length: count }, (_, copy) => ({ key: `${item.id}-${copy}`, item }));

/**
 * Rounding to three decimals cuts off floating-point tails, and Number drops trailing zeros: 25 *
 * 0.07 comes out as 1.75mm, not 1.750mm.
 */
const mm = (length: number) => `${Number(length.toFixed(3))}mm`;
/** Shares of the label's height. */
const NAME_HEIGHT = 0.14;
const CODE_HEIGHT = 0.1;
/**
 * On a label 25 mm high the font sizes are 3.5 mm for the name, 2.5 mm for the code and 3.75 mm
 * for the price.
 */
const PRICE_HEIGHT = 0.15;

interface LabelCellProps {
  item: ItemWithCostResponse;
  price: LabelPrice;
  size: LabelSize;
  taxPolicy: TaxPolicy;
}

/** One sticker, drawn in millimetres. */
function LabelCell({ item, price, size, taxPolicy }: LabelCellProps) {
  const { widthMm, heightMm } = size;
  const margin = labelMarginMm(size);
  const barcode = item.barcode ?? "";
  // When this is null the place for the bars stays empty, while name, code and price are still
  // printed.
  const drawn = labelSymbol(barcode);
  const [name, end] = labelName(item.displayName || item.name, item.model);
  const fontSize = (share: number) => ({ fontSize: mm(heightMm * share) });
  return (
    <div
      className="label-cell"
      style={{ width: mm(widthMm), height: mm(heightMm), padding: mm(margin), gap: mm(margin / 2) }}
    >
      <div className="label-name label-strong" style={fontSize(NAME_HEIGHT)}>
        <span className="label-text">{name}</span>
        <span className="label-text">{end}</span>
      </div>
      <div className="label-bars">
        {drawn && <LabelBarcodeSvg symbol={drawn.symbol} moduleMm={moduleWidthMm(drawn, size)} />}
      </div>
      <div className="label-text label-code" style={fontSize(CODE_HEIGHT)}>
        {barcode}
      </div>
      <div className="label-text label-strong" style={fontSize(PRICE_HEIGHT)}>
        {formatRupees(price.amount)}
        {priceUnitNote(item)}
        {!price.isMrp && isTaxedOnTop(item, taxPolicy) && translate("inventory.labels.plusGst")}
      </div>
    </div>
  );
}

/** Whether the till asks for more than the price says. */
const isTaxedOnTop = (item: ItemWithCostResponse, policy: TaxPolicy) =>
  item.gstType === "exclusive" && Number(chargedRate(policy, item)) > 0;

interface LabelBarcodeSvgProps {
  symbol: LabelSymbol;
  /**
   * Already narrowed to fit: 178 modules in the 36.5 mm between the margins of a 40x25 label get
   * about 0.205 mm each.
   */
  moduleMm: number;
}

/**
 * The viewBox is one unit per module wide and 1 high, and preserveAspectRatio "none" lets width
 * and height stretch separately. The width is fixed in millimetres: 95 modules of 0.33 mm make
 * 31.35 mm. A bar at x 3 with width 2 becomes M3 0h2v1h-2z.
 */
function LabelBarcodeSvg({ symbol: { bars, units }, moduleMm }: LabelBarcodeSvgProps) {
  return (
    <svg
      aria-hidden="true"
      viewBox={`0 0 ${units} 1`}
      preserveAspectRatio="none"
      shapeRendering="crispEdges"
      style={{ width: mm(units * moduleMm) }}
    >
      <path d={bars.map(({ x, width }) => `M${x} 0h${width}v1h-${width}z`).join("")} />
    </svg>
  );
}
