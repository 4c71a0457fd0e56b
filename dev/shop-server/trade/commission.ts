import type { CommissionEntryResponse } from "#shared/commerce/commission.ts";
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import { divRound, rateToBps, toMilli, toPaise, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import type { BillRow, Shop } from "../store.ts";
import { lesser } from "./bills.ts";
import { returnableLines } from "./returns.ts";

/** A tiered plan earns at its first slab here; the monthly climb is the real server's work. */
function earned(plan: CommissionPlanResponse, basis: string): { amount: bigint; rate: string | null } {
  if (plan.type === "flat") return { amount: toPaise(plan.flatAmount ?? "0"), rate: null };
  const rate = plan.type === "percentage" ? plan.percentageRate : plan.tieredSlabs[0]?.ratePercent;
  return { amount: divRound(toPaise(basis) * rateToBps(rate ?? "0"), 10_000n), rate: rate ?? null };
}

/** Nothing was sold in the end: the bill is void, or all its goods came back. */
const isUndone = (shop: Shop, bill: BillRow) =>
  bill.status === "voided" ||
  returnableLines(shop, bill).every((line) => toMilli(line.quantityReturnable) === 0n);

export function commissionEntries(call: Call): CommissionEntryResponse[] {
  const { shop } = call;
  const paid = new Map<string, bigint>();
  for (const payout of shop.commissionPayouts.all()) {
    paid.set(payout.salespersonId, (paid.get(payout.salespersonId) ?? 0n) + toPaise(payout.amount));
  }
  return shop.bills.all().flatMap((bill): CommissionEntryResponse[] => {
    const salesperson = shop.salespersons.get(bill.salespersonId);
    const plan = shop.commissionPlans.get(salesperson?.commissionPlanId);
    if (!salesperson || !plan || bill.status === "draft") return [];
    const basisAmount = plan.basisGst === "incl" ? bill.total : bill.subtotal;
    const { amount, rate } = earned(plan, basisAmount);
    const isReversed = isUndone(shop, bill);
    const left = paid.get(salesperson.id) ?? 0n;
    const covered = isReversed ? 0n : lesser(left, amount);
    paid.set(salesperson.id, left - covered);
    const open = covered === amount ? "paid" : covered > 0n ? "partly_paid" : "unpaid";
    return [
      {
        id: bill.id,
        billId: bill.id,
        billNumber: bill.billNumber,
        billDate: bill.invoiceDate,
        customerName: bill.customerName,
        salespersonId: salesperson.id,
        salespersonName: salesperson.name,
        basisAmount,
        rateApplied: rate,
        commissionAmount: toRupees(amount),
        status: isReversed ? "reversed" : open,
        paidAmount: toRupees(covered),
        earnedAt: bill.finalizedAt ?? bill.createdAt,
        planName: plan.name,
      },
    ];
  });
}
