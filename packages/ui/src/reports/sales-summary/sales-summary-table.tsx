/*
 * Draws one page of bills as a table with a footer for the whole report. Columns and wording come
 * from the helpers that also serve the export, so the screen and the file agree. Formatting of
 * dates and amounts happens here alone, as those helpers leave both untouched.
 */
import type { SalesSummaryResponse, SalesSummaryRow } from "#shared/reports/sales-summary.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableBody, TableCell, TableHead, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { FigureTable, SortableHeaderCell, SpareRow, TableTotals } from "../frame/table-card.tsx";
import {
  billNumberText,
  customerText,
  modeText,
  SALES_COLUMNS,
  statusText,
  totalLabel,
} from "./sales-summary.ts";

/**
 * Looked up by paymentStatus, so "partial" gives the "warning" badge. A new status needs an entry
 * here besides its translation.
 */
const STATUS_TONES = { paid: "success", partial: "warning", unpaid: "error" } as const;

/**
 * Numbers are aligned right by column type, to match the right-aligned cells of BillRow. The
 * footer's 4 + 1 + 2 cells put the total under Amount; a column added before it means a wider
 * first span.
 */
export const SalesSummaryTable = ({ answer }: { answer: SalesSummaryResponse }) => (
  <FigureTable>
    <TableHead>
      <tr>
        {SALES_COLUMNS.map(({ id, type }) => (
          <SortableHeaderCell
            key={id}
            align={type === "int" || type === "money" ? "right" : "left"}
            sort={id === "Date" ? "desc" : undefined}
          >
            {translate(`reports.sales.col${id}`)}
          </SortableHeaderCell>
        ))}
      </tr>
    </TableHead>
    <TableBody>
      {answer.rows.map((row) => (
        <BillRow key={row.billId} row={row} />
      ))}
      <SpareRow span={SALES_COLUMNS.length} />
    </TableBody>
    <TableTotals>
      <tr>
        <TableCell colSpan={4}>{totalLabel(answer)}</TableCell>
        <TableCell align="right">{formatRupees(answer.totalAmount)}</TableCell>
        <TableCell colSpan={2} />
      </tr>
    </TableTotals>
  </FigureTable>
);

/**
 * Its cells must keep the order of SALES_COLUMNS, since nothing but position ties them to their
 * headers.
 */
const BillRow = ({ row }: { row: SalesSummaryRow }) => (
  <TableRow {...guideId("reports.sales.row")}>
    <TableCell className="text-ink-2">{formatDayMonthYear(row.date)}</TableCell>
    <TableCell className="font-medium">{billNumberText(row) ?? "-"}</TableCell>
    <TableCell className="max-w-60" title={customerText(row)}>
      {customerText(row)}
    </TableCell>
    <TableCell align="right">{row.itemCount}</TableCell>
    <TableCell align="right" className="font-medium">
      {formatRupees(row.amount)}
    </TableCell>
    <TableCell>{modeText(row)}</TableCell>
    <TableCell>
      <ToneBadge tone={STATUS_TONES[row.paymentStatus]}>{statusText(row)}</ToneBadge>
    </TableCell>
  </TableRow>
);
