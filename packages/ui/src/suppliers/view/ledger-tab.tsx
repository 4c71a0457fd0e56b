import { useState } from "react";
import type { SupplierSummaryResponse } from "#shared/commerce/supplier-summary.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { useExport } from "#ui/export/use-export.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatIsoDate } from "#ui/kit/dates/shown-dates.ts";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { ProfileNote } from "#ui/kit/record/profile.tsx";
import { MovementCell } from "#ui/ledgers/amounts.tsx";
import { ShareLedgerButton } from "#ui/ledgers/share-button.tsx";
import { supplierStatementExport } from "#ui/ledgers/statement-export.ts";
import { SupplierTypeFilter } from "#ui/ledgers/type-filter.tsx";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import {
  filterSupplierLedger,
  newestFirst,
  SUPPLIER_LEDGER_FILTERS,
  type SupplierLedgerFilter,
} from "./ledger.ts";

interface SupplierLedgerProps {
  supplier: SupplierResponse;
  summary: SupplierSummaryResponse;
}

/** Deliveries and payments, with what was owed after each. */
export function SupplierLedger({ supplier, summary }: SupplierLedgerProps) {
  const [filter, setFilter] = useState<SupplierLedgerFilter>("all");
  const exportFile = useExport();
  if (summary.ledger.length === 0) {
    return <ProfileNote>{translate("suppliers.viewModal.noLedger")}</ProfileNote>;
  }
  const rows = filterSupplierLedger(newestFirst(summary.ledger), filter);
  return (
    <>
      <div className="flex h-10.5 flex-none items-center gap-2 border-b border-line px-4">
        <h3 className="truncate font-semibold">
          {translate("suppliers.viewModal.ledgerTitle")} - {supplier.name}
        </h3>
        <span className="flex-1 text-label whitespace-nowrap text-ink-3">
          {translate("suppliers.viewModal.allMovements")}
        </span>
        <SupplierTypeFilter
          filters={SUPPLIER_LEDGER_FILTERS}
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
          onExport={(format) => void exportFile(format, supplierStatementExport(supplier, rows))}
          guide="suppliers.supplier-modal.ledger-export"
        />
      </div>
      <TableScroll className="flex-1">
        <Table rows="compact" className="table-fixed">
          <TableHead>
            <tr>
              <TableHeadCell className="w-32">{translate("ledger.date")}</TableHeadCell>
              <TableHeadCell className="w-36">{translate("ledger.type")}</TableHeadCell>
              <TableHeadCell>{translate("ledger.reference")}</TableHeadCell>
              {(["debit", "credit", "balance"] as const).map((column) => (
                <TableHeadCell key={column} align="right" className="w-32">
                  {translate(`ledger.${column}`)}
                </TableHeadCell>
              ))}
            </tr>
          </TableHead>
          <TableBody>
            {rows.map(({ id, date, type, reference, debit, credit, balance }) => (
              <TableRow key={`${type}:${id}`}>
                <TableCell>{formatIsoDate(date)}</TableCell>
                <TableCell>
                  {type === "receipt" ? (
                    <ToneBadge>{translate("suppliers.viewModal.goodsReceived")}</ToneBadge>
                  ) : (
                    <ToneBadge tone="success">{translate("suppliers.viewModal.payment")}</ToneBadge>
                  )}
                </TableCell>
                <TableCell className="input-mono">{reference ?? "-"}</TableCell>
                <MovementCell amount={debit} />
                <MovementCell amount={credit} />
                <TableCell align="right" className="font-medium">
                  {formatRupeesTrim(balance)}
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
        {rows.length === 0 && <ProfileNote>{translate("ledger.filter.empty")}</ProfileNote>}
      </TableScroll>
    </>
  );
}
