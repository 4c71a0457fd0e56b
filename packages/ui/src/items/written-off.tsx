/*
 * Works out which stock goes when items are deleted and warns of it in a note. WrittenOff looks
 * the items up by id, lays the answers over those it was given and hands the list to stockLost.
 * What comes back is null, which draws nothing, or the texts for a message with or without the
 * worth.
 */
import { useQuery } from "@tanstack/react-query";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { lookUpItems } from "#ui/data/items.ts";
import { fullName, namesOf } from "#ui/goods/names-of.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { bookedCost } from "./margin.ts";

type StockedItem = Pick<
  ItemWithCostResponse,
  "id" | "name" | "displayName" | "model" | "uom" | "currentStock" | "costBasis" | "purchasePrice"
>;

/** "120 Pcs", of several items with their names; what it cost, for whoever may see that. Null when the shelves are empty. */
export function stockLost(items: readonly StockedItem[]): { stock: string; worth: string | null } | null {
  // Number(null) is 0, so items without a stock figure fall out here along with empty and negative
  // ones.
  const left = items.filter(({ currentStock }) => Number(currentStock) > 0);
  if (left.length === 0) return null;
  // The count of items passed in decides on names, not the count left: of two items with one sold
  // out, the other still carries its name.
  const named = left.map((item) => {
    const stock = `${formatQty(item.currentStock ?? 0)} ${unitShortLabel(item.uom)}`;
    return { name: items.length === 1 ? stock : `${fullName(item)} ${stock}` };
  });
  // An unknown cost counts as 0, and a total of 0 gives a null worth.
  const worth = left.reduce(
    (sum, item) => sum + Number(item.currentStock) * Number(bookedCost(item) ?? 0),
    0,
  );
  return { stock: namesOf(named), worth: worth > 0 ? formatRupees(worth.toFixed(2)) : null };
}

/** What leaves the books with items that are deleted, at whichever branch it lies. */
export function WrittenOff({ items }: { items: readonly StockedItem[] }) {
  const { db } = usePlatform();
  const ids = items.map(({ id }) => id);
  // The added key part keeps this answer apart from a lookup cached under the same ids alone;
  // gcTime 0 drops it once nothing uses it.
  const { data } = useQuery({
    queryKey: [...ITEM_QUERY_KEYS.lookup(ids), "everywhere"],
    gcTime: 0,
    queryFn: () => lookUpItems({ ...db, supported: false }, ids, api.items.listEverywhere),
  });
  // Until the answer is there, or where it lacks an id, the item as passed in is counted.
  const lost = stockLost(items.map((item) => data?.get(item.id) ?? item));
  if (!lost) return null;
  const { stock, worth } = lost;
  const text = worth
    ? translate("inventory.writtenOff.worth", { stock, worth })
    : translate("inventory.writtenOff.stock", { stock });
  return <Note tone="warning">{text}</Note>;
}
