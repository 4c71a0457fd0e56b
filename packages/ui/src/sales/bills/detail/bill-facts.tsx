import { Link } from "react-router";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { useInvoiceSeriesLabel } from "#ui/data/invoice-series.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine } from "#ui/kit/record/detail-line.tsx";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";

/** Whom the bill went to; a known customer leads on to his profile. */
export function BillCustomer({ bill, guide }: { bill: BillDetailResponse; guide: string }) {
  const { customerId, customerName, customerPhone } = bill;
  const name = customerName || translate("billing.bills.walkIn");
  return (
    <>
      {customerId ? (
        <Link
          to={CUSTOMER_PATHS.view(customerId)}
          className="font-medium text-accent-ink hover:underline"
          {...guideId(guide)}
        >
          {name}
        </Link>
      ) : (
        <p className="font-medium">{name}</p>
      )}
      {customerPhone && <p className="text-ink-2">{customerPhone}</p>}
    </>
  );
}

/** Which series numbers the bill, if it is one of the shop's own. */
export function BillSeriesLine({ bill }: { bill: BillDetailResponse }) {
  const series = useInvoiceSeriesLabel(bill.invoiceSeriesId);
  return series && <DetailLine label={translate("invoiceSeries.series")}>{series}</DetailLine>;
}
