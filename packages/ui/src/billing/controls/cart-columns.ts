import type { CSSProperties } from "react";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import {
  POS_CART_FIXED_WIDTHS as fixed,
  POS_CART_CUSTOM_COLUMN_WIDTH,
  POS_CART_OPTIONAL_WIDTHS,
  posCartWidth,
} from "../constants.ts";

export const columnWidth = (id: CartColumnId) =>
  (POS_CART_OPTIONAL_WIDTHS as Partial<Record<CartColumnId, number>>)[id] ?? POS_CART_CUSTOM_COLUMN_WIDTH;

/** Can be told from the others, or from the item. */
const LESS_NEEDED: readonly CartColumnId[] = ["gstAmount", "hsn", "mrp", "gst", "unit"];

/** Where room is short, the less needed columns go before the item's name does. Null is a width not known yet. */
export function columnsWithRoom(
  chosen: readonly CartColumnId[],
  room: number | null,
): readonly CartColumnId[] {
  return LESS_NEEDED.reduce(
    (shown, id) =>
      room !== null && posCartWidth(shown.map(columnWidth)) > room
        ? shown.filter((other) => other !== id)
        : shown,
    chosen,
  );
}

const AMOUNTS: readonly CartColumnId[] = ["mrp", "price", "gstAmount"];

/** Where there is room, an amount of lakhs stands whole. */
const amountTrack = (width: number) => `minmax(${rem(width)}, ${rem(width + 16)})`;

/** The columns of the cart as `cartColumnStyle` takes them. */
export const cartTracks = (shown: readonly CartColumnId[]) => [
  `minmax(${rem(fixed.item)}, 1fr)`,
  fixed.qty,
  ...shown.map((id) => (AMOUNTS.includes(id) ? amountTrack(columnWidth(id)) : columnWidth(id))),
  amountTrack(fixed.total),
  fixed.remove,
];

/** For the rows of a cart, which are boxes of their own. A number is a width. */
export const cartColumnStyle = (tracks: readonly (number | string)[]) =>
  ({
    "--cart-columns": tracks.map((track) => (typeof track === "number" ? rem(track) : track)).join(" "),
  }) as CSSProperties;
