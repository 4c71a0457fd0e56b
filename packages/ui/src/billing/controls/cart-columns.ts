import type { CSSProperties } from "react";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { POS_CART_CUSTOM_COLUMN_WIDTH, POS_CART_OPTIONAL_WIDTHS, posCartWidth } from "../constants.ts";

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

/** For the rows of a cart, which are boxes of their own. The item, whose width is null, takes what is left. */
export const cartColumnStyle = (widths: readonly (number | null)[]) =>
  ({
    "--cart-columns": widths.map((width) => (width === null ? "minmax(0, 1fr)" : rem(width))).join(" "),
  }) as CSSProperties;
