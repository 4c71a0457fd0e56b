import type { BillResponse } from "#shared/commerce/bills.ts";
import { businessDate, formatDateIN, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";

type Dated = Pick<BillResponse, "invoiceDate" | "finalizedAt" | "createdAt">;

const issuedAt = ({ finalizedAt, createdAt }: Dated) => new Date(finalizedAt ?? createdAt);

/** The day that its tax belongs to. */
export const billDate = (bill: Dated) =>
  bill.invoiceDate && !Number.isNaN(Date.parse(bill.invoiceDate))
    ? bill.invoiceDate.slice(0, 10)
    : businessDate(issuedAt(bill));

/** The day on the bill, and when it was issued: one made offline was there before the server had it. */
export function billDay(bill: Dated) {
  const issued = issuedAt(bill);
  const day = billDate(bill);
  const note =
    day === businessDate(issued)
      ? formatDateIN(issued, { hour: "numeric", minute: "2-digit", hour12: true })
      : `${translate("billing.bills.issuedOn")} ${formatDateIN(issued, { day: "2-digit", month: "short" })}`;
  return { day: formatDayMonthYear(day), note };
}
