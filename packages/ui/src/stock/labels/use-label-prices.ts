/*
 * Works out which price each label shows. labelPrices turns an item and its lots into a list of
 * prices, and the user's pick, kept by item id, selects one of them. Lots are read only for items
 * that track inventory, and only while batch pricing is on; until they arrive labelPrices gets
 * undefined for them.
 */
import { useEffect, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useUsualTier } from "#ui/data/price-tiers.ts";
import { useSettings } from "#ui/data/settings.ts";
import { runInParallel } from "#ui/lib/parallel.ts";
import { type LabelPrice, type Lot, labelPrices } from "./label-price.ts";

type Lots = ReadonlyMap<string, readonly Lot[]>;

/** Without the server an item has the price that the counter knows. */
async function readLots(ids: readonly string[]): Promise<Lots> {
  const lots = new Map<string, readonly Lot[]>();
  await runInParallel(
    ids,
    () => {},
    async (id) => lots.set(id, (await api.stock.batches(id)).batches),
  );
  return lots;
}

/** What the labels of these items say, and which goods they are for where those in stock have several prices. */
export function useLabelPrices(items: readonly ItemWithCostResponse[]) {
  const { minSellingPrice } = useBillingPolicy();
  const usualTier = useUsualTier();
  const { batchPricing } = useSettings().inventory;
  const list = { usualTierId: usualTier?.id ?? null, keepsFloor: minSellingPrice === "block" };

  const [lots, setLots] = useState<Lots>(new Map());
  const [chosen, setChosen] = useState<ReadonlyMap<string, string>>(new Map());
  const withLots = batchPricing
    ? items.filter(({ trackInventory }) => trackInventory).map(({ id }) => id)
    : [];
  const read = async (ids: readonly string[]) => {
    const found = await readLots(ids);
    // An id without an answer keeps the lots it had or gets an empty list. Either way it counts as
    // read, so the effect does not ask for it again and again.
    setLots(
      (known) => new Map([...known, ...ids.map((id) => [id, found.get(id) ?? known.get(id) ?? []] as const)]),
    );
  };
  const unread = withLots.filter((id) => !lots.has(id));
  // The array is a new one on each render and would start the effect each time; the joined text
  // changes only when the ids do.
  const unreadIds = unread.join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each item.
  useEffect(() => {
    if (unreadIds) void read(unread);
  }, [unreadIds]);

  const pricesOf = (item: ItemWithCostResponse) => labelPrices(item, list, lots.get(item.id));
  return {
    pricesOf,
    priceOf(item: ItemWithCostResponse): LabelPrice {
      const prices = pricesOf(item);
      // A pick whose lot is no longer among the prices is passed over, and the first price counts.
      return prices.find(({ lot }) => lot && lot.id === chosen.get(item.id)) ?? prices[0];
    },
    choose: (itemId: string, lotId: string) => setChosen((known) => new Map(known).set(itemId, lotId)),
    // Unlike the effect, this also reads the items whose lots are already known.
    readAgain: () => read(withLots),
  };
}

export type LabelPrices = ReturnType<typeof useLabelPrices>;
