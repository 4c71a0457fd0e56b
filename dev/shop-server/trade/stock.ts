import { randomUUID } from "node:crypto";
import type { StockReason } from "#shared/commerce/stock.ts";
import type { BatchPickPolicy } from "#shared/settings/inventory.ts";
import type { ItemRow, Shop, StockLayer, StockMovement } from "../store.ts";

// All quantities here are whole thousandths of the item's stock unit.

export interface StockCause {
  reason: StockReason;
  sourceType?: string;
  sourceId?: string;
  reference?: string | null;
  note?: string | null;
  time: string;
}

export function layersAt(shop: Shop, itemId: string, branchIds: readonly string[]): StockLayer[] {
  return (shop.layers.get(itemId) ?? []).filter((layer) => branchIds.includes(layer.branchId));
}

export function stockOf(shop: Shop, itemId: string, branchIds: readonly string[]): number {
  return layersAt(shop, itemId, branchIds).reduce((sum, layer) => sum + layer.remaining, 0);
}

export function addLayer(
  shop: Shop,
  known: Pick<StockLayer, "itemId" | "branchId" | "origin" | "received" | "receivedAt"> & Partial<StockLayer>,
): StockLayer {
  const layers = shop.layers.get(known.itemId) ?? [];
  shop.layers.set(known.itemId, layers);
  const layer = {
    id: randomUUID(),
    batchSeq: layers.length + 1,
    remaining: known.received,
    unitCost: "0.00",
    sellingPrice: null,
    expiryDate: null,
    supplierBatchNo: null,
    mrp: null,
    ...known,
  };
  layers.push(layer);
  return layer;
}

/** Brings stock in as a batch of its own. */
export function receiveStock(
  shop: Shop,
  layer: Parameters<typeof addLayer>[1],
  cause: StockCause,
): StockLayer {
  const added = addLayer(shop, layer);
  record(shop, layer.itemId, layer.branchId, cause, [{ layerId: added.id, quantity: added.received }]);
  return added;
}

/** Takes stock from the wanted batch, then by the shop's policy; what is missing is owed by the last batch. */
export function takeStock(
  shop: Shop,
  from: {
    itemId: string;
    branchId: string;
    quantity: number;
    policy: BatchPickPolicy;
    batchId?: string | null;
  },
  cause: StockCause,
): void {
  const open = pickingOrder(shop, from.itemId, from.branchId, from.policy);
  const wanted = open.filter((layer) => layer.id === from.batchId);
  const draws: StockMovement["draws"] = [];
  let left = from.quantity;
  for (const layer of new Set([...wanted, ...open])) {
    const taken = Math.min(left, layer.remaining);
    if (taken > 0) draws.push({ layerId: layer.id, quantity: -taken });
    left -= taken;
  }
  if (left > 0)
    draws.push({ layerId: unbatchedLayer(shop, from.itemId, from.branchId, cause.time).id, quantity: -left });
  for (const draw of draws) move(shop, from.itemId, draw);
  record(shop, from.itemId, from.branchId, cause, draws);
}

/** Undoes what a document did to stock, batch by batch. */
export function reverseStock(
  shop: Shop,
  sourceId: string,
  itemIds: Iterable<string>,
  cause: StockCause,
): void {
  for (const itemId of new Set(itemIds)) {
    const byBranch = new Map<string, Map<string, number>>();
    for (const movement of shop.movements.get(itemId) ?? []) {
      if (movement.sourceId !== sourceId) continue;
      const net = byBranch.get(movement.branchId) ?? new Map<string, number>();
      byBranch.set(movement.branchId, net);
      for (const { layerId, quantity } of movement.draws)
        net.set(layerId, (net.get(layerId) ?? 0) - quantity);
    }
    for (const [branchId, net] of byBranch) {
      const draws = [...net]
        .map(([layerId, quantity]) => ({ layerId, quantity }))
        .filter((draw) => draw.quantity !== 0);
      for (const draw of draws) move(shop, itemId, draw);
      record(shop, itemId, branchId, cause, draws);
    }
  }
}

export function pickingOrder(
  shop: Shop,
  itemId: string,
  branchId: string,
  policy: BatchPickPolicy,
): StockLayer[] {
  const open = layersAt(shop, itemId, [branchId]).filter((layer) => layer.remaining > 0);
  const price = (layer: StockLayer) =>
    Number(layer.sellingPrice ?? shop.items.get(itemId)?.sellingPrice ?? 0);
  if (policy === "newest") return open.reverse();
  if (policy === "cheapest") return open.sort((a, b) => price(a) - price(b));
  if (policy === "costliest") return open.sort((a, b) => price(b) - price(a));
  if (policy === "expiry") {
    return open.sort((a, b) => ((a.expiryDate ?? "9999") < (b.expiryDate ?? "9999") ? -1 : 1));
  }
  return open;
}

function unbatchedLayer(shop: Shop, itemId: string, branchId: string, receivedAt: string): StockLayer {
  const known = layersAt(shop, itemId, [branchId]).find((layer) => layer.origin === "unbatched");
  return known ?? addLayer(shop, { itemId, branchId, origin: "unbatched", received: 0, receivedAt });
}

function move(shop: Shop, itemId: string, { layerId, quantity }: StockMovement["draws"][number]): void {
  const layer = shop.layers.get(itemId)?.find((known) => known.id === layerId);
  if (layer) layer.remaining += quantity;
}

/** One row per causing document and item, however many lines and batches it touched. */
function record(
  shop: Shop,
  itemId: string,
  branchId: string,
  cause: StockCause,
  draws: StockMovement["draws"],
): void {
  const quantity = draws.reduce((sum, draw) => sum + draw.quantity, 0);
  const rows = shop.movements.get(itemId) ?? [];
  shop.movements.set(itemId, rows);
  const last = rows.at(-1);
  if (
    last &&
    cause.sourceId &&
    last.sourceId === cause.sourceId &&
    last.createdAt === cause.time &&
    last.reason === cause.reason
  ) {
    last.quantity += quantity;
    last.draws.push(...draws);
  } else {
    const { time, reason, sourceType = null, sourceId = null, reference = null, note = null } = cause;
    const source = { reason, sourceType, sourceId, reference, note };
    rows.push({ id: randomUUID(), itemId, branchId, quantity, ...source, createdAt: time, draws });
  }
  shop.items.touch(itemId);
}

export const tracksStock = (item: ItemRow | undefined): item is ItemRow => item?.trackInventory === true;
