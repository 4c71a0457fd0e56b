import type { BillResponse } from "#shared/commerce/bills.ts";
import { businessDate, formatDateIN, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";

type Dated = Pick<BillResponse, "invoiceDate" | "finalizedAt" | "createdAt">;

/** The day on the bill, and when it was issued: one made offline was there before the server had it. */
export function billDay({ invoiceDate, finalizedAt, createdAt }: Dated) {
  const issued = new Date(finalizedAt ?? createdAt);
  const issuedOn = businessDate(issued);
  const day = invoiceDate && !Number.isNaN(Date.parse(invoiceDate)) ? invoiceDate.slice(0, 10) : issuedOn;
  const note =
    day === issuedOn
      ? formatDateIN(issued, { hour: "numeric", minute: "2-digit", hour12: true })
      : `${translate("billing.bills.issuedOn")} ${formatDateIN(issued, { day: "2-digit", month: "short" })}`;
  return { day: formatDayMonthYear(day), note };
}
