import { useState } from "react";
import type { SupplierStatementResponse, SupplierStatementRow } from "#shared/reports/party-statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { PurchaseDetailPanel } from "#ui/purchasing/purchases/detail-panel.tsx";
import { PurchaseReturnDetailPanel } from "#ui/purchasing/returns/detail-panel.tsx";
import type { SupplierLedgerColumn } from "./constants.ts";
import {
  accountColumn,
  type LedgerColumn,
  NotedCell,
  referenceColumn,
  StatementTable,
} from "./statement-table.tsx";
import {
  type SupplierStatementTarget,
  supplierRowLabel,
  supplierRowNote,
  supplierStatementOpenTarget,
} from "./supplier-statement.ts";

interface SupplierStatementTableProps {
  statement: SupplierStatementResponse;
  columns: readonly SupplierLedgerColumn[];
  showRates: boolean;
  isFiltered: boolean;
}

/** Deliveries, payments and debit notes of a supplier. */
export function SupplierStatementTable(props: SupplierStatementTableProps) {
  const { columns, showRates } = props;
  const [opened, open] = useState<SupplierStatementTarget | null>(null);
  const close = () => open(null);
  const known: Record<SupplierLedgerColumn, Omit<LedgerColumn<SupplierStatementRow>, "id">> = {
    reference: referenceColumn({
      label: translate("ledger.supplier.col.reference"),
      targetOf: supplierStatementOpenTarget,
      onOpen: open,
      guide: "ledger.supplier-ledger.open-document",
    }),
    type: {
      label: translate("ledger.supplier.col.type"),
      cell: (row) => (
        <NotedCell note={supplierRowNote(row)}>
          <ToneBadge tone={row.type === "receipt" ? "neutral" : "success"}>
            {supplierRowLabel(translate(`ledger.supplier.type.${row.type}`), row)}
          </ToneBadge>
        </NotedCell>
      ),
    },
    account: accountColumn(showRates),
  };
  return (
    <>
      <StatementTable {...props} columns={columns.map((id) => ({ id, ...known[id] }))} side="cr" />
      {opened?.kind === "receipt" && (
        <PurchaseDetailPanel receiptId={opened.id} listing={null} onClose={close} />
      )}
      {opened?.kind === "return" && <PurchaseReturnDetailPanel returnId={opened.id} onClose={close} />}
    </>
  );
}
