import type { ReceiptPaymentStatus } from "#shared/commerce/purchase-orders.ts";
import type { PurchaseReturnResponse } from "#shared/commerce/purchase-returns.ts";
import {
  costWithoutGst,
  type QuoteTerms,
  quotedCost,
  quotedGstType,
} from "#shared/commerce/supplier-prices.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import type { GstType } from "#shared/money/gst.ts";
import {
  divRound,
  lineGrossPaise,
  type Paise,
  readPaise,
  sumPaise,
  toMilli,
  toPaise,
  toRupees,
} from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { splitTax } from "#shared/rules/computation.ts";
import { companyTaxPolicy } from "#shared/rules/tax-policy.ts";
import type { Line } from "../books.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import { invalid } from "../refusal.ts";
import type { DeliveredLine, Delivery, ItemRow, OfBranch, Shop, SupplierPayment } from "../store.ts";
import { companyAt } from "./document.ts";
import { accountFor, goodsLines, negated, post, taxLines } from "./postings.ts";
import { settling } from "./shares.ts";
import { averageCost, getsCredit } from "./stock.ts";

type Goods = Pick<DeliveredLine, "gstRate" | "taxable" | "tax">;

/** What goods cost at the price on the delivery note, and the GST on it. */
export function taxedAt(quantity: string, unitCost: string, gstRate: string, gstType: GstType) {
  const { taxable, tax } = splitTax(lineGrossPaise(quantity, unitCost), gstRate, gstType);
  if (readPaise(toRupees(taxable + tax)) === null) throw invalid(`${quantity} at ₹${unitCost} is too much`);
  return { taxable: toRupees(taxable), tax: toRupees(tax) };
}

/** What was quoted in one way, as it is quoted in another. */
export const requoted = (quoted: string, from: QuoteTerms, to: QuoteTerms) =>
  quotedCost(costWithoutGst(quoted, from), to);

/** How a supplier's prices stand to GST on a day. */
export const quotedOn = ({ shop, branchId }: Call, supplier: SupplierResponse, day: string): GstType =>
  quotedGstType(companyTaxPolicy(companyAt(shop, branchId), day), supplier);

/** GST that doesn't come back as input credit is part of what the goods cost. */
export const costOfGoods = ({ taxType }: Pick<Delivery, "taxType">, { taxable, tax }: Goods): Paise =>
  toPaise(taxable) + (taxType === "gst_itc" ? 0n : toPaise(tax));

/** What one of a delivered item cost, with the GST that doesn't come back. */
const costOfOne = (delivery: Delivery, line: DeliveredLine): string =>
  toRupees(divRound(costOfGoods(delivery, line) * 1000n, toMilli(line.quantityReceived)));

/** Of a delivered line. Its goods have a rate also where no GST was charged on them. */
export const termsOf = ({ gstType, listedRate: gstRate }: Pick<DeliveredLine, "gstType" | "listedRate">) => ({
  gstType,
  gstRate,
});

/** All that came and was paid for; gifts say nothing of what goods cost. */
const boughtLines = (shop: Shop) =>
  sortedBy(
    shop.goodsReceipts.all(),
    ({ receivedAt, createdAt }) => receivedAt.slice(0, 10) + createdAt,
    "desc",
  ).flatMap((delivery) =>
    delivery.lines.filter(({ unitCost }) => Number(unitCost) > 0).map((line) => ({ delivery, line })),
  );

/** Without GST. Where none was charged, nobody may have looked at the rate of the goods before they were bought. */
function lastCost({ gstRate, lastPurchasePrice = null }: ItemRow, last: DeliveredLine | undefined) {
  if (!last) return lastPurchasePrice;
  const isTaxed = Number(last.gstRate) > 0;
  return costWithoutGst(last.unitCost, isTaxed ? last : { ...last, gstRate });
}

/** An item costs the average of what is in stock, or else what was paid last. */
export function followCosts(shop: Shop, lines: readonly { itemId: string | null }[]): void {
  const latestFirst = boughtLines(shop);
  const costPriceType = getsCredit(shop) ? "exclusive" : "inclusive";
  for (const item of lines.flatMap(({ itemId }) => shop.items.get(itemId) ?? [])) {
    const last = latestFirst.find(({ line }) => line.itemId === item.id);
    const purchasePrice = averageCost(shop, item) ?? (last && costOfOne(last.delivery, last.line));
    shop.items.change(item.id, {
      lastPurchasePrice: lastCost(item, last?.line),
      ...(purchasePrice && { purchasePrice, costPriceType }),
    });
  }
}

/** An item has got another rate: what was paid for it in all was so much without GST. */
export function followRate(shop: Shop, item: ItemRow): void {
  const last = boughtLines(shop).find(({ line }) => line.itemId === item.id);
  shop.items.change(item.id, { lastPurchasePrice: lastCost(item, last?.line) });
}

/** Without GST. */
export const goodsCost = ({ lines }: Pick<Delivery, "lines">): Paise =>
  sumPaise(lines.map(({ taxable }) => toPaise(taxable)));

const charged = (lines: readonly Goods[]): Paise =>
  sumPaise(lines.map(({ taxable, tax }) => toPaise(taxable) + toPaise(tax)));

/** What the supplier asks for a delivery, less the debit notes on it. */
export const goodsPayable = (shop: Shop, delivery: Delivery): Paise =>
  charged(delivery.lines) - sumPaise(returnsOf(shop, delivery.id).map(({ total }) => toPaise(total)));

