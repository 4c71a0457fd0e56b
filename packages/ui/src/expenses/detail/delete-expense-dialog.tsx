/*
 * Asks for confirmation, showing the expense's reference, amount, description and date, and then
 * deletes it. The outcome is told in a toast, which does not depend on this dialog for its place
 * on the screen. The dialog never hides itself: the parent removes it through one of two
 * callbacks, depending on whether the expense is gone.
 */
import type { ExpenseResponse } from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { errorText } from "#ui/api/errors.ts";
import { useDeleteExpense } from "#ui/data/expenses.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

interface DeleteExpenseDialogProps {
  expense: ExpenseResponse;
  /**
   * For leaving without a deletion; it is not called after a successful one.
   */
  onClose: () => void;
  /**
   * Called once the deletion went through. The parent has to take the dialog down here, since
   * onClose does not follow.
   */
  onDeleted: () => void;
}

/** For an expense entered by mistake. */
export function DeleteExpenseDialog({ expense, onClose, onDeleted }: DeleteExpenseDialogProps) {
  const remove = useDeleteExpense();
  const toast = useToast();
  // Taken from the expense as passed in, so the success message can still name the reference after
  // the deletion.
  const { reference, description, expenseDate, totalAmount } = expense;

  const confirm = () =>
    remove.mutate(expense.id, {
      onSuccess: () => {
        toast({
          tone: "success",
          message: fillPlaceholders(translate("expenses.delete.done"), { reference }),
        });
        onDeleted();
      },
      // Neither callback is called on failure, so the question stays open and can be confirmed
      // again.
      onError: (error) => toast({ tone: "error", message: errorText(error) }),
    });

  // Closing is ignored and the cancel button disabled while the request runs, so the user cannot
  // walk away believing that the deletion was called off.
  return (
    <Modal
      open
      isQuestion
      size="form"
      onClose={() => remove.isPending || onClose()}
      title={translate("expenses.delete.title")}
      footer={
        <>
          <Button
            type="button"
            variant="ghost"
            disabled={remove.isPending}
            onClick={onClose}
            {...guideId("expenses.delete.cancel-btn")}
          >
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            variant="dangerSolid"
            loading={remove.isPending}
            onClick={confirm}
            {...guideId("expenses.delete.confirm-btn")}
          >
            {translate("common.delete")}
          </Button>
        </>
      }
    >
      <div className="mb-3 rounded-(--radius) border border-line px-3 py-2">
        <div className="flex justify-between gap-4 font-semibold">
          <span className="input-mono">{reference}</span>
          {formatRupees(totalAmount)}
        </div>
        <p className="break-words text-ink-2">
          {description} · {formatDayMonthYear(expenseDate)}
        </p>
      </div>
      <p className="text-read">{translate("expenses.delete.body")}</p>
    </Modal>
  );
}
