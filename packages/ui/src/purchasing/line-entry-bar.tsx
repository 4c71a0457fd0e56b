import { type KeyboardEvent, type RefObject, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { ItemPicker, type ItemPickerHandle } from "#ui/stock/item-picker.tsx";
import { type AddedGoods, isAboveZero } from "./lines.ts";
import { selectedOnEntry } from "./number-field.tsx";

const DEFAULT_QUANTITY = "1";
/** What is on the lines already can be added again. */
const NO_EXCLUSIONS: ReadonlySet<string> = new Set();

interface LineEntryBarProps {
  pickerRef: RefObject<ItemPickerHandle | null>;
  onAdd: (item: ItemWithCostResponse, quantity: string) => AddedGoods;
  onSetQuantity: (uid: string, quantity: string) => void;
  placeholder: string;
  autoFocus?: boolean;
  searchGuide: string;
  qtyGuide: string;
}

/**
 * Adds items by search or scanner. Until the next search begins, the quantity box belongs to the line that was
 * added last: pick, then type how many.
 */
export function LineEntryBar(props: LineEntryBarProps) {
  const { pickerRef, onAdd, onSetQuantity, placeholder, autoFocus, searchGuide, qtyGuide } = props;
  const [quantity, setQuantity] = useState(DEFAULT_QUANTITY);
  const [held, setHeld] = useState<{ uid: string; item: ItemWithCostResponse } | null>(null);

  const add = (item: ItemWithCostResponse) => {
    const typed = held ? DEFAULT_QUANTITY : quantity;
    const added = onAdd(item, isAboveZero(typed) ? typed : DEFAULT_QUANTITY);
    setHeld({ uid: added.uid, item });
    setQuantity(added.quantity);
    pickerRef.current?.focus();
  };
  const startSearch = (text: string) => {
    if (text === "" || !held) return;
    setHeld(null);
    setQuantity(DEFAULT_QUANTITY);
  };
  const changeQuantity = (typed: string) => {
    const next = typed;
    setQuantity(next);
    if (held && isAboveZero(next)) onSetQuantity(held.uid, next);
  };
  const backToSearch = (event: KeyboardEvent) => {
    if (event.key !== "Enter" && (event.key !== "Tab" || event.shiftKey)) return;
    event.preventDefault();
    pickerRef.current?.focus();
  };

  const unit = unitShortLabel(held?.item.uom);
  const label = translate("purchasing.form.colQty");
  return (
    <div className="flex h-12.5 flex-none items-center gap-2 border-y border-line bg-sunken px-4">
      <ItemPicker
        ref={pickerRef}
        showBarcode
        autoFocus={autoFocus}
        excludeIds={NO_EXCLUSIONS}
        placeholder={placeholder}
        className="h-9! flex-1 text-read"
        onPick={add}
        onTextChange={startSearch}
        guide={searchGuide}
      />
      {held && (
        <span className="badge badge-neutral">
          {translate("purchasing.form.inStock")}: {formatQty(held.item.currentStock ?? 0)} {unit}
        </span>
      )}
      <TextInput
        shape="gridCell"
        inputSize="lg"
        className="h-9! w-24 flex-none text-right"
        inputMode="decimal"
        autoComplete="off"
        aria-label={label}
        placeholder={label}
        value={quantity}
        {...selectedOnEntry}
        onChange={({ target }) => changeQuantity(target.value)}
        onKeyDown={backToSearch}
        {...guideId(qtyGuide)}
      />
      <span className="w-8 flex-none text-ink-3">{held && unit}</span>
    </div>
  );
}
