import { canSellOnCredit } from "#shared/documents/settlement.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { useSalespersonList } from "#ui/data/salespersons.ts";
import { aheadNote } from "#ui/kit/fields/faults.ts";
import { initialPaymentMethod } from "#ui/kit/payment/split-payment.ts";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";
import {
  belowFloorMessage,
  blockingCapBreach,
  discountCapBreach,
  discountCapMessage,
  overspentPointsMessage,
  validateBillForSave,
} from "../cart/checks.ts";
import type { CartTotals } from "../cart/totals.ts";
import type { useBillDetailsState } from "../cart/use-bill-details.ts";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";
import { missingBillFieldLabels, useBillFieldRules } from "./details/field-specs.ts";

type BillToCheck = Pick<
  OpenBillState,
  "lines" | "customer" | "party" | "salespersonId" | "docType" | "documentDate" | "issued"
>;

/** Whether a bill has to name its salesperson. Where nobody can be chosen, that must not keep the goods at the till. */
function useSalespersonRequired(): boolean {
  const isRequired = useSalespersonFieldMode() === "required";
  const isOffline = useOfflineMode();
  // As the bill's own field reads them.
  const { data: offered } = useSalespersonList({ status: "active", search: "" }, { enabled: isRequired });
  return isRequired && !(isOffline && !offered);
}

/** What the shop's rules say to the open bill: whether it may be saved, and how it may be paid. */
export function useBillChecks(
  { lines, customer, party, salespersonId, docType, documentDate, issued }: BillToCheck,
  details: Pick<ReturnType<typeof useBillDetailsState>, "fieldValues" | "missingCustom">,
  totals: CartTotals,
  policy: BillingPolicy,
) {
  const rules = useBillFieldRules();
  const salespersonRequired = useSalespersonRequired();
  const creditAllowed = canSellOnCredit({
    hasCustomer: customer !== null,
    allowWalkInCredit: policy.allowWalkInCredit,
    name: party.name,
    phone: party.phone,
  });
  const breach = discountCapBreach(lines, totals, policy);
  const { stockNotice } = useStockGuard();
  // Goods that are only offered, or that have left already, take nothing from the shelf.
  const takesStock = docType === "invoice" && !issued;
  return {
    blockedReason:
      validateBillForSave({
        lines,
        party,
        policy,
        capBreach: blockingCapBreach(lines, totals, policy),
        salespersonRequired,
        salespersonId,
        missingFields: [...missingBillFieldLabels(rules, details.fieldValues), ...details.missingCustom],
      }) ?? overspentPointsMessage(issued, totals),
    softNotice:
      (breach && discountCapMessage(breach, policy)) ??
      aheadNote(documentDate ?? "") ??
      (policy.minSellingPrice === "warn" ? belowFloorMessage(lines, policy) : null) ??
      (takesStock ? stockNotice(lines) : null),
    creditAllowed,
    paymentMode: initialPaymentMethod(customer?.defaultPaymentMode, policy.defaultPaymentMode, creditAllowed),
  };
}
