import type {
  CreateStockTransfer,
  ReceiveStockTransfer,
  StockTransferDirection,
} from "#shared/commerce/stock-transfers.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePages } from "#ui/data/reads.ts";
import { useSaveOnce, useWrite } from "#ui/data/writes.ts";

const STOCK_TRANSFER_PAGE_SIZE = 50;

/** Without a direction, what was sent and what comes in. */
export const useStockTransfers = (direction: StockTransferDirection | null) =>
  usePages(api.stockTransfers.list, { limit: STOCK_TRANSFER_PAGE_SIZE, direction });

export const useCreateStockTransfer = () =>
  useSaveOnce({
    send: (input: CreateStockTransfer, idempotencyKey) =>
      api.stockTransfers.create({ ...input, idempotencyKey }),
    about: ({ toBranchId }) => `transfer to ${toBranchId}`,
    answersBlindly: true,
    nameOf: ({ transferNumber }) => transferNumber,
    isOfBranch: true,
  });
export const useReceiveStockTransfer = () =>
  useWrite(({ id, input }: { id: string; input: ReceiveStockTransfer }) =>
    api.stockTransfers.receive(id, input),
  );
