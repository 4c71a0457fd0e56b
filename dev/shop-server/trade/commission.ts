import type { CommissionEntryResponse } from "#shared/commerce/commission.ts";
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import { divRound, rateToBps, toPaise, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import type { BillRow } from "../store.ts";
import { lesser } from "./bills.ts";

/** A tiered plan earns at its first slab here; the monthly climb is the real server's work. */
function earned(plan: CommissionPlanResponse, bill: BillRow): { amount: bigint; rate: string | null } {
  if (plan.type === "flat") return { amount: toPaise(plan.flatAmount ?? "0"), rate: null };
  const rate = plan.type === "percentage" ? plan.percentageRate : plan.tieredSlabs[0]?.ratePercent;
  const basis = toPaise(plan.basisGst === "incl" ? bill.total : bill.subtotal);
  return { amount: divRound(basis * rateToBps(rate ?? "0"), 10_000n), rate: rate ?? null };
}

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
    const { amount, rate } = earned(plan, bill);
    const left = paid.get(salesperson.id) ?? 0n;
    const covered = bill.status === "voided" ? 0n : lesser(left, amount);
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
        basisAmount: bill.subtotal,
        rateApplied: rate,
        commissionAmount: toRupees(amount),
        status: bill.status === "voided" ? "reversed" : open,
        paidAmount: toRupees(covered),
        earnedAt: bill.finalizedAt ?? bill.createdAt,
        planName: plan.name,
      },
    ];
  });
}
