import type { RefObject } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { type EarlyScans, useEarlyScans } from "#ui/goods/early-scans.tsx";
import { GoodsEntry } from "#ui/goods/goods-entry.tsx";
import { stockOnHand } from "#ui/goods/stock-on-hand.ts";
import type { GoodsEntryState, GoodsLine } from "#ui/goods/use-goods-entry.ts";
import { useNewItem } from "#ui/goods/use-new-item.tsx";
import { translate } from "#ui/i18n/translate.ts";

interface LineEntryBarProps<Line> {
  entry: GoodsEntryState & { last: ItemWithCostResponse | null };
  lines: readonly Line[];
  /** Why there cannot be so many of a line. */
  problemOf?: (line: Line) => string | null;
  early: EarlyScans;
  searchRef: RefObject<HTMLInputElement | null>;
  placeholder: string;
  autoFocus?: boolean;
  /** "purchasing.receive": the ids of the controls begin with it. */
  guide: string;
}

const focusLast = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].at(-1)?.focus();

/** From the empty search up to the supplier, and down to the goods. */
const LEAVE = {
  ArrowUp: () => focusLast('[data-guide-id$=".supplier-search"], [data-guide-id$=".supplier-change"]'),
  ArrowDown: () => focusLast("[data-line-quantity]:enabled"),
};

/** Adds items by search or scanner: pick, then type how many. */
export function LineEntryBar<Line extends GoodsLine>(props: LineEntryBarProps<Line>) {
  const { entry, lines, problemOf, early, searchRef, placeholder, autoFocus, guide } = props;
  const { last, addByCode } = entry;
  useEarlyScans(early, addByCode);
  const { createItem, dialog } = useNewItem(entry);
  return (
    <div className="flex h-12.5 flex-none items-center gap-2 border-y border-line bg-sunken px-4">
      <GoodsEntry
        entry={entry}
        lines={lines}
        {...(problemOf && { problemOf })}
        inputRef={searchRef}
        autoFocus={autoFocus}
        shows="stock"
        placeholder={placeholder}
        className="flex-1"
        guide={`${guide}.line-search`}
        quantityGuide={`${guide}.entry-qty`}
        actions={createItem ? [{ guide: `${guide}.new-item`, onSelect: createItem }] : []}
        leave={LEAVE}
      >
        {({ itemId }) =>
          last?.id === itemId && (
            <span className="badge badge-neutral">
              {translate("purchasing.form.inStock")}: {stockOnHand(last)}
            </span>
          )
        }
      </GoodsEntry>
      {dialog}
    </div>
  );
}
