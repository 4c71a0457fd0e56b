import { businessDate, formatDateIN, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";

/** The day on the bill, and when it was rung up. */
export function billDay({ invoiceDate, createdAt }: { invoiceDate: string | null; createdAt: string }) {
  const created = new Date(createdAt);
  const createdOn = businessDate(created);
  const day = invoiceDate && !Number.isNaN(Date.parse(invoiceDate)) ? invoiceDate.slice(0, 10) : createdOn;
  const note =
    day === createdOn
      ? formatDateIN(created, { hour: "numeric", minute: "2-digit", hour12: true })
      : `${translate("billing.bills.issuedOn")} ${formatDateIN(created, { day: "2-digit", month: "short" })}`;
  return { day: formatDayMonthYear(day), note };
}
