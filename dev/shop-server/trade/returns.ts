/*
 * Values what comes back of an invoice, books it, and can undo it again. The open quantity of each
 * invoice line is worked out first from the returns that stand, the asked lines are then priced
 * against it, and only a row made from that result should be booked, since booking checks no
 * quantities itself. Booking moves stock, posts to the books and stores the row last. The stock
 * movements and postings carry the return's id, and undoing finds them by it. Sums are kept in
 * whole paise and quantities in whole thousandths, and become text only in the rows.
 */
import {
  type ReturnableLine,
  ReturnableLineSchema,
  type ReturnLineInput,
  type ReturnLineResponse,
  ReturnLineResponseSchema,
  type ReturnResponse,
  ReturnResponseSchema,
} from "#shared/commerce/sales-returns.ts";
import { prorateReturnLine } from "#shared/documents/prorate.ts";
import { returnRoundOffShare, returnsWholeBill } from "#shared/documents/settlement.ts";
import {
  divRound,
  lesser,
  type Paise,
  toMilli,
  toPaise,
  toPaiseSigned,
  toRupees,
} from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Line } from "../books.ts";
import type { Call } from "../call.ts";
import { invalid, notFound } from "../refusal.ts";
import type { BillRow, OfBranch, Shop } from "../store.ts";
import { billsOwedBy, dueOn, refundsOf } from "./bill-money.ts";
import { accountFor, goodsLines, moneyAccountFor, post, rateTag, takeBack, taxLines } from "./postings.ts";
import { quantityText, stockThousandths } from "./quantities.ts";
import { spread } from "./receipts.ts";
import { settling, sharesOf } from "./shares.ts";
import { batchOf, putBackStock, receiveStock, reverseStock, tracksStock } from "./stock.ts";

export type ReturnRow = OfBranch<ReturnResponse>;

/**
 * Every other status, whether adjusted, credit or refunded, uses up what can still be returned.
 */
export const standsReturn = ({ status }: Pick<ReturnRow, "status">) =>
  status !== "voided" && status !== "deleted";

/** The returns against a bill that stand; one that is being edited can be left out. */
export const returnsOf = (shop: Shop, billId: string, exceptId?: string) =>
  shop.returns.all().filter((made) => made.billId === billId && made.id !== exceptId && standsReturn(made));

export function returnableLines(shop: Shop, bill: BillRow, exceptId?: string): ReturnableLine[] {
  // An edit passes its own return as the exception, or its old quantities would count against the
  // new ones.
  const back = returnsOf(shop, bill.id, exceptId).flatMap((made) => made.lines);
  return bill.items.map((line) => {
    // Thousandths add up without fractions: of 5 sold, with 2 and 1.5 back, 5000 - 3500 leaves
    // 1500, which is 1.5. A line that is wholly back stays in the list with nothing returnable.
    const returned = back
      .filter((made) => made.billItemId === line.id)
      .reduce((sum, made) => sum + Number(toMilli(made.quantity)), 0);
    return ReturnableLineSchema.parse({
      ...line,
      billItemId: line.id,
      quantitySold: line.quantity,
      quantityReturned: quantityText(returned),
      quantityReturnable: quantityText(Number(toMilli(line.quantity)) - returned),
    });
  });
}

/** Each line of a document goes back once, or more could return than was there. */
export function refuseRepeated(lineIds: string[]): void {
  if (new Set(lineIds).size < lineIds.length) throw invalid("A line can be returned only once at a time");
}

interface ReturnedGoods {
  lines: ReturnLineResponse[];
  subtotal: string;
  taxAmount: string;
  afterTaxDiscount: string;
  roundOff: string;
  total: string;
  /**
   * Adds the quantities in the units they were sold in, so 2 boxes and 3 pieces count as 5.
   */
  unitCount: string;
}

