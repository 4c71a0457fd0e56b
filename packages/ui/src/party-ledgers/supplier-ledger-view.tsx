import { useSupplierStatement } from "#ui/data/ledgers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { PaySupplierModal } from "#ui/payment-dialogs/pay-supplier-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import {
  SUPPLIER_LEDGER_COLUMN_LABELS,
  SUPPLIER_LEDGER_COLUMNS,
  SUPPLIER_LEDGER_LIST_ID,
} from "./constants.ts";
import { LedgerView } from "./ledger-view.tsx";
import { supplierLedgerStatementExport } from "./statement-export.ts";
import { filterSupplierStatementByType, SUPPLIER_LEDGER_TYPE_FILTERS } from "./supplier-statement.ts";
import { SupplierStatementTable } from "./supplier-statement-table.tsx";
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
        <PaySupplierModal supplier={{ supplierId, supplierName }} onClose={close} onRecorded={close} />
      )}
      table={(shown) => <SupplierStatementTable {...shown} />}
    />
  );
}
