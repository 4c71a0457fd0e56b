/*
 * Turns the chosen column ids into full column definitions for supplier rows and hands them, with
 * the statement, to the shared statement table. The columns go on in the order in which the ids
 * came in.
 */
import type { SupplierStatementResponse, SupplierStatementRow } from "#shared/reports/party-statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import type { SupplierLedgerColumn } from "./constants.ts";
import { accountColumn, CellLines, type LedgerColumn, StatementTable } from "./statement-table.tsx";
import { supplierRowNote } from "./supplier-statement.ts";

interface SupplierStatementTableProps {
  statement: SupplierStatementResponse;
  columns: readonly SupplierLedgerColumn[];
  showRates: boolean;
  isFiltered: boolean;
}

/** Deliveries, payments and debit notes of a supplier. */
export function SupplierStatementTable(props: SupplierStatementTableProps) {
  const { columns, showRates } = props;
  // Typed by every column id, so a new id doesn't compile until it is defined here. `id` is left
  // out because it is added when the ids are mapped below.
  const known: Record<SupplierLedgerColumn, Omit<LedgerColumn<SupplierStatementRow>, "id">> = {
    reference: {
      label: translate("ledger.supplier.col.reference"),
      width: "14%",
      cell: ({ reference }) => <span className="font-medium">{reference ?? "-"}</span>,
    },
    type: {
      label: translate("ledger.supplier.col.type"),
      // Only a receipt is neutral; each other type gets the success tone. The label's key is built
      // from `row.type`, so a new type needs its own text.
      cell: (row) => (
        <CellLines note={supplierRowNote(row)}>
          <ToneBadge tone={row.type === "receipt" ? "neutral" : "success"}>
            {translate(`ledger.supplier.type.${row.type}`)}
          </ToneBadge>
        </CellLines>
      ),
    },
    account: accountColumn(showRates),
  };
  // `columns` must come after the spread: it replaces the bare ids in `props` with their
  // definitions.
  return (
    <StatementTable {...props} columns={columns.map((id) => ({ id, ...known[id] }))} side="cr" opening />
  );
}
