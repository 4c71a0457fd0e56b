import type { PurchaseReturnListItem } from "#shared/commerce/purchase-returns.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import type { RecordRowProps } from "#ui/kit/record/beside-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { EditedBadge, PurchaseReturnStatusPill } from "../status-pills.tsx";
import type { PurchaseReturnColumn } from "./columns.ts";

interface PurchaseReturnRowProps {
  goods: PurchaseReturnListItem;
  columns: readonly PurchaseReturnColumn[];
  row: RecordRowProps;
}

export function PurchaseReturnRow({ goods, columns, row }: PurchaseReturnRowProps) {
  return (
    <TableRow {...row} className="cursor-default" {...guideId("purchase-returns.list.row")}>
      <TableCell title={goods.returnNumber} className="font-medium">
        <span className="input-mono mr-2">{goods.returnNumber}</span>
        <EditedBadge editCount={goods.editCount} />
      </TableCell>
      {columns.map((column) => (
        <PurchaseReturnCell key={column} column={column} goods={goods} />
      ))}
    </TableRow>
  );
}

interface PurchaseReturnCellProps {
  column: PurchaseReturnColumn;
  goods: PurchaseReturnListItem;
}

function PurchaseReturnCell({ column, goods }: PurchaseReturnCellProps) {
  switch (column) {
    case "receipt":
      return <TableCell className="input-mono">{goods.receiptNumber ?? "-"}</TableCell>;
    case "supplier":
      return <TableCell title={goods.supplierName ?? undefined}>{goods.supplierName ?? "-"}</TableCell>;
    case "date":
      return <TableCell>{formatDayMonthYear(goods.returnDate)}</TableCell>;
    case "reason":
      return <TableCell title={goods.reason}>{goods.reason}</TableCell>;
    case "value":
      return goods.status === "voided" ? (
        <TableCell align="right" className="text-ink-3 line-through">
          {formatRupeesRounded(goods.total)}
        </TableCell>
      ) : (
        <TableCell align="right" className="font-medium text-success-ink">
          −{formatRupeesRounded(goods.total)}
        </TableCell>
      );
    case "status":
      return (
        <TableCell>
          <PurchaseReturnStatusPill status={goods.status} />
        </TableCell>
      );
  }
}
