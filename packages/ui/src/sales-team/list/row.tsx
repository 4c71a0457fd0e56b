/*
 * Draws a salesperson as a table row, and the header cells that stand above such rows. The parent
 * decides which columns appear and in what order; each of them is drawn by a switch on its name,
 * between fixed cells for the tick, the name and the actions. What a press does is left to
 * callbacks from the parent, and a callback that is undefined takes its button away.
 */
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { TickCell, type Ticks, useIsTicked } from "#ui/kit/list/ticks.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { SalespersonStatusBadge } from "../status-badge.tsx";
import { SALESPERSON_COLUMN_LABELS, type SalespersonColumn } from "./columns.ts";

const GUIDE = "salespersons.salesperson-list";

/**
 * The six widths add up to 61%, which leaves 39% for the tick, name and action cells when all
 * columns are shown. Widening one takes from that rest. The Record type makes the compiler ask for
 * a width as soon as a column is added to SalespersonColumn.
 */
const WIDTHS: Readonly<Record<SalespersonColumn, string>> = {
  code: "8%",
  phone: "11%",
  plan: "14%",
  lastBill: "9%",
  monthSales: "10%",
  status: "9%",
};

/**
 * The right alignment of monthSales has to match the one its cell sets in SalespersonListCell, or
 * the heading and the figures part ways.
 */
export const SalespersonHeaderCell = ({ column }: { column: SalespersonColumn }) => (
  <TableHeadCell align={column === "monthSales" ? "right" : "left"} style={{ width: WIDTHS[column] }}>
    {SALESPERSON_COLUMN_LABELS[column]}
  </TableHeadCell>
);

interface SalespersonCellProps {
  column: SalespersonColumn;
  person: SalespersonResponse;
  /**
   * Undefined when the person has no plan name to show; the cell then falls back to "-".
   */
  planName: string | undefined;
}

/**
 * Gives one TableCell for each column name, so the cells line up with the header cells as long as
 * both are drawn from the same columns. The default for planName steps in for undefined only, so
 * an empty name would stay empty.
 */
function SalespersonListCell({ column, person, planName = "-" }: SalespersonCellProps) {
  switch (column) {
    case "code":
      return <TableCell className="input-mono">{person.code}</TableCell>;
    case "phone":
      return <TableCell>{person.phone}</TableCell>;
    case "plan":
      // A long plan name is cut off in the cell, so the title carries it in full.
      return (
        <TableCell className="truncate" title={planName}>
          {planName}
        </TableCell>
      );
    case "status":
      return (
        <TableCell>
          <SalespersonStatusBadge status={person.status} />
        </TableCell>
      );
    // The server's list has neither figure yet.
    case "lastBill":
      return <TableCell className="text-ink-3">-</TableCell>;
    case "monthSales":
      return (
        <TableCell align="right" className="text-ink-3">
          -
        </TableCell>
      );
  }
}

interface SalespersonRowProps {
  person: SalespersonResponse;
  columns: readonly SalespersonColumn[];
  planName: string | undefined;
  isCurrent: boolean;
  ticks: Ticks;
  onOpen: () => void;
  /**
   * Undefined for those who may not edit: both the pencil button and the menu entry then
   * disappear.
   */
  onEdit: (() => void) | undefined;
  /** For those who may pay. */
  onPay: (() => void) | undefined;
  /**
   * May be empty; the menu then leaves out the separator too, so that it does not end in a bare
   * line.
   */
  statusActions: readonly MenuAction[];
}

/**
 * onOpen is reached in two ways, by a click on the row and by the first entry of the menu. That
 * entry is there for everybody, so the menu has something in it even without edit rights and
 * status actions.
 */
export function SalespersonRow(props: SalespersonRowProps) {
  const { person, columns, planName, isCurrent, ticks, onOpen, onEdit, onPay } = props;
  const { statusActions } = props;
  // One text for the button and the menu entry, which do the same.
  const edit = translate("common.edit");
  return (
    <TableRow
      selected={useIsTicked(ticks, person.id)}
      current={isCurrent}
      className={person.status === "inactive" ? "group cursor-default opacity-60" : "group cursor-default"}
      onClick={onOpen}
      onKeyDown={walkFromRow}
      {...guideId(`${GUIDE}.row`)}
    >
      <TickCell ticks={ticks} id={person.id} name={person.name} />
      <TableCell>
        <div className="flex items-center gap-2">
          <Avatar name={person.name} />
          <div className="min-w-0">
            <div className="truncate font-medium" title={person.name}>
              {person.name}
            </div>
            <div className="truncate text-label text-ink-3">{person.email ?? "-"}</div>
          </div>
        </div>
      </TableCell>
      {columns.map((column) => (
        <SalespersonListCell key={column} column={column} person={person} planName={planName} />
      ))}
      <RowActionsCell of={person.name}>
        {onPay && (
          <IconButton
            icon="rupeePayments"
            label={translate("salespersons.list.payCommission")}
            onClick={onPay}
            guide={`${GUIDE}.row-pay-btn`}
          />
        )}
        {onEdit && <IconButton icon="edit" label={edit} onClick={onEdit} guide={`${GUIDE}.row-edit-btn`} />}
        <RowMenu
          guide={`${GUIDE}.row-more-btn`}
          items={[
            { label: translate("salespersons.rowMenu.viewProfile"), icon: "user", onSelect: onOpen },
            ...(onEdit ? [{ label: edit, icon: "edit", onSelect: onEdit } as const] : []),
            ...(statusActions.length > 0 ? [{ kind: "separator" } as const, ...statusActions] : []),
          ]}
        />
      </RowActionsCell>
    </TableRow>
  );
}
