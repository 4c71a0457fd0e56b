/*
 * Draws the frame of the estimates table: the head with its tick-all box and sortable columns, and
 * a body for rows that the caller has made. Sorting, ticks and the choice of columns all live with
 * the caller and come in as props. The tick and action columns have fixed widths, while the number
 * and the chosen columns divide the rest by percentage.
 */
import type { ReactNode } from "react";
import type { EstimateSort } from "#shared/commerce/estimates.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { Table, TableBody, TableHead, TableHeadCell, TableSkeletonRows } from "#ui/kit/list/table.tsx";
import { TickAllHead, type Ticks } from "#ui/kit/list/ticks.tsx";
import { rem } from "#ui/kit/theme/rem.ts";
import {
  ESTIMATE_COLUMN_LABELS,
  ESTIMATE_RIGHT_ALIGNED_COLUMNS,
  ESTIMATE_SORTABLE_COLUMNS,
  type EstimateColumn,
  ESTIMATE_COLUMN_WIDTHS as WIDTHS,
} from "./columns.ts";

interface EstimatesTableProps {
  /**
   * The columns after the number, in the order they are drawn. The number has its own header and
   * is counted on its own in the widths.
   */
  columns: readonly EstimateColumn[];
  sort: EstimateSort;
  order: SortOrder;
  onSort: (field: EstimateSort) => void;
  isOffline: boolean;
  ticks: Ticks;
  /**
   * Used for the tick-all box alone, which is why ids are enough; the rows to draw come as
   * `children`.
   */
  estimates: readonly { id: string }[];
  /**
   * Placeholder rows then take the place of `children`, with a cell for each chosen column, two
   * for tick box and number, and one more where there are actions.
   */
  isLoading: boolean;
  /** Room for what can be done with a row; beside an open estimate there is none. */
  hasActions: boolean;
  /** The estimates, as `EstimateRow`s. */
  children: ReactNode;
}

export function EstimatesTable(props: EstimatesTableProps) {
  const { columns, ticks, estimates, isLoading, hasActions, children } = props;
  // The columns share what the two fixed ones leave, so that a wide window spreads them all.
  const shared = columns.reduce<number>((sum, column) => sum + WIDTHS[column], WIDTHS.number);
  // With widths of 100 for the number and 150 and 250 for two columns, `shared` is 500 and the
  // shares are 20%, 30% and 50%.
  const shareOf = (width: number) => `${(width / shared) * 100}%`;
  const sorting = {
    sort: props.sort,
    order: props.order,
    onSort: props.onSort,
    inert: props.isOffline,
  };
  return (
    <Table
      rows="tall"
      className="table-fixed"
      style={{ minWidth: rem(shared + WIDTHS.selection + (hasActions ? WIDTHS.actions : 0)) }}
      {...guideId("estimates.estimate-list.table")}
    >
      <TableHead>
        <tr>
          <TickAllHead
            style={{ width: rem(WIDTHS.selection) }}
            className="pr-0"
            ticks={ticks}
            rows={estimates}
            label={translate("estimates.list.selectAll")}
            guide="estimates.estimate-list.select-all"
          />
          <SortableHeader
            {...sorting}
            label={translate("estimates.list.colNumber")}
            field="estimateNumber"
            width={shareOf(WIDTHS.number)}
          />
          {columns.map((column) => (
            <SortableHeader
              key={column}
              {...sorting}
              label={ESTIMATE_COLUMN_LABELS[column]}
              field={ESTIMATE_SORTABLE_COLUMNS[column]}
              align={ESTIMATE_RIGHT_ALIGNED_COLUMNS.includes(column) ? "right" : "left"}
              width={shareOf(WIDTHS[column])}
            />
          ))}
          {hasActions && <TableHeadCell style={{ width: rem(WIDTHS.actions) }} />}
        </tr>
      </TableHead>
      <TableBody whole>
        {isLoading ? <TableSkeletonRows cols={columns.length + (hasActions ? 3 : 2)} /> : children}
      </TableBody>
    </Table>
  );
}
