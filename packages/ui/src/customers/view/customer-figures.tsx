import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { formatDateIN } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { advanceText } from "#ui/data/customers.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { BALANCE_TONE_CLASSES, formatBalance, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { memberSinceText } from "./member-since.ts";

/** What a customer owes and has bought so far; while nobody knows, no zero claims that it is nothing. */
export function CustomerFigures({ customer }: { customer: CustomerWithBalanceResponse }) {
  const stats = useRead(api.customers.stats, customer.id).data;
  const since = stats?.firstBillAt ?? customer.createdAt;
  const balance = formatBalance(customer.balanceDue, true);
  return (
    <RecordFigures>
      <RecordFigure
        label={translate("customers.financials.outstanding")}
        value={balance.text}
        tone={BALANCE_TONE_CLASSES[balance.tone]}
        sub={balance.tone === "advance" ? undefined : advanceText(customer)}
      />
      <RecordFigure
        label={translate("customers.viewModal.lifetimeSpend")}
        value={formatRupeesRounded(stats?.lifetimeSpend)}
        sub={translate("customers.viewModal.lifetime")}
      />
      <RecordFigure
        label={translate("customers.viewModal.totalOrders")}
        value={String(stats?.totalOrders ?? "-")}
        sub={translate("customers.viewModal.invoices")}
      />
      <RecordFigure
        label={translate("customers.viewModal.avgOrder")}
        value={formatRupeesRounded(stats?.avgOrder)}
        sub={translate("customers.viewModal.perInvoice")}
      />
      <RecordFigure
        label={translate("customers.viewModal.memberSince")}
        value={formatDateIN(new Date(since), { month: "short", year: "numeric" })}
        sub={memberSinceText(since)}
      />
    </RecordFigures>
  );
}
