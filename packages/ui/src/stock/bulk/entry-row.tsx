/*
 * Draws the bar above the list: a goods search that also asks for a quantity, a select for the
 * mode, and whatever children the caller adds. The entry's box and the list's lines together tell
 * whether a line is still held, meaning that the mode shown belongs to it. While one is held, the
 * select shows and changes that line's mode; otherwise it shows the mode for the next item. A
 * choice goes to the caller first, then into the held line, and the focus returns to the search.
 */
import type { ReactNode, RefObject } from "react";
import { useStore } from "zustand";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { GoodsEntry } from "#ui/goods/goods-entry.tsx";
import { lineOfBox } from "#ui/goods/quantity-box.ts";
import { stockOnHand } from "#ui/goods/stock-on-hand.ts";
import type { GoodsEntryState } from "#ui/goods/use-goods-entry.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { AdjustMode } from "#ui/items/stock-change.ts";
import { BULK_STOCK_MODE_LABELS } from "./line.ts";
import { ModeSelect } from "./mode-select.tsx";
import type { BulkStock } from "./use-bulk-stock.ts";

interface EntryRowProps {
  searchRef: RefObject<HTMLInputElement | null>;
  stock: BulkStock;
  entry: GoodsEntryState;
  /** What the next item's quantity does. */
  mode: AdjustMode;
  onMode: (mode: AdjustMode) => void;
  children: ReactNode;
}

/**
 * Given to the search as isOffered. The panel that adds whole groups filters by the same flag, so
 * both ways into the list agree.
 */
const isTracked = (item: ItemWithCostResponse) => item.trackInventory;

/**
 * Item, quantity, Enter: one line after the other without the mouse. The item is a line as soon as it is found, so
 * that whoever goes on scanning loses none; quantity and type are that line's until the next search.
 */
export function BulkStockEntryRow({ searchRef, stock, entry, mode, onMode, children }: EntryRowProps) {
  const box = useStore(entry.box);
  // Once the box's line is marked isCounted nothing is held, and a choice in the select touches
  // only the goods still to come.
  const held = box.line?.isCounted ? undefined : lineOfBox(box, stock.lines);
  const shownMode = held?.mode ?? mode;
  return (
    <div className="flex-none border-b border-line bg-sunken px-4 py-3">
      <div className="flex flex-wrap items-center gap-2">
        <GoodsEntry
          asksQuantity
          entry={entry}
          lines={stock.lines}
          inputRef={searchRef}
          autoFocus
          shows="stock"
          isOffered={isTracked}
          noMatches={translate("inventory.bulkStock.noMatches")}
          placeholder={translate("inventory.bulkStock.searchPlaceholder")}
          guide="inventory.bulk-stock.search"
          quantityGuide="inventory.bulk-stock.entry-qty"
          className="max-w-120 min-w-60 flex-1"
        >
          {({ item }) => (
            <span className="text-ink-2">
              {translate("inventory.form.currentStock")}:{" "}
              <strong className="font-semibold text-ink">{stockOnHand(item)}</strong>
            </span>
          )}
        </GoodsEntry>
        <ModeSelect
          wrapperClassName="w-28! flex-none"
          aria-label={translate("inventory.bulkStock.modeLabel")}
          value={shownMode}
          onChange={(chosen) => {
            // Without hasOwnMode: false, edited() would mark any edit of the mode as chosen in the
            // list, and counted() would then keep that mode on a waiting line whatever is chosen
            // here.
            onMode(chosen);
            // What is being booked already stays what it is.
            if (held && held.state !== "saving") stock.edit(held.uid, { mode: chosen, hasOwnMode: false });
            // The select has the focus after a choice, and the next scan would be typed into it.
            searchRef.current?.focus();
          }}
          {...guideId("inventory.bulk-stock.entry-type")}
        />
        {children}
      </div>
      <p className="mt-1.5 text-label text-ink-3">
        {translate("inventory.bulkStock.entryHint", { type: translate(BULK_STOCK_MODE_LABELS[shownMode]) })}
      </p>
    </div>
  );
}
