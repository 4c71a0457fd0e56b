/*
 * Joins the bill's goods finder to the search field, and adds the rows that create an item or
 * start a custom line.
 */
import { GoodsSearchField } from "#ui/goods/goods-search-field.tsx";
import { furtherItems } from "#ui/goods/quick-add-row.tsx";
import { useGoodsFinder } from "#ui/goods/use-goods-finder.ts";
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
  // Spread after the caller's look, so the finder wins where both name a prop.
  const finder = useGoodsFinder(goods);
  return (
    <GoodsSearchField
      {...look}
      {...finder}
      className="min-w-0 flex-1"
      autoFocus
      actions={furtherItems({ onAddCustom }, goods.createItem, createGuide)}
    />
  );
}
