import type { CSSProperties } from "react";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { groupDigits } from "#ui/lib/decimal-text.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import {
  POS_CART_FIXED_WIDTHS as fixed,
  POS_CART_CUSTOM_COLUMN_WIDTH,
  POS_CART_OPTIONAL_WIDTHS,
  posCartWidth,
} from "../constants.ts";
import type { CartLine } from "../lines/line.ts";
import { oncePerLine } from "../lines/once-per-line.ts";
import { lineMrp } from "../lines/units.ts";
import type { CartTotals } from "../reckoning/totals.ts";
import type { BillContent } from "../sale/open-bill.ts";

/** The widths, in px at 100 % scale, that columns of figures need. */
type FigureWidths = Partial<Record<CartColumnId | "total", number>>;

const DIGIT_WIDTH = 8.6;
const POINT_WIDTH = 4.5;
const CELL_EDGES = 17;
function widthOf(text: string): number {
  const points = text.match(/[.,]/g)?.length ?? 0;
  return (text.length - points) * DIGIT_WIDTH + points * POINT_WIDTH + CELL_EDGES;
}

const mrpOf = oncePerLine((line) => Number(lineMrp(line) ?? 0));
const priceWidth = oncePerLine(({ unitPrice }) => widthOf(groupDigits(unitPrice)));

/** An amount of crores has to stand whole, too. No line comes to more than the whole bill. */
export function figureWidths(
  lines: readonly CartLine[],
  { subtotal, tax }: Pick<CartTotals, "subtotal" | "tax">,
): FigureWidths {
  const highestMrp = Math.max(0, ...lines.map(mrpOf));
  return {
    mrp: widthOf(formatRupees(highestMrp.toFixed(2))),
    price: Math.max(0, ...lines.map(priceWidth)),
    gstAmount: widthOf(formatRupees(tax)),
    total: widthOf(formatRupees((Number(subtotal) + Number(tax)).toFixed(2))),
  };
}

/** Their texts are short, and leave room to the item's name where that is cut. */
const LEAST_WIDTHS: FigureWidths = { unit: 56, disc: 80 };
/** Of the item: most names can then be told apart. */
const NAME_WIDTH = 188;
/** Of the item, before any other column gets more than it needs: the long names stand whole. */
const WHOLE_NAME_WIDTH = 260;

const usualWidth = (id: CartColumnId) =>
  (POS_CART_OPTIONAL_WIDTHS as Partial<Record<CartColumnId, number>>)[id] ?? POS_CART_CUSTOM_COLUMN_WIDTH;

/** Can be told from the others, or from the item. */
const LESS_NEEDED: readonly CartColumnId[] = ["gstAmount", "hsn", "mrp", "gst", "unit"];

/** What no catalogue knows is taxed by the rate in its row alone. */
export const isTypedAlone = ({ lines, charges }: Pick<BillContent, "lines" | "charges">) =>
  charges.length > 0 || lines.some(({ itemId }) => itemId === null);

const AMOUNTS: readonly CartColumnId[] = ["mrp", "price", "gstAmount"];

/** From the least width to the one that it has where there is room. */
const track = (least: number, most: number) => `minmax(${rem(least)}, ${rem(Math.max(least, most))})`;

/**
 * Where room is short, the less needed columns go before the item's name does. A room of null is not known yet. `keepsRate`:
 * the rates have to be chosen there. `tracks` are for `cartColumnStyle`.
 */
export function cartLayout(
  chosen: readonly CartColumnId[],
  room: number | null,
  figures: FigureWidths = {},
  keepsRate = false,
) {
  const leastWidth = (id: CartColumnId) => Math.max(LEAST_WIDTHS[id] ?? usualWidth(id), figures[id] ?? 0);
  const total = Math.max(fixed.total, figures.total ?? 0);
  const widthWith = (columns: readonly CartColumnId[]) =>
    posCartWidth(columns.map(leastWidth)) + total - fixed.total;
  const forName = NAME_WIDTH - fixed.item;
  const shown = LESS_NEEDED.filter((id) => !keepsRate || id !== "gst").reduce(
    (columns, id) =>
      room !== null && widthWith(columns) + forName > room
        ? columns.filter((other) => other !== id)
        : columns,
    chosen,
  );
  const width = widthWith(shown);
  const item = `clamp(${rem(fixed.item)}, 100% - ${rem(width - fixed.item)}, ${rem(WHOLE_NAME_WIDTH)})`;
  return {
    shown,
    minWidth: rem(width),
    tracks: [
      `minmax(${item}, 1fr)`,
      fixed.qty,
      ...shown.map((id) => track(leastWidth(id), usualWidth(id) + (AMOUNTS.includes(id) ? 16 : 0))),
      track(total, fixed.total + 16),
      fixed.remove,
    ],
  };
}

/** For the rows of a cart, which are boxes of their own. A number is a width. */
export const cartColumnStyle = (tracks: readonly (number | string)[]) =>
  ({
    "--cart-columns": tracks.map((track) => (typeof track === "number" ? rem(track) : track)).join(" "),
  }) as CSSProperties;
