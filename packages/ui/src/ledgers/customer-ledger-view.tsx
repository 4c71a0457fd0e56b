import { useState } from "react";
import type { LedgerPartyRow } from "#shared/commerce/ledgers.ts";
import { useCustomerStatement } from "#ui/data/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";
import { RecordReceiptModalHost } from "#ui/sales/receipts/record-receipt-modal.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import {
  CUSTOMER_LEDGER_COLUMN_LABELS,
  CUSTOMER_LEDGER_COLUMNS,
  CUSTOMER_LEDGER_LIST_ID,
} from "./constants.ts";
import { CustomerStatementTable } from "./customer-statement-table.tsx";
import { LedgerActions } from "./ledger-actions.tsx";
import { LedgerPane } from "./ledger-pane.tsx";
import { LedgerSharePanel } from "./share-panel.tsx";
import { filterStatementByType, type LedgerTypeFilterValue } from "./statement.ts";
import { customerStatementExport } from "./statement-export.ts";
import { CustomerTypeFilter } from "./type-filter.tsx";
import { useLastKnown } from "./use-last-known.ts";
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
  const [opened, open] = useState<"payment" | "share" | null>(null);
  const close = () => open(null);
  const canRecordPayment = usePermission("billing.payment.record");
  const canShare = useEditionCapability("publicSharing");
  const { shown, showRates, ...columns } = useLedgerColumns(
    CUSTOMER_LEDGER_LIST_ID,
    CUSTOMER_LEDGER_COLUMN_LABELS,
    CUSTOMER_LEDGER_COLUMNS,
    GUIDE,
  );
  const read = useCustomerStatement(customerId, resolveDateRange(period));
  const statement = useLastKnown(read.data);
  const kept = statement && filterStatementByType(statement, filter);

  return (
    <>
      <LedgerPane
        party={
          statement && {
            name: statement.customer.name,
            contact: ledgerPartySubtitle(party, statement.customer.phone),
            balance: statement.closingBalance,
            balanceLabel: translate(
              statement.closingSense === "cr" ? "ledger.inCredit" : "ledger.outstanding",
            ),
          }
        }
        read={read}
        period={period}
        onPeriod={setPeriod}
        typeFilter={<CustomerTypeFilter value={filter} onChange={setFilter} guide={`${GUIDE}.type-filter`} />}
        actions={
          statement && (
            <LedgerActions
              onRecordPayment={canRecordPayment ? () => open("payment") : undefined}
              onShare={canShare ? () => open("share") : undefined}
              canExport
              exported={() => customerStatementExport(statement, kept?.rows, showRates)}
              columns={columns}
              guide={GUIDE}
            />
          )
        }
        guide={GUIDE}
      >
        {kept && (
          <CustomerStatementTable
            statement={kept}
            columns={shown}
            showRates={showRates}
            isFiltered={filter !== "all"}
          />
        )}
      </LedgerPane>
      {statement && opened === "share" && (
        <LedgerSharePanel partyId={customerId} partyName={statement.customer.name} onClose={close} />
      )}
      <RecordReceiptModalHost
        open={opened === "payment"}
        onClose={close}
        customerId={customerId}
        customerName={statement?.customer.name ?? ""}
      />
    </>
  );
}

/** "Wholesale · 98450 12345" */
const ledgerPartySubtitle = (party: LedgerPartyRow | undefined, phone: string | null) =>
  [party?.priceTierName, phone].filter(Boolean).join(" · ") || translate("ledger.noContact");
