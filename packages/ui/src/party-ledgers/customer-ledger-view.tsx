import { useState } from "react";
import type { LedgerPartyRow } from "#shared/commerce/ledgers.ts";
import { useCustomerStatement } from "#ui/data/customers.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { RecordReceiptModal } from "#ui/sales/receipts/record-receipt-modal.tsx";
import {
  CUSTOMER_LEDGER_COLUMN_LABELS,
  CUSTOMER_LEDGER_COLUMNS,
  CUSTOMER_LEDGER_LIST_ID,
} from "./constants.ts";
import { CustomerStatementTable } from "./customer-statement-table.tsx";
import { LedgerView } from "./ledger-view.tsx";
import { filterStatementByType, type LedgerTypeFilterValue } from "./statement.ts";
import { customerStatementExport } from "./statement-export.ts";
import { CustomerTypeFilter } from "./type-filter.tsx";
import { useLedgerColumns } from "./use-ledger-columns.ts";

const GUIDE = "ledger.customer-ledger";

interface CustomerLedgerViewProps {
  customerId: string;
  /** The customer's row in the list of ledgers, where there is one. */
  party?: LedgerPartyRow | undefined;
}

/** What a customer bought, paid and gave back. Each customer begins with the whole account. */
export const CustomerLedgerView = (props: CustomerLedgerViewProps) => (
  <CustomerLedger key={props.customerId} {...props} />
);

function CustomerLedger({ customerId, party }: CustomerLedgerViewProps) {
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "all" });
  const [filter, setFilter] = useState<LedgerTypeFilterValue>("all");
  const { shown, showRates, ...columns } = useLedgerColumns(
    CUSTOMER_LEDGER_LIST_ID,
    CUSTOMER_LEDGER_COLUMN_LABELS,
    CUSTOMER_LEDGER_COLUMNS,
    GUIDE,
  );
  const kind = filter === "all" ? undefined : translate(`ledger.filter.${filter}`);
  const read = useCustomerStatement(customerId, useDateRange(period));
  const statement = useAnswer(null, read).data;
  const kept = statement && filterStatementByType(statement, filter);
  const customer = statement?.customer;

  return (
    <LedgerView
      side="customer"
      party={customer && { ...customer, contact: ledgerPartySubtitle(party, customer.phone) }}
      statement={statement}
      read={read}
      period={period}
      onPeriod={setPeriod}
      typeFilter={<CustomerTypeFilter value={filter} onChange={setFilter} guide={`${GUIDE}.type-filter`} />}
      exported={kept && (() => customerStatementExport(kept, kept.rows, showRates, kind))}
      columns={columns}
      paymentDialog={(close) => (
        <RecordReceiptModal customerId={customerId} name={customer?.name ?? ""} onClose={close} />
      )}
    >
      {kept && (
        <CustomerStatementTable
          statement={kept}
          columns={shown}
          showRates={showRates}
          isFiltered={filter !== "all"}
        />
      )}
    </LedgerView>
  );
}

/** "Wholesale · 98450 12345" */
const ledgerPartySubtitle = (party: LedgerPartyRow | undefined, phone: string | null) =>
  [party?.priceTierName, phone].filter(Boolean).join(" · ") || translate("ledger.noContact");
