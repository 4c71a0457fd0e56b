import { useState } from "react";
import { useDateRange } from "#ui/data/day.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { useSupplierStatement } from "#ui/data/ledgers.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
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
import {
  filterSupplierStatementByType,
  SUPPLIER_LEDGER_TYPE_FILTERS,
  type SupplierLedgerTypeFilter,
} from "./supplier-statement.ts";
import { SupplierStatementTable } from "./supplier-statement-table.tsx";
import { SupplierTypeFilter } from "./type-filter.tsx";
import { useLedgerColumns } from "./use-ledger-columns.ts";

const GUIDE = "ledger.supplier-ledger";

/** What came from a supplier, was paid and went back. Each supplier begins with the whole account. */
export function SupplierLedgerView({ supplierId }: { supplierId: string }) {
  return usePermission("reports.view") ? (
    <SupplierLedger key={supplierId} supplierId={supplierId} />
  ) : (
    <CenteredNotice message="ledger.supplier.noPermission" />
  );
}

function SupplierLedger({ supplierId }: { supplierId: string }) {
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "all" });
  const [filter, setFilter] = useState<SupplierLedgerTypeFilter>("all");
  const { shown, showRates, ...columns } = useLedgerColumns(
    SUPPLIER_LEDGER_LIST_ID,
    SUPPLIER_LEDGER_COLUMN_LABELS,
    SUPPLIER_LEDGER_COLUMNS,
    GUIDE,
  );
  const kind = filter === "all" ? undefined : translate(`ledger.supplier.filter.${filter}`);
  const read = useSupplierStatement(supplierId, useDateRange(period));
  const statement = useAnswer(null, read).data;
  const kept = statement && filterSupplierStatementByType(statement, filter);
  const supplier = statement?.supplier;

  return (
    <LedgerView
      side="supplier"
      party={supplier && { ...supplier, contact: supplier.phone || translate("ledger.noContact") }}
      statement={statement}
      read={read}
      period={period}
      onPeriod={setPeriod}
      typeFilter={
        <SupplierTypeFilter
          filters={SUPPLIER_LEDGER_TYPE_FILTERS}
          value={filter}
          onChange={setFilter}
          guide={`${GUIDE}.type-filter`}
        />
      }
      exported={kept && (() => supplierLedgerStatementExport(kept, kept.rows, showRates, kind))}
      columns={columns}
      paymentDialog={(close) => (
        <PaySupplierModal
          supplier={{ supplierId, supplierName: supplier?.name ?? "" }}
          onClose={close}
          onRecorded={close}
        />
      )}
    >
      {kept && (
        <SupplierStatementTable
          statement={kept}
          columns={shown}
          showRates={showRates}
          isFiltered={filter !== "all"}
        />
      )}
    </LedgerView>
  );
}
