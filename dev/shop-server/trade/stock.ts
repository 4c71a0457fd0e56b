import { randomUUID } from "node:crypto";
import type { StockReason } from "#shared/commerce/stock.ts";
import { divRound, type Paise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate, businessToday } from "#shared/rules/business-date.ts";
import { splitTax } from "#shared/rules/computation.ts";
import { companyTaxPolicy, isTaxed } from "#shared/rules/tax-policy.ts";
import type { BatchPickPolicy } from "#shared/settings/inventory.ts";
import { settingsOf } from "../call.ts";
import { seededId } from "../seed/ids.ts";
import type { ItemRow, Shop, StockDraw, StockLayer } from "../store.ts";
import { goodsLines, post } from "./postings.ts";
import { batchPriceOf, usualPriceAt } from "./prices.ts";
import { stockFactorOf, worthAt } from "./quantities.ts";

// All quantities here are whole thousandths of the item's stock unit.

interface StockCause {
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

function addLayer(
  shop: Shop,
  known: Pick<StockLayer, "itemId" | "branchId" | "origin" | "received" | "receivedAt"> & Partial<StockLayer>,
): StockLayer {
  const layers = shop.layers.get(known.itemId) ?? [];
  shop.layers.set(known.itemId, layers);
  const item = shop.items.get(known.itemId);
  const unitCost = known.unitCost ?? (item && bookCost(shop, item)) ?? "0.00";
  const layer = {
    id: known.id ?? randomUUID(),
    batchSeq: layers.length + 1,
    remaining: known.received,
    worth: toRupees(worthAt(item, known.received, unitCost)),
    unitCost,
    sellingPrice: null,
    expiryDate: null,
    supplierBatchNo: null,
    mrp: null,
    ...known,
  };
  layers.push(layer);
  return layer;
}

/** Brings stock in as a batch of its own, and first makes up for what was sold before it was there. */
export function receiveStock(
  shop: Shop,
  known: Parameters<typeof addLayer>[1],
  cause: StockCause,
): { layer: StockLayer; worth: Paise } {
  const layer = addLayer(shop, known);
  const draws = [{ layerId: layer.id, quantity: layer.received, worth: layer.worth }, ...makeUp(shop, layer)];
  return { layer, worth: record(shop, layer.itemId, layer.branchId, cause, draws) };
}

/** What came in stands first for what was sold before it was there. */
function makeUp(shop: Shop, layer: StockLayer): StockDraw[] {
  const { itemId, branchId } = layer;
  const owed = layersAt(shop, itemId, [branchId]).find(({ remaining }) => remaining < 0);
  if (!owed || layer.remaining <= 0) return [];
  const quantity = Math.min(-owed.remaining, layer.remaining);
  const madeUp = { layerId: owed.id, quantity, worth: toRupees(-partOf(owed, -quantity)) };
  const draws = [madeUp, drawFrom(layer, quantity)];
  for (const draw of draws) move(shop, itemId, draw);
  return draws;
}

/**
 * Puts goods that some documents took onto a shelf again, as part of the batches that they came from: with their number,
 * expiry, price and cost. Answers what they are worth, and how many of them came from no batch.
 */
export function putBackStock(
  shop: Shop,
  goods: { itemId: string; branchId: string; quantity: number; batchId?: string | null },
  takenBy: ReadonlySet<string>,
  cause: StockCause,
): { worth: Paise; missing: number } {
  const { itemId, branchId, batchId } = goods;
  const taken = takenFrom(shop, itemId, takenBy);
  const wantedFirst = taken.toSorted(
    (a, b) => Number(b.layer.id === batchId) - Number(a.layer.id === batchId),
  );
  let missing = goods.quantity;
  let worth = 0n;
  for (const { layer, ...out } of wantedFirst) {
    const quantity = Math.min(missing, out.quantity);
    if (quantity <= 0) continue;
    missing -= quantity;
    const part = divRound(out.worth * BigInt(quantity), BigInt(out.quantity));
    if (layer.branchId === branchId && layer.origin !== "unbatched") {
      const back = { layerId: layer.id, quantity, worth: toRupees(part) };
      move(shop, itemId, back);
      worth += record(shop, itemId, branchId, cause, [back, ...makeUp(shop, layer)]);
    } else {
      const { id: partOf, batchSeq: _, ...batch } = layer;
      const arrived = {
        received: quantity,
        remaining: quantity,
        worth: toRupees(part),
        receivedAt: cause.time,
      };
      worth += receiveStock(
        shop,
        { ...batch, ...arrived, id: randomUUID(), branchId, partOf, origin: "adjustment" },
        cause,
      ).worth;
    }
  }
  return { worth, missing };
}

/** What documents took from each batch, less what has come back of it, be it at another branch. */
function takenFrom(shop: Shop, itemId: string, documents: ReadonlySet<string>) {
  const layers = new Map(shop.layers.get(itemId)?.map((layer) => [layer.id, layer]));
  const taken = new Map<StockLayer, { quantity: number; worth: Paise }>();
  const draws = (shop.movements.get(itemId) ?? [])
    .filter(({ sourceId }) => documents.has(sourceId ?? ""))
    .flatMap((movement) => movement.draws);
  for (const { layerId, quantity, worth } of draws) {
    const own = layers.get(layerId);
    const origin = layers.get(own?.partOf ?? "");
    const layer = origin && taken.has(origin) ? origin : own;
    if (!layer) continue;
    const known = taken.get(layer) ?? { quantity: 0, worth: 0n };
    taken.set(layer, { quantity: known.quantity - quantity, worth: known.worth - toPaiseSigned(worth) });
  }
  return [...taken].map(([layer, out]) => ({ layer, ...out }));
}

/**
 * Takes stock from the wanted batch, then by the shop's policy; what is missing is owed by the last batch.
 * Answers what the goods cost.
 */
export function takeStock(
  shop: Shop,
  from: {
    itemId: string;
    branchId: string;
    quantity: number;
    policy: BatchPickPolicy;
    batchId?: string | null;
    /** What is sorted out has expired, before anything else. */
    isSortedOut?: boolean;
  },
  cause: StockCause,
): Paise {
  const open = pickingOrder(shop, from.itemId, from.branchId, from.policy);
  const wanted = open.filter((layer) => (from.isSortedOut ? isExpired(layer) : layer.id === from.batchId));
  const draws: StockDraw[] = [];
  let left = from.quantity;
  for (const layer of new Set([...wanted, ...open])) {
    const taken = Math.min(left, layer.remaining);
    if (taken > 0) draws.push(drawFrom(layer, taken));
    left -= taken;
  }
  if (left > 0) {
    const { id, unitCost } = unbatchedLayer(shop, from.itemId, from.branchId, cause.time);
    const worth = toRupees(-worthAt(shop.items.get(from.itemId), left, unitCost));
    draws.push({ layerId: id, quantity: -left, worth });
  }
  for (const draw of draws) move(shop, from.itemId, draw);
  return -record(shop, from.itemId, from.branchId, cause, draws);
}

/** Undoes what a document did to stock, batch by batch. */
export function reverseStock(
  shop: Shop,
  sourceId: string,
  itemIds: Iterable<string>,
  cause: StockCause,
): void {
  for (const itemId of new Set(itemIds)) {
    const byBranch = new Map<string, Map<string, { quantity: number; worth: Paise }>>();
    for (const movement of shop.movements.get(itemId) ?? []) {
      if (movement.sourceId !== sourceId) continue;
      const net = byBranch.get(movement.branchId) ?? new Map<string, { quantity: number; worth: Paise }>();
      byBranch.set(movement.branchId, net);
      for (const { layerId, quantity, worth } of movement.draws) {
        const known = net.get(layerId) ?? { quantity: 0, worth: 0n };
        net.set(layerId, {
          quantity: known.quantity - quantity,
          worth: known.worth - toPaiseSigned(worth),
        });
      }
    }
    for (const [branchId, net] of byBranch) {
      const draws = [...net]
        .map(([layerId, { quantity, worth }]) => ({ layerId, quantity, worth: toRupees(worth) }))
        .filter((draw) => draw.quantity !== 0);
      for (const draw of draws) move(shop, itemId, draw);
      record(shop, itemId, branchId, cause, draws);
      if (shop.items.get(itemId)) evenOut(shop, itemId, branchId, cause.time);
      else dropDeleted(shop, { itemId, branchId, worth: worthIn(draws) }, cause);
    }
  }
}

/** No shelf takes the goods of a deleted item back: they leave the books again, as the others did with it. */
function dropDeleted(
  shop: Shop,
  { itemId, branchId, worth }: { itemId: string; branchId: string; worth: Paise },
  { time, reference = null }: StockCause,
): void {
  if (worth === 0n) return;
  const narration = `${reference}: goods of a deleted item`;
  const document = { id: itemId, number: reference, branchId, date: businessDate(time), narration };
  post({ shop, time }, "stock_cost_correction", document, goodsLines(shop, -worth));
}

/** Goods that are back stand for what was sold before it was there too. The books follow what that cost more or less. */
function evenOut(shop: Shop, itemId: string, branchId: string, time: string): void {
  const draws = layersAt(shop, itemId, [branchId]).flatMap((layer) => makeUp(shop, layer));
  const { name, itemCode: number = null } = shop.items.get(itemId) ?? {};
  const narration = `${name} was sold before it came`;
  const document = { id: itemId, number, branchId, date: businessDate(time), narration };
  if (draws.length > 0)
    post({ shop, time }, "stock_cost_correction", document, goodsLines(shop, worthIn(draws)));
}

/** Whether documents besides its delivery took from a batch: goods that came back since left it at their cost all the same. */
export function isDrawnOn(shop: Shop, layer: StockLayer, deliveryId: string): boolean {
  const net = new Map<string, number>();
  for (const { sourceId, id, draws } of shop.movements.get(layer.itemId) ?? []) {
    const source = sourceId ?? id;
    for (const { layerId, quantity } of draws)
      if (layerId === layer.id && source !== deliveryId) net.set(source, (net.get(source) ?? 0) + quantity);
  }
  return layer.remaining < layer.received || [...net.values()].some((quantity) => quantity !== 0);
}

/** A batch of which nothing has been sold yet came with another quantity or cost. */
export function correctLayer(
  shop: Shop,
  layer: StockLayer,
  right: Pick<StockLayer, "received" | "worth" | "unitCost">,
  cause: StockCause,
): void {
  const worth = toRupees(toPaiseSigned(right.worth) - toPaiseSigned(layer.worth));
  const draw = { layerId: layer.id, quantity: right.received - layer.remaining, worth };
  Object.assign(layer, right, { remaining: right.received });
  record(shop, layer.itemId, layer.branchId, cause, [draw]);
}

interface OfBatch {
  itemId?: string | null | undefined;
  batchId?: string | null | undefined;
}

/** The batch that a line names. */
export const layerOf = (shop: Shop, { itemId, batchId }: OfBatch): StockLayer | undefined =>
  shop.layers.get(itemId ?? "")?.find(({ id }) => id === batchId);

/** A batch as it comes in, with what one of it cost. */
export const batchOf = (item: ItemRow, received: number, worth: Paise) => ({
  received,
  worth: toRupees(worth),
  unitCost: toRupees(perPrimary(item, worth, received)),
});

const perPrimary = (item: ItemRow, worth: Paise, thousandths: number): Paise =>
  thousandths === 0
    ? 0n
    : divRound(worth * BigInt(Math.round(1000 * stockFactorOf(item))), BigInt(thousandths));

/** What is on the shelves of some branches, at cost. */
export const worthOf = (shop: Shop, itemId: string, branchIds: readonly string[]): Paise =>
  worthIn(layersAt(shop, itemId, branchIds));

/** What one of an item costs on average, over all that is in stock; what one branch still owes is no stock. */
export function averageCost(shop: Shop, item: ItemRow): string | null {
  const layers = (shop.layers.get(item.id) ?? []).filter(({ remaining }) => remaining > 0);
  const stock = layers.reduce((sum, { remaining }) => sum + remaining, 0);
  if (stock === 0) return null;
  return toRupees(perPrimary(item, worthIn(layers), stock));
}

/** Whether the GST on purchases comes back as input credit. */
export const getsCredit = (shop: Shop): boolean =>
  isTaxed(companyTaxPolicy(settingsOf(shop).company, businessToday()));

/** What the books pay for one: GST is part of it only where it doesn't come back. */
export function bookCost(shop: Shop, { purchasePrice, costPriceType, gstRate }: ItemRow): string | null {
  if (!purchasePrice) return null;
  const { taxable, tax } = splitTax(toPaise(purchasePrice), gstRate, costPriceType ?? "exclusive");
  return toRupees(getsCredit(shop) ? taxable : taxable + tax);
}

/** The last of a batch takes along whatever is left of its worth. */
const partOf = ({ remaining, worth }: StockLayer, quantity: number): Paise =>
  divRound(toPaiseSigned(worth) * BigInt(quantity), BigInt(remaining));

const drawFrom = (layer: StockLayer, quantity: number): StockDraw => ({
  layerId: layer.id,
  quantity: -quantity,
  worth: toRupees(-partOf(layer, quantity)),
});

export function pickingOrder(
  shop: Shop,
  itemId: string,
  branchId: string,
  policy: BatchPickPolicy,
): StockLayer[] {
  const open = layersAt(shop, itemId, [branchId]).filter((layer) => layer.remaining > 0);
  // What nobody should be sold any more goes last, whatever the shop prefers.
  return inOrderOf(shop, policy, open).sort((a, b) => Number(isExpired(a)) - Number(isExpired(b)));
}

const isExpired = ({ expiryDate }: StockLayer) => expiryDate !== null && expiryDate < businessToday();

function inOrderOf(shop: Shop, policy: BatchPickPolicy, open: StockLayer[]): StockLayer[] {
  const price = (layer: StockLayer) => {
    const item = shop.items.get(layer.itemId);
    return item ? Number(batchPriceOf(shop, item, layer) ?? usualPriceAt(shop, item, layer.branchId)) : 0;
  };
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

function move(shop: Shop, itemId: string, { layerId, quantity, worth }: StockDraw): void {
  const layer = shop.layers.get(itemId)?.find((known) => known.id === layerId);
  if (!layer) return;
  layer.remaining += quantity;
  layer.worth = toRupees(toPaiseSigned(layer.worth) + toPaiseSigned(worth));
}

/** One row per causing document and item, however many lines and batches it touched. */
function record(shop: Shop, itemId: string, branchId: string, cause: StockCause, draws: StockDraw[]): Paise {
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
    const id = seededId("stock movement", shop.items.revision);
    rows.push({ id, itemId, branchId, quantity, ...source, createdAt: time, draws });
  }
  shop.items.touch(itemId);
  return worthIn(draws);
}

const worthIn = (parts: readonly Pick<StockDraw, "worth">[]): Paise =>
  parts.reduce((sum, { worth }) => sum + toPaiseSigned(worth), 0n);

export const tracksStock = (item: ItemRow | undefined): item is ItemRow => item?.trackInventory === true;
