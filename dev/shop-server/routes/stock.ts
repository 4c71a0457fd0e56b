/*
 * Shows what an item has in stock, by batch, by movement and by branch, and lets a user correct
 * the count or price a single batch. Quantities are stored in the item's stock measure and turned
 * into its primary unit only for the reply. A correction changes the batches and the books
 * together, while pricing a batch leaves quantities alone. Replies cover the branches in view, and
 * costs are held back from those who may not see margins.
 */
import {
  isLowStock,
  isOutOfStock,
  type PriceHistoryEntry,
  SetLayerPriceSchema,
  StockAdjustmentSchema,
  type StockAlertItem,
  StockBatchOptionSchema,
  StockLayerSchema,
  type StockLayersResponse,
  type StockMovementResponse,
} from "#shared/commerce/stock.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { pageOf } from "../engine.ts";
import { invalid, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import type { ItemRow, StockLayer, StockMovement } from "../store.ts";
import { currentStock, stockStatusOf, unitsOf } from "../trade/item-view.ts";
import { listedHere, refuseUnlisted } from "../trade/owners.ts";
import { goodsLines, post } from "../trade/postings.ts";
import { recordPriceChange } from "../trade/price-history.ts";
import { batchPriceOf, usualPriceAt } from "../trade/prices.ts";
import { inPrimary, stockThousandths } from "../trade/quantities.ts";
import { layersAt, pickingOrder, receiveStock, stockOf, takeStock } from "../trade/stock.ts";

const itemOf = (call: Call) => call.shop.items.find(call.param("id"));

/**
 * A price set for the batch wins over the usual one of the branch where the batch lies. The mrp
 * follows the same pattern, with the item's own as the fallback.
 */
const priceOf = ({ shop }: Call, item: ItemRow, layer: StockLayer) => ({
  effectiveSellingPrice: batchPriceOf(shop, item, layer) ?? usualPriceAt(shop, item, layer.branchId),
  mrp: layer.mrp ?? item.mrp,
});

function batches(call: Call) {
  const item = itemOf(call);
  const policy = call.settings.inventory.batchPickPolicy ?? "oldest";
  const layers = pickingOrder(call.shop, item.id, call.branchId, policy);
  const options = layers.map((layer) =>
    StockBatchOptionSchema.parse({
      ...layer,
      ...priceOf(call, item, layer),
      qtyRemaining: inPrimary(item, layer.remaining),
      isPriced: batchPriceOf(call.shop, item, layer) !== null,
    }),
  );
  // Compares the prices as numbers, so "10" and "10.00" count as one price. Divergence means at
  // least two different prices among the batches offered.
  const prices = new Set(options.map((option) => Number(option.effectiveSellingPrice)));
  return { itemId: item.id, policy, hasPriceDivergence: prices.size > 1, batches: options };
}

function layersReply(call: Call, item: ItemRow): StockLayersResponse {
  const [branch, ...others] = call.viewedBranches;
  // Leaves out only batches that stand at exactly zero, so one that was drawn below zero remains
  // visible.
  const open = layersAt(call.shop, item.id, call.viewedBranches).filter((layer) => layer.remaining !== 0);
  // With a single branch in view, the item's price is the one of that branch. With several, no
  // branch is named in the lookup, as no single one would fit them all.
  return {
    itemId: item.id,
    itemSellingPrice: usualPriceAt(call.shop, item, others.length === 0 ? branch : undefined),
    layers: open.map((layer) =>
      StockLayerSchema.parse({
        ...layer,
        ...priceOf(call, item, layer),
        qtyReceived: inPrimary(item, layer.received),
        qtyRemaining: inPrimary(item, layer.remaining),
        unitCost: call.may("billing.margin.view") ? layer.unitCost : undefined,
      }),
    ),
  };
}

function setLayerPrice(call: Call): StockLayersResponse {
  const { sellingPrice } = call.read(SetLayerPriceSchema);
  // Batches are kept by item and the request names only the batch, so the items are gone through
  // until one of them holds it.
  for (const layers of call.shop.layers.values()) {
    const layer = layers.find((known) => known.id === call.param("id"));
    if (!layer) continue;
    const item = call.shop.items.find(layer.itemId);
    const usual = usualPriceAt(call.shop, item, layer.branchId);
    // Both prices are what a customer would pay, with the usual price standing in where the batch
    // has none. The old one must be read before the batch is changed below.
    const oldSellingPrice = layer.sellingPrice ?? usual;
    const newSellingPrice = sellingPrice ?? usual;
    layer.sellingPrice = sellingPrice;
    // Only a change in the price that applies is recorded. If the usual price is 50 and a batch
    // price of 50 is taken away, the batch changes but the history gets no entry.
    if (newSellingPrice !== oldSellingPrice) {
      const change = {
        oldSellingPrice,
        newSellingPrice,
        batchId: layer.id,
        sourceType: "batch_price",
        sourceId: null,
      };
      recordPriceChange(call, item.id, change);
    }
    return layersReply(call, item);
  }
  throw notFound("That batch");
}

/** A shop that rewrites its records sees what each document did in the end, and nothing of one that was undone. */
function netted(rows: StockMovement[]): StockMovement[] {
  const found = new Map<string, StockMovement>();
  for (const row of rows) {
    // Movements of one document share its id as their key, and one without a document stands for
    // itself. The merged row keeps the place and details of the first: -3, +3 and -2 from one bill
    // become a single -2, while -3 and +3 alone add up to 0 and drop out.
    const key = row.sourceId ?? row.id;
    const known = found.get(key);
    const whole = known && { quantity: known.quantity + row.quantity, draws: [...known.draws, ...row.draws] };
    found.set(key, { ...(known ?? row), ...whole });
  }
  return [...found.values()].filter(({ quantity }) => quantity !== 0);
}

/** A document may have drawn from a batch twice: a box and a single piece. */
function byLayer(draws: StockMovement["draws"]): Map<string, number> {
  const drawn = new Map<string, number>();
  for (const { layerId, quantity } of draws) drawn.set(layerId, (drawn.get(layerId) ?? 0) + quantity);
  // Draws of -12 and +12 on one batch cancel out, and the batch then doesn't show. A map allows
  // entries to be deleted while it is being walked.
  for (const [layerId, quantity] of drawn) if (quantity === 0) drawn.delete(layerId);
  return drawn;
}

function movements(call: Call) {
  const item = itemOf(call);
  const layers = new Map(call.shop.layers.get(item.id)?.map((layer) => [layer.id, layer]));
  // Back from today's stock, so that every row fits it.
  let balance = stockOf(call.shop, item.id, call.viewedBranches);
  // Has to cover the same branches as the stock above, or the running balance would not match the
  // rows.
  const own = call.inView(call.shop.movements.get(item.id) ?? []);
  const rows = (call.settings.billing.editRecordMode === "rewrite" ? netted(own) : own)
    .toReversed()
    .map(({ quantity, draws, ...movement }): StockMovementResponse => {
      // Noted before the row's own quantity is taken off. With 7 in stock and a latest movement of
      // -3, that row shows 7 and the one before it shows 10.
      const balanceAfter = inPrimary(item, balance);
      balance -= quantity;
      return {
        ...movement,
        qtyDelta: inPrimary(item, quantity),
        balanceAfter,
        batches: [...byLayer(draws)].map(([layerId, drawn]) => {
          const layer = layers.get(layerId);
          return {
            batchId: layerId,
            batchSeq: layer?.batchSeq ?? null,
            supplierBatchNo: layer?.supplierBatchNo ?? null,
            unbatched: layer?.origin === "unbatched",
            qtyDelta: inPrimary(item, drawn),
          };
        }),
      };
    });
  // The page is cut only after all balances are known, since each of them depends on every later
  // movement.
  return pageOf(call, rows, (row) => row);
}

function adjust(call: Call) {
  const { qtyDelta, note, idempotencyKey, unitId, packId } = call.read(StockAdjustmentSchema);
  const item = itemOf(call);
  const { shop, branchId, time } = call;
  // A function, so that the stock is read when the reply is made: after the correction, or as it
  // stands now when a request is repeated.
  const reply = () => ({ itemId: item.id, currentStock: currentStock(shop, item, [branchId]) });
  if (idempotencyKey && shop.done.has(idempotencyKey)) return reply();
  if (!item.trackInventory) throw invalid(`${item.name} doesn't count its stock`);
  refuseUnlisted(shop, branchId, item);
  const { sellable } = unitsOf(shop, item, true);
  // A pack named in the request decides alone. Otherwise the unit given counts, or the item's own,
  // and packs are passed over so that a pack with the same unit isn't picked by mistake.
  const unit = sellable.find((sold) =>
    packId ? sold.packId === packId : !sold.packId && sold.unitId === (unitId ?? item.unitId),
  );
  if (!unit) throw invalid(`${item.name} is not counted in that unit`);

  // The size is without a sign: "-2" becomes "2", and the sign decides below whether stock is
  // taken out or brought in.
  const size = stockThousandths(qtyDelta.replace("-", ""), unit.factorToStock ?? unit.factorToPrimary);
  const cause = { reason: "adjustment" as const, note: note ?? null, time };
  const policy = call.settings.inventory.batchPickPolicy ?? "oldest";
  const layer = {
    itemId: item.id,
    branchId,
    received: size,
    receivedAt: time,
    origin: "adjustment" as const,
  };
  // Taking out gives a negative worth and bringing in a positive one, so the single posting below
  // serves both directions.
  const worth = qtyDelta.startsWith("-")
    ? -takeStock(shop, { itemId: item.id, branchId, quantity: size, policy, isSortedOut: true }, cause)
    : receiveStock(shop, layer, cause).worth;
  const document = { id: item.id, number: item.itemCode, branchId, date: businessDate(call.now) };
  const narration = `Stock of ${item.name} corrected`;
  // Follows the change in stock because its amount is the worth of the batches that were touched.
  // The item itself serves as the document, with its id and code.
  post(call, "stock_cost_correction", { ...document, narration }, goodsLines(shop, worth));
  if (idempotencyKey) shop.done.set(idempotencyKey, item.id);
  return reply();
}

export function stockAlerts(call: Call) {
  const branchIds = call.viewedBranches;
  const found: Record<"low" | "out", StockAlertItem[]> = { low: [], out: [] };
  for (const item of listedHere(call, call.shop.items.all())) {
    const stock = currentStock(call.shop, item, branchIds);
    const status = stockStatusOf(stock, item.lowStockAlertQty, call.settings.inventory);
    // An item lands in one list at most, and any other status is passed over.
    if (status !== "low" && status !== "out") continue;
    const { id: itemId, name, itemCode, lowStockAlertQty } = item;
    found[status].push({ itemId, name, itemCode, currentStock: stock, lowStockAlertQty });
  }
  return { lowStock: found.low, outOfStock: found.out };
}

const ONE = "/inventory/items/{id}";

export const stockRoutes = [
  route(`GET ${ONE}/stock`, "inventory.view", (call) => {
    const item = itemOf(call);
    const stock = currentStock(call.shop, item, call.viewedBranches);
    const { trackInventory, lowStockAlertQty } = item;
    return {
      itemId: item.id,
      trackInventory,
      currentStock: stock,
      lowStockAlertQty,
      stockUpdatedAt: call.shop.movements.get(item.id)?.at(-1)?.createdAt ?? null,
      isLowStock: isLowStock(stock, lowStockAlertQty),
      isOutOfStock: isOutOfStock(stock),
    };
  }),
  route(`GET ${ONE}/batches`, "inventory.view", batches),
  route(`GET ${ONE}/stock-layers`, "inventory.view", (call) => layersReply(call, itemOf(call))),
  route("PATCH /inventory/stock-layers/{id}/price", "inventory.item.manage", setLayerPrice),
  route(`GET ${ONE}/stock-movements`, "inventory.view", movements),
  route(`GET ${ONE}/price-history`, "inventory.view", (call) => {
    const seesCost = call.may("billing.margin.view");
    // Takes both purchase prices out of an entry and leaves the selling side of the history
    // readable.
    const withoutCost = ({ oldPurchasePrice: _, newPurchasePrice: __, ...entry }: PriceHistoryEntry) => entry;
    return pageOf(call, call.shop.priceHistory.get(itemOf(call).id) ?? [], (entry) =>
      seesCost ? entry : withoutCost(entry),
    );
  }),
  route(`POST ${ONE}/stock-adjustment`, "inventory.stock.adjust", adjust),
  route(`POST ${ONE}/stock-reconcile`, "inventory.stock.adjust", (call) => {
    const stock = currentStock(call.shop, itemOf(call), call.viewedBranches);
    return { itemId: call.param("id"), previous: stock, reconciled: stock ?? "0", drift: false };
  }),
  route(`GET ${ONE}/stock/branches`, "inventory.stock.other_branches", (call) => {
    const item = itemOf(call);
    const branches = call.shop.branches.all().flatMap(({ id: branchId, name: branchName, isActive }) => {
      const qty = currentStock(call.shop, item, [branchId]);
      // A branch that is no longer active is listed only while it still holds a quantity, above or
      // below zero, so leftover goods there don't vanish from sight.
      return isActive || Number(qty) !== 0 ? { branchId, branchName, qty } : [];
    });
    return { itemId: item.id, branches };
  }),
  route("GET /inventory/stock/alerts", "inventory.view", stockAlerts),
];
