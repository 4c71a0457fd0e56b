import { ItemSearchField } from "../controls/item-search-box.tsx";
import { QuickAddRow } from "../controls/quick-add-row.tsx";
import { useItemFinder } from "../controls/use-item-finder.ts";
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
  const finder = useItemFinder(goods);
  const { search } = finder;
  const leaveFor = (action: () => void) => () => {
    search.clear();
    action();
  };
  return (
    <ItemSearchField
      {...look}
      {...finder}
      className="min-w-0 flex-1"
      autoFocus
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
