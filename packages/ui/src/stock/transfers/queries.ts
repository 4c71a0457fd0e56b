/*
 * Hooks that list stock transfers in pages, send a new one and receive one. Sending takes lines
 * with names, strips the names for the request and puts the full lines back beside the answer,
 * where the further step compares them with those of another attempt.
 */
import type {
  CreateStockTransfer,
  ReceiveStockTransfer,
  StockTransferDirection,
} from "#shared/commerce/stock-transfers.ts";
import { api } from "#ui/api/endpoints.ts";
import { furtherGoods } from "#ui/data/further.ts";
import { usePages } from "#ui/data/reads.ts";
import { useSaveOnce, useWrite } from "#ui/data/writes.ts";

const STOCK_TRANSFER_PAGE_SIZE = 50;

/** Without a direction, what was sent and what comes in. */
export const useStockTransfers = (direction: StockTransferDirection | null) =>
  usePages(api.stockTransfers.list, { limit: STOCK_TRANSFER_PAGE_SIZE, direction });

interface SentGoods {
  itemId: string;
  name: string;
  quantity: string;
}

/**
 * Renames itemId to id, the shape in which both sets of lines are handed to furtherGoods.
 */
const counted = ({ itemId: id, name, quantity }: SentGoods) => ({ id, name, quantity });

export const useCreateStockTransfer = () =>
  useSaveOnce({
    async send({ lines, ...transfer }: CreateStockTransfer & { lines: SentGoods[] }, idempotencyKey) {
      const sent = lines.map(({ itemId, quantity }) => ({ itemId, quantity }));
      // The key comes from useSaveOnce and travels with the request, so that a repeated send can
      // be recognised as the same one.
      const made = await api.stockTransfers.create({ ...transfer, lines: sent, idempotencyKey });
      // The answer doesn't say what left.
      return { ...made, lines };
    },
    about: ({ toBranchId }) => `transfer to ${toBranchId}`,
    answersBlindly: true,
    nameOf: ({ transferNumber }) => transferNumber,
    further: (saved, again) => furtherGoods("send", saved.lines.map(counted), again.lines.map(counted)),
    isOfBranch: true,
  });
export const useReceiveStockTransfer = () =>
  useWrite(({ id, input }: { id: string; input: ReceiveStockTransfer }) =>
    api.stockTransfers.receive(id, input),
  );
