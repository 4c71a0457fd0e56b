import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { canSellOnCredit } from "#shared/documents/settlement.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { initialPaymentMethod } from "#ui/payments/split-payment.ts";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";
import { belowFloorMessage, blockingCapBreach, validateBillForSave } from "../cart/checks.ts";
import type { CartLine } from "../cart/line.ts";
import type { BillParty } from "../cart/party.ts";
import type { CartTotals } from "../cart/totals.ts";
import type { useBillDetailsState } from "../cart/use-bill-details.ts";
import { missingBillFieldLabels, useBillFieldRules } from "./details/field-specs.ts";

interface BillToCheck {
  lines: readonly CartLine[];
  customer: CustomerResponse | null;
  salespersonId: string;
}

/** What the shop's rules say to the open bill: whether it may be saved, and how it may be paid. */
export function useBillChecks(
  { lines, customer, salespersonId }: BillToCheck,
  party: BillParty,
  details: ReturnType<typeof useBillDetailsState>,
  totals: CartTotals,
  policy: BillingPolicy,
) {
  const rules = useBillFieldRules();
  const salespersonRequired = useSalespersonFieldMode() === "required";
  const creditAllowed = canSellOnCredit({
    hasCustomer: customer !== null,
    allowWalkInCredit: policy.allowWalkInCredit,
    name: party.name,
    phone: party.phone,
  });
  return {
    blockedReason: validateBillForSave({
      lines,
      party: { ...party, phone: party.phone || (customer?.phone ?? "") },
      policy,
      capBreach: blockingCapBreach(lines, totals, policy),
      salespersonRequired,
      salespersonId,
      missingFields: [...missingBillFieldLabels(rules, details.fieldValues), ...details.missingCustom],
    }),
    softNotice: policy.minSellingPrice === "warn" ? belowFloorMessage(lines, policy) : null,
    creditAllowed,
    paymentMode: initialPaymentMethod(customer?.defaultPaymentMode, policy.defaultPaymentMode, creditAllowed),
  };
}