/** Each line takes back its part of what it was sold for. */
export function valueReturn(
  bill: BillRow,
  returnable: ReturnableLine[],
  asked: ReturnLineInput[],
): ReturnedGoods {
  refuseRepeated(asked.map(({ billItemId }) => billItemId));
  const lines = asked.map(({ billItemId, quantity }): ReturnLineResponse => {
    const sold = bill.items.find((line) => line.id === billItemId);
    const open = returnable.find((line) => line.billItemId === billItemId);
    if (!sold || !open) throw notFound("That line of the invoice");
    // Compared as thousandths, because text would put "10" before "9". Taking back exactly what is
    // open is allowed.
    if (toMilli(quantity) > toMilli(open.quantityReturnable)) {
      throw invalid(`Only ${open.quantityReturnable} of ${sold.itemName} can be returned`);
    }
    // Anything but "exclusive", a missing type too, is prorated as a price that includes GST.
    const gstType = sold.gstType === "exclusive" ? "exclusive" : "inclusive";
    const value = prorateReturnLine({ ...sold, gstType }, quantity, bill.discountAfterTax);
    // The order of the spreads matters: the prorated amounts replace those of the whole sold line,
    // and the new id and the asked quantity replace the sold line's own.
    return ReturnLineResponseSchema.parse({
      ...sold,
      ...value,
      id: crypto.randomUUID(),
      billItemId,
      quantity,
    });
  });
  // Adds the amounts as they stand on the lines, already rounded, so that the totals agree with
  // the lines shown.
  const sum = (field: "taxableValue" | "taxAmount" | "lineTotal") =>
    lines.reduce((total, line) => total + toPaise(line[field]), 0n);
  // Measured against what is still open, not what was sold, with "0" for lines that nobody asked
  // to return.
  const wholeBill = returnsWholeBill(
    returnable.map((line) => ({
      returnable: line.quantityReturnable,
      quantity: lines.find((back) => back.billItemId === line.billItemId)?.quantity ?? "0",
    })),
  );
  const roundOff = returnRoundOffShare(bill.roundOff, wholeBill, sum("lineTotal"));
  // The discount after tax is what separates the line totals from taxable value plus tax: 100.00 +
  // 18.00 - 112.00 gives 6.00. The postings of a return balance only as long as this and the total
  // are derived this way.
  return {
    lines,
    subtotal: toRupees(sum("taxableValue")),
    taxAmount: toRupees(sum("taxAmount")),
    afterTaxDiscount: toRupees(sum("taxableValue") + sum("taxAmount") - sum("lineTotal")),
    roundOff: toRupees(roundOff),
    total: toRupees(sum("lineTotal") + roundOff),
    unitCount: quantityText(lines.reduce((count, line) => count + Number(toMilli(line.quantity)), 0)),
  };
}

interface Refund {
  /**
   * Counts only for a credit refund to a known customer; left out, it works like "settle".
   */
  creditUse?: "settle" | "keep" | undefined;
  moneyAccountId?: string | null | undefined;
  isEdit?: boolean;
}

/** Puts the goods back and settles their value: the invoice's own balance first, then the customer. */
export function bookReturn(call: Call, row: ReturnRow, bill: BillRow, refund: Refund): ReturnRow {
  const { shop } = call;
  const { id, returnNumber: number, branchId, refundMethod } = row;
  const isCredit = refundMethod === "credit";
  const total = toPaise(row.total);
  // Read before anything is posted. A return of 500.00 on an invoice that still owes 200.00
  // applies 200.00 and leaves 300.00 for the customer.
  const applied = lesser(total, dueOn(shop, bill));
  const left = total - applied;
  const settlesOthers = isCredit && bill.customerId !== null && refund.creditUse !== "keep";
  // The returned invoice must not be among the others: a second entry under its id would replace
  // the applied share in the map below.
  const others = settlesOthers
    ? billsOwedBy(shop, bill.customerId ?? "").filter((open) => open.id !== bill.id)
    : [];
  const shares = new Map([[bill.id, applied], ...spread(shop, others, left)]);

  // An edit is booked on today's business date, while the row keeps its return date.
  const date = refund.isEdit ? businessDate(call.now) : row.returnDate;
  const document = { id, number, branchId, date, narration: `Returned from ${bill.billNumber}` };
  const type = refund.isEdit ? "sales_return_edit" : "sales_return";
  const debtor = { accountId: accountFor(shop, "accounts_receivable"), customerId: bill.customerId };
  // Sale and tax, less the discount, plus the round-off equal the total taken off the customer's
  // debt. With a total of 500.00 and shares of 200.00 and 250.00, the last 50.00 is credited to
  // the customer without a document. The goods are put back while these lines are being built, so
  // stock has moved before the entry is posted.
  post(call, type, document, [
    ...row.lines.flatMap((line) => takenBack(shop, bill, line)),
    { accountId: accountFor(shop, "discount_allowed"), paise: -toPaise(row.afterTaxDiscount) },
    { accountId: accountFor(shop, "rounding_off"), paise: toPaiseSigned(row.roundOff ?? "0") },
    ...settling(debtor, -total, shares),
    ...goodsLines(shop, putBack(call, row, bill)),
  ]);
  // The first entry left this part on the customer's account. Paying it out takes it off there
  // again, against the cash or bank that it leaves from.
  if (!isCredit && left > 0n) {
    const paidOut = { ...document, narration: `Paid back for ${number}` };
    post(call, type, paidOut, [{ ...debtor, paise: left }, ...moneyBack(call, row, bill, left, refund)]);
  }
  // What was not applied to this invoice stands as refunded even when it stays credit. With
  // nothing left the status is "adjusted", whatever the refund method.
  return shop.returns.put({
    ...row,
    appliedToInvoice: toRupees(applied),
    refunded: toRupees(left),
    status: left === 0n ? "adjusted" : isCredit ? "credit" : "refunded",
  });
}

