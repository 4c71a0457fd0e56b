import { useState } from "react";
import type { SupplierStatementResponse, SupplierStatementRow } from "#shared/reports/party-statements.ts";
import { useSupplierStatement } from "#ui/data/ledgers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { PaySupplierModal } from "#ui/payment-dialogs/pay-supplier-modal.tsx";
import { PurchaseDetailPanel } from "#ui/purchasing/deliveries/detail-panel.tsx";
import { PurchaseReturnDetailPanel } from "#ui/purchasing/returns/detail-panel.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import {
  SUPPLIER_LEDGER_COLUMN_LABELS,
  SUPPLIER_LEDGER_COLUMNS,
  SUPPLIER_LEDGER_LIST_ID,
  type SupplierLedgerColumn,
} from "./constants.ts";
import { LedgerView } from "./ledger-view.tsx";
import { supplierLedgerStatementExport } from "./statement-export.ts";
import {
  accountColumn,
  type LedgerColumn,
  NotedCell,
  referenceColumn,
  StatementTable,
} from "./statement-table.tsx";
import {
  filterSupplierStatementByType,
  SUPPLIER_LEDGER_TYPE_FILTERS,
  type SupplierStatementTarget,
  supplierRowLabel,
  supplierRowNote,
  supplierStatementOpenTarget,
} from "./supplier-statement.ts";
import { supplierLedgerKinds } from "./type-filter.tsx";

const KINDS = supplierLedgerKinds(SUPPLIER_LEDGER_TYPE_FILTERS);

/** What came from a supplier, was paid and went back. */
export function SupplierLedgerView({ supplierId }: { supplierId: string }) {
  if (!usePermission("reports.view")) return <CenteredNotice message="ledger.supplier.noPermission" />;
  return (
    <LedgerView
      key={supplierId}
      side="supplier"
      id={supplierId}
      useStatement={useSupplierStatement}
      partyOf={({ supplier }) => ({ ...supplier, contact: supplier.phone || translate("ledger.noContact") })}
      kinds={KINDS}
      keep={filterSupplierStatementByType}
      columns={[SUPPLIER_LEDGER_LIST_ID, SUPPLIER_LEDGER_COLUMN_LABELS, SUPPLIER_LEDGER_COLUMNS]}
      file={(kept, showRates, kind) => supplierLedgerStatementExport(kept, kept.rows, showRates, kind)}
      paymentDialog={(supplierName, close) => (
        <PaySupplierModal supplier={{ supplierId, supplierName }} onClose={close} />
      )}
      table={(shown) => <SupplierStatementTable {...shown} />}
    />
  );
}

interface SupplierStatementTableProps {
  statement: SupplierStatementResponse;
  columns: readonly SupplierLedgerColumn[];
  showRates: boolean;
  isFiltered: boolean;
}

/** Deliveries, payments and debit notes of a supplier. */
function SupplierStatementTable(props: SupplierStatementTableProps) {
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
