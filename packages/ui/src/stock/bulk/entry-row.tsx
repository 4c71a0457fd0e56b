import { type ReactNode, type RefObject, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { GoodsPicker } from "#ui/goods/goods-picker.tsx";
import { stockOnHand } from "#ui/goods/stock-on-hand.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { AdjustMode } from "#ui/items/stock-change.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { PRIMARY_UNIT_KEY, unitOptionKey } from "#ui/lib/unit-options.ts";
import { ModeSelect } from "./mode-select.tsx";
import type { BulkStock, LineEdit } from "./use-bulk-stock.ts";

interface EntryRowProps {
  searchRef: RefObject<HTMLInputElement | null>;
  stock: BulkStock;
  children: ReactNode;
}

const isTracked = (item: ItemWithCostResponse) => item.trackInventory;

/**
 * Item, quantity, Enter: one line after the other without the mouse. The item is a line as soon as it is found, so
 * that whoever goes on scanning loses none; quantity and type are that line's until the next search.
 */
export function BulkStockEntryRow({ searchRef, stock, children }: EntryRowProps) {
  const toast = useToast();
  const quantityRef = useRef<HTMLInputElement>(null);
  const [heldId, setHeldId] = useState<string | null>(null);
  const [mode, setMode] = useState<AdjustMode>("in");
  const held = stock.lines.find(({ item, state }) => item.id === heldId && state !== "saving");
  const edit = (change: LineEdit) => held && stock.edit(held.item.id, change);

  function take(item: ItemWithCostResponse, packId: string | null): boolean {
    if (!isTracked(item)) {
      toast({ tone: "error", message: translate("inventory.bulkStock.noMatches") });
      return false;
    }
    const pack = packId && item.sellableUnits.find((unit) => unit.packId === packId);
    stock.add([item], { mode, unitKey: pack ? unitOptionKey(pack) : PRIMARY_UNIT_KEY });
    setHeldId(item.id);
    return true;
  }

  return (
    <div className="flex-none border-b border-line bg-sunken px-4 py-3">
      <div className="flex items-center gap-2">
        <GoodsPicker
          inputRef={searchRef}
          nextRef={quantityRef}
          autoFocus
          shows="stock"
          isOffered={isTracked}
          noMatches={translate("inventory.bulkStock.noMatches")}
          placeholder={translate("inventory.bulkStock.searchPlaceholder")}
          guide="inventory.bulk-stock.search"
          className="h-8! max-w-120 flex-1"
          onType={() => setHeldId(null)}
          add={take}
        />
        {held && (
          <span className="max-w-72 truncate text-ink-2">
            {held.item.displayName || held.item.name} · {translate("inventory.bulkStock.colCurrent")}:{" "}
            <strong className="font-semibold text-ink">{stockOnHand(held.item)}</strong>
          </span>
        )}
        <TextInput
          ref={quantityRef}
          shape="gridCell"
          className="w-24 text-right"
          aria-label={translate("inventory.bulkStock.qtyPlaceholder")}
          placeholder={translate("inventory.bulkStock.qtyPlaceholder")}
          inputMode="decimal"
          autoComplete="off"
          readOnly={!held}
          value={held?.entered ?? ""}
          onFocus={({ target }) => target.select()}
          onChange={({ target }) => edit({ entered: target.value })}
          onKeyDown={(event) => {
            if (event.key !== "Enter" && event.key !== "Escape") return;
            event.preventDefault();
            searchRef.current?.focus();
          }}
          {...guideId("inventory.bulk-stock.entry-qty")}
        />
        <ModeSelect
          wrapperClassName="w-28! flex-none"
          aria-label={translate("inventory.bulkStock.modeLabel")}
          value={held?.mode ?? mode}
          onChange={(chosen) => {
            setMode(chosen);
            edit({ mode: chosen });
            searchRef.current?.focus();
          }}
          {...guideId("inventory.bulk-stock.entry-type")}
        />
        {children}
      </div>
      <p className="mt-1.5 text-label text-ink-3">{translate("inventory.bulkStock.entryHint")}</p>
    </div>
  );
}
