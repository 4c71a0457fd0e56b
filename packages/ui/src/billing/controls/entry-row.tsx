import { useRef } from "react";
import { GoodsSearchField } from "#ui/goods/goods-search-field.tsx";
import type { QuickAdd } from "#ui/goods/quick-add-row.tsx";
import { useGoodsFinder } from "#ui/goods/use-goods-finder.ts";
import { rememberField } from "#ui/goods/use-scanner.ts";
import type { CartLine } from "../cart/line.ts";
import { focusCart, focusCustomer } from "./cart-keys.ts";
import { isPlainTab, QuantityField } from "./quantity-field.tsx";
import { useFreshSearch } from "./use-fresh-search.ts";
import type { ItemEntry } from "./use-item-entry.ts";

/** From the empty search up to the customer, and down to the goods. */
const LEAVING_KEYS: Readonly<Record<string, (() => void) | undefined>> = {
  ArrowUp: focusCustomer,
  ArrowDown: focusCart,
};

interface EntryRowProps {
  billId: string;
  entry: ItemEntry;
  lines: readonly CartLine[];
  /** What can be done when nothing is found. */
  actions: readonly QuickAdd[];
  quantityGuide?: string;
  /** Whether Tab goes back and forth between the search and the quantity. */
  takesTab?: boolean;
  placeholder?: string;
  showBarcode?: boolean;
}

/** Where goods come onto the bill: the search, which also hears the scanner, and how many. */
export function EntryRow(props: EntryRowProps) {
  const { billId, entry, lines, takesTab, quantityGuide = "billing.pos.add-qty", ...look } = props;
  const quantityRef = useRef<HTMLInputElement>(null);
  const finder = useGoodsFinder(entry, {
    remember: () =>
      document.activeElement === quantityRef.current && quantityRef.current
        ? entry.rememberQuantity()
        : rememberField(),
  });
  const { search } = finder;
  const { inputRef } = search;

  useFreshSearch(billId, { inputRef, clear: search.clear });

  return (
    <>
      <GoodsSearchField
        {...finder}
        {...look}
        className="min-w-0 flex-1"
        autoFocus
        onType={(text) => {
          if (text) entry.startNext();
        }}
        onKeyDown={(event) => {
          const leave = search.typed === "" ? LEAVING_KEYS[event.key] : undefined;
          if (!leave && !isPlainTab(event)) return;
          event.preventDefault();
          if (leave) leave();
          else quantityRef.current?.select();
        }}
      />
      <QuantityField
        entry={entry}
        lines={lines}
        ref={quantityRef}
        onLeave={() => inputRef.current?.focus()}
        takesTab={takesTab}
        guide={quantityGuide}
      />
    </>
  );
}
