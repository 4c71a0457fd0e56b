/*
 * Joins the shop's settings with three permissions of the user into one billing policy. The result
 * is kept until one of these inputs changes, so screens can rely on the same object between
 * renders.
 */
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
  const canOverrideDiscount = usePermission("billing.discount.override");
  return useMemo(
    () => resolveBillingPolicy(billing, { canEditPrice, canEditIssued, canOverrideDiscount }, company),
    [billing, company, canEditPrice, canEditIssued, canOverrideDiscount],
  );
}

/**
 * A draft is open to editing whatever the policy says; a finalized bill needs both the setting and
 * the right, and any other status is refused.
 */
export const billEditAllowed = (policy: BillingPolicy, status: BillStatus) =>
  status === "draft" || (status === "finalized" && policy.allowInvoiceEditing);
