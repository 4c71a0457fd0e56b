import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { lookUpItems, useItemLookup } from "#ui/data/items.ts";
import { readLocalItems } from "#ui/data/items-from-mirror.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { clampLabelCopies } from "./sizes.ts";

const byId = (items: readonly ItemWithCostResponse[]) => items.map((item) => [item.id, item] as const);

/** Which items get labels, and how many each. */
export function useLabelQueue(handedIds: readonly string[], listed: readonly ItemWithCostResponse[]) {
  const [copies, setCopies] = useState<ReadonlyMap<string, number>>(
    () => new Map(handedIds.map((id) => [id, 1])),
  );
  /** What was chosen stays known when the search moves on. */
  const [chosen, setChosen] = useState<ReadonlyMap<string, ItemWithCostResponse>>(new Map());
  const [generated, setGenerated] = useState<ReadonlyMap<string, string>>(new Map());
  const [renewed, setRenewed] = useState<ReadonlyMap<string, ItemWithCostResponse>>(new Map());
  const { db } = usePlatform();
  const handed = useItemLookup(handedIds);
  // Labels can be printed while the server is away: the counter has names, prices and barcodes.
  const local = useQuery({
    queryKey: [...ITEM_QUERY_KEYS.lookup(handedIds), "local"],
    enabled: handed.isLoadingError && db.supported,
    queryFn: () => readLocalItems(db, () => db.itemsByIds([...handedIds])),
  });

  const isLoading = handed.isLoading || local.isLoading;
  const known = new Map([
    ...byId(local.data ?? []),
    ...(handed.data ?? []),
    ...chosen,
    ...byId(listed),
    ...renewed,
  ]);
  // Some of those that were handed over may stand in the list sooner: half of the labels are not to be printed.
  const items = (isLoading ? [] : [...copies.keys()]).flatMap((id) => {
    const item = known.get(id);
    return item ? { ...item, barcode: item.barcode || (generated.get(id) ?? null) } : [];
  });

  const remember = (items: readonly ItemWithCostResponse[]) =>
    setChosen(new Map([...chosen, ...byId(items)]));
  const without = (id: string) => new Map([...copies].filter(([other]) => other !== id));

  return {
    items,
    /** A screen may stand open for hours: the goods as they are now. Without the server they stay as they were known. */
    async readAgain() {
      const now = await lookUpItems({ ...db, supported: false }, [...copies.keys()]).catch(() => null);
      if (now) setRenewed(now);
    },
    copies,
    isLoading,
    has: (id: string) => copies.has(id),
    toggle(item: ItemWithCostResponse) {
      remember([item]);
      setCopies(copies.has(item.id) ? without(item.id) : new Map([...copies, [item.id, 1]]));
    },
    /** One more label, also while others are still on their way. */
    addOne(item: ItemWithCostResponse) {
      setChosen((known) => new Map(known).set(item.id, item));
      setCopies((known) => new Map(known).set(item.id, clampLabelCopies((known.get(item.id) ?? 0) + 1)));
    },
    addListed() {
      remember(listed);
      const added = listed.filter(({ id }) => !copies.has(id));
      setCopies(new Map([...copies, ...added.map(({ id }) => [id, 1] as const)]));
    },
    remove: (id: string) => setCopies(without(id)),
    setCopies: (id: string, count: number) => setCopies(new Map(copies).set(id, clampLabelCopies(count))),
    setAll: (count: number) =>
      setCopies(new Map([...copies.keys()].map((id) => [id, clampLabelCopies(count)]))),
    keepGenerated: (made: readonly { id: string; barcode: string }[]) =>
      setGenerated(new Map([...generated, ...made.map(({ id, barcode }) => [id, barcode] as const)])),
  };
}

export type LabelQueue = ReturnType<typeof useLabelQueue>;

export const totalCopies = (queue: Pick<LabelQueue, "copies">, items: readonly { id: string }[]) =>
  items.reduce((total, { id }) => total + (queue.copies.get(id) ?? 0), 0);
