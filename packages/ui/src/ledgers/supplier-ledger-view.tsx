import { useState } from "react";
import type { SupplierStatementResponse } from "#shared/reports/party-statements.ts";
import { useSupplierStatement } from "#ui/data/ledgers.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { isZeroAmount } from "#ui/lib/money-format.ts";
import { PaySupplierModalHost } from "#ui/payments/pay-supplier-modal.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import {
  SUPPLIER_LEDGER_COLUMN_LABELS,
  SUPPLIER_LEDGER_COLUMNS,
  SUPPLIER_LEDGER_LIST_ID,
} from "./constants.ts";
import { LedgerActions } from "./ledger-actions.tsx";
import { LedgerPane, NoRowsOfKind } from "./ledger-pane.tsx";
import { PeriodButton } from "./period-button.tsx";
import { LedgerSharePanel } from "./share-panel.tsx";
import { supplierLedgerStatementExport } from "./statement-export.ts";
import {
  filterSupplierStatementByType,
  SUPPLIER_LEDGER_TYPE_FILTERS,
  type SupplierLedgerTypeFilter,
} from "./supplier-statement.ts";
import { SupplierStatementTable } from "./supplier-statement-table.tsx";
import { useLedger } from "./use-ledger.ts";
import { ledgerFixedColumns, useLedgerColumns } from "./use-ledger-columns.ts";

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
  const ledger = useLedger((range) => useSupplierStatement(supplierId, range));
  const [filter, setFilter] = useState<SupplierLedgerTypeFilter>("all");
  const [opened, open] = useState<"payment" | "share" | null>(null);
  const close = () => open(null);
  const canPay = usePermission("accounting.payable.pay");
  const managesShares = usePermission("sharing.ledger.manage");
  const hasSharing = useEditionCapability("publicSharing");
  const canExport = usePermission("reports.export");
  const { shown, showRates, ...columns } = useLedgerColumns(
    SUPPLIER_LEDGER_LIST_ID,
    SUPPLIER_LEDGER_COLUMN_LABELS,
    SUPPLIER_LEDGER_COLUMNS,
    useSettingsBundle().data?.accounting.rateLedgers.on ?? false,
    GUIDE,
  );

  const { statement } = ledger;
  const kept = statement && filterSupplierStatementByType(statement, filter);
  const supplier = statement?.supplier;
  return (
    <>
      <LedgerPane
        party={
          statement && {
            name: statement.supplier.name,
            contact: statement.supplier.phone || translate("ledger.noContact"),
            balance: statement.closingBalance,
            balanceLabel: translate(isAdvance(statement) ? "ledger.supplier.advance" : "ledger.supplier.payable"),
          }
        }
        controls={
          <>
            <PeriodButton value={ledger.period} onChange={ledger.setPeriod} guide={`${GUIDE}.date-range`} />
            <SegmentedControl
              value={filter}
              onChange={setFilter}
              ariaLabel={translate("ledger.filter.label")}
              options={SUPPLIER_LEDGER_TYPE_FILTERS.map((value) => ({
                value,
                label: translate(`ledger.supplier.filter.${value}`),
              }))}
              {...guideId(`${GUIDE}.type-filter`)}
            />
          </>
        }
        actions={
          statement && (
            <>
              <LedgerActions
                onRecordPayment={canPay ? () => open("payment") : undefined}
                onShare={managesShares && hasSharing ? () => open("share") : undefined}
                canExport={canExport}
                exported={() => supplierLedgerStatementExport(statement, kept?.rows, showRates)}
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
          kept && <SupplierStatementTable statement={kept} columns={shown} showRates={showRates} />
        )}
      </LedgerPane>
      {supplier && opened === "share" && (
        <LedgerSharePanel
          partyKind="supplier"
          partyId={supplierId}
          partyName={supplier.name}
          onClose={close}
        />
      )}
      <PaySupplierModalHost
        payment={
          statement && opened === "payment"
            ? {
                supplier: {
                  supplierId,
                  supplierName: statement.supplier.name,
                  payable: statement.outstanding,
                },
              }
            : null
        }
        onClose={close}
        onRecorded={close}
      />
    </>
  );
}

/** Whether the shop has paid more than it owes. */
const isAdvance = ({ closingSense, closingBalance }: SupplierStatementResponse) =>
  closingSense === "dr" && !isZeroAmount(closingBalance);
