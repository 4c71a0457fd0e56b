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

export const invoiceAgeLabel = (days: number) =>
  pluralize(days, translate("accounting.ar.day"), translate("accounting.ar.days"));

/** "in 3 days", "1 day late" */
export const nextDueLabel = (days: number) =>
  days < 0
    ? pluralize(-days, translate("accounting.ap.dayLate"), translate("accounting.ap.daysLate"))
    : `${translate("accounting.ap.inDays")} ${pluralize(days, translate("accounting.ap.day"), translate("accounting.ap.days"))}`;
