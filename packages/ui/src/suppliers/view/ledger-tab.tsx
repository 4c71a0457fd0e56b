/*
 * Shows the supplier's statement under a bar with a type filter, sharing and export. The chosen
 * filter is the only state declared here; the visible rows are derived from it on each render and
 * feed both the table and the exported file. The opening and closing balances come from the whole
 * summary, so they stay put when the filter changes.
 */
import { useState } from "react";
import type { SupplierSummaryResponse } from "#shared/commerce/supplier-summary.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { useExport } from "#ui/export/use-export.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import { ProfileNote } from "#ui/kit/record/profile.tsx";
import { sumAmountsExact } from "#ui/lib/money-format.ts";
import { ShareLedgerButton } from "#ui/party-ledgers/share-button.tsx";
import { supplierStatementExport } from "#ui/party-ledgers/statement-export.ts";
import { type LedgerColumn, StatementTable } from "#ui/party-ledgers/statement-table.tsx";
import { supplierRowLabel } from "#ui/party-ledgers/supplier-statement.ts";
import { supplierLedgerKinds, TypeFilter } from "#ui/party-ledgers/type-filter.tsx";
import {
  filterSupplierLedger,
  type NamedLedgerRow,
  nameDebitNotes,
  openingBalanceOf,
  SUPPLIER_LEDGER_FILTERS,
  type SupplierLedgerFilter,
} from "./ledger.ts";

/**
 * A function, so that the labels are translated at each render and not once when the module loads.
 */
const ledgerColumns = (): LedgerColumn<NamedLedgerRow>[] => [
  {
    id: "type",
    label: translate("ledger.type"),
    // Payments and debit notes share the success tone. A row that cancels a debit note keeps it
    // too, because nameDebitNotes retypes every receipt row of that reference as "return".
    cell: (row) => (
      <ToneBadge tone={row.type === "receipt" ? "neutral" : "success"}>
        {supplierRowLabel(translate(`ledger.supplier.type.${row.type}`), row)}
      </ToneBadge>
    ),
  },
  { id: "reference", label: translate("ledger.reference"), cell: ({ reference }) => reference ?? "-" },
];

/**
 * Built from the same list that SupplierLedgerFilter is derived from, so the control and the type
 * take their values from one place.
 */
const KINDS = supplierLedgerKinds(SUPPLIER_LEDGER_FILTERS);

/**
 * Both must be of the same supplier: the name, sharing and export use one, the figures the other.
 */
interface SupplierLedgerProps {
  supplier: SupplierResponse;
  summary: SupplierSummaryResponse;
}

/** Deliveries and payments, with what was owed after each. */
export function SupplierLedger({ supplier, summary }: SupplierLedgerProps) {
  // The profile unmounts this tab when another is chosen, so the filter is back at "all" on
  // return.
  const [filter, setFilter] = useState<SupplierLedgerFilter>("all");
  // Both hooks stay above the early return, since React needs the same hooks in the same order
  // when an empty ledger gains its first row.
  const exportFile = useExport();
  // Tests the whole ledger, not the filtered rows, so a filter that matches nothing still leaves
  // the bar and the way back to "all".
  if (summary.ledger.length === 0) {
    return <ProfileNote>{translate("suppliers.viewModal.noLedger")}</ProfileNote>;
  }
  // "purchases" keeps returns as well as receipts. The totals below add up these rows only, so
  // under a filter they need not bridge the two balances: with 100 at the opening, 8900 received
  // and 414 paid, the closing is 8586, and "purchases" still shows 8586 though its debit total is
  // 0.
  const rows = filterSupplierLedger(nameDebitNotes(summary.ledger), filter);
  // Undefined for the full ledger; the export is given a kind only when its rows are a selection.
  const kind = filter === "all" ? undefined : translate(`ledger.supplier.filter.${filter}`);
  return (
    <>
      <div className="flex h-10.5 flex-none items-center gap-2 border-b border-line px-4">
        <h3 className="truncate font-semibold">
          {translate("nav.supplierLedger")} - {supplier.name}
        </h3>
        <span className="flex-1 text-label whitespace-nowrap text-ink-3">
          {translate("suppliers.viewModal.allMovements")}
        </span>
        <TypeFilter
          options={KINDS}
          value={filter}
          onChange={setFilter}
          guide="suppliers.supplier-modal.ledger-type-filter"
        />
        <ShareLedgerButton
          partyKind="supplier"
          party={supplier}
          guide="suppliers.supplier-modal.ledger-share"
        />
        <ExportButton
          right="reports.export"
          size="pane"
          onExport={(format) => void exportFile(format, supplierStatementExport(supplier, rows, kind))}
          guide="suppliers.supplier-modal.ledger-export"
        />
      </div>
      <StatementTable
        statement={{
          openingBalance: openingBalanceOf(summary.ledger),
          rows,
          totalDebit: sumAmountsExact(...rows.map(({ debit }) => debit)),
          totalCredit: sumAmountsExact(...rows.map(({ credit }) => credit)),
          closingBalance: summary.payable,
        }}
        columns={ledgerColumns()}
        side="cr"
        newestFirst
        isFiltered={filter !== "all"}
      />
    </>
  );
}
