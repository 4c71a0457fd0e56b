/*
 * Draws the supplier table one column at a time, with a heading cell and a body cell that are both
 * picked by the same column key. The heading reads its width and alignment from the two constants
 * below, while the body cell switches on the key to choose and format the supplier's fields.
 */
import type { SupplierWithPayablesResponse } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell, TableHeadCell } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";
import {
  BALANCE_TONE_CLASSES,
  formatBalance,
  formatRupeesRounded,
  isZeroAmount,
} from "#ui/lib/money-format.ts";
import { CompanyCell } from "#ui/parties/company-cell.tsx";
import { SUPPLIER_CATEGORY_LABELS } from "../labels.ts";
import { SUPPLIER_COLUMN_LABELS, type SupplierColumn } from "./columns.ts";

const WIDTHS = { company: "22%", payable: "12%", lastPurchase: "13%", category: "12%" };
/**
 * These headings sit on the right. The body cells state their own alignment in the switch, so the
 * two must be changed together.
 */
const NUMBERS: readonly SupplierColumn[] = ["payable", "lastPurchase"];

export const SupplierHeadCell = ({ column }: { column: SupplierColumn }) => (
  <TableHeadCell align={NUMBERS.includes(column) ? "right" : "left"} style={{ width: WIDTHS[column] }}>
    {SUPPLIER_COLUMN_LABELS[column]}
  </TableHeadCell>
);

interface SupplierListCellProps {
  column: SupplierColumn;
  supplier: SupplierWithPayablesResponse;
}

export function SupplierListCell({ column, supplier }: SupplierListCellProps) {
  const { payable, lastPurchaseDate, lastPurchaseAmount, category } = supplier;
  // The cases cover the whole column union and nothing follows the switch, so a new column key
  // needs its own case.
  switch (column) {
    case "company":
      return <CompanyCell party={supplier} />;
    case "payable":
      // The tone class comes from the same payable as the text; a zero payable shows a dash
      // instead of a rupee figure.
      return (
        <TableCell
          align="right"
          className={classList("font-medium", BALANCE_TONE_CLASSES[formatBalance(payable).tone])}
        >
          {isZeroAmount(payable) ? "-" : formatRupeesRounded(payable)}
        </TableCell>
      );
    case "lastPurchase":
      // The second line needs a date as well as an amount. Testing the amount against null lets a
      // purchase of zero still show its figure.
      return (
        <TableCell align="right">
          <div>{formatCellDate(lastPurchaseDate)}</div>
          {lastPurchaseDate && lastPurchaseAmount !== null && (
            <div className="text-label text-ink-3">{formatRupeesRounded(lastPurchaseAmount)}</div>
          )}
        </TableCell>
      );
    // A supplier without a category is shown under the label for "other".
    case "category":
      return (
        <TableCell>
          <span className="badge badge-neutral">
            {translate(SUPPLIER_CATEGORY_LABELS[category ?? "other"])}
          </span>
        </TableCell>
      );
  }
}
