/*
 * Draws one transfer as a table row that can be opened, from its number and direction to its
 * status. It keeps no state: the list decides through isCurrent which row is marked and through
 * showValue whether there is a cell for the value.
 */
import type { StockTransfer } from "#shared/commerce/stock-transfers.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { OpenableRow } from "#ui/kit/list/openable-row.tsx";
import { TableCell } from "#ui/kit/list/table.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { TransferStatusBadge } from "./status-badge.tsx";

interface TransferRowProps {
  row: StockTransfer;
  /** It was opened last. */
  isCurrent: boolean;
  /**
   * Has to agree with the header of the table; otherwise the status would slip under the wrong
   * heading.
   */
  showValue: boolean;
  onOpen: () => void;
}

/**
 * The cell before the value counts the lines, not the quantities in them.
 */
export function TransferRow({ row, isCurrent, showValue, onOpen }: TransferRowProps) {
  return (
    <OpenableRow onOpen={onOpen} current={isCurrent} {...guideId("transfers.list.row")}>
      <TableCell>
        <span className="input-mono font-medium">{row.transferNumber}</span>
        <span className="ml-2 text-label text-ink-3">{translate(`transfers.dir.${row.direction}`)}</span>
      </TableCell>
      <TableCell>{formatDayMonthYear(row.transferDate)}</TableCell>
      <TableCell>{row.fromBranchName}</TableCell>
      <TableCell>{row.toBranchName}</TableCell>
      <TableCell align="right">{row.lines.length}</TableCell>
      {showValue && (
        <TableCell align="right" className="font-medium">
          {formatRupeesRounded(row.totalValue)}
        </TableCell>
      )}
      <TableCell className="pl-6!">
        <TransferStatusBadge status={row.status} />
      </TableCell>
    </OpenableRow>
  );
}
