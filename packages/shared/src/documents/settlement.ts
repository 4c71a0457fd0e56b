import {
  computedPaise,
  lesser,
  type Paise,
  sumPaise,
  toMilli,
  toPaise,
  toPaiseSigned,
  toRupees,
} from "#shared/money/paise.ts";

const above = (amount: Paise, limit: Paise) => (amount > limit ? amount - limit : 0n);

/** Whether what is left unpaid may stand on account. */
export function canSellOnCredit(buyer: {
  hasCustomer: boolean;
  allowWalkInCredit: boolean;
  name: string;
  phone: string;
}): boolean {
  return (
    buyer.hasCustomer || (buyer.allowWalkInCredit && buyer.name.trim() !== "" && buyer.phone.trim() !== "")
  );
}

/**
 * What stands over when a bill's total falls below what was paid: `release` of the money that receipts and
 * store credit put on it, `excess` of the money taken at the counter.
 */
export function paymentExcess(bill: { total: Paise; tendered: Paise; allocated: Paise }): {
  release: Paise;
  excess: Paise;
} {
  const release = above(bill.allocated, bill.total);
  const stillDue = bill.total - (bill.allocated - release);
  return { release, excess: above(bill.tendered, stillDue) };
}

export function editedBillExcess(bill: {
  total: string;
  tenders: readonly { amount: string }[];
  allocated: string;
}): string {
  const { excess } = paymentExcess({
    total: computedPaise(bill.total),
    tendered: sumPaise(bill.tenders.map((tender) => toPaise(tender.amount))),
    allocated: toPaise(bill.allocated),
  });
  return toRupees(excess);
}

export const RETURN_VOIDED_STATUS = "voided";
const UNDONE_RETURNS: readonly string[] = [RETURN_VOIDED_STATUS, "deleted"];

export interface ReturnsSettlement {
  total: string;
  returned: string;
  netTotal: string;
  paid: string;
  refunded: string;
  toAccount: string;
  /** What settled the invoice besides its own payments and returns: a receipt, another return's credit. */
  otherCredit: string;
  /** Paid beyond what the invoice comes to by now, and not given back: it is on the customer's account. */
  kept: string;
  cleared: string;
  balanceDue: string;
  hasReturns: boolean;
}

/** How an invoice stands after its returns. The counter's own copy of a bill holds no payments: null. */
export function returnsSettlement(
  bill: { total: string; amountPaid: string; payments: readonly { amount: string }[] | null },
  returns: readonly {
    status: string;
    total: string;
    appliedToInvoice: string;
    refundMethod: string;
    refunded: string;
  }[],
): ReturnsSettlement {
  const live = returns.filter((goods) => !UNDONE_RETURNS.includes(goods.status));
  const amounts = (texts: readonly string[]) => sumPaise(texts.map(toPaiseSigned));
  const toCustomer = live.filter((goods) => goods.refundMethod !== "credit");
  const toAccount = live.filter((goods) => goods.refundMethod === "credit");

  const total = toPaiseSigned(bill.total);
  const settled = toPaiseSigned(bill.amountPaid);
  const returned = amounts(live.map((goods) => goods.total));
  const cleared = amounts(live.map((goods) => goods.appliedToInvoice));
  const paid = bill.payments
    ? amounts(bill.payments.map((payment) => payment.amount))
    : above(settled, cleared);

  const [refunded, credited] = [toCustomer, toAccount].map((some) =>
    amounts(some.map((goods) => goods.refunded)),
  ) as [Paise, Paise];

  return {
    total: toRupees(total),
    returned: toRupees(returned),
    netTotal: toRupees(total - returned),
    paid: toRupees(paid),
    refunded: toRupees(refunded),
    toAccount: toRupees(credited),
    kept: toRupees(above(paid, total - returned + refunded + credited)),
    otherCredit: toRupees(above(settled, paid + cleared)),
    cleared: toRupees(cleared),
    balanceDue: toRupees(above(total, settled)),
    hasReturns: live.length > 0,
  };
}

export function returnsWholeBill(rows: readonly { quantity: string; returnable: string }[]): boolean {
  return rows.every((row) => toMilli(row.quantity) === toMilli(row.returnable));
}

/** A bill's round-off comes back only with the whole bill, and takes no more than the last goods are worth. */
export function returnRoundOffShare(roundOff: string, wholeBill: boolean, goods: Paise): Paise {
  const share = wholeBill ? toPaiseSigned(roundOff) : 0n;
  return share < -goods ? -goods : share;
}

/** Spreads a payment over what is owed, in the order given; a row that gets nothing is left out. */
export function allocateOutstanding(
  rows: readonly { key: string; outstanding: Paise }[],
  amount: Paise,
): Map<string, Paise> {
  const shares = new Map<string, Paise>();
  let left = amount;
  for (const { key, outstanding } of rows) {
    const share = lesser(outstanding, left);
    if (share <= 0n) continue;
    shares.set(key, share);
    left -= share;
  }
  return shares;
}

export interface Allocation {
  key: string;
  paise: Paise;
}

/** Says which tender pays which share: the first tender fills the first shares. */
export function splitAllocationsOverTenders<Method extends string>(
  tenders: readonly { method: Method; paise: Paise }[],
  allocations: readonly Allocation[],
): { method: Method; paise: Paise; allocations: Allocation[] }[] {
  const open = allocations.filter((share) => share.paise > 0n).map((share) => ({ ...share }));
  return tenders.map(({ method, paise }) => {
    const paid: Allocation[] = [];
    let left = paise;
    while (left > 0n && open[0]) {
      const part = lesser(open[0].paise, left);
      paid.push({ key: open[0].key, paise: part });
      left -= part;
      open[0].paise -= part;
      if (open[0].paise === 0n) open.shift();
    }
    return { method, paise, allocations: paid };
  });
}
