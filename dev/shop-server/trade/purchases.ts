import type { PurchaseReceiptResponse } from "#shared/commerce/goods-receipts.ts";
import type { ReceiptPaymentStatus } from "#shared/commerce/purchase-orders.ts";
import { lineGrossPaise, toPaise } from "#shared/money/paise.ts";
import { splitTax } from "#shared/rules/computation.ts";
import type { OfBranch, Shop } from "../store.ts";
import { lesser } from "./bills.ts";

type Receipt = OfBranch<PurchaseReceiptResponse>;

const sum = (amounts: bigint[]) => amounts.reduce((total, amount) => total + amount, 0n);

/** What a delivery costs without GST. */
export const goodsCost = (receipt: Receipt) =>
  sum(receipt.lines.map((line) => lineGrossPaise(line.quantityReceived, line.unitCost)));

export function goodsPayable(shop: Shop, receipt: Receipt): bigint {
  const withTax = receipt.lines.map((line) => {
    const cost = lineGrossPaise(line.quantityReceived, line.unitCost);
    const rate = receipt.taxType === "no_gst" ? "0" : (shop.items.get(line.itemId)?.gstRate ?? "0");
    return cost + splitTax(cost, rate, "exclusive").tax;
  });
  return sum(withTax) - returnedValue(shop, receipt.id);
}

export const returnsOf = (shop: Shop, receiptId: string) =>
  shop.purchaseReturns
    .all()
    .filter((made) => made.purchaseReceiptId === receiptId && made.status === "issued");

export const returnedValue = (shop: Shop, receiptId: string) =>
  sum(returnsOf(shop, receiptId).map((made) => toPaise(made.total)));

/** Without GST, as deliveries are valued. */
export const returnedCost = (shop: Shop, receiptId: string) =>
  sum(returnsOf(shop, receiptId).map((made) => toPaise(made.subtotal)));

/** Payments settle a supplier's deliveries in the order in which they came. */
export function paidByReceipt(shop: Shop, supplierId: string): Map<string, bigint> {
  let left = sum(
    shop.supplierPayments
      .all()
      .filter((payment) => payment.supplierId === supplierId && payment.status === "active")
      .map((payment) => toPaise(payment.amount)),
  );
  const paid = new Map<string, bigint>();
  for (const receipt of receiptsFrom(shop, supplierId)) {
    const payable = goodsPayable(shop, receipt);
    const share = lesser(left, payable);
    paid.set(receipt.id, share);
    left -= share;
  }
  return paid;
}

export const receiptsFrom = (shop: Shop, supplierId: string) =>
  shop.goodsReceipts.all().filter((receipt) => receipt.supplierId === supplierId);

export function payableTo(shop: Shop, supplierId: string): bigint {
  const paid = sum([...paidByReceipt(shop, supplierId).values()]);
  return sum(receiptsFrom(shop, supplierId).map((receipt) => goodsPayable(shop, receipt))) - paid;
}

export function paymentStatus(payable: bigint, paid: bigint): ReceiptPaymentStatus {
  if (paid >= payable) return "paid";
  return paid > 0n ? "partial" : "pending";
}
