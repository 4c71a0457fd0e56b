/*
 * Turns an item and a column key into the table cell for that column. The margin has a component
 * of its own, which reads the tax policy through a hook, so the other columns don't call it.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice } from "#shared/commerce/units.ts";
import { useTaxPolicy } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { priceUnitNote, unitShortLabel } from "#ui/lib/unit-label.ts";
import { bookedCost, itemMargin } from "../margin.ts";
import { StockCell } from "../stock-cell.tsx";
import type { ItemColumn } from "./columns.ts";

interface ItemListCellProps {
  column: ItemColumn;
  item: ItemWithCostResponse;
  categoryName: (id: string | null) => string;
}

/** One value of an item in the list. */
export function ItemListCell({ column, item, categoryName }: ItemListCellProps) {
  switch (column) {
    case "price":
      return (
        <TableCell align="right" className="font-medium">
          {formatRupeesTrim(effectiveSellingPrice(item))}
          <span className="text-label font-normal text-ink-3">{priceUnitNote(item)}</span>
        </TableCell>
      );
    case "margin":
      return <MarginCell item={item} />;
    case "stock":
      return (
        <TableCell align="right">
          <StockCell {...item} />
        </TableCell>
      );
    case "category": {
      // Called with a null id too, so the lookup has to return a text for items without a
      // category; those are drawn in muted ink.
      const name = categoryName(item.categoryId);
      return (
        <TableCell title={name} className={item.categoryId ? undefined : "text-ink-3"}>
          {name}
        </TableCell>
      );
    }
    case "brand":
      // An empty brand shows the dash just as a null one does, because of `||`.
      return <TableCell title={item.brand ?? undefined}>{item.brand || "-"}</TableCell>;
  }
}

/** What a sale leaves, and over which cost. */
function MarginCell({ item }: { item: ItemWithCostResponse }) {
  // The cost names its unit only when the price is set per a different one: priceUom "box" with
  // uom "kg" adds the kg label, equal units or no priceUom add nothing.
  const { priceUom, uom } = item;
  const margin = itemMargin(item, useTaxPolicy());
  if (!margin) return <TableCell align="right">-</TableCell>;
  return (
    <TableCell align="right">
      {margin.pct}%
      <span className="block text-label text-ink-3">
        {translate("inventory.layers.colCost")} {formatRupeesTrim(bookedCost(item))}
        {priceUom && priceUom !== uom && ` / ${unitShortLabel(uom)}`}
      </span>
    </TableCell>
  );
}
