/*
 * Draws the head of a grid and holds the sizes that the head, the rows and the scroll arithmetic
 * have to agree on. Each column gets its label, a star if it is required and, unless it is the
 * name or an image, a control that fills the whole column. That control collects a value and a
 * scope, and hands them to onFill together with the ids of the editable rows.
 */
import { useMemo } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { truncateLabel } from "#ui/kit/list/head-label.ts";
import { TableHead, TableHeadCell } from "#ui/kit/list/table.tsx";
import { rem } from "#ui/kit/theme/rem.ts";
import { ColumnFill } from "../column-fill.tsx";
import { type BulkGridColumn, columnLabel, type ReferenceOptions } from "../columns.ts";
import type { BulkGridRow, GridFill } from "../rows.ts";
import { ColumnValueInput } from "./cell.tsx";
import { columnChoices } from "./choices.ts";

/** In pixels at 100 % interface scale, as all sizes here. */
export const ROW_HEIGHT = 34;
/**
 * 2.125rem is 34 pixels at 16 to the rem, the same as ROW_HEIGHT. Change both together, or the
 * computed places of rows drift from the drawn ones.
 */
export const ROW_CLASS = "[--row-height:2.125rem] [&_td]:pt-0.75 [&_td]:align-top";
/** With room for the line below the fields that says what is wrong. */
export const NOTED_ROW_HEIGHT = 46;
/**
 * Likewise 2.875rem is 46 pixels, which matches NOTED_ROW_HEIGHT.
 */
export const NOTED_ROW_CLASS = "[--row-height:2.875rem]";
/**
 * 56 pixels are 3.5rem, the offset left-14 at which the name cell sticks; another width would
 * leave a gap or an overlap.
 */
const NUMBER_WIDTH = 56;
const REMOVE_WIDTH = 48;

/** The name stays in view beside the row's number while the other columns scroll. */
export const NAME_CELL_CLASS = "sticky left-14 z-1 overflow-visible!";

/**
 * The number and remove columns are counted in: two columns of 200 and 100 give 56 + 48 + 300 =
 * 404.
 */
export const tableWidth = (columns: readonly BulkGridColumn[]) =>
  rem(columns.reduce((sum, { width }) => sum + width, NUMBER_WIDTH + REMOVE_WIDTH));

export interface HeaderProps {
  columns: readonly BulkGridColumn[];
  identityKey: string;
  requiredKeys: readonly string[];
  references: ReferenceOptions;
  guide: string;
  /** Those that can still be changed. Of them, one value for a whole column goes into the rows that are shown. */
  editable: readonly BulkGridRow[];
  onFill: (fill: GridFill) => void;
}

export function BulkGridHeader(props: HeaderProps) {
  const { columns, identityKey, requiredKeys } = props;
  return (
    <TableHead>
      <tr>
        <TableHeadCell className="sticky left-0 z-1" style={{ width: rem(NUMBER_WIDTH) }}>
          {translate("inventory.bulk.colNum")}
        </TableHeadCell>
        {columns.map((column) => {
          const label = columnLabel(column);
          const isName = column.key === identityKey;
          return (
            <TableHeadCell
              key={column.key}
              title={label}
              className={isName ? NAME_CELL_CLASS : undefined}
              style={{ width: rem(column.width) }}
            >
              {truncateLabel(label)}
              {(isName || requiredKeys.includes(column.key)) && <span className="text-danger-ink"> *</span>}
              {!isName && column.kind !== "image" && <GridColumnFill {...props} column={column} />}
            </TableHeadCell>
          );
        })}
        <TableHeadCell style={{ width: rem(REMOVE_WIDTH) }} />
      </tr>
    </TableHead>
  );
}

/**
 * A component of its own, since a hook may not be called inside the loop over the columns. An
 * empty string and a missing value both count as empty here.
 */
function GridColumnFill(props: HeaderProps & { column: BulkGridColumn }) {
  const { column, references, guide, editable, onFill } = props;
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
      onFill={(value, scope) =>
        onFill({ ids: new Set(editable.map(({ id }) => id)), key: column.key, value, scope })
      }
    />
  );
}
