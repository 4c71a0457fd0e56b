import { type KeyboardEvent, type ReactNode, type RefObject, useMemo } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { truncateLabel } from "#ui/kit/list/head-label.ts";
import { Table, TableBody, TableHead, TableHeadCell, TableScroll } from "#ui/kit/list/table.tsx";
import { rem } from "#ui/kit/theme/rem.ts";
import { ColumnFill, type FillScope } from "../column-fill.tsx";
import { type BulkGridColumn, columnLabel, type ReferenceOptions } from "../columns.ts";
import type { BulkGridRow } from "../rows.ts";
import { ColumnValueInput } from "./cell.tsx";
import { columnChoices } from "./choices.ts";

const NUMBER_WIDTH = 48;
const REMOVE_WIDTH = 48;

interface BulkGridTableProps {
  ref?: RefObject<HTMLDivElement | null>;
  columns: readonly BulkGridColumn[];
  identityKey: string;
  requiredKeys: readonly string[];
  references: ReferenceOptions;
  guide: string;
  /** The rows that a whole column is written into. */
  editable: readonly BulkGridRow[];
  onFill: (key: string, value: string, scope: FillScope) => void;
  /** Enter in a field that is typed into. */
  onEnter?: (row: HTMLElement) => void;
  children: ReactNode;
}

export function BulkGridTable(props: BulkGridTableProps) {
  const { ref, columns, identityKey, requiredKeys, guide, onEnter, children } = props;
  const width = columns.reduce((sum, column) => sum + column.width, NUMBER_WIDTH + REMOVE_WIDTH);

  const handleEnter = (event: KeyboardEvent<HTMLElement>) => {
    const field = event.target;
    if (event.key !== "Enter" || event.defaultPrevented || event.nativeEvent.isComposing) return;
    if (!(field instanceof HTMLInputElement) || field.type === "checkbox") return;
    const row = field.closest("tr");
    // A menu that was opened from a cell stands elsewhere in the page, but its keys come by here.
    if (!row || !event.currentTarget.contains(row)) return;
    event.preventDefault();
    onEnter?.(row);
  };

  return (
    <TableScroll ref={ref} className="flex-1">
      <Table
        className="table-fixed [--row-height:2.75rem]"
        style={{ minWidth: rem(width) }}
        {...guideId(`${guide}.grid`)}
      >
        <TableHead>
          <tr>
            <TableHeadCell style={{ width: rem(NUMBER_WIDTH) }}>
              {translate("inventory.bulk.colNum")}
            </TableHeadCell>
            {columns.map((column) => (
              <HeadCell
                key={column.key}
                column={column}
                isName={column.key === identityKey}
                isRequired={column.key === identityKey || requiredKeys.includes(column.key)}
                grid={props}
              />
            ))}
            <TableHeadCell style={{ width: rem(REMOVE_WIDTH) }} />
          </tr>
        </TableHead>
        <TableBody onKeyDown={handleEnter}>{children}</TableBody>
      </Table>
    </TableScroll>
  );
}

interface HeadCellProps {
  column: BulkGridColumn;
  isName: boolean;
  isRequired: boolean;
  grid: BulkGridTableProps;
}

function HeadCell({ column, isName, isRequired, grid }: HeadCellProps) {
  const label = columnLabel(column);
  return (
    <TableHeadCell title={label} style={{ width: rem(column.width) }}>
      {truncateLabel(label)}
      {isRequired && <span className="text-danger-ink"> *</span>}
      {!isName && column.kind !== "image" && <GridColumnFill column={column} grid={grid} />}
    </TableHeadCell>
  );
}

function GridColumnFill({ column, grid }: { column: BulkGridColumn; grid: BulkGridTableProps }) {
  const { editable, guide, references, onFill } = grid;
  const choices = useMemo(
    () => columnChoices(column, references, "inventory.csv.defaultBlank"),
    [column, references],
  );
  return (
    <ColumnFill
      label={columnLabel(column)}
      guide={guide}
      rowCount={editable.length}
      emptyCount={editable.filter(({ values }) => !values[column.key]).length}
      canClear={!column.alwaysFilled}
      input={(value, setValue) => (
        <ColumnValueInput
          column={column}
          value={value}
          choices={choices}
          guide={`${guide}.fill-value`}
          onChange={setValue}
        />
      )}
      onFill={(value, scope) => onFill(column.key, value, scope)}
    />
  );
}

/** Leads the keys into the first field of a row. */
export function focusRow(row: Element | null | undefined): void {
  const field = row?.querySelector<HTMLElement>("input:enabled:not([hidden]), button[role=combobox]:enabled");
  field?.focus();
  if (field instanceof HTMLInputElement) field.select();
}
