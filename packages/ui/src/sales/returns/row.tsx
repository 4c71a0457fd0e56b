/*
 * Draws one sales return as a table row. The first cell, with the return's number, is there
 * whatever `columns` holds; below the number stands a badge once the return has been edited. The
 * other cells follow the order of `columns`, each drawn by a switch on the column's key.
 */
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import type { RecordRowProps } from "#ui/kit/record/beside-list.ts";
import { formatQty, formatRupeesRounded } from "#ui/lib/money-format.ts";
import type { ReturnColumn } from "./columns.ts";
import { ReturnStatusPill } from "./status-pill.tsx";

interface SalesReturnRowProps {
  goods: ReturnResponse;
  columns: readonly ReturnColumn[];
  row: RecordRowProps;
}

export function SalesReturnRow({ goods, columns, row }: SalesReturnRowProps) {
  // `className` and the guide's attributes come after `{...row}`, so they win over the same props
  // in `row`.
  return (
    <TableRow {...row} className="cursor-default" {...guideId("returns.return-list.row")}>
      <TableCell className="font-medium">
        {goods.returnNumber}
        {goods.editCount > 0 && (
          <span className="block">
            <ToneBadge tone="warning">{translate("billing.edit.edited")}</ToneBadge>
          </span>
        )}
      </TableCell>
      {columns.map((column) => (
        <SalesReturnColumnCell key={column} column={column} goods={goods} />
      ))}
    </TableRow>
  );
}

function SalesReturnColumnCell({ column, goods }: { column: ReturnColumn; goods: ReturnResponse }) {
  // There is no default: a new `ReturnColumn` needs its case here, or its cell is missing and
  // later ones shift under the wrong headings.
  switch (column) {
    case "invoice":
      return <TableCell>{goods.billNumber ?? "-"}</TableCell>;
    case "customer":
      return <TableCell title={goods.customerName ?? undefined}>{goods.customerName ?? "-"}</TableCell>;
    case "date":
      return <TableCell>{formatDayMonthYear(goods.returnDate)}</TableCell>;
    case "items":
      return <TableCell align="right">{formatQty(goods.unitCount)}</TableCell>;
    // Shows `total`, not `refunded`, which can be zero when the return only lowers what is owed.
    case "refund":
      return (
        <TableCell align="right" className="font-medium">
          −{formatRupeesRounded(goods.total)}
        </TableCell>
      );
    case "status":
      return (
        <TableCell>
          <ReturnStatusPill status={goods.status} />
        </TableCell>
      );
  }
}
