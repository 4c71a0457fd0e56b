/*
 * Fits the shared LedgerView to customers by giving it the statement hook, the kinds and their
 * filter, the columns, the export, the receipt dialog and the table. The customer's id is also the
 * `key`, so another customer mounts a new view and no state of the former one remains. The line
 * beside the name takes the price tier from `party` but the phone from the statement. It therefore
 * works without `party`: what is missing is left out, and with neither a "no contact" text stands
 * there.
 */
import type { LedgerPartyRow } from "#shared/commerce/ledgers.ts";
import { useCustomerStatement } from "#ui/data/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RecordReceiptModal } from "#ui/sales/receipts/record-receipt-modal.tsx";
import {
  CUSTOMER_LEDGER_COLUMN_LABELS,
  CUSTOMER_LEDGER_COLUMNS,
  CUSTOMER_LEDGER_LIST_ID,
} from "./constants.ts";
import { CustomerStatementTable } from "./customer-statement-table.tsx";
import { LedgerView } from "./ledger-view.tsx";
import { filterStatementByType } from "./statement.ts";
import { customerStatementExport } from "./statement-export.ts";
import { CUSTOMER_LEDGER_KINDS } from "./type-filter.tsx";

interface CustomerLedgerViewProps {
  /**
   * Reads the statement, keys the view and goes to the receipt dialog, so all three concern the
   * same customer.
   */
  customerId: string;
  /** The customer's row in the list of ledgers, where there is one. */
  party?: LedgerPartyRow | undefined;
}

/** What a customer bought, paid and gave back. */
export const CustomerLedgerView = ({ customerId, party }: CustomerLedgerViewProps) => (
  <LedgerView
    key={customerId}
    side="customer"
    id={customerId}
    useStatement={useCustomerStatement}
    partyOf={({ customer }) => ({ ...customer, contact: ledgerPartySubtitle(party, customer.phone) })}
    kinds={CUSTOMER_LEDGER_KINDS}
    keep={filterStatementByType}
    columns={[CUSTOMER_LEDGER_LIST_ID, CUSTOMER_LEDGER_COLUMN_LABELS, CUSTOMER_LEDGER_COLUMNS]}
    file={(kept, showRates, kind) => customerStatementExport(kept, kept.rows, showRates, kind)}
    paymentDialog={(name, close) => (
      <RecordReceiptModal customerId={customerId} name={name} onClose={close} />
    )}
    table={(shown) => <CustomerStatementTable {...shown} />}
  />
);

/** "Wholesale · 98450 12345" */
const ledgerPartySubtitle = (party: LedgerPartyRow | undefined, phone: string | null) =>
  [party?.priceTierName, phone].filter(Boolean).join(" · ") || translate("ledger.noContact");
