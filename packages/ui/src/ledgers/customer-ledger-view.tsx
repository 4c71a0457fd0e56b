import { useState } from "react";
import type { LedgerPartyRow } from "#shared/commerce/ledgers.ts";
import { useCustomerStatement } from "#ui/data/customers.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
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
import { LedgerPane, NoRowsOfKind } from "./ledger-pane.tsx";
import { PeriodButton } from "./period-button.tsx";
import { LedgerSharePanel } from "./share-panel.tsx";
import { filterStatementByType, type LedgerTypeFilterValue } from "./statement.ts";
import { customerStatementExport } from "./statement-export.ts";
import { LedgerTypeFilter } from "./type-filter.tsx";
import { useLedger } from "./use-ledger.ts";
import { ledgerFixedColumns, useLedgerColumns } from "./use-ledger-columns.ts";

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
  const ledger = useLedger((range) => useCustomerStatement(customerId, range));
  const [filter, setFilter] = useState<LedgerTypeFilterValue>("all");
  const [opened, open] = useState<"payment" | "share" | null>(null);
  const close = () => open(null);
  const canRecordPayment = usePermission("billing.payment.record");
  const canShare = useEditionCapability("publicSharing");
  const { shown, showRates, ...columns } = useLedgerColumns(
    CUSTOMER_LEDGER_LIST_ID,
    CUSTOMER_LEDGER_COLUMN_LABELS,
    CUSTOMER_LEDGER_COLUMNS,
    useSettingsBundle().data?.accounting.rateLedgers.on ?? false,
    GUIDE,
  );

  const { statement } = ledger;
  const kept = statement && filterStatementByType(statement, filter);
  const customer = statement?.customer;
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
        controls={
          <>
            <PeriodButton value={ledger.period} onChange={ledger.setPeriod} guide={`${GUIDE}.date-range`} />
            <LedgerTypeFilter value={filter} onChange={setFilter} guide={`${GUIDE}.type-filter`} />
          </>
        }
        actions={
          statement && (
            <>
              <LedgerActions
                onRecordPayment={canRecordPayment ? () => open("payment") : undefined}
                onShare={canShare ? () => open("share") : undefined}
                canExport
                exported={() => customerStatementExport(statement, kept?.rows, showRates)}
                guide={GUIDE}
              />
              <ColumnsPopover {...columns} fixed={ledgerFixedColumns()} guide={GUIDE} />
            </>
          )
        }
        isCurrent={ledger.isCurrent}
        error={ledger.error}
        onRetry={ledger.retry}
      >
        {kept && filter !== "all" && kept.rows.length === 0 ? (
          <NoRowsOfKind />
        ) : (
          kept && <CustomerStatementTable statement={kept} columns={shown} showRates={showRates} />
        )}
      </LedgerPane>
      {customer && opened === "share" && (
        <LedgerSharePanel partyId={customerId} partyName={customer.name} onClose={close} />
      )}
      {customer && (
        <RecordReceiptModalHost
          open={opened === "payment"}
          onClose={close}
          customerId={customerId}
          customerName={customer.name}
        />
      )}
    </>
  );
}

/** "Wholesale · 98450 12345" */
export const ledgerPartySubtitle = (party: LedgerPartyRow | undefined, phone: string | null) =>
  [party?.priceTierName, phone].filter(Boolean).join(" · ") || translate("ledger.noContact");
