import type { ReactNode } from "react";
import { percentChange } from "#shared/reports/percent-change.ts";
import { ChangeText } from "#ui/figures/kpi-tile.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { OpenableRow } from "#ui/kit/list/openable-row.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableScroll } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

export interface DetailColumn<Row> {
  head: string;
  /** Figures stand at the right. */
  isText?: boolean;
  className?: string;
  cell: (row: Row, index: number) => ReactNode;
}

interface DetailTableProps<Row> {
  columns: readonly DetailColumn<Row>[];
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  /** Where a row leads; nothing for a screen that the person may not open. */
  wayOf?: (row: Row) => (() => void) | undefined;
  /** What it leads to is in sight. */
  isCurrent?: (row: Row) => boolean;
  /** Scrolls its rows instead of the page. */
  isLong?: boolean;
}

/** "In detail": every row behind a chart. */
export function DetailTable<Row>(props: DetailTableProps<Row>) {
  const { columns, rows, keyOf, isLong } = props;
  return (
    <TableScroll className={isLong ? "max-h-105 border-t border-line" : "border-t border-line"}>
      <Table rows="compact">
        <TableHead>
          <tr>
            {columns.map(({ head, isText, className }) => (
              <TableHeadCell key={head} align={isText ? "left" : "right"} className={className}>
                {head}
              </TableHeadCell>
            ))}
          </tr>
        </TableHead>
        <TableBody>
          {rows.map((row, index) => (
            <DetailRow key={keyOf(row)} {...props} row={row} index={index} />
          ))}
        </TableBody>
      </Table>
    </TableScroll>
  );
}

const DetailRow = <Row,>(props: DetailTableProps<Row> & { row: Row; index: number }) => (
  <OpenableRow current={props.isCurrent?.(props.row)} onOpen={props.wayOf?.(props.row)}>
    {props.columns.map(({ head, isText, cell }) => (
      <TableCell key={head} align={isText ? "left" : "right"}>
        {cell(props.row, props.index)}
      </TableCell>
    ))}
  </OpenableRow>
);

interface ChangeBadgeProps {
  current: number | string;
  previous: number | string | null;
  /** A rise is bad. */
  inverted?: boolean;
}

export function ChangeBadge({ current, previous, inverted = false }: ChangeBadgeProps) {
  const percent = percentChange(Number(current), previous === null ? null : Number(previous));
  if (percent === null) return <span className="text-ink-3">—</span>;
  const arrow = percent > 0 ? "↑" : percent < 0 ? "↓" : "";
  return <ChangeText arrow={arrow} percent={percent} inverted={inverted} />;
}

interface Compared {
  revenue: string;
  previousRevenue: string | null;
}

/** What was sold in the period before, and the change. */
export const comparedColumns = <Row extends Compared>(): DetailColumn<Row>[] => [
  {
    head: translate("analytics.col.previous"),
    cell: ({ previousRevenue }) => (previousRevenue === null ? "—" : formatRupees(previousRevenue)),
  },
  changeColumn(),
];

export const changeColumn = <Row extends Compared>(): DetailColumn<Row> => ({
  head: translate("analytics.col.change"),
  cell: ({ revenue, previousRevenue }) => <ChangeBadge current={revenue} previous={previousRevenue} />,
});
