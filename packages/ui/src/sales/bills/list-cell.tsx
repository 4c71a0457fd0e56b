/*
 * Draws one table cell of a bill, chosen by column name. BillListCell either formats the value on
 * the spot or passes the bill on to a small cell component, and each branch supplies its own
 * TableCell or a component in its place. Customer and date both end in TwoLines, which stacks a
 * main text over a fainter one.
 */
import type { ListedBill } from "#ui/data/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableCell } from "#ui/kit/list/table.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { billDay } from "./bill-day.ts";
import type { BillColumn } from "./columns.ts";
import { BillPaymentPill } from "./payment-pill.tsx";

/** One value of a bill in the list. */
export function BillListCell({ column, bill }: { column: BillColumn; bill: ListedBill }) {
  // There is no default branch, so a column added to BillColumn needs a case here.
  switch (column) {
    case "number":
      return <NumberCell bill={bill} />;
    case "date":
      return <DateCell bill={bill} />;
    case "customer":
      // The test is || and not ??, so an empty name counts as a walk-in too. Only a real name is
      // set in medium weight.
      return (
        <TwoLines
          first={bill.customerName || translate("billing.bills.walkIn")}
          second={bill.customerPhone}
          isMain={Boolean(bill.customerName)}
        />
      );
    case "amount":
      return (
        <TableCell align="right" className="font-medium">
          {formatRupeesRounded(bill.total)}
        </TableCell>
      );
    case "gst":
      return <TableCell align="right">{formatRupeesRounded(bill.taxAmount)}</TableCell>;
    case "payment":
      return (
        <TableCell>
          <BillPaymentPill bill={bill} />
        </TableCell>
      );
    case "salesperson":
      // The dash stands for a missing name only in the cell; the tooltip is left off by turning
      // null into undefined.
      return <TableCell title={bill.salespersonName ?? undefined}>{bill.salespersonName ?? "-"}</TableCell>;
    case "margin":
      // No figure is read from the bill for this column: every row shows a dash.
      return <TableCell>-</TableCell>;
  }
}

/**
 * The bill number wins over the draft number, and a dash shows when there is neither. The edited
 * and unsynced marks are independent, so a bill can carry both.
 */
function NumberCell({ bill }: { bill: ListedBill }) {
  const unsynced = translate("common.offlineMode.unsynced");
  return (
    <TableCell className="font-medium">
      <span className="flex flex-wrap items-center gap-x-1.5">
        {bill.billNumber ?? bill.draftNumber ?? "-"}
        {bill.editCount > 0 && <ToneBadge tone="warning">{translate("billing.edit.edited")}</ToneBadge>}
        {bill.pendingSync && (
          <span title={unsynced} className="truncate text-label font-normal text-warning-ink">
            {unsynced}
          </span>
        )}
      </span>
    </TableCell>
  );
}

function DateCell({ bill }: { bill: ListedBill }) {
  const { day, note } = billDay(bill);
  return <TwoLines first={day} second={note} />;
}

interface TwoLinesProps {
  first: string;
  /**
   * Null or an empty text leaves the second line out altogether.
   */
  second: string | null;
  isMain?: boolean;
}

/**
 * Both lines are cut off when too long, but only the first has its full text as a tooltip.
 */
function TwoLines({ first, second, isMain = false }: TwoLinesProps) {
  return (
    <TableCell>
      <span title={first} className={isMain ? "block truncate font-medium" : "block truncate"}>
        {first}
      </span>
      {second && <span className="block truncate text-label text-ink-3">{second}</span>}
    </TableCell>
  );
}
