import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { type ExportCell, isNumericColumn } from "#ui/lib/export-table.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { formatReportCell } from "../frame/cell-text.ts";
import { FigureTable, ReportEmptyMessage, SpareRow, TableTotals } from "../frame/table-card.tsx";
import { type Gstr1Table, sectionTotalLabel } from "./columns.ts";

interface Gstr1SectionTableProps {
  table: Gstr1Table | null;
  /** It shows only what was searched for, or one series. */
  isNarrowed: boolean;
  /** What leads on from an empty section. */
  wayOn: ReactNode;
}

/** One section of the return. */
export function Gstr1SectionTable({ table, isNarrowed, wayOn }: Gstr1SectionTableProps) {
  if (!table) return <AdvancesNotice />;
  if (table.rows.length === 0) {
    if (isNarrowed) return <ReportEmptyMessage message={translate("common.noMatches")} />;
    return <ReportEmptyMessage message={translate("reports.gst.empty")}>{wayOn}</ReportEmptyMessage>;
  }
  const { columns, rows, totals } = table;
  const align = (column: Gstr1Table["columns"][number]) => (isNumericColumn(column) ? "right" : "left");
  return (
    <FigureTable>
      <TableHead>
        <tr>
          {columns.map((column) => (
            <TableHeadCell key={column.header} align={align(column)}>
              {column.header}
            </TableHeadCell>
          ))}
        </tr>
      </TableHead>
      <TableBody>
        {rows.map((cells, position) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a section comes whole, and its rows hold no state.
          <SectionRow key={position} columns={columns} cells={cells} />
        ))}
        <SpareRow span={columns.length} />
      </TableBody>
      <TableTotals>
        <tr>
          {columns.map(({ header, total }, index) => (
            <TableCell key={header} align={total ? "right" : "left"} className="overflow-visible!">
              {index === 0 ? sectionTotalLabel(table) : total && formatRupees(totals[total])}
            </TableCell>
          ))}
        </tr>
      </TableTotals>
    </FigureTable>
  );
}

const SectionRow = ({ columns, cells }: { columns: Gstr1Table["columns"]; cells: readonly ExportCell[] }) => (
  <TableRow>
    {columns.map((column, index) => (
      <SectionCell key={column.header} column={column} value={cells[index]} />
    ))}
  </TableRow>
);

function SectionCell({ column, value }: { column: Gstr1Table["columns"][number]; value: ExportCell }) {
  const { type, muted, mono, emptyText } = column;
  const written = formatReportCell(type, value);
  const isZero = type === "money" && Number(value) === 0;
  const text = (isZero && muted ? null : written) ?? emptyText ?? "-";
  return (
    <TableCell
      align={isNumericColumn(column) ? "right" : "left"}
      className={classList(
        "max-w-60",
        mono && written !== null && "input-mono",
        written === null || isZero ? "text-ink-3" : (muted || type === "date") && "text-ink-2",
      )}
      title={type === "text" ? text : undefined}
    >
      {text}
    </TableCell>
  );
}

/** Advances are recorded, but this section of the return is not computed from them. */
const AdvancesNotice = () => (
  <div className="px-4 py-8" {...guideId("reports.gst.section-unavailable")}>
    <h3 className="font-semibold">{translate("reports.gst.tabFull.at")}</h3>
    <p className="text-ink-2">{translate("reports.gst.tabDesc.at")}</p>
    <p className="mt-2 text-ink-3">{translate("reports.gst.unavailable.at")}</p>
  </div>
);
