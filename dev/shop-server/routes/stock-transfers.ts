/*
 * Moves goods from one branch to another in two steps. Sending takes them out of the sender's
 * stock and books their worth as goods in transit; later the receiver takes them in, or the sender
 * calls them back. Both of these ask for a transfer that is still in transit and then change its
 * status, so a transfer ends only once. Stock movements and postings carry the transfer's id,
 * which is how the second step finds what the first one did.
 */
import { randomUUID } from "node:crypto";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import {
  CreateStockTransferSchema,
  ReceiveStockTransferSchema,
  type StockTransfer,
  StockTransferListQuerySchema,
  StockTransferSchema,
} from "#shared/commerce/stock-transfers.ts";
import { type Paise, toMilli, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { newRecord, pageOf } from "../engine.ts";
import { conflict, forbidden, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { OfBranch } from "../store.ts";
import { takeNumber } from "../trade/numbers.ts";
import { refuseUnlisted } from "../trade/owners.ts";
import { accountFor, post, takeBack } from "../trade/postings.ts";
import { inStock } from "../trade/quantities.ts";
import { batchOf, putBackStock, reverseStock, takeStock } from "../trade/stock.ts";

type Transfer = OfBranch<StockTransfer>;

/** Only the branch that the goods go to takes them in, and only the sender calls them back. */
function findAt(call: Call, end: "fromBranchId" | "toBranchId"): Transfer {
  const transfer = find(call);
  if (!call.viewedBranches.includes(transfer[end]))
    throw forbidden("That is for the other branch of this transfer to do");
  return transfer;
}

const find = (call: Call) => call.shop.stockTransfers.find(call.param("id"));

/**
 * The id given here as the source is the one that receiving and cancelling pass on later to reach
 * the goods that were sent.
 */
const causeOf = (call: Call, { id, transferNumber }: StockTransfer) => ({
  reason: "transfer" as const,
  sourceType: "transfer",
  sourceId: id,
  reference: transferNumber,
  time: call.time,
});

function reply(call: Call, transfer: Transfer): StockTransfer {
  // The direction depends on who looks and is worked out for each reply. Someone who views both
  // branches sees the transfer as outgoing.
  const direction = call.viewedBranches.includes(transfer.fromBranchId) ? "outgoing" : "incoming";
  const view = StockTransferSchema.parse({ ...transfer, direction });
  if (call.may("billing.margin.view")) return view;
  // Without the right to see margins, the total and the cost and value of each line are left out,
  // since any of them would give away the purchase cost.
  const { totalValue: _, lines, ...rest } = view;
  return { ...rest, lines: lines.map(({ unitCost: _cost, value: _value, ...line }) => line) };
}

/**
 * Dated on the day of the call, not on the transfer date, so a receipt is booked on the day the
 * goods are taken in. The branch is the sender's unless the caller puts another in its place.
 */
const booked = (call: Call, transfer: Transfer) => ({
  id: transfer.id,
  number: transfer.transferNumber,
  branchId: transfer.fromBranchId,
  date: businessDate(call.now),
  narration: `From ${transfer.fromBranchName} to ${transfer.toBranchName}`,
});

/** The sender's goods in transit become the receiver's stock; what is missing is lost there. */
function postArrival(call: Call, transfer: Transfer, arrived: Paise): void {
  const { shop } = call;
  const account = (role: PostingRole) => accountFor(shop, role);
  const inTransit = account("goods_in_transit");
  // What was sent is read from the books, so the account for goods in transit is cleared by
  // exactly what was put there. It has to be read before the postings below, which carry the same
  // id and move the same account.
  const sent = shop.books
    .standing(transfer.id)
    .flatMap(({ lines }) => lines.filter((line) => line.accountId === inTransit))
    .reduce((sum, { paise }) => sum + paise, 0n);
  post(call, "stock_transfer_receipt", booked(call, transfer), [
    { accountId: account("branch_clearing"), paise: sent },
    { accountId: inTransit, paise: -sent },
  ]);
  // If 1000 was sent and 800 arrived, the receiver books 800 as stock, 200 as loss and -1000 as
  // clearing. The sender's entry has +1000 on clearing, so that account ends at zero over both
  // branches while each branch's entry balances by itself.
  post(call, "stock_transfer_receipt", { ...booked(call, transfer), branchId: transfer.toBranchId }, [
    { accountId: account("inventory"), paise: arrived },
    { accountId: account("stock_loss"), paise: sent - arrived },
    { accountId: account("branch_clearing"), paise: -sent },
  ]);
}

function create(call: Call): StockTransfer {
  const { toBranchId, lines, idempotencyKey, ...input } = call.read(CreateStockTransferSchema);
  const { shop, branchId } = call;
  // A repeated request with the same key gets the transfer that the first one made, before any
  // stock is touched or a number is taken.
  const done = shop.stockTransfers.get(shop.done.get(idempotencyKey ?? ""));
  if (done) return reply(call, done);
  if (toBranchId === branchId) throw invalid("Choose another branch to send the stock to");
  // Items, branch and listing are looked up for all lines before a number is taken, so a request
  // refused here leaves no gap in the numbers and no stock half moved.
  const goods = lines.map(({ itemId, quantity }) => ({ item: shop.items.find(itemId), quantity }));
  const toBranchName = shop.branches.find(toBranchId).name;
  for (const { item } of goods) refuseUnlisted(shop, toBranchId, item);
  const known = {
    ...input,
    transferNumber: takeNumber(call, "transfer").number,
    transferDate: input.transferDate ?? businessDate(call.now),
    dispatchedAt: call.time,
    fromBranchId: branchId,
    fromBranchName: shop.branches.find(branchId).name,
    toBranchId,
    toBranchName,
  };
  // The record is made before the goods leave, because each stock movement has to name the
  // transfer's id and number.
  const made = newRecord(StockTransferSchema, known, call.time);
  let total = 0n;
  const sent = goods.map(({ item, quantity }) => {
    const size = inStock(item, quantity);
    const from = { itemId: item.id, branchId, quantity: size, policy: "oldest" as const };
    // The worth comes from the batches that the goods are taken from, oldest first. The sum of
    // these worths is what gets posted, so stock and books move by the same amount.
    const worth = takeStock(shop, from, causeOf(call, made));
    total += worth;
    return {
      id: randomUUID(),
      itemId: item.id,
      itemName: item.name,
      uom: shop.units.get(item.unitId)?.code ?? "",
      quantitySent: quantity,
      quantityReceived: null,
      unitCost: batchOf(item, size, worth).unitCost,
      value: toRupees(worth),
    };
  });
  const costed = { ...made, lines: sent, totalValue: toRupees(total) };
  const transfer = shop.stockTransfers.put({ ...costed, branchId, createdById: call.person.id });
  post(call, "stock_transfer", booked(call, transfer), [
    { accountId: accountFor(shop, "goods_in_transit"), paise: total },
    { accountId: accountFor(shop, "inventory"), paise: -total },
  ]);
  // Remembered last, so that a request that failed on the way can be sent again with the same key.
  if (idempotencyKey) shop.done.set(idempotencyKey, transfer.id);
  return reply(call, transfer);
}

function receive(call: Call): StockTransfer {
  const { lines, note } = call.read(ReceiveStockTransferSchema);
  const known = findAt(call, "toBranchId");
  if (known.status !== "in_transit") throw conflict("This transfer is no longer on its way");
  // A line that the receiver doesn't mention counts as nothing arrived, and its whole worth
  // becomes a loss.
  const arrivedOf = (line: StockTransfer["lines"][number]) =>
    lines.find((given) => given.lineId === line.id)?.quantityReceived ?? "0";
  // Checks all the lines before any stock moves. The quantities are text and are compared as
  // numbers, since "9" would otherwise rank above "10".
  if (known.lines.some((line) => toMilli(arrivedOf(line)) > toMilli(line.quantitySent)))
    throw invalid("More arrived than was sent");
  let worth = 0n;
  const arrived = known.lines.map((line) => {
    const quantityReceived = arrivedOf(line);
    const item = call.shop.items.find(line.itemId);
    const received = inStock(item, quantityReceived);
    const goods = { itemId: item.id, branchId: known.toBranchId, quantity: received };
    worth += putBackStock(call.shop, goods, new Set([known.id]), causeOf(call, known)).worth;
    return { ...line, quantityReceived };
  });
  // Comes after the stock is put back, because only then is the worth of what arrived known.
  postArrival(call, known, worth);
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
    // Undoes the stock movements and the postings together; with just one of them undone, the
    // stock and its value in the books would drift apart.
    reverseStock(call.shop, known.id, itemIds, causeOf(call, known));
    takeBack(call, known.id, `${known.transferNumber} cancelled`);
    return reply(
      call,
      call.shop.stockTransfers.change(known.id, { status: "cancelled", cancelledAt: call.time }),
    );
  }),
];
