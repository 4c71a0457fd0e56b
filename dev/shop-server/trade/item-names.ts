import { conflict, invalid } from "../refusal.ts";
import type { ItemRow, Shop } from "../store.ts";
import { shareList } from "./owners.ts";

const nameOf = (item: ItemRow) => item.name.trim().toLowerCase();

const liveItems = (shop: Shop) => shop.items.all().filter((item) => item.status === "active");

/** A name that two live items have, if there is one. */
export function sharedName(shop: Shop): string | undefined {
  const seen = new Set<string>();
  return liveItems(shop).find((item) => seen.size === seen.add(nameOf(item)).size)?.name;
}

/** Items that share a name can be told apart by their barcodes only, where the shop allows that at all. */
export function refuseSharedName(shop: Shop, item: ItemRow, isAllowed: boolean): void {
  const isNamesake = (other: ItemRow) =>
    other.id !== item.id && shareList(other, item) && nameOf(other) === nameOf(item);
  const namesakes = item.status === "active" ? liveItems(shop).filter(isNamesake) : [];
  if (namesakes.length === 0) return;
  if (!isAllowed) throw conflict(`There is an item called “${item.name}” already`);
  if (![item, ...namesakes].every(({ barcode }) => barcode))
    throw invalid(`Items that are both called “${item.name}” need a barcode each`);
}
