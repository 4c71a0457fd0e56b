/*
 * Places the goods entry on a billing screen and ties its search field to the bill: one ref goes
 * both to the entry and to useFreshSearch, which also gets the bill's id. The arrow keys that
 * leave the search are wired here to the customer and the cart.
 */
import { useRef } from "react";
import { GoodsEntry, type GoodsEntryProps } from "#ui/goods/goods-entry.tsx";
import type { CartLine } from "../cart/line.ts";
import { focusCart, focusCustomer } from "./cart-keys.ts";
import { useFreshSearch } from "./use-fresh-search.ts";
import type { ItemEntry } from "./use-item-entry.ts";

/** From the empty search up to the customer, and down to the goods. */
const LEAVE = { ArrowUp: focusCustomer, ArrowDown: focusCart };

/**
 * Narrows entry to ItemEntry, whose priceOf is handed on as a prop of its own.
 */
interface EntryRowProps extends Omit<GoodsEntryProps<CartLine>, "entry" | "quantityGuide"> {
  entry: ItemEntry;
  billId: string;
  quantityGuide?: string;
}

/** Where goods come onto the bill. */
export function EntryRow({ billId, quantityGuide = "billing.pos.add-qty", ...props }: EntryRowProps) {
  const inputRef = useRef<HTMLInputElement>(null);
  useFreshSearch(billId, inputRef);
  return (
    <GoodsEntry
      {...props}
      priceOf={props.entry.priceOf}
      inputRef={inputRef}
      quantityGuide={quantityGuide}
      leave={LEAVE}
      className="min-w-0 flex-1"
      autoFocus
    />
  );
}
