/*
 * Draws the answer of a table report without knowing which report it is. The columns of the answer
 * drive everything: header, cells and totals are laid out by mapping over the same list, so they
 * stay in line with each other. Sorting and opening are handed up to the caller by key and row id;
 * rows are shown in the order in which they arrive.
 */
import {
  type ReportColumn,
  type ReportRow,
  type ReportTable,
  reportColumnAlign,
} from "#shared/reports/tables.ts";
import { translate } from "#ui/i18n/translate.ts";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { TableBody, TableCell, TableHead, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatReportCell } from "../frame/cell-text.ts";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { FigureTable, SortableHeaderCell, SpareRow, TableTotals } from "../frame/table-card.tsx";
import { headlineTotals, reportCodeLabel, reportColumnLabel } from "./cells.ts";

interface ServerReportTableProps {
  answer: ReportTable;
  onSort: (key: string) => void;
  /** Shows what a row stands for; absent where nothing can be opened. */
  onOpen: ((id: string) => void) | undefined;
}

/** A report as its server describes it. */
export const ServerReportTable = ({ answer, onSort, onOpen }: ServerReportTableProps) => {
  // A header shows a direction if the answer is sorted by it, "none" if it could be, and no mark
  // otherwise. The totals row appears when totals has at least one key; its first column holds the
  // word for the total, whatever the type of that column.
  const { columns, rows, totals, sort, gst } = answer;
  return (
    <FigureTable>
      <TableHead>
        <tr>
          {columns.map(({ key, type, sortable }) => (
            <SortableHeaderCell
              key={key}
              align={reportColumnAlign(type)}
              sort={sort.key === key ? sort.dir : sortable ? "none" : undefined}
              onSort={sortable ? () => onSort(key) : undefined}
              guide={`reports.table.sort-${key}`}
            >
              {reportColumnLabel(key, gst?.registration)}
            </SortableHeaderCell>
          ))}
        </tr>
      </TableHead>
      <TableBody>
        {rows.map((row) => (
          <TableRow
            key={row.id}
            tabIndex={onOpen && -1}
            className={classList(onOpen && "cursor-pointer")}
            onClick={() => onOpen?.(row.id)}
            onKeyDown={walkFromRow}
            guide="reports.table.row"
          >
            {columns.map((column) => (
              <ValueCell key={column.key} column={column} row={row} />
            ))}
          </TableRow>
        ))}
        <SpareRow span={columns.length} />
      </TableBody>
      {Object.keys(totals).length > 0 && (
        <TableTotals>
          <tr>
            {columns.map(({ key, type }, position) => (
              <TableCell key={key} align={reportColumnAlign(type)}>
                {position === 0 ? translate("words.total") : formatReportCell(type, totals[key])}
              </TableCell>
            ))}
          </tr>
        </TableTotals>
      )}
    </FigureTable>
  );
};

function ValueCell({ column, row }: { column: ReportColumn; row: ReportRow }) {
  const { key, type, nullKey, labelKey } = column;
  // A cell that the row leaves out is treated like one that is null.
  const value = row.cells[key] ?? null;
  // A string in a column with a labelKey is a code to be put into words. Null and numbers in such
  // a column still go through the plain formatting below.
  const isCode = labelKey && typeof value === "string" && value !== "";
  const text = isCode ? reportCodeLabel(labelKey, value) : formatReportCell(type, value);
  // Only a missing text is replaced, by the column's own phrase if it has a nullKey and by a dash
  // if not. So when a null cell formats to null in a column without nullKey, "-" is shown in the
  // paler ink.
  const shown = text ?? (nullKey ? translate(`reports.null.${nullKey}`) : "-");
  return (
    <TableCell
      align={reportColumnAlign(type)}
      className={classList("max-w-60", text === null && "text-ink-3")}
      title={type === "text" ? shown : undefined}
    >
      {shown}
    </TableCell>
  );
}

/** The totals of a report that are worth a headline. */
export function TotalCards({ answer }: { answer: ReportTable }) {
  const totals = headlineTotals(answer);
  // Leaves out the grid itself, not just its cards.
  if (totals.length === 0) return null;
  return (
    <ReportKpiGrid>
      {totals.map(({ key, value }) => (
        <KpiCard
          key={key}
          label={reportColumnLabel(key, answer.gst?.registration)}
          value={value}
          guide="reports.table.total-card"
        />
      ))}
    </ReportKpiGrid>
  );
}
