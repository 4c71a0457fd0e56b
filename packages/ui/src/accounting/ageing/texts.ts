import { pluralize, translate } from "#ui/i18n/translate.ts";

export const receivablePartyCountLabel = (count: number) =>
  pluralize(count, translate("accounting.ar.customerWord"), translate("accounting.ar.customersWord"));

export const payablePartyCountLabel = (count: number) =>
  pluralize(count, translate("accounting.ap.supplierWord"), translate("accounting.ap.suppliersWord"));

/** The older an open invoice, the more it needs a call. */
export function oldestInvoiceTone(days: number) {
  if (days <= 7) return "success";
  return days <= 60 ? "warning" : "error";
}

export function nextDueTone(days: number) {
  if (days < 0) return "error";
  return days <= 7 ? "warning" : "success";
}

/** "in 3 days", "3 days late" */
export const nextDueLabel = (days: number) =>
  days < 0
    ? `${-days} ${translate("accounting.ap.daysLate")}`
    : `${translate("accounting.ap.inDays")} ${days} ${translate("accounting.ap.days")}`;
