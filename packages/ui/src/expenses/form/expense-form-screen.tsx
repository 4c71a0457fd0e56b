/*
 * Opens an expense by the id in the route, or starts a new one when there is none, and saves it
 * through one form. The outer screen holds the form back until the record is there; the inner one
 * builds the draft, checks it, and sends either a full create request or just the changed fields.
 * Three facts worked out during rendering steer both the sections and the request: whether the
 * expense is posted, whether it may recur and whether GST applies on its date. After saving, the
 * user goes to the list or, without access to it, gets a message.
 */
import { useQuery } from "@tanstack/react-query";
import { useNavigate, useParams } from "react-router";
import type { ExpenseResponse } from "#shared/accounting/expenses.ts";
import { api } from "#ui/api/endpoints.ts";
import { useToday } from "#ui/data/day.ts";
import { useCreateExpense } from "#ui/data/expenses.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { readOf } from "#ui/data/reads.ts";
import { useUpdate } from "#ui/data/writes.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useBookedAccount } from "#ui/kit/payment/booked-account.ts";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { FieldBones } from "#ui/kit/record/field-bones.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FormBody, SectionCard } from "#ui/kit/record/sections.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { usePurchaseTaxType } from "#ui/purchasing/tax-type.tsx";
import { useMayOpen } from "#ui/session/places.ts";
import { AmountSection, type ExpenseGst } from "./amount-section.tsx";
import { BasicSection } from "./basic-section.tsx";
import { type ExpenseFormControl, expenseFields } from "./fields.ts";
import { NotesSection, PaymentSection } from "./payment-section.tsx";
import { RecurringSection } from "./recurring-section.tsx";
import {
  checkExpense,
  type ExpenseFormValues,
  expenseChanges,
  expenseToValues,
  newExpenseInput,
  newExpenseValues,
} from "./values.ts";

const GUIDE = "expenses.expense-form";

/** Records an expense, or changes one. */
export function ExpenseFormScreen() {
  // Undefined on the route for a new expense; the title, the loading guard and the form's key all
  // follow from it.
  const { id } = useParams();
  const navigate = useNavigate();
  const opened = useFresh(readOf(api.expenses.get, id));
  usePageHeader({
    title: translate(id ? "expenses.form.editTitle" : "expenses.form.newTitle"),
    hideChrome: true,
  });
  useHideBanners();

  // Without its record the form would write a new expense's values over it.
  if (id && !opened.row) {
    // Covers both waiting and failure: bones while the record is on its way, an error with a retry
    // once it has failed. The back button works in either case.
    return (
      <div className="flex min-h-0 flex-1 flex-col">
        <RecordLayout onBack={() => void navigate(EXPENSE_ROUTES.list)} backGuide={`${GUIDE}.back-btn`}>
          <RecordTitle title={translate("words.expenses")} />
        </RecordLayout>
        {opened.error ? (
          <LoadFailed
            title={translate("expenses.form.loadError")}
            error={opened.error}
            refetch={opened.retry}
          />
        ) : (
          <FieldBones />
        )}
      </div>
    );
  }
  // The key remounts the form when the route moves to another expense. Otherwise the draft and
  // state of the first one would stay under the second one's id.
  return <ExpenseForm key={id} expense={opened.row ?? null} />;
}

/**
 * Null stands for a new expense throughout: it decides the starting values, the request, whether a
 * reference is fetched and whether Save waits for a change.
 */
