/*
 * Draws one cell of the purchase order table, chosen by the column's key. The switch has a case
 * for each key of `PurchaseOrderColumn`, so a new column needs one here as well. The total has a
 * component of its own because it must first choose between two amounts.
 */
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { PurchaseOrderStatusPill } from "../status-pills.tsx";
import { itemCountText } from "../texts.ts";
import type { PurchaseOrderColumn } from "./columns.ts";

interface PurchaseOrderCellProps {
  column: PurchaseOrderColumn;
  order: PurchaseOrderResponse;
  /** The supplier's business name. */
  alias: string | undefined;
}

export function PurchaseOrderCell({ column, order, alias }: PurchaseOrderCellProps) {
  switch (column) {
    // Both texts are cut off when too long, so the tooltip repeats them in full, one per line.
    // `filter(Boolean)` drops a missing alias, which would otherwise leave an empty line.
    case "supplier":
      return (
        <TableCell title={[order.supplierName, alias].filter(Boolean).join("\n")}>
          <div className="truncate">{order.supplierName}</div>
          {alias && <div className="truncate text-label text-ink-3">{alias}</div>}
        </TableCell>
      );
    // Counts the order's lines, not the units on them.
    case "items":
      return <TableCell align="right">{itemCountText(order.lines.length)}</TableCell>;
    case "total":
      return <TotalCell order={order} />;
    case "status":
      return (
        <TableCell>
          <PurchaseOrderStatusPill status={order.status} />
        </TableCell>
      );
    // Shows the order's `poDate`, or a dash when the formatter returns an empty text.
    case "expectedDate":
      return (
        <TableCell>{formatDayMonthYear(order.poDate) || <span className="text-ink-3">-</span>}</TableCell>
      );
  }
}

function TotalCell({ order: { total, currentTotal } }: { order: PurchaseOrderResponse }) {
  // Falls back to `total` only when `currentTotal` is null or undefined. A current total of "0" is
  // kept and leads to the dash below.
  const amount = currentTotal ?? total;
  // Written as "not above zero" and not as "zero or less", so that an amount that is no number
  // also gets the dash: a comparison with NaN is false.
  if (!(Number(amount) > 0)) {
    return (
      <TableCell align="right" title={translate("purchasing.list.noEstimate")} className="text-ink-3">
        —
      </TableCell>
    );
  }
  // Compared as numbers, so that "100" and "100.00" do not count as a change.
  const hasMoved = currentTotal !== null && Number(currentTotal) !== Number(total);
  return (
    <TableCell
      align="right"
      title={hasMoved ? translate("purchasing.list.currentTotalHint") : undefined}
      className="font-medium"
    >
      {formatRupeesRounded(amount)}
    </TableCell>
  );
}
