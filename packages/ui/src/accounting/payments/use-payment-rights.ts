/*
 * Joins the server's flags on a payment row, the shop's document editing rule and the person's
 * permissions into yes or no answers about payments.
 */
import type { PaymentRow } from "#shared/commerce/payments.ts";
import { documentEditRuleFor } from "#shared/settings/billing.ts";
import { useSettings } from "#ui/data/settings.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";

/** What this person may do with payments. The server has marked which ones allow it. */
export function usePaymentRights() {
  const isPermitted = usePermissionChecker();
  const rule = documentEditRuleFor(useSettings().billing.documentEditing, "payment");
  const canPay = isPermitted("accounting.payable.pay");
  // Shared by edits and deletes. A supplier payment needs canPay on top of the edit permission;
  // other kinds do not.
  const changes = (row: PaymentRow) =>
    row.editable &&
    isPermitted("accounting.payment.edit_issued") &&
    (row.kind !== "supplier_payment" || canPay);
  return {
    canReceive: isPermitted("billing.payment.record"),
    canPay,
    // Here canPay replaces the invoice void permission for supplier payments, instead of adding to
    // it.
    voids: (row: PaymentRow) =>
      row.voidable && (row.kind === "supplier_payment" ? canPay : isPermitted("billing.invoice.void")),
    edits: (row: PaymentRow) => rule.allowEdit && changes(row),
    deletes: (row: PaymentRow) => rule.allowDelete && changes(row),
  };
}