export const returnsOf = (shop: Shop, receiptId: string) =>
  shop.purchaseReturns
    .all()
    .filter((made) => made.purchaseReceiptId === receiptId && made.status === "issued");

export const deliveriesFrom = (shop: Shop, supplierId: string, branches?: readonly string[]) =>
  sortedBy(
    shop.goodsReceipts
      .all()
      .filter((own) => own.supplierId === supplierId && (!branches || branches.includes(own.branchId))),
    ({ receivedAt, createdAt }) => receivedAt + createdAt,
  );

/** What the shop owes a supplier; below zero when it has paid in advance. */
export const payableTo = (shop: Shop, supplierId: string, branches?: readonly string[]): Paise =>
  -shop.books.balance({ supplier: supplierId, ...(branches && { branches }) });

/** How much of each delivery is unpaid. An advance, like a debit note on goods already paid, settles the oldest. */
export function duesTo(shop: Shop, supplierId: string, branches?: readonly string[]): Map<string, Paise> {
  const dues = deliveriesFrom(shop, supplierId, branches).map(({ id: key }) => ({
    key,
    outstanding: -shop.books.balance({ document: key }),
  }));
  const open = dues.filter(({ outstanding }) => outstanding > 0n);
  const onAccount =
    sumPaise(open.map(({ outstanding }) => outstanding)) - payableTo(shop, supplierId, branches);
  const settled = allocateOutstanding(open, onAccount);
  return new Map(dues.map(({ key, outstanding }) => [key, outstanding - (settled.get(key) ?? 0n)]));
}

/** Unpaid deliveries, the oldest first. */
export const openDeliveries = (shop: Shop, supplierId: string) =>
  [...duesTo(shop, supplierId)].flatMap(([key, outstanding]) =>
    outstanding > 0n ? { key, outstanding } : [],
  );

export function paymentStatus(due: Paise, payable: Paise): ReceiptPaymentStatus {
  if (due <= 0n) return "paid";
  return due < payable ? "partial" : "pending";
}

const corrected = (isEdit: boolean) => (isEdit ? ", corrected" : "");

/** The goods at their cost on the shelf, the input credit, and the debt. */
export function postDelivery(call: Call, delivery: Delivery, worth: Paise, isEdit = false): void {
  const { shop } = call;
  const { id, receiptNumber: number, branchId, supplierId } = delivery;
  const date = isEdit ? businessDate(call.now) : delivery.receivedAt.slice(0, 10);
  const supplier = shop.suppliers.get(supplierId)?.name;
  const document = {
    id,
    number,
    branchId,
    date,
    narration: `Goods received from ${supplier}${corrected(isEdit)}`,
  };
  const creditors = accountFor(shop, "accounts_payable");
  post(call, isEdit ? "purchase_receipt_edit" : "purchase_receipt", document, [
    ...goodsLines(shop, worth, sumPaise(delivery.lines.map((line) => costOfGoods(delivery, line)))),
    ...inputCredit(shop, delivery, delivery.lines),
    { accountId: creditors, paise: -charged(delivery.lines), supplierId, documentId: id },
  ]);
}

const inputCredit = (shop: Shop, { taxType, supplyKind }: Delivery, lines: readonly Goods[]): Line[] =>
  taxType === "gst_itc"
    ? lines.flatMap(({ tax, gstRate }) => taxLines(shop, "input", toPaise(tax), gstRate, supplyKind))
    : [];

/** A debit note lowers the debt by what was charged, and the stock by what the goods were worth there. */
export function postDebitNote(
  call: Call,
  note: OfBranch<PurchaseReturnResponse>,
  delivery: Delivery,
  worth: Paise,
  isEdit: boolean,
): void {
  const { shop } = call;
  const { id, returnNumber: number, branchId, supplierId } = note;
  const date = isEdit ? businessDate(call.now) : note.returnDate;
  const document = {
    id,
    number,
    branchId,
    date,
    narration: `Sent back to ${note.supplierName}${corrected(isEdit)}`,
  };
  const goods = note.lines.map(({ gstRate, taxableValue: taxable, taxAmount: tax }) => {
    return { gstRate: gstRate ?? "0", taxable, tax };
  });
  const creditors = accountFor(shop, "accounts_payable");
  post(call, isEdit ? "purchase_return_edit" : "purchase_return", document, [
    { accountId: creditors, paise: charged(goods), supplierId, documentId: delivery.id },
    ...goodsLines(shop, -worth, -sumPaise(goods.map((line) => costOfGoods(delivery, line)))),
    ...negated(inputCredit(shop, delivery, goods)),
  ]);
}

export function postSupplierPayment(
  call: Call,
  payment: SupplierPayment,
  shares: ReadonlyMap<string, Paise>,
  isEdit = false,
) {
  const { shop } = call;
  const { id, number, branchId, supplierId, moneyAccountId } = payment;
  const date = isEdit ? businessDate(call.now) : payment.date;
  const document = {
    id,
    number,
    branchId,
    date,
    narration: `Paid to ${shop.suppliers.get(supplierId)?.name}${corrected(isEdit)}`,
  };
  const creditor = { accountId: accountFor(shop, "accounts_payable"), supplierId };
  const paise = toPaise(payment.amount);
  return post(call, isEdit ? "supplier_payment_edit" : "supplier_payment", document, [
    ...settling(creditor, paise, shares),
    { accountId: moneyAccountId, paise: -paise },
  ]);
}
