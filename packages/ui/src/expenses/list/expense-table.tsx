/*
 * Draws expenses as a table with tick boxes and buttons at the end of each row. ExpenseTable hands
 * the loading state and the empty notice to TableFrame, then makes one ExpenseRow for each expense
 * and passes the callbacks through. Rows change no data themselves: they report to the caller
 * which expense was meant. Which buttons a row shows depends on the user's permissions together
 * with the expense's status.
 */
import type { ExpenseResponse } from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { EXPENSE_PAYMENT_LABELS } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { TickAllHead, TickCell, type Ticks, useIsTicked } from "#ui/kit/list/ticks.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CategoryName, CategoryTile } from "../category-mark.tsx";
import { ExpenseStatusPill } from "../status-pill.tsx";

/**
 * Common start of the guide names here: with ".row-view" it gives
 * "expenses.expense-list.row-view".
 */
const GUIDE = "expenses.expense-list";

interface ExpenseActions {
  onOpen: (expense: ExpenseResponse) => void;
  /**
   * Takes the id alone, while the other callbacks take the entire expense.
   */
  onEdit: (id: string) => void;
  onPay: (expense: ExpenseResponse) => void;
  onDelete: (expense: ExpenseResponse) => void;
}

interface ExpenseTableProps extends ExpenseActions {
  /**
   * Asks for just the four fields the table frame is given, so that a query result of any row type
   * fits. Since refetch returns unknown, it may return a promise or nothing.
   */
  list: { isPending: boolean; isError: boolean; error: unknown; refetch: () => unknown };
  expenses: readonly ExpenseResponse[];
  /**
   * Undefined when no expense is open; then no id matches and no row is marked as current.
   */
  openedId: string | undefined;
  /**
   * Decides the notice for an empty table: true says that nothing matched, false shows the
   * first-time text with a button for the first record.
   */
  isNarrowed: boolean;
  ticks: Ticks;
}

/**
 * The column count of 8 given to TableFrame has to agree with the heads and with the cells of
 * ExpenseRow: ticks, expense, category, date, amount, payment, status and actions. A column added
 * to one must be added to all three.
 */
export function ExpenseTable(props: ExpenseTableProps) {
  // What is left in actions is the four callbacks, which are spread onto each row. A callback
  // added to ExpenseActions therefore reaches the rows without a change here, but any other new
  // prop must be named in this line to be kept out of the spread.
  const { list, expenses, openedId, isNarrowed, ticks, ...actions } = props;
  return (
    <TableFrame
      list={list}
      columns={8}
      isEmpty={expenses.length === 0}
      loadError={translate("expenses.list.loadError")}
      empty={
        isNarrowed ? (
          <ListNotice title={translate("expenses.list.noResults")} />
        ) : (
          <ListNotice
            icon="expense"
            title={translate("expenses.list.emptyTitle")}
            hint={translate("expenses.list.emptyBody")}
          >
            <FirstRecordButton />
          </ListNotice>
        )
      }
      guide={`${GUIDE}.table`}
      heads={
        <>
          <TickAllHead ticks={ticks} rows={expenses} label={translate("expenses.list.selectAll")} />
          <TableHeadCell>{translate("expenses.list.colExpense")}</TableHeadCell>
          <TableHeadCell className="w-[13%]">{translate("expenses.list.colCategory")}</TableHeadCell>
          <TableHeadCell className="w-28">{translate("expenses.list.colDate")}</TableHeadCell>
          <TableHeadCell align="right" className="w-[12%]">
            {translate("expenses.list.colAmount")}
          </TableHeadCell>
          <TableHeadCell className="w-[13%] pl-8">{translate("expenses.list.colPayment")}</TableHeadCell>
          <TableHeadCell className="w-[9%]">{translate("expenses.list.colStatus")}</TableHeadCell>
          <TableHeadCell className="w-32" />
        </>
      }
    >
      {expenses.map((expense) => (
        <ExpenseRow
          key={expense.id}
          expense={expense}
          isCurrent={expense.id === openedId}
          ticks={ticks}
          {...actions}
        />
      ))}
    </TableFrame>
  );
}

