import type {
  BranchStockResponse,
  ItemStockResponse,
  ListPriceHistoryQuery,
  ListStockMovementsQuery,
  PriceHistoryEntry,
  SetLayerPriceSchema,
  StockAdjustmentSchema,
  StockAlertsResponse,
  StockBatchOptionsResponse,
  StockLayersResponse,
  StockMovementResponse,
  StockReconcileResponse,
} from "#shared/commerce/stock.ts";
import type {
  CreateStockTransferSchema,
  ReceiveStockTransferSchema,
  StockTransfer,
  StockTransferListQuery,
} from "#shared/commerce/stock-transfers.ts";
import { end, type Filters, get, type Page, patch, path, post, type Sent } from "../calls.ts";

export const stock = {
  get: (itemId: string) => get<ItemStockResponse>(path`/inventory/items/${itemId}/stock`),
  batches: (itemId: string) => get<StockBatchOptionsResponse>(path`/inventory/items/${itemId}/batches`),
  priceHistory: (itemId: string, filters?: Filters<ListPriceHistoryQuery>) =>
    get<Page<PriceHistoryEntry>>(path`/inventory/items/${itemId}/price-history`, filters),
  stockLayers: (itemId: string) => get<StockLayersResponse>(path`/inventory/items/${itemId}/stock-layers`),
  setLayerPrice: (layerId: string, price: Sent<typeof SetLayerPriceSchema>) =>
    patch<StockLayersResponse>(path`/inventory/stock-layers/${layerId}/price`, price),
  movements: (itemId: string, filters?: Filters<ListStockMovementsQuery>) =>
    get<Page<StockMovementResponse>>(path`/inventory/items/${itemId}/stock-movements`, filters),
  /** The latest, in the branch in which a change would land. */
  movementsToChange: (itemId: string, filters?: Filters<ListStockMovementsQuery>) =>
    get<Page<StockMovementResponse>>(path`/inventory/items/${itemId}/stock-movements`, filters, "POST"),
  adjust: (itemId: string, adjustment: Sent<typeof StockAdjustmentSchema>) =>
    post<ItemStockResponse>(path`/inventory/items/${itemId}/stock-adjustment`, adjustment),
  atBranches: (itemId: string) => get<BranchStockResponse>(path`/inventory/items/${itemId}/stock/branches`),
  reconcile: (itemId: string) =>
    post<StockReconcileResponse>(path`/inventory/items/${itemId}/stock-reconcile`),
  alerts: () => get<StockAlertsResponse>(path`/inventory/stock/alerts`),
};

export const stockTransfers = {
  list: (filters?: Filters<StockTransferListQuery>) =>
    get<Page<StockTransfer>>(path`/stock-transfers`, filters),
  get: (id: string) => get<StockTransfer>(path`/stock-transfers/${id}`),
  create: (transfer: Sent<typeof CreateStockTransferSchema>) =>
    post<{ id: string; transferNumber: string }>(path`/stock-transfers`, transfer),
  receive: (id: string, received: Sent<typeof ReceiveStockTransferSchema>) =>
    post(path`/stock-transfers/${id}/receive`, received),
  cancel: (id: string) => end(path`/stock-transfers/${id}`, "cancel"),
};