/**
 * Reverses the stock movements and the postings made under the return's id. The stored row is not
 * touched: until the caller changes its status, its quantities still count as returned.
 */
export function undoReturn(call: Call, { id, returnNumber, lines }: ReturnRow, isEdit = false): void {
  const cause = {
    reason: "sales_return" as const,
    sourceType: "sales_return",
    sourceId: id,
    time: call.time,
  };
  // Lines without an item moved no stock and drop out here.
  const itemIds = lines.flatMap((line) => line.itemId ?? []);
  reverseStock(call.shop, id, itemIds, { ...cause, reference: returnNumber });
  takeBack(call, id, `${returnNumber} ${isEdit ? "before its edit" : "cancelled"}`, isEdit);
}

/** A return as it is read, with the other invoices that its credit settles today. */
export function returnView(shop: Shop, row: ReturnRow): ReturnResponse {
  // The share in the return's own invoice is already on the row, as the amount applied to it.
  const others = [...sharesOf(shop, row.id)].filter(([billId]) => billId !== row.billId);
  const creditAllocations = others.map(([billId, paise]) => {
    return { billId, billNumber: shop.bills.find(billId).billNumber, amount: toRupees(paise) };
  });
  return ReturnResponseSchema.parse({ ...row, creditAllocations });
}

/** The sale and the tax that a line takes back. */
function takenBack(shop: Shop, bill: BillRow, line: ReturnLineResponse): Line[] {
  const { supplyKind } = bill;
  const sold = bill.items.find(({ id }) => id === line.billItemId);
  const tag = rateTag({ gstRate: line.gstRate, taxCategory: sold?.taxCategory }, supplyKind);
  return [
    { accountId: accountFor(shop, "sales_revenue"), paise: toPaise(line.taxableValue), ...tag },
    ...taxLines(shop, "output", toPaise(line.taxAmount), line.gstRate, supplyKind),
  ];
}

/** The goods go back into their batches at the cost at which they left; answers what they are worth. */
function putBack(call: Call, row: ReturnRow, bill: BillRow): Paise {
  const { shop, time } = call;
  // Earlier returns are netted against the sale, so 5 sold and 2 back leave 3 to put back. This
  // return names itself because it isn't stored yet, and a second line of the same item must see
  // what the first one gave back.
  const soldBy = new Set([bill.id, row.id, ...returnsOf(shop, bill.id).map(({ id }) => id)]);
  const { id: sourceId, returnNumber: reference, branchId } = row;
  const cause = { reason: "sales_return" as const, sourceType: "sales_return", sourceId, reference, time };
  return row.lines.reduce((sum, { billItemId, quantity }) => {
    const sold = bill.items.find((line) => line.id === billItemId);
    const item = shop.items.get(sold?.itemId);
    if (!sold || !tracksStock(item)) return sum;
    const goods = { itemId: item.id, branchId, quantity: stockThousandths(quantity, sold.unitFactor) };
    const { worth, missing } = putBackStock(shop, { ...goods, batchId: sold.batchId }, soldBy, cause);
    // Whatever no batch is known to have given comes in below as a new batch, at its part of the
    // cost on the bill.
    if (missing === 0) return sum + worth;
    const batch = batchOf(item, missing, costOfSold(bill, item.id, missing));
    const layer = { ...batch, itemId: item.id, branchId, receivedAt: time, origin: "adjustment" as const };
    return sum + worth + receiveStock(shop, layer, cause).worth;
  }, 0n);
}

/** A part of what an item of the bill cost. */
function costOfSold(bill: BillRow, itemId: string, thousandths: number): Paise {
  // The bill keeps one cost per item, over all of its lines. With lines of 2 and 3 that cost
  // 100.00 together, 1000 thousandths are worth 10000 * 1000 / 5000 = 2000 paise. Nothing sold
  // means no cost, and no division by zero.
  const own = bill.items.filter((line) => line.itemId === itemId);
  const sold = own.reduce((sum, line) => sum + toMilli(line.baseQuantity), 0n);
  return sold === 0n ? 0n : divRound(toPaiseSigned(bill.costs[itemId] ?? "0") * BigInt(thousandths), sold);
}

/**
 * Cash leaves a single account; other methods may be split over several. Those amounts keep the
 * sign they come with, and the entry balances only if they add up to minus the sum paid out.
 */
function moneyBack(call: Call, row: ReturnRow, bill: BillRow, paise: Paise, refund: Refund): Line[] {
  const { moneyAccountId } = refund;
  if (row.refundMethod === "cash")
    return [{ accountId: moneyAccountFor(call, row.branchId, "out", "cash", moneyAccountId), paise: -paise }];
  return refundsOf(call, bill, paise, null, moneyAccountId).map(({ moneyAccountId: from, amount }) => ({
    accountId: from ?? "",
    paise: toPaiseSigned(amount),
  }));
}
