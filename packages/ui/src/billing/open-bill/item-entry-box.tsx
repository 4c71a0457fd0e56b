import { useRef } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { ItemSearchField } from "../controls/item-search-box.tsx";
import { QuickAddRow } from "../controls/quick-add-row.tsx";
import { useBarcodeScan } from "../controls/use-barcode-scan.ts";
import { useItemSearch } from "../controls/use-item-search.ts";

interface ItemEntryBoxProps {
  /** Answers whether the item is in the cart. */
  add: (item: ItemWithCostResponse) => Promise<boolean>;
  /** Answers whether there is an item with this code. */
  addByCode: (code: string) => Promise<boolean>;
  onAddCustom: () => void;
  /** Opens the form of a new item, with what was typed as its name. */
  onCreate: (name: string) => void;
  createGuide: string;
  placeholder?: string;
  showBarcode?: boolean;
}

/** Finds the next item by name, code or scan, and puts it into the cart. */
export function ItemEntryBox(props: ItemEntryBoxProps) {
  const { add, addByCode, onAddCustom, onCreate, createGuide, ...look } = props;
  const toast = useToast();
  const search = useItemSearch();
  const inputRef = useRef<HTMLInputElement>(null);

  async function pick(item: ItemWithCostResponse) {
    if (!(await add(item))) return;
    search.clear();
    inputRef.current?.focus();
  }

  async function addTyped(code: string) {
    if (await addByCode(code)) search.forget(code);
  }

  useBarcodeScan(async (code) => {
    search.clear();
    inputRef.current?.focus();
    if (await addByCode(code)) return;
    toast({ tone: "error", message: translate("billing.pos.scanNoMatch") });
  });

  return (
    <ItemSearchField
      {...look}
      className="min-w-0 flex-1"
      autoFocus
      search={search}
      inputRef={inputRef}
      onPick={(item) => void pick(item)}
      onCode={(code) => void addTyped(code)}
      footer={
        <>
          <QuickAddRow
            variant="custom"
            guide="billing.invoice.add-custom-from-search"
            onSelect={() => {
              search.clear();
              onAddCustom();
            }}
          />
          <QuickAddRow
            variant="create"
            guide={createGuide}
            onSelect={() => {
              const name = search.typed.trim();
              search.clear();
              onCreate(name);
            }}
          />
        </>
      }
    />
  );
}
