import { randomUUID } from "node:crypto";
import { resolveMoneyAccount } from "#shared/accounting/money-accounts.ts";
import type { PaymentInput, PaymentResponse } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { StockReason } from "#shared/commerce/stock.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { financialYearOf } from "#shared/rules/business-date.ts";
import { billDiscountBase, grossOf } from "#shared/rules/computation.ts";
import type { Call } from "../call.ts";
import { conflict, invalid } from "../refusal.ts";
import type { BillRow, Shop } from "../store.ts";
import { registerWalkIn } from "./customers.ts";
import { bookPoints } from "./loyalty.ts";
import { takeNumber } from "./numbers.ts";
import { thousandthsOf } from "./quantities.ts";
import { stockOf, takeStock, tracksStock } from "./stock.ts";

const CAP_MARGIN = 0.001;

/** What the counter checks before it saves, the server checks again when a bill is issued. */
export function checkIssue(call: Call, bill: BillRow): void {
  const { billing, inventory } = call.settings;
  const billedAs = call.shop.estimates.get(bill.convertedFromEstimateId)?.convertedBillId;
  if (billedAs && billedAs !== bill.id) throw conflict("The estimate of this bill has been billed already");
  if (bill.items.length === 0) throw invalid("Add an item to save this bill");
  if (billing.requireCustomerNameOnBill && !bill.customerName)
    throw invalid("This shop's bills need a customer name");
  if (billing.requireCustomerPhoneOnBill && !bill.customerPhone)
    throw invalid("This shop's bills need a phone number");

  if (!bill.customerId && paidOn(bill) < toPaise(bill.total)) {
    const isKnown = billing.allowWalkInCredit !== false && bill.customerName && bill.customerPhone;
    if (!isKnown) throw invalid("Credit needs a customer on the bill");
  }

  if (billing.discountLimitEnforcement === "block" && !call.may("billing.discount.override")) {
    const isOver = (discount: string, base: bigint, cap: number) =>
      base > 0n && (Number(toPaise(discount)) / Number(base)) * 100 > cap + CAP_MARGIN;
    if (
      bill.items.some((line) =>
        isOver(line.discountAmount, grossOf(line), billing.maxItemDiscountPercent ?? 100),
      )
    ) {
      throw invalid(`A line discount is over this shop's cap of ${billing.maxItemDiscountPercent}%`);
    }
    const base = toPaise(
      billDiscountBase(bill.items, billing.discountTaxMode ?? "beforeTax", bill.pointsDiscount),
    );
    if (isOver(bill.discountAmount, base, billing.maxCartDiscountPercent ?? 100)) {
      throw invalid(`The bill discount is over this shop's cap of ${billing.maxCartDiscountPercent}%`);
    }
  }

  if (inventory.outOfStockPolicy !== "block" || call.may("billing.stock.override")) return;
  const wanted = new Map<string, number>();
  for (const { itemId, baseQuantity } of bill.items) {
    if (itemId) wanted.set(itemId, (wanted.get(itemId) ?? 0) + thousandthsOf(baseQuantity));
  }
  for (const [itemId, quantity] of wanted) {
    const item = call.shop.items.get(itemId);
    if (tracksStock(item) && quantity > stockOf(call.shop, itemId, [bill.branchId])) {
      throw invalid(`There is not enough ${item.name} in stock`);
    }
  }
}

/** Numbers a draft and books it. */
export function issueBill(call: Call, draft: BillRow): BillRow {
  const { number, seriesCode, seq } = takeNumber(call, "invoice", draft.branchId, draft.invoiceSeriesId);
  return bookBill(call, {
    ...draft,
    status: "finalized",
    billNumber: number,
    number: { seriesCode, financialYear: financialYearOf(call.now), seq },
    billedByName: call.person.name,
    finalizedAt: call.time,
  });
}

/** Everything that issuing a bill sets off. The number, the time and the payments are on the bill already. */
export function bookBill(call: Call, bill: BillRow): BillRow {
  const { shop, settings, time } = call;
  const customerId =
    bill.customerId ?? (settings.billing.autoRegisterWalkIn ? registerWalkIn(call, bill) : null);
  const issued = settled({ ...bill, customerId });
  takeGoods(call, issued, "sale");
  owe(shop, customerId, toPaise(issued.total) - paidOn(issued));
  bookPoints(shop, settings, issued, time);
  for (const payment of issued.payments) receiveMoney(shop, payment.moneyAccountId, toPaise(payment.amount));

  const series = shop.invoiceSeries.get(issued.invoiceSeriesId);
  if (series && !series.used) shop.invoiceSeries.change(series.id, { used: true });
  if (shop.estimates.get(issued.convertedFromEstimateId)) {
    shop.estimates.change(issued.convertedFromEstimateId ?? "", {
      status: "converted",
      convertedBillId: issued.id,
    });
  }
  return shop.bills.put(issued);
}

export function takeGoods(call: Call, bill: BillRow, reason: StockReason): void {
  const policy = call.settings.inventory.batchPickPolicy ?? "oldest";
  const cause = {
    reason,
    sourceType: "bill",
    sourceId: bill.id,
    reference: bill.billNumber,
    time: call.time,
  };
  for (const { itemId, baseQuantity, batchId } of bill.items) {
    if (!itemId || !tracksStock(call.shop.items.get(itemId))) continue;
    const quantity = thousandthsOf(baseQuantity);
    takeStock(call.shop, { itemId, branchId: bill.branchId, quantity, policy, batchId }, cause);
  }
}

export const paidOn = (bill: Pick<BillDetailResponse, "payments">) =>
  bill.payments.reduce((sum, payment) => sum + toPaise(payment.amount), 0n);

export function lesser(a: bigint, b: bigint): bigint {
  if (a < b) return a;
  return b;
}

/** The bill with what is paid and due worked out from its payments and the receipts allocated to it. */
export function settled(bill: BillRow): BillRow {
  const total = toPaise(bill.total);
  const given = paidOn(bill) + toPaise(bill.allocated);
  const paid = lesser(given, total);
  const due = bill.status === "voided" ? 0n : total - paid;
  return { ...bill, amountPaid: toRupees(paid), balanceDue: toRupees(due) };
}

export function owe(shop: Shop, customerId: string | null, paise: bigint): void {
  if (!customerId || paise === 0n) return;
  const { balance } = shop.customers.find(customerId);
  shop.customers.change(customerId, { balance: toRupees(toPaiseSigned(balance) + paise) });
}

export function receiveMoney(shop: Shop, moneyAccountId: string | null, paise: bigint): void {
  const account = shop.moneyAccounts.get(moneyAccountId);
  // Not a change that counters or settings should hear of.
  if (account) account.balance = toRupees(toPaiseSigned(account.balance ?? "0") + paise);
}

export function paymentOf(call: Call, branchId: string, input: PaymentInput): PaymentResponse {
  const { moneyAccounts, accounting } = call.settings;
  const routed = resolveMoneyAccount(moneyAccounts, accounting.moneyRouting, branchId, "in", input.method);
  return {
    id: randomUUID(),
    method: input.method,
    amount: toRupees(toPaise(input.amount)),
    reference: input.reference ?? null,
    createdByName: call.person.name,
    createdAt: call.time,
    moneyAccountId: input.moneyAccountId ?? routed?.id ?? null,
  };
}
