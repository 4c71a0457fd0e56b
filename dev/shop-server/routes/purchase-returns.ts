/*
 * Sends goods of one delivery back to the supplier, and edits, voids or deletes such returns. A
 * return is checked against what is still returnable, priced from the delivery's own lines, taken
 * out of stock and posted as a debit note before it is stored. Editing undoes the old stock
 * movements and postings and sends the goods back anew under the same id and number. Voiding and
 * deleting undo them as well but keep the row with a new status, and because returnable() counts
 * issued returns alone, those quantities become free again.
 */
import { randomUUID } from "node:crypto";
import { DeleteDocumentSchema } from "#shared/commerce/edit-blocks.ts";
import {
  type CreatePurchaseReturnLine,
  CreatePurchaseReturnSchema,
  EditPurchaseReturnSchema,
  ListPurchaseReturnsQuerySchema,
  PurchaseReturnLineResponseSchema,
  type PurchaseReturnResponse,
  PurchaseReturnResponseSchema,
  ReturnableReceiptSchema,
  VoidPurchaseReturnSchema,
} from "#shared/commerce/purchase-returns.ts";
import { toMilli, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate, formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, inOrder, isWithin, newRecord, pageOf } from "../engine.ts";
import { conflict, invalid, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import type { OfBranch } from "../store.ts";
import { editabilityOf, refuseFixed } from "../trade/edit-window.ts";
import { takeNumber } from "../trade/numbers.ts";
import { takeBack } from "../trade/postings.ts";
import { followCosts, postDebitNote, taxedAt } from "../trade/purchases.ts";
import { inStock, quantityText, thousandthsOf } from "../trade/quantities.ts";
import { refuseRepeated } from "../trade/returns.ts";
import { reverseStock, takeStock, tracksStock } from "../trade/stock.ts";
import { refuseElsewhere } from "./purchase-orders.ts";

/** Earlier, it would take back input credit that nobody had claimed yet. */
function refuseBeforeDelivery({ shop }: Call, receiptId: string, returnDate: string): void {
  const arrived = shop.goodsReceipts.find(receiptId).receivedAt.slice(0, 10);
  // Both sides are plain year-month-day text, which is why the time was cut off above: compared as
  // text they sort in date order. A return on the day of arrival passes.
  if (returnDate < arrived)
    throw invalid(`These goods came on ${formatDayMonthYear(arrived)}: they can't go back before that day`);
}

type ReturnRow = OfBranch<PurchaseReturnResponse>;

const find = (call: Call) => call.shop.purchaseReturns.find(call.param("id"));
const reply = (row: ReturnRow) => PurchaseReturnResponseSchema.parse(row);

/** The reply's record leaves out what only the server needs. */
function returnable(call: Call, receiptId: string, exceptId?: string) {
  const { shop } = call;
  const receipt = shop.goodsReceipts.find(receiptId);
  // Returns that were voided or deleted no longer use up any quantity. When a return is being
  // edited, exceptId leaves it out as well, so its own goods do not count against it.
  const back = shop.purchaseReturns
    .all()
    .filter(
      (made) => made.purchaseReceiptId === receiptId && made.status === "issued" && made.id !== exceptId,
    )
    .flatMap((made) => made.lines);
  return {
    purchaseReceiptId: receipt.id,
    receiptNumber: receipt.receiptNumber,
    supplierId: receipt.supplierId,
    supplierName: shop.suppliers.get(receipt.supplierId)?.name ?? null,
    receivedAt: receipt.receivedAt,
    lines: receipt.lines.map((line) => {
      // Quantities are added as whole thousandths to keep decimal fractions exact. If 10 came and
      // 2.5 and 1 went back, 10000 - 3500 leaves 6500, which is 6.5 still returnable.
      const returned = back
        .filter((made) => made.purchaseReceiptLineId === line.id)
        .reduce((sum, made) => sum + thousandthsOf(made.quantity), 0);
      return {
        ...line,
        purchaseReceiptLineId: line.id,
        quantityReturned: quantityText(returned),
        quantityReturnable: quantityText(thousandthsOf(line.quantityReceived) - returned),
      };
    }),
  };
}

function valued(open: ReturnType<typeof returnable>, asked: CreatePurchaseReturnLine[]) {
  // Each asked line is checked below against the full remainder, so the same line twice could
  // exceed it: with 6 left, two requests for 4 would both pass.
  refuseRepeated(asked.map(({ purchaseReceiptLineId }) => purchaseReceiptLineId));
  const lines = asked.map(({ purchaseReceiptLineId, quantity }) => {
    // The search covers this delivery's lines alone, so the id of a line from another delivery
    // counts as not found.
    const received = open.lines.find((line) => line.purchaseReceiptLineId === purchaseReceiptLineId);
    if (!received) throw notFound("That line of the purchase");
    // Compared as numbers, since as text "10" would come before "9". Sending back exactly what is
    // left is allowed.
    if (toMilli(quantity) > toMilli(received.quantityReturnable)) {
      throw invalid(`Only ${received.quantityReturnable} of ${received.name} can go back`);
    }
    // Any value other than "inclusive", a missing one included, is treated as a price before tax.
    const gstType = received.gstType === "inclusive" ? "inclusive" : "exclusive";
    // Cost and rate come from the delivery line, not from the item as it is now, so a return gives
    // back tax at the rate at which the goods came.
    const { taxable, tax } = taxedAt(quantity, received.unitCost, received.gstRate ?? "0", gstType);
    // The delivery's line is spread first, so the fields below replace its id, quantity and
    // amounts. The new id must differ, as one delivery line can appear in several returns.
    return PurchaseReturnLineResponseSchema.parse({
      ...received,
      id: randomUUID(),
      quantity,
      taxableValue: taxable,
      taxAmount: tax,
      lineTotal: toRupees(toPaise(taxable) + toPaise(tax)),
    });
  });
  // Adds the amounts as they stand on the lines, so the totals of the document match the lines
  // printed on it.
  const sum = (field: "taxableValue" | "taxAmount" | "lineTotal") =>
    toRupees(lines.reduce((total, line) => total + toPaise(line[field]), 0n));
  return { lines, subtotal: sum("taxableValue"), taxAmount: sum("taxAmount"), total: sum("lineTotal") };
}

/**
 * The return's id is the source of its stock movements, and undoGoods() passes that same id to
 * reverse them.
 */
const causeOf = (call: Call, row: ReturnRow) => ({
  reason: "purchase_return" as const,
  sourceType: "purchase_return",
  sourceId: row.id,
  reference: row.returnNumber,
  time: call.time,
});

/** Out of the batch in which the goods came. */
function sendBack(call: Call, row: ReturnRow, isEdit = false): ReturnRow {
  const { shop } = call;
  const delivery = shop.goodsReceipts.find(row.purchaseReceiptId);
  // Adds up what the goods were worth in stock, which may differ from their price on the return.
  // Lines whose item is gone or keeps no stock add nothing here, though they remain on the debit
  // note's row.
  const worth = row.lines.reduce((sum, { itemId, quantity, batchId }) => {
    const item = shop.items.get(itemId);
    if (!tracksStock(item)) return sum;
    const size = inStock(item, quantity);
    const from = {
      itemId: item.id,
      branchId: row.branchId,
      quantity: size,
      policy: "newest",
      batchId,
    } as const;
    return sum + takeStock(shop, from, causeOf(call, row));
  }, 0n);
  // Comes after the stock is taken, because the posting needs the worth that takeStock() reported.
  postDebitNote(call, row, delivery, worth, isEdit);
  followCosts(shop, row.lines);
  return shop.purchaseReturns.put(row);
}

function undoGoods(call: Call, row: ReturnRow, isEdit = false): void {
  // Lines without an item have no stock to reverse; the empty array makes flatMap drop them.
  const itemIds = row.lines.flatMap((line) => line.itemId ?? []);
  reverseStock(call.shop, row.id, itemIds, causeOf(call, row));
  followCosts(call.shop, row.lines);
  // The text tells the two cases apart in the books: a return taken back for an edit is followed
  // by a new posting, a cancelled one is not.
  takeBack(call, row.id, `${row.returnNumber} ${isEdit ? "before its edit" : "cancelled"}`, isEdit);
}

function create(call: Call): PurchaseReturnResponse {
  const { lines, idempotencyKey, createdAtClient: _, ...input } = call.read(CreatePurchaseReturnSchema);
  const { shop } = call;
  // A repeated request is answered with the return already made, so the goods do not leave stock
  // twice.
  const done = shop.purchaseReturns.get(shop.done.get(idempotencyKey ?? ""));
  if (done) return reply(done);
  // The branch, date and quantity checks run before a number is taken or stock is moved, so a
  // refusal by one of them leaves nothing behind.
  refuseElsewhere(call, shop.goodsReceipts.find(input.purchaseReceiptId));
  const returnDate = input.returnDate ?? businessDate(call.now);
  refuseBeforeDelivery(call, input.purchaseReceiptId, returnDate);
  const open = returnable(call, input.purchaseReceiptId);
  const { supplierId, supplierName, receiptNumber } = open;
  const goods = valued(open, lines);
  // `goods` brings the priced lines and the three totals. The supplier is taken from the delivery
  // and not from the request.
  const known = {
    ...input,
    ...goods,
    supplierId,
    supplierName,
    receiptNumber,
    returnNumber: takeNumber(call, "purchaseReturn").number,
    returnDate,
  };
  const made = newRecord(PurchaseReturnResponseSchema, known, call.time);
  const row = sendBack(call, { ...made, branchId: call.branchId, createdById: call.person.id });
  // The key is remembered after the goods have gone back, so a request that failed can be sent
  // again under the same key.
  if (idempotencyKey) shop.done.set(idempotencyKey, row.id);
  return reply(row);
}

function edit(call: Call): PurchaseReturnResponse {
  const { lines, returnDate, ...input } = call.read(EditPurchaseReturnSchema);
  const known = find(call);
  const { editBlockedReason } = editabilityOf(call, "purchaseReturn", known);
  refuseFixed("return", editBlockedReason);
  if (returnDate) refuseBeforeDelivery(call, known.purchaseReceiptId, returnDate);
  // Priced before anything is undone: a quantity that is refused leaves the return as it was. With
  // 10 received and 4 on this return, up to 10 may be asked for, provided no other return took
  // some.
  const goods = valued(returnable(call, known.purchaseReceiptId, known.id), lines);
  // The old movements have to be reversed first, or the goods of the old version and the new one
  // would both be out of stock.
  undoGoods(call, known, true);
  // A date left out keeps the old one, but a note left out is cleared.
  const changed = {
    reason: input.reason,
    note: input.note ?? null,
    returnDate: returnDate ?? known.returnDate,
  };
  return reply(sendBack(call, { ...known, ...changed, ...goods, editCount: known.editCount + 1 }, true));
}

function undo(call: Call, status: "voided" | "deleted", voidReason: string): PurchaseReturnResponse {
  const known = find(call);
  // Stops the same goods from being put back into stock twice.
  if (known.status !== "issued") throw conflict("This return has been undone already");
  // Deleting is subject to the edit rules; voiding needs no more than an issued return.
  if (status === "deleted") {
    refuseFixed("return", editabilityOf(call, "purchaseReturn", known).deleteBlockedReason);
  }
  undoGoods(call, known);
  // A deleted return uses the same reason, time and person fields as a voided one; the status
  // alone tells them apart.
  const undone = { status, voidReason, voidedAt: call.time, voidedById: call.person.id };
  return reply(call.shop.purchaseReturns.change(known.id, undone));
}

function list(call: Call) {
  const query = call.filters(ListPurchaseReturnsQuerySchema);
  const { supplierId, purchaseReceiptId, status, from, to, search } = query;
  // Without a status filter voided returns are listed but deleted ones are not; those appear when
  // asked for by status.
  const rows = call
    .inView(call.shop.purchaseReturns.all())
    .filter(
      (row) =>
        (status ? row.status === status : row.status !== "deleted") &&
        (!supplierId || row.supplierId === supplierId) &&
        (!purchaseReceiptId || row.purchaseReceiptId === purchaseReceiptId) &&
        isWithin(row.returnDate, from, to) &&
        (!search || holds([row.returnNumber, row.supplierName, row.receiptNumber], search)),
    );
  const sorted = inOrder(rows, query, {
    usual: (row) => `${row.returnDate} ${row.createdAt}`,
    returnNumber: (row) => row.returnNumber,
    supplier: (row) => row.supplierName ?? "",
    total: (row) => Number(row.total),
  });
  // The list carries a count in place of the lines, and receiptValue is the value before tax.
  return pageOf(call, sorted, ({ lines, ...row }) => ({
    ...row,
    receiptValue: row.subtotal,
    lineCount: lines.length,
  }));
}

const ONE = "/purchase-returns/{id}";

/**
 * The returnable route passes the `forReturn` query value as exceptId, so a form that edits a
 * return sees its own quantities as still available.
 */
export const purchaseReturnRoutes = [
  route("GET /purchase-returns", "purchasing.return.view", list),
  route("GET /purchase-returns/returnable/{receiptId}", "purchasing.return.view", (call) =>
    ReturnableReceiptSchema.parse(returnable(call, call.param("receiptId"), call.query.forReturn)),
  ),
  route(`GET ${ONE}`, "purchasing.return.view", (call) => reply(find(call))),
  route("POST /purchase-returns", "purchasing.return.create", create),
  route(`GET ${ONE}/editability`, "purchasing.return.view", (call) =>
    editabilityOf(call, "purchaseReturn", find(call)),
  ),
  route(`POST ${ONE}/edit`, "purchasing.edit_issued", edit, { of: "purchaseReturns" }),
  route(
    `POST ${ONE}/delete`,
    "purchasing.edit_issued",
    (call) => undo(call, "deleted", call.read(DeleteDocumentSchema).reason),
    { of: "purchaseReturns" },
  ),
  route(
    `POST ${ONE}/void`,
    "purchasing.return.void",
    (call) => undo(call, "voided", call.read(VoidPurchaseReturnSchema).reason),
    { of: "purchaseReturns" },
  ),
];
