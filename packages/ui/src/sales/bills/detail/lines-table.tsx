/*
 * Draws a bill's items and extra charges as one table of nine columns. Items come first, numbered
 * from 1 in the order given, and charges follow without a number. Amounts, quantities and rates
 * are put into text by the shared formatters, and the discount percent is worked out by
 * lineDiscountPercent, so nothing is added up here.
 */
import type { BillChargeResponse, BillItemResponse } from "#shared/commerce/bill-lines.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { lineDetails } from "#ui/documents/bill-details.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatAmount, formatQty, formatUnitPrice } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { LineNotes } from "#ui/sales/document-items.tsx";
import { lineDiscountPercent } from "./figures.ts";

interface BillLinesTableProps {
  /**
   * Shown in the order they arrive: the number in the first column is the place in this list, not
   * something stored on the line.
   */
  lines: readonly BillItemResponse[];
  /**
   * A charge has no HSN code, quantity, unit or discount to show. Its amount stands in the rate
   * column and its total in the last one.
   */
  charges: readonly BillChargeResponse[];
}

/** The lines of a bill, column by column, and what was charged besides. */
export function BillLinesTable({ lines, charges }: BillLinesTableProps) {
  // The layout is fixed, so the widths in the head row hold for the whole table and long names are
  // cut short instead of widening it. The item column has no width and takes what the others
  // leave; a wider column elsewhere narrows the names. Charge rows fill unused columns with empty
  // cells: drop one and the figures after it slide under the wrong heading. A new column therefore
  // needs a cell in the head, in the item rows and in the charge rows.
  return (
    <Table rows="tall" className="table-fixed [--row-height:2.625rem]">
      <TableHead>
        <tr>
          <TableHeadCell className="w-11">#</TableHeadCell>
          <TableHeadCell>{translate("billing.bills.colItem")}</TableHeadCell>
          <TableHeadCell className="w-[8%]">{translate("billing.bills.colHsn")}</TableHeadCell>
          <TableHeadCell align="right" className="w-[7%]">
            {translate("billing.bills.colQty")}
          </TableHeadCell>
          <TableHeadCell className="w-[7%]">{translate("billing.bills.colUnit")}</TableHeadCell>
          <TableHeadCell align="right" className="w-[11%]">
            {translate("billing.bills.colRate")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-[7.5%]">
            {translate("billing.bills.colDisc")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-[7.5%]">
            {translate("billing.bills.colGstPct")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-[13%]">
            {translate("billing.bills.colAmount")}
          </TableHeadCell>
        </tr>
      </TableHead>
      <TableBody>
        {lines.map((line, index) => (
          <TableRow key={line.id}>
            <TableCell className="text-ink-3">{index + 1}</TableCell>
            <TableCell title={line.itemName}>
              <span className="block truncate font-medium">{line.itemName}</span>
              <LineNotes notes={[line.itemCode, ...lineDetails(line, formatDayMonthYear)]} />
            </TableCell>
            <TableCell className="text-ink-2">{line.hsnCode || "-"}</TableCell>
            <TableCell align="right">{formatQty(line.quantity)}</TableCell>
            <TableCell className="text-ink-2">{unitShortLabel(line.uom)}</TableCell>
            <TableCell align="right">{formatUnitPrice(line.unitPrice)}</TableCell>
            <TableCell align="right">{lineDiscountPercent(line)}</TableCell>
            <TableCell align="right">{formatQty(line.gstRate)}%</TableCell>
            <TableCell align="right" className="font-medium">
              {formatAmount(line.lineTotal)}
            </TableCell>
          </TableRow>
        ))}
        {charges.map((charge) => (
          <TableRow key={charge.id}>
            <TableCell />
            <TableCell className="font-medium">{charge.label}</TableCell>
            <TableCell />
            <TableCell />
            <TableCell />
            <TableCell align="right">{formatAmount(charge.amount)}</TableCell>
            <TableCell />
            <TableCell align="right">{formatQty(charge.gstRate)}%</TableCell>
            <TableCell align="right" className="font-medium">
              {formatAmount(charge.total)}
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}
