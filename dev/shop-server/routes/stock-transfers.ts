import { randomUUID } from "node:crypto";
import {
  CreateStockTransferSchema,
  ReceiveStockTransferSchema,
  type StockTransfer,
  StockTransferListQuerySchema,
  StockTransferSchema,
} from "#shared/commerce/stock-transfers.ts";
import { lineGrossPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { newRecord, pageOf } from "../engine.ts";
import { conflict, forbidden, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { OfBranch } from "../store.ts";
import { stockFactorOf } from "../trade/item-view.ts";
import { takeNumber } from "../trade/numbers.ts";
import { thousandthsOf } from "../trade/quantities.ts";
import { receiveStock, reverseStock, takeStock } from "../trade/stock.ts";

type Transfer = OfBranch<StockTransfer>;

/** Only the branch that the goods go to takes them in, and only the sender calls them back. */
function findAt(call: Call, end: "fromBranchId" | "toBranchId"): Transfer {
  const transfer = find(call);
  if (!call.viewedBranches.includes(transfer[end]))
    throw forbidden("That is for the other branch of this transfer to do");
  return transfer;
}

const find = (call: Call) => call.shop.stockTransfers.find(call.param("id"));

const causeOf = (call: Call, { id, transferNumber }: Transfer) => ({
  reason: "transfer" as const,
  sourceType: "transfer",
  sourceId: id,
  reference: transferNumber,
  time: call.time,
});

function reply(call: Call, transfer: Transfer): StockTransfer {
  const direction = call.viewedBranches.includes(transfer.fromBranchId) ? "outgoing" : "incoming";
  const view = StockTransferSchema.parse({ ...transfer, direction });
  if (call.may("billing.margin.view")) return view;
  const { totalValue: _, lines, ...rest } = view;
  return { ...rest, lines: lines.map(({ unitCost: _cost, value: _value, ...line }) => line) };
}

function create(call: Call): StockTransfer {
  const { toBranchId, lines, idempotencyKey, ...input } = call.read(CreateStockTransferSchema);
  const { shop, branchId } = call;
  const done = shop.stockTransfers.get(shop.done.get(idempotencyKey ?? ""));
  if (done) return reply(call, done);
  if (toBranchId === branchId) throw invalid("Choose another branch to send the stock to");
  let total = 0n;
  const sent = lines.map(({ itemId, quantity }) => {
    const item = shop.items.find(itemId);
    const unitCost = item.purchasePrice ?? "0.00";
    const value = lineGrossPaise(quantity, unitCost);
    total += value;
    const uom = shop.units.get(item.unitId)?.code ?? "";
    const line = {
      id: randomUUID(),
      itemId,
      itemName: item.name,
      uom,
      quantitySent: quantity,
      quantityReceived: null,
    };
    return { ...line, unitCost, value: toRupees(value) };
  });
  const known = {
    ...input,
    transferNumber: takeNumber(call, "transfer").number,
    transferDate: input.transferDate ?? businessDate(call.now),
    dispatchedAt: call.time,
    fromBranchId: branchId,
    fromBranchName: shop.branches.find(branchId).name,
    toBranchId,
    toBranchName: shop.branches.find(toBranchId).name,
    totalValue: toRupees(total),
    lines: sent,
  };
  const made = newRecord(StockTransferSchema, known, call.time);
  const transfer = shop.stockTransfers.put({ ...made, branchId, createdById: call.person.id });
  for (const { itemId, quantitySent } of transfer.lines) {
    const quantity = Math.round(thousandthsOf(quantitySent) * stockFactorOf(shop.items.find(itemId)));
    takeStock(shop, { itemId, branchId, quantity, policy: "oldest" }, causeOf(call, transfer));
  }
  if (idempotencyKey) shop.done.set(idempotencyKey, transfer.id);
  return reply(call, transfer);
}

function receive(call: Call): StockTransfer {
  const { lines, note } = call.read(ReceiveStockTransferSchema);
  const known = findAt(call, "toBranchId");
  if (known.status !== "in_transit") throw conflict("This transfer is no longer on its way");
  const arrived = known.lines.map((line) => {
    const quantityReceived = lines.find((given) => given.lineId === line.id)?.quantityReceived ?? "0";
    const item = call.shop.items.find(line.itemId);
    const received = Math.round(thousandthsOf(quantityReceived) * stockFactorOf(item));
    const layer = { itemId: item.id, branchId: known.toBranchId, received, receivedAt: call.time };
    const unitCost = line.unitCost ?? "0.00";
    if (received > 0)
      receiveStock(call.shop, { ...layer, unitCost, origin: "adjustment" }, causeOf(call, known));
    return { ...line, quantityReceived };
  });
  const changes = {
    status: "received" as const,
    receivedAt: call.time,
    receiveNote: note ?? null,
    lines: arrived,
  };
  return reply(call, call.shop.stockTransfers.change(known.id, changes));
}

export const stockTransferRoutes = [
  route("GET /stock-transfers", "inventory.view", (call) => {
    const { direction, status } = call.filters(StockTransferListQuerySchema);
    const branches = call.viewedBranches;
    const rows = call.shop.stockTransfers
      .all()
      .filter(
        (row) =>
          (direction !== "incoming" && branches.includes(row.fromBranchId)) ||
          (direction !== "outgoing" && branches.includes(row.toBranchId)),
      )
      .filter((row) => !status || row.status === status);
    return pageOf(call, rows.reverse(), (row) => reply(call, row));
  }),
  route("GET /stock-transfers/{id}", "inventory.view", (call) => reply(call, find(call))),
  route("POST /stock-transfers", "inventory.transfer.manage", create),
  route("POST /stock-transfers/{id}/receive", "inventory.transfer.manage", receive),
  route("POST /stock-transfers/{id}/cancel", "inventory.transfer.manage", (call) => {
    const known = findAt(call, "fromBranchId");
    if (known.status !== "in_transit") throw conflict("This transfer is no longer on its way");
    const itemIds = known.lines.map((line) => line.itemId);
    reverseStock(call.shop, known.id, itemIds, causeOf(call, known));
    return reply(
      call,
      call.shop.stockTransfers.change(known.id, { status: "cancelled", cancelledAt: call.time }),
    );
  }),
];
