import type {
  SupplierOutstandingReceipt,
  SupplierSummaryResponse,
} from "#shared/commerce/supplier-summary.ts";
import { computedPaise, type Paise, toPaiseSigned } from "#shared/money/paise.ts";

/** What is paid for; a delivery or an order is settled before the others. */
export interface SupplierPayment {
  supplier: { supplierId: string; supplierName: string };
  receipt?: { id: string; receiptNumber: string } | null;
  /** `balance`: what the order comes to beyond what was paid; part of it is no debt before the goods come. */
  order?: { poNumber: string; balance?: string } | null;
  /** What a list of one branch says is owed: the supplier may be owed more elsewhere. */
  listed?: { due: string; branchIds: readonly (string | null | undefined)[] };
}

type Chosen = Omit<SupplierPayment, "supplier">;

function isChosen(delivery: SupplierOutstandingReceipt, { receipt, order, listed }: Chosen): boolean {
  if (receipt) return delivery.purchaseReceiptId === receipt.id;
  if (order) return delivery.poNumber === order.poNumber;
  return listed?.branchIds.includes(delivery.branchId) ?? false;
}

/** The delivery, order or branch that was chosen, then the others as they come. */
export function chosenFirst(
  deliveries: readonly SupplierOutstandingReceipt[],
  chosen: Chosen,
): SupplierOutstandingReceipt[] {
  const isFirst = (delivery: SupplierOutstandingReceipt) => isChosen(delivery, chosen);
  return [...deliveries.filter(isFirst), ...deliveries.filter((delivery) => !isFirst(delivery))];
}

/** What is paid for, as the books have it now; below zero for a supplier who holds an advance. */
export function owedFor({ payable, outstanding }: SupplierSummaryResponse, chosen: Chosen): Paise {
  if (!chosen.receipt && !chosen.order) {
    const owed = toPaiseSigned(payable);
    const listed = toPaiseSigned(chosen.listed?.due ?? payable);
    // Part of it, or more, may have been paid since the list was read.
    if (listed > owed) return owed;
    return listed;
  }
  return outstanding
    .filter((delivery) => isChosen(delivery, chosen))
    .reduce((sum, delivery) => sum + computedPaise(delivery.outstanding), 0n);
}

/** The most that may be paid: what is owed in all, and ahead of the goods what is still to come on the order. */
export function mostPayable(summary: SupplierSummaryResponse, chosen: Chosen): Paise {
  const payable = toPaiseSigned(summary.payable);
  const ahead = chosen.order ? toPaiseSigned(chosen.order.balance ?? "0") - owedFor(summary, chosen) : 0n;
  return payable + (ahead > 0n ? ahead : 0n);
}
