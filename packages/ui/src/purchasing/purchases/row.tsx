import type { PurchaseReceiptListItem } from "#shared/commerce/goods-receipts.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import type { RecordRowProps } from "#ui/kit/record/beside-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { EditedBadge, ReceiptPaymentPill } from "../status-pills.tsx";
import type { PurchasesColumn } from "./columns.ts";

const GUIDE = "purchasing.purchases";

interface PurchaseRowProps {
  receipt: PurchaseReceiptListItem;
  columns: readonly PurchasesColumn[];
  row: RecordRowProps;
  /** Beside an open delivery the list leaves the actions to that. */
  hasActions: boolean;
  onReturn: (() => void) | undefined;
  onPay: (() => void) | undefined;
}

export function PurchaseRow({ receipt, columns, row, hasActions, onReturn, onPay }: PurchaseRowProps) {
  const { receiptNumber, supplierId, paymentStatus, editCount } = receipt;
  return (
    <TableRow {...row} className="group cursor-default" {...guideId(`${GUIDE}.row`)}>
      <TableCell title={receiptNumber} className="font-medium">
        <span className="input-mono mr-2">{receiptNumber}</span>
        <EditedBadge editCount={editCount} />
      </TableCell>
      {columns.map((column) => (
        <PurchaseCell key={column} column={column} receipt={receipt} />
      ))}
      {hasActions && (
        <RowActionsCell of={receiptNumber}>
          {onPay && supplierId && paymentStatus !== "paid" && (
            <IconButton
              icon="recordPayment"
              label={translate("purchases.recordPayment")}
              onClick={onPay}
              guide={`${GUIDE}.row-record-payment`}
            />
          )}
          {onReturn && (
            <IconButton
              icon="salesReturn"
              label={translate("purchases.returnToSupplier")}
              onClick={onReturn}
              guide={`${GUIDE}.row-return`}
            />
          )}
        </RowActionsCell>
      )}
    </TableRow>
  );
}

function PurchaseCell({ column, receipt }: { column: PurchasesColumn; receipt: PurchaseReceiptListItem }) {
  switch (column) {
    case "poNumber":
      return (
        <TableCell className={receipt.poNumber ? "input-mono" : "text-ink-3"}>
          {receipt.poNumber ?? translate("purchases.noOrder")}
        </TableCell>
      );
    case "supplier":
      return <TableCell title={receipt.supplierName ?? undefined}>{receipt.supplierName ?? "-"}</TableCell>;
    case "date":
      return <TableCell>{formatDayMonthYear(receipt.receivedAt)}</TableCell>;
    case "items":
      return <TableCell align="right">{receipt.lineCount}</TableCell>;
    case "value":
      return (
        <TableCell align="right" className="font-medium">
          {formatRupeesRounded(receipt.totalCost)}
        </TableCell>
      );
    case "payment":
      return (
        <TableCell>
          <ReceiptPaymentPill status={receipt.paymentStatus} />
        </TableCell>
      );
  }
}
