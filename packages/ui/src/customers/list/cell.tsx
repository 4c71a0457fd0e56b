/*
 * Draws a heading and a body cell of the customer table, picking the layout from the column key.
 * Company has its own branch in both, while the other columns share a right-aligned form.
 */
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TableCell, TableHeadCell } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { BALANCE_TONE_CLASSES, formatBalance } from "#ui/lib/money-format.ts";
import { CompanyCell } from "#ui/parties/company-cell.tsx";
import { CUSTOMER_COLUMN_LABELS, type CustomerColumn } from "./columns.ts";

interface CustomerHeadCellProps {
  column: CustomerColumn;
  sort: string;
  order: SortOrder;
}

export function CustomerHeadCell({ column, sort, order }: CustomerHeadCellProps) {
  const label = CUSTOMER_COLUMN_LABELS[column];
  if (column === "company") return <TableHeadCell className="w-3/10">{label}</TableHeadCell>;
  // The handler does nothing, so pressing the heading changes no order; sort and order are only
  // handed on.
  return (
    <SortableHeader
      inert
      label={label}
      field={column}
      sort={sort}
      order={order}
      onSort={() => {}}
      align="right"
      width="16%"
    />
  );
}

interface CustomerListCellProps {
  column: CustomerColumn;
  customer: CustomerWithBalanceResponse;
}

export function CustomerListCell({ column, customer }: CustomerListCellProps) {
  if (column === "company") return <CompanyCell party={customer} />;
  // Each column but company ends here, so the pending ones would show the balance if they got
  // through; shownCustomerColumns holds them back.
  const { text, tone } = formatBalance(customer.balanceDue, true);
  return (
    <TableCell
      align="right"
      className={classList(tone !== "settled" && "font-medium", BALANCE_TONE_CLASSES[tone])}
    >
      {text}
    </TableCell>
  );
}
