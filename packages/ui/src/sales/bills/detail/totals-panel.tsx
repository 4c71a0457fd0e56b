import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailValue } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { BillBranchLine, BillCustomer, BillSeriesLine } from "./bill-facts.tsx";
import { BillDocumentDetails } from "./document-details.tsx";
import { gstModeText } from "./figures.ts";
import { BillPayments } from "./payments.tsx";
import { BillReturnsSummary } from "./returns.tsx";
import { BalanceDueBox } from "./settlement.tsx";
import { BillTotals } from "./totals.tsx";
import type { ShownBill } from "./use-bill-detail.ts";

const gstModeOf = ({ taxPolicy, items }: BillDetailResponse) =>
  taxPolicy === "regular" ? gstModeText(items) : translate(`billing.taxPolicy.${taxPolicy}`);

/** Everything about a whole bill but its lines. */
export function BillTotalsPanel({ shown }: { shown: ShownBill }) {
  const { bill, returns } = shown;
  const { invoiceDate, dueDate } = bill;
  return (
    <>
      <BalanceDueBox bill={bill} />
      <DetailBlock label={translate("billing.pos.customer")}>
        <BillCustomer bill={bill} guide="billing.bills.exp-customer" />
        {!bill.customerId && <p className="text-ink-3">{translate("billing.bills.walkInSale")}</p>}
      </DetailBlock>
      <BillDocumentDetails bill={bill} />
      <DetailBlock label={translate("billing.bills.invoiceDetails")}>
        <DetailValue
          label={translate("billing.pos.date")}
          value={invoiceDate && formatDayMonthYear(invoiceDate)}
        />
        <DetailValue
          label={translate("billing.bills.fieldType")}
          value={translate("billing.bills.posInvoice")}
        />
        <BillBranchLine bill={bill} />
        <BillSeriesLine bill={bill} />
        <DetailValue label={translate("billing.bills.fieldBilledBy")} value={bill.billedByName} />
        <DetailValue label={translate("billing.bills.gstMode")} value={gstModeOf(bill)} />
        <DetailValue
          label={translate("billing.bills.dueDate")}
          value={dueDate && formatDayMonthYear(dueDate)}
        />
      </DetailBlock>
      <DetailBlock label={translate("billing.bills.taxTotals")}>
        <BillTotals bill={bill} />
      </DetailBlock>
      <BillPayments shown={shown} />
      <BillReturnsSummary returns={returns} />
    </>
  );
}
