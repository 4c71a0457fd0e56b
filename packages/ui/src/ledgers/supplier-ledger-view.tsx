/*
 * Shows one supplier's account statement, with its heading, actions, filter and table, to whoever
 * may view reports. The chosen period is resolved to a date range and sets what is read, and the
 * last statement that arrived stays on screen while another is on its way. The type filter works
 * afterwards on that statement and narrows only the rows handed to the table and the export, so
 * the name, balance and payable amount come from the unfiltered one. Paying and sharing open from
 * the same piece of state, and the statement has to be there before either can.
 */
import { useState } from "react";
import type { SupplierStatementResponse } from "#shared/reports/party-statements.ts";
import { useSupplierStatement } from "#ui/data/ledgers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";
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
import { LedgerPane } from "./ledger-pane.tsx";
import { LedgerSharePanel } from "./share-panel.tsx";
import { supplierLedgerStatementExport } from "./statement-export.ts";
import {
  filterSupplierStatementByType,
  SUPPLIER_LEDGER_TYPE_FILTERS,
  type SupplierLedgerTypeFilter,
} from "./supplier-statement.ts";
import { SupplierStatementTable } from "./supplier-statement-table.tsx";
import { SupplierTypeFilter } from "./type-filter.tsx";
import { useLastKnown } from "./use-last-known.ts";
import { useLedgerColumns } from "./use-ledger-columns.ts";

const GUIDE = "ledger.supplier-ledger";

/** What came from a supplier, was paid and went back. Each supplier begins with the whole account. */
export function SupplierLedgerView({ supplierId }: { supplierId: string }) {
  // The `key` mounts a new ledger for another supplier, so period, filter and open dialog start
  // afresh. Without it the last known statement of the supplier before would stay in sight under
  // the new one. The permission is asked out here so that nothing is read for a person without it.
  return usePermission("reports.view") ? (
    <SupplierLedger key={supplierId} supplierId={supplierId} />
  ) : (
    <CenteredNotice message="ledger.supplier.noPermission" />
  );
}

function SupplierLedger({ supplierId }: { supplierId: string }) {
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "all" });
  // Not passed to the read: changing it filters again what is already here.
  const [filter, setFilter] = useState<SupplierLedgerTypeFilter>("all");
  // One value for both dialogs, so payment and sharing can't be open together; null means neither.
  const [opened, open] = useState<"payment" | "share" | null>(null);
  const close = () => open(null);
  const canPay = usePermission("accounting.payable.pay");
  const canExport = usePermission("reports.export");
  const managesShares = usePermission("sharing.ledger.manage");
  // Sharing needs this as well as the permission above; if either is missing, `onShare` is
  // undefined.
  const hasSharing = useEditionCapability("publicSharing");
  // `shown` and `showRates` shape the table, and `showRates` the export too; what remains in
  // `columns` goes whole to the actions.
  const { shown, showRates, ...columns } = useLedgerColumns(
    SUPPLIER_LEDGER_LIST_ID,
    SUPPLIER_LEDGER_COLUMN_LABELS,
    SUPPLIER_LEDGER_COLUMNS,
    GUIDE,
  );
  const read = useSupplierStatement(supplierId, resolveDateRange(period));
  // `read.data` is undefined while a period is read for the first time, and the earlier statement
  // then stands in. Before the first answer this is undefined too, and heading, actions, table and
  // dialogs are left out.
  const statement = useLastKnown(read.data);
  const kept = statement && filterSupplierStatementByType(statement, filter);

  // The share panel is mounted only while it is open, but the payment host stays mounted once
  // there is a statement and gets a null `payment` when closed. An empty phone counts as no
  // contact, because `||` is used and not `??`.
  return (
    <>
      <LedgerPane
        party={
          statement && {
            name: statement.supplier.name,
            contact: statement.supplier.phone || translate("ledger.noContact"),
            balance: statement.closingBalance,
            balanceLabel: translate(
              isAdvance(statement) ? "ledger.supplier.advance" : "ledger.supplier.payable",
            ),
          }
        }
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
        actions={
          statement && (
            <LedgerActions
              onRecordPayment={canPay ? () => open("payment") : undefined}
              onShare={managesShares && hasSharing ? () => open("share") : undefined}
              canExport={canExport}
              exported={() => supplierLedgerStatementExport(statement, kept?.rows, showRates)}
              columns={columns}
              guide={GUIDE}
            />
          )
        }
        guide={GUIDE}
      >
        {kept && (
          <SupplierStatementTable
            statement={kept}
            columns={shown}
            showRates={showRates}
            isFiltered={filter !== "all"}
          />
        )}
      </LedgerPane>
      {statement && opened === "share" && (
        <LedgerSharePanel
          partyKind="supplier"
          partyId={supplierId}
          partyName={statement.supplier.name}
          onClose={close}
        />
      )}
      {statement && (
        <PaySupplierModalHost
          payment={opened === "payment" ? { supplier: paidSupplier(statement) } : null}
          onClose={close}
          onRecorded={close}
        />
      )}
    </>
  );
}

/** Whether the shop has paid more than it owes. */
const isAdvance = ({ closingSense, closingBalance }: SupplierStatementResponse) =>
  closingSense === "dr" && !isZeroAmount(closingBalance);

/**
 * The amount to pay is taken from `outstanding`, not from the `closingBalance` that the heading
 * shows.
 */
const paidSupplier = ({ supplier, outstanding }: SupplierStatementResponse) => ({
  supplierId: supplier.id,
  supplierName: supplier.name,
  payable: outstanding,
});