function ExpenseForm({ expense }: { expense: ExpenseResponse | null }) {
  const navigate = useNavigate();
  const close = () => void navigate(EXPENSE_ROUTES.list);
  const rules = fieldRules(useFieldConfig("expense").data);
  // A form that stands open over midnight goes on to the new day, until somebody has dated the expense.
  const expenseDate = useToday();
  const showInList = useShownInList("expenses");
  const seesExpenses = useMayOpen(EXPENSE_ROUTES.list);
  const toast = useToast();
  const accountOf = useBookedAccount("out");
  const create = useCreateExpense();
  const update = useUpdate(api.expenses.update);
  // An edited expense starts from its own values. A new one takes the defaults with today's date
  // from the hook laid over them, so the date can move on with the day.
  const draft = useDraft(expense ? expenseToValues(expense) : { ...newExpenseValues(), expenseDate });
  // The callbacks read isPosted, mayRecur and gst, which are declared further down. That works
  // because they run after the render has assigned them; calling one during this render would
  // throw.
  const form = useEditing<ExpenseFormValues, ExpenseResponse>(draft, {
    check: (values) => checkExpense(values, rules),
    async send(typed) {
      // The typed values are left untouched and a copy is sent, since the account may be filled in
      // on the way.
      const { status, paymentMethod, paidFromAccountId } = typed;
      // What is paid now names its account.
      const isPaidNow = status === "paid" && expense?.status !== "paid";
      // Paid now means a new expense entered as paid, or a pending one switched to paid. One that
      // was paid before keeps the account as the form has it, so correcting its description does
      // not bring in another account.
      const account = isPaidNow ? accountOf(paymentMethod, paidFromAccountId) : paidFromAccountId;
      // No account is the empty string in form values; the request builders later leave it out or
      // turn it into null.
      const values = { ...typed, paidFromAccountId: account ?? "" };
      // A new expense is untaxed whenever its GST part is hidden, be it by the field rules or by
      // the date, so no tax goes out that the user could not see.
      if (!expense) return create.mutateAsync(newExpenseInput(values, { isUntaxed: !gst.isShown, mayRecur }));
      // A day before the registration has no GST; on the day that it had, the expense keeps its own.
      const isUntaxed = gst.isForcedOut && values.expenseDate !== expense.expenseDate;
      const input = expenseChanges(expenseToValues(expense), values, { isPosted, isUntaxed });
      // With nothing changed no request is made, and the expense as opened counts as the saved
      // one.
      return Object.keys(input).length === 0 ? expense : update.mutateAsync({ id: expense.id, input });
    },
    failure: "expenses.form.saveError",
    done(saved) {
      // Hands the list the texts of the new expense; an edited one is skipped.
      if (!expense) showInList(saved.description, saved.reference, saved.referenceNumber, saved.notes);
      if (seesExpenses) return EXPENSE_ROUTES.list;
      // Told that he may not open the list, he would enter it again.
      toast({ tone: "success", message: translate("expenses.form.saved", { reference: saved.reference }) });
    },
  });
  const { isBusy, error } = form;
  const field = expenseFields(form, rules);

  // A journal entry is what makes an expense posted. From then on the amounts, date, status,
  // category and payment are locked.
  const isPosted = expense !== null && expense.journalEntryId !== null;
  // Recurrence belongs to creation: an edit neither shows the section nor sends it.
  const mayRecur = !expense && rules.isSectionShown("recurring");
  const gst = useExpenseGst(form, expense, isPosted, rules.isSectionShown("gst"));
  // A proposal for display; the create request does not carry it. Stale time zero keeps an earlier
  // proposal from counting as fresh. For an edit the query is disabled and would stay pending for
  // good, which is why the pending flag passed below also asks for a new expense.
  const suggested = useQuery({ ...readOf(api.expenses.nextReference), enabled: !expense, staleTime: 0 });

  // An edit can be saved once something differs; a new expense can be submitted at once, and the
  // check then points out what is missing.
  const saveButton = useKeptFocus({ disabled: expense !== null && !form.isDirty, loading: isBusy });

  return (
    <form
      noValidate
      ref={form.frame}
      className="flex h-full min-h-0 flex-1 flex-col"
      onSubmit={form.onSubmit}
    >
      <RecordLayout onBack={close} backGuide={`${GUIDE}.back-btn`}>
        <RecordTitle
          title={translate("words.expenses")}
          subtitle={expense?.reference ?? translate("expenses.form.newTitle")}
        />
        <span className="flex-1" />
        <span className="text-label text-ink-3">{translate("common.requiredFieldsHint")}</span>
        <Button variant="ghost" onClick={close} guide={`${GUIDE}.cancel-btn`}>
          {translate("common.cancel")}
        </Button>
        <ToolbarDivider />
        <Button {...saveButton} icon="check" guide={`${GUIDE}.save-btn`}>
          {translate(isBusy ? "common.saving" : "expenses.form.save")} <ShortcutKey id="save" />
        </Button>
      </RecordLayout>
      {/* Above what scrolls: the form may be saved from its end. */}
      {error && (
        <Note tone="danger" className="mx-4 my-3 max-w-[58rem]">
          {error}
        </Note>
      )}
      {/* What is typed after Save would go with the form, as if it were saved too. */}
      <FormBody inert={isBusy}>
        {isPosted && (
          <Note tone="warning" className="mt-3 max-w-[58rem]">
            {translate("expenses.form.postedLockNotice")}
          </Note>
        )}
        {mayRecur && <RecurringSection form={form} field={field} />}
        <BasicSection
          form={form}
          field={field}
          reference={expense?.reference ?? suggested.data?.reference ?? ""}
          isReferencePending={!expense && suggested.isPending}
          category={expense && { id: expense.categoryId, name: expense.categoryName }}
          isLocked={isPosted}
        />
        <AmountSection form={form} field={field} gst={gst} isLocked={isPosted} />
        <PaymentSection
          form={form}
          field={field}
          postedFrom={isPosted ? (expense.paidFromAccountName ?? "-") : null}
        />
        {rules.isShown("notes") && <NotesSection field={field} />}
        <SectionCard
          inert
          title={translate("expenses.modal.attachments")}
          subtitle={translate("expenses.form.attachmentsSubtitle")}
        >
          <p className="flex items-center gap-2 rounded-(--radius) border border-dashed border-line-strong p-3">
            <Icon name="attachment" />
            {translate("expenses.modal.attachmentsUnavailableTitle")}
          </p>
        </SectionCard>
      </FormBody>
    </form>
  );
}

/** Whether the form speaks of GST: the shop's registration on that day decides, and what is already in the books. */
function useExpenseGst(
  form: ExpenseFormControl,
  expense: ExpenseResponse | null,
  isPosted: boolean,
  isSectionShown: boolean,
): ExpenseGst & { isForcedOut: boolean } {
  const date = form.values.expenseDate;
  // Looked up for the date in the form, so changing the date can show or hide GST while the user
  // is typing.
  const { effective, forcedBy, isShown } = usePurchaseTaxType({ date, supplier: null, chosen: null });
  // A posted expense that carries GST keeps showing it whatever the date now yields, because its
  // tax is part of the entry.
  const isBookedWithGst = isPosted && expense !== null && expense.taxType !== "no_gst";
  // Kept apart from isShown, which is also false when the field rules hide the section. Saving an
  // edit must tell the two apart.
  const isForcedOut = forcedBy !== null && !isBookedWithGst;
  return {
    isForcedOut,
    isShown: isSectionShown && !isForcedOut,
    showsType: isShown,
    usualType: effective,
  };
}
