import { useMemo } from "react";
import type { BillStatus } from "#shared/commerce/bills.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { type BillingPolicy, resolveBillingPolicy } from "./billing-rules.ts";
import { useSettings } from "./settings.ts";

/** The rules of billing as they hold for the person at the counter. */
export function useBillingPolicy(): BillingPolicy {
  const { billing, company } = useSettings();
  const canEditPrice = usePermission("billing.price.edit");
  const canEditIssued = usePermission("billing.invoice.edit_issued");
  return useMemo(
    () => resolveBillingPolicy(billing, { canEditPrice, canEditIssued }, company),
    [billing, company, canEditPrice, canEditIssued],
  );
}

export const billEditAllowed = (policy: BillingPolicy, status: BillStatus) =>
  status === "draft" || (status === "finalized" && policy.allowInvoiceEditing);
