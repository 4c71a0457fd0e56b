import { type ReactNode, type RefObject, useEffect, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { AdjustMode } from "#ui/items/stock-change.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ItemPicker, type ItemPickerHandle } from "../item-picker.tsx";
import { stockOnHand } from "../stock-on-hand.ts";
import { ModeSelect } from "./mode-select.tsx";

interface EntryRowProps {
  pickerRef: RefObject<ItemPickerHandle | null>;
  listedIds: ReadonlySet<string>;
  onAdd: (item: ItemWithCostResponse, typed: { mode: AdjustMode; entered: string }) => void;
  children: ReactNode;
}

/** Item, quantity, Enter: one line after the other without the mouse. */
export function BulkStockEntryRow({ pickerRef, listedIds, onAdd, children }: EntryRowProps) {
  const quantityRef = useRef<HTMLInputElement>(null);
  const [picked, setPicked] = useState<ItemWithCostResponse | null>(null);
  const [quantity, setQuantity] = useState("");
  const [mode, setMode] = useState<AdjustMode>("in");

  // Without an item the field is off and takes no focus.
  useEffect(() => {
    if (picked) quantityRef.current?.focus();
  }, [picked]);

  const clear = () => {
    setPicked(null);
    setQuantity("");
    pickerRef.current?.clear();
    pickerRef.current?.focus();
  };
  const add = (chosen: AdjustMode) => {
    if (!picked || !(Number(quantity) > 0)) return;
    onAdd(picked, { mode: chosen, entered: quantity });
    clear();
  };

  return (
    <div className="flex-none border-b border-line bg-sunken px-4 py-3">
      <div className="flex items-center gap-2">
        <ItemPicker
          ref={pickerRef}
          autoFocus
          trackedOnly
          keepTextOnPick
          showBarcode
          excludeIds={listedIds}
          placeholder={translate("inventory.bulkStock.searchPlaceholder")}
          guide="inventory.bulk-stock.search"
          className="max-w-120 min-w-0 flex-1"
          onTextChange={() => setPicked(null)}
          onPick={setPicked}
        />
        {picked && (
          <span className="whitespace-nowrap text-ink-2">
            {translate("inventory.bulkStock.colCurrent")}:{" "}
            <strong className="font-semibold text-ink">{stockOnHand(picked)}</strong>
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
          disabled={!picked}
          value={quantity}
          onChange={({ target }) => setQuantity(target.value)}
          onKeyDown={(event) => {
            if (event.key !== "Enter" && event.key !== "Escape") return;
            event.preventDefault();
            if (event.key === "Enter") add(mode);
            else clear();
          }}
          {...guideId("inventory.bulk-stock.entry-qty")}
        />
        <ModeSelect
          wrapperClassName="w-28! flex-none"
          aria-label={translate("inventory.bulkStock.modeLabel")}
          value={mode}
          onChange={(chosen) => {
            setMode(chosen);
            add(chosen);
          }}
          onKeyDown={(event) => {
            if (event.key !== "Enter" || !picked) return;
            event.preventDefault();
            add(mode);
          }}
          {...guideId("inventory.bulk-stock.entry-type")}
        />
        {children}
      </div>
      <p className="mt-1.5 text-label text-ink-3">{translate("inventory.bulkStock.entryHint")}</p>
    </div>
  );
}
