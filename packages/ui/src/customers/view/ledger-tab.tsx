/*
 * Shows a customer's whole statement with a filter by type and buttons to share and export it. The
 * statement is read once for all time, and the filter is applied here to what was loaded. Table
 * and export take the same filtered statement, so a file holds the kinds chosen on screen. The
 * share button gets the customer alone and knows nothing of the filter.
 */
import { useState } from "react";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { useCustomerStatement } from "#ui/data/customers.ts";
import { useExport } from "#ui/export/use-export.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { ProfileNote } from "#ui/kit/record/profile.tsx";
import { isZeroAmount } from "#ui/lib/money-format.ts";
import { CustomerStatementTable } from "#ui/party-ledgers/customer-statement-table.tsx";
import { ShareLedgerButton } from "#ui/party-ledgers/share-button.tsx";
import { filterStatementByType, type LedgerTypeFilterValue } from "#ui/party-ledgers/statement.ts";
import { customerStatementExport } from "#ui/party-ledgers/statement-export.ts";
import { CUSTOMER_LEDGER_KINDS, TypeFilter } from "#ui/party-ledgers/type-filter.tsx";

/**
 * Kept outside the component so that each render passes the same object.
 */
const ALL_TIME = { from: null, to: null };

/** Bills, payments and returns, with what was owed after each. */
export function CustomerLedgerTab({ customer }: { customer: CustomerResponse }) {
  const { data: statement, error, refetch } = useCustomerStatement(customer.id, ALL_TIME);
  const [filter, setFilter] = useState<LedgerTypeFilterValue>("all");
  const exportFile = useExport();
  // Undefined until the statement has arrived; the export button and the pending panel both go by
  // it.
  const kept = statement && filterStatementByType(statement, filter);
  // Judged on the unfiltered statement, so a filter that matches nothing still shows the table,
  // not the note for an empty ledger. An opening balance other than zero also counts as something
  // to show. While loading, the comparison is false.
  const isEmpty = statement?.rows.length === 0 && isZeroAmount(statement.openingBalance);
  const kind = filter === "all" ? undefined : translate(`ledger.filter.${filter}`);
  return (
    <>
      <div className="flex h-10.5 flex-none items-center gap-2 border-b border-line px-4">
        <h3 className="truncate font-semibold">
          {translate("nav.ledger")} - {customer.name}
        </h3>
        <span className="flex-1 text-label whitespace-nowrap text-ink-3">
          {translate("customers.viewModal.ledgerPeriod")}
        </span>
        <TypeFilter
          options={CUSTOMER_LEDGER_KINDS}
          value={filter}
          onChange={setFilter}
          guide="customers.view-modal.ledger-type-filter"
        />
        <ShareLedgerButton
          partyKind="customer"
          party={customer}
          guide="customers.customer-modal.share-ledger"
        />
        <ExportButton
          right="reports.export"
          size="pane"
          disabled={!kept}
          onExport={(format) => {
            // The button is disabled without a statement, but the type still has to be narrowed
            // here.
            if (kept) void exportFile(format, customerStatementExport(kept, kept.rows, false, kind));
          }}
          guide="customers.customer-modal.export-ledger"
        />
      </div>
      {!kept && <DetailPending error={error} title={translate("ledger.loadError")} refetch={refetch} />}
      {isEmpty && <ProfileNote>{translate("customers.viewModal.ledgerEmpty")}</ProfileNote>}
      {kept && !isEmpty && (
        <CustomerStatementTable
          statement={kept}
          columns={["reference", "description"]}
          showRates={false}
          isFiltered={filter !== "all"}
        />
      )}
    </>
  );
}