interface ExpenseRowProps extends ExpenseActions {
  expense: ExpenseResponse;
  /**
   * True for the row whose expense is open. It is separate from being ticked, and a row can be
   * both at once.
   */
  isCurrent: boolean;
  ticks: Ticks;
}

/**
 * A click anywhere on the row opens the expense, just as the view button does, and key presses on
 * it go to walkFromRow. The useIsTicked hook is called inside the JSX, so an early return put
 * before it would change the order of hooks between renders.
 */
function ExpenseRow(props: ExpenseRowProps) {
  const { expense, isCurrent, ticks, onOpen, onEdit, onPay, onDelete } = props;
  // Paying goes by an accounting permission, not by one of the expense permissions, so a user may
  // be able to edit an expense and still see no pay button.
  const canPay = usePermission("accounting.payable.pay");
  const canEdit = usePermission("expenses.edit");
  // The delete button goes by the permission for voiding; there is no separate one for deletion
  // here.
  const canDelete = usePermission("expenses.void");
  // With all permissions, a pending expense shows pay, view, edit and delete, a paid one shows
  // view and edit, and a void one shows view alone.
  const isPending = expense.status === "pending";
  // Undefined for an expense without tags, which leaves the badge out. Further tags are not shown
  // in the table.
  const [firstTag] = expense.tags;
  return (
    <TableRow
      selected={useIsTicked(ticks, expense.id)}
      current={isCurrent}
      className="group cursor-default"
      onClick={() => onOpen(expense)}
      onKeyDown={walkFromRow}
    >
      <TickCell ticks={ticks} id={expense.id} name={expense.reference} />
      <TableCell>
        <div className="flex items-center gap-2">
          <CategoryTile color={expense.categoryColor} />
          <div className="min-w-0">
            <div className="flex items-center gap-2">
              <span className="input-mono font-medium">{expense.reference}</span>
              {expense.recurringExpenseId && (
                <ToneBadge className="h-4">
                  <Icon name="repeat" size={12} />
                  {translate("expenses.list.recurringBadge")}
                </ToneBadge>
              )}
            </div>
            <div className="truncate text-label text-ink-2" title={expense.description}>
              {expense.description}
            </div>
          </div>
        </div>
      </TableCell>
      <TableCell>
        <CategoryName color={expense.categoryColor} name={expense.categoryName} />
        {firstTag && (
          <ToneBadge className="mt-0.5 h-4 max-w-full">
            <span className="truncate" title={firstTag}>
              {firstTag}
            </span>
          </ToneBadge>
        )}
      </TableCell>
      <TableCell>{formatDayMonthYear(expense.expenseDate)}</TableCell>
      <TableCell align="right">
        <div className="font-medium">{formatRupeesRounded(expense.totalAmount)}</div>
        <div className="text-label text-ink-3">
          {expense.taxType === "no_gst"
            ? translate("expenses.list.noGst")
            : `${translate("expenses.list.gst")} ${formatRupeesRounded(expense.gst.taxAmount)}`}
        </div>
      </TableCell>
      <TableCell className="pl-8">{translate(EXPENSE_PAYMENT_LABELS[expense.paymentMethod])}</TableCell>
      <TableCell>
        <ExpenseStatusPill status={expense.status} />
      </TableCell>
      <RowActionsCell of={expense.reference}>
        {isPending && canPay && (
          <IconButton
            icon="recordPayment"
            label={translate("expenses.list.markPaid")}
            onClick={() => onPay(expense)}
            guide={`${GUIDE}.row-mark-paid`}
          />
        )}
        <IconButton
          icon="eyeShow"
          label={translate("common.view")}
          onClick={() => onOpen(expense)}
          guide={`${GUIDE}.row-view`}
        />
        {canEdit && expense.status !== "void" && (
          <IconButton
            icon="edit"
            label={translate("common.edit")}
            onClick={() => onEdit(expense.id)}
            guide={`${GUIDE}.row-edit`}
          />
        )}
        {isPending && canDelete && (
          <IconButton
            danger
            icon="trash"
            label={translate("expenses.list.delete")}
            onClick={() => onDelete(expense)}
            guide={`${GUIDE}.row-delete`}
          />
        )}
      </RowActionsCell>
    </TableRow>
  );
}
