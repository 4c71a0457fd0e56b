import { useRef } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { ItemSearchField } from "../controls/item-search-box.tsx";
import { QuickAddRow } from "../controls/quick-add-row.tsx";
import { useBarcodeScan } from "../controls/use-barcode-scan.ts";
import { useItemSearch } from "../controls/use-item-search.ts";
import type { BillGoods } from "./use-bill-goods.tsx";

interface ItemEntryBoxProps {
  goods: Pick<BillGoods, "add" | "addByCode" | "createItem">;
  onAddCustom: () => void;
  createGuide: string;
  placeholder?: string;
  showBarcode?: boolean;
}

/** Finds the next item by name, code or scan, and puts it onto the bill. */
export function ItemEntryBox({ goods, onAddCustom, createGuide, ...look }: ItemEntryBoxProps) {
  const toast = useToast();
  const search = useItemSearch();
  const inputRef = useRef<HTMLInputElement>(null);

  async function pick(item: ItemWithCostResponse) {
    if (!(await goods.add(item))) return;
    search.clear();
    inputRef.current?.focus();
  }

  async function addTyped(code: string) {
    if (await goods.addByCode(code)) search.forget(code);
  }

  useBarcodeScan(async (code) => {
    search.clear();
    inputRef.current?.focus();
    if (await goods.addByCode(code)) return;
    toast({ tone: "error", message: translate("billing.pos.scanNoMatch") });
  });

  const leaveFor = (action: () => void) => () => {
    search.clear();
    action();
  };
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
            onSelect={leaveFor(onAddCustom)}
          />
          <QuickAddRow
            variant="create"
            guide={createGuide}
            onSelect={leaveFor(() => goods.createItem(search.typed.trim()))}
          />
        </>
      }
    />
  );
}
