/*
 * Takes a shop's expenses from entry to the books and back out again, and keeps the schedules of
 * those that recur. One function works out the row with its tax, a second numbers it, posts it and
 * stores it; entering by hand and recording from a schedule both use this pair. An expense starts
 * as paid or pending. A pending one can be settled or deleted, and either can be voided, each with
 * its own entry in the books. Amounts are kept as rupee text and reckoned in whole paise as
 * bigint.
 */
import { z } from "zod";
import type { AccountResponse, AccountType } from "#shared/accounting/accounts.ts";
import {
  CreateExpenseCategorySchema,
  CreateExpenseSchema,
  CreateRecurringExpenseSchema,
  ExpenseCategoryResponseSchema,
  type ExpenseResponse,
  ExpenseResponseSchema,
  ListExpensesQuerySchema,
  ListRecurringExpensesQuerySchema,
  RecordRecurringExpenseSchema,
  type RecurringExpenseResponse,
  RecurringExpenseResponseSchema,
  SettleExpenseSchema,
  type UpdateExpense,
  UpdateExpenseCategorySchema,
  UpdateExpenseSchema,
  UpdateRecurringExpenseSchema,
  VoidExpenseSchema,
} from "#shared/accounting/expenses.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { splitTax } from "#shared/rules/computation.ts";
import { companyTaxPolicy, isTaxed, splitGstHeads } from "#shared/rules/tax-policy.ts";
import type { Call } from "../call.ts";
import {
  collection,
  holds,
  inOrder,
  isWithin,
  listed,
  named,
  newRecord,
  pageOf,
  sortedBy,
} from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { OfBranch, Shop } from "../store.ts";
import { companyAt } from "../trade/document.ts";
import { peekNumber, takeNumber } from "../trade/numbers.ts";
import { accountFor, moneyAccountFor, post, takeBack, taxLines } from "../trade/postings.ts";
import { afterRecording, dayMeant, dayOf, type Schedule } from "../trade/recurrence.ts";
import { average } from "../trade/sales-figures.ts";
import { daysBetween } from "../trade/windows.ts";

type Expense = OfBranch<ExpenseResponse>;

/**
 * A stored schedule holds more than its reply: the branch it belongs to, the day of the month it
 * is meant for, and the tax terms to reuse at each recording.
 */
const ScheduleSchema: z.ZodType<Schedule> = z.object({
  ...RecurringExpenseResponseSchema.shape,
  branchId: z.string().optional(),
  dueDay: z.int(),
  taxTerms: ExpenseResponseSchema.pick({ taxType: true, gstRate: true, txType: true }),
});

const find = (call: Call) => call.shop.expenses.find(call.param("id"));
/**
 * Adding in paise keeps the sum exact; an empty list comes to zero.
 */
const sum = (expenses: Expense[]) =>
  toRupees(expenses.reduce((total, row) => total + toPaise(row.totalAmount), 0n));
/**
 * Void and deleted rows stay in the table, so every total or count of real costs has to filter
 * with this.
 */
const standing = (expense: Expense) => expense.status === "paid" || expense.status === "pending";

/**
 * Names, colour and schedule dates are looked up on each reply, so a renamed category also shows
 * on old expenses.
 */
function reply({ shop }: Call, expense: Expense): ExpenseResponse {
  const category = shop.expenseCategories.get(expense.categoryId);
  const schedule = shop.recurringExpenses.get(expense.recurringExpenseId);
  return ExpenseResponseSchema.parse({
    ...expense,
    recurringFrequency: schedule?.frequency ?? null,
    recurringNextDueDate: schedule?.nextDueDate ?? null,
    recurringEndDate: schedule?.endDate ?? null,
    categoryName: category?.name ?? "",
    categoryColor: category?.color ?? "#64748b",
    // Null is the usual account of the method: the books know which one that was.
    paidFromAccountName:
      shop.moneyAccounts.get(expense.paidFromAccountId ?? paidFrom(shop, expense))?.name ?? null,
    supplierName: shop.suppliers.get(expense.supplierId)?.name ?? null,
  });
}

/**
 * Looks in the settlement entry if there is one, otherwise in the booking entry, and takes the
 * first line on a money account. Without such a line the result is undefined and the reply shows a
 * null name.
 */
const paidFrom = (shop: Shop, { settlementJournalEntryId, journalEntryId, id }: Expense) =>
  shop.books
    .about(id)
    .find((entry) => entry.id === (settlementJournalEntryId ?? journalEntryId))
    ?.lines.find(({ accountId }) => shop.moneyAccounts.get(accountId))?.accountId;

/** The standard one of its type that nothing else posts to: what is owed for a cost is no supplier's delivery. */
function usualAccount(shop: Shop, type: AccountType): string {
  // Accounts that a posting rule points to are ruled out, so that these costs don't mix with what
  // the rules post there.
  const taken = new Set(shop.postingRules.values());
  const isUsual = (account: AccountResponse) =>
    account.type === type && account.isSystem && !account.isGroup && !taken.has(account.id);
  return shop.accounts.all().find(isUsual)?.id ?? "";
}

/** Numbers the cost and books it on the day it was incurred: paid at once, or owed until it is settled. */
function book(call: Call, expense: Expense): Expense {
  const { shop } = call;
  const { id, branchId, expenseDate: date, description: narration, gst } = expense;
  const { taxType, txType, gstRate, paymentMethod, paidFromAccountId, totalAmount } = expense;
  // Only gst_itc tax is split off to be claimed. For any other tax type it stays 0 here and is
  // part of the cost.
  const tax = taxType === "gst_itc" ? toPaise(gst.taxAmount) : 0n;
  const total = toPaise(totalAmount);
  const category = shop.expenseCategories.get(expense.categoryId)?.accountId;
  // A paid expense takes the money from an account at once; a pending one is credited to what the
  // shop owes.
  const from =
    expense.status === "paid"
      ? moneyAccountFor(call, branchId, "out", paymentMethod, paidFromAccountId)
      : // A shop that was saved before this account was there has its suppliers' alone.
        usualAccount(shop, "liability") || accountFor(shop, "accounts_payable");
  // A reference that came with the expense is kept and draws no number. The number belongs to the
  // expense's branch, which need not be the caller's.
  const number = expense.reference || takeNumber(call, "expense", branchId).number;
  // The lines must add up to zero. For 2,360.00 at 18% with the tax claimed they are +200000 for
  // the cost, +36000 for the tax and -236000 for the money or the debt. A category without its own
  // account uses the standard indirect expense account.
  const entry = post(call, "expense", { id, number, branchId, date, narration }, [
    { accountId: category ?? usualAccount(shop, "indirect_expense"), paise: total - tax },
    ...taxLines(shop, "input", tax, gstRate ?? "0", txType ?? "intra"),
    { accountId: from, paise: -total },
  ]);
  // Stored only after posting, so a refused posting leaves no expense behind, and the row can
  // carry the id of its entry.
  return shop.expenses.put({ ...expense, reference: number, journalEntryId: entry.id });
}

/**
 * All three are cleared together, so that no rate or transaction type is left over on an untaxed
 * expense.
 */
const WITHOUT_GST = { taxType: "no_gst", gstRate: null, txType: null } as const;

/**
 * Fields that an edit must leave at their value, since the entry and the number already given rest
 * on them. Description, notes and referenceNumber are not among them and can change without
 * touching the books.
 */
const BOOKED = [
  "expenseDate",
  "status",
  "totalAmount",
  "taxType",
  "gstRate",
  "txType",
  "categoryId",
  "supplierId",
  "paymentMethod",
  "paidFromAccountId",
  "reference",
] as const;

/** What is in the books stays as it is; the words around it can change. */
function update(call: Call): ExpenseResponse {
  const known = find(call);
  // The input is worked out in full before it is compared, so amounts are in the same form:
  // sending "5900" for a stored "5900.00" is no change and is accepted.
  const edited = written(call, call.read(UpdateExpenseSchema), known);
  if (!standing(known)) throw conflict("This expense has been cancelled");
  if (BOOKED.some((field) => edited[field] !== known[field]))
    throw conflict("This expense is posted and cannot be edited. Void it and record the correction.");
  return reply(call, call.shop.expenses.put(edited));
}

function settle(call: Call): ExpenseResponse {
  const { paymentDate, paymentMethod, paidFromAccountId, referenceNumber } = call.read(SettleExpenseSchema);
  const { shop } = call;
  const known = find(call);
  // Only a pending expense passes, which keeps one from being paid twice.
  if (known.status !== "pending") throw conflict("This expense is not waiting for its payment");
  // An account left out keeps the one chosen at entry, while an explicit null goes back to the
  // usual account of the method. A given payment date is stored as midnight UTC.
  const paid = {
    status: "paid" as const,
    settledAt: paymentDate ? `${paymentDate}T00:00:00.000Z` : call.time,
    paymentMethod: paymentMethod ?? known.paymentMethod,
    paidFromAccountId: paidFromAccountId === undefined ? known.paidFromAccountId : paidFromAccountId,
    referenceNumber: referenceNumber === undefined ? known.referenceNumber : referenceNumber,
  };
  const { id, reference: number, branchId, description } = known;
  const date = paymentDate ?? businessDate(call.now);
  // The money leaves where it is paid, the debt where the cost was.
  const document = { id, number, branchId: call.branchId, date, narration: `Paid: ${description}` };
  const paise = toPaise(known.totalAmount);
  const from = moneyAccountFor(call, call.branchId, "out", paid.paymentMethod, paid.paidFromAccountId);
  // The booking's negative line is the debt. Reading its account from there clears the same one
  // that was credited, whichever account the booking chose.
  const owedOn = shop.books.entryOf(id)?.lines.find((line) => line.paise < 0n)?.accountId;
  // For 5,900.00 this posts +590000 on the debt and -590000 on the money. The cost itself was
  // booked earlier and is not posted again. The entry bears the expense's id, by which paidFrom
  // finds it later.
  const entry = post(call, "expense_settlement", document, [
    { accountId: owedOn ?? "", paise, branchId },
    { accountId: from, paise: -paise },
  ]);
  return reply(call, shop.expenses.change(id, { ...paid, settlementJournalEntryId: entry.id }));
}

/**
 * Works out the whole row without numbering, posting or storing it. A known row means an edit and
 * keeps its branch; a new one belongs to the caller's branch, unless a schedule passes its own.
 */
function written(
  call: Call,
  input: UpdateExpense,
  known: Expense | null,
  branchId = known?.branchId ?? call.branchId,
): Expense {
  // The tax policy is that of the branch's company on the day of the expense, not on the day of
  // entry.
  const policy = companyTaxPolicy(
    companyAt(call.shop, branchId),
    input.expenseDate ?? businessDate(call.now),
  );
  // A known expense keeps its tax even if the company is no longer taxed. Otherwise a change of
  // notes alone would alter the tax fields and be refused by update.
  const mayHaveGst = known !== null || isTaxed(policy);
  // Later spreads win: defaults, then the known row, then the input, and last the removal of GST,
  // which overrides even a tax type that was asked for.
  const made = newRecord(
    ExpenseResponseSchema,
    { status: "paid", taxType: "no_gst", ...known, ...named(input), ...(!mayHaveGst && WITHOUT_GST) },
    call.time,
  );
  // The result is not used: the lookup is there to check the chosen account before anything is
  // booked.
  if (made.paidFromAccountId) call.shop.moneyAccounts.find(made.paidFromAccountId);
  const rate = made.taxType === "no_gst" ? "0" : (made.gstRate ?? "0");
  // The total already contains the tax: 118000 paise at 18% splits into 100000 taxable and 18000
  // tax.
  const { taxable, tax } = splitTax(toPaise(made.totalAmount), rate, "inclusive");
  const heads = splitGstHeads(toRupees(tax), made.txType ?? "intra");
  // Passing the total through paise gives it one fixed form, so "5900" becomes "5900.00"; update
  // relies on this when it compares. The creator stays the person who first entered it.
  return {
    ...made,
    totalAmount: toRupees(toPaise(made.totalAmount)),
    gst: { baseAmount: toRupees(taxable), taxAmount: toRupees(tax), ...heads },
    // What was paid from the start needed no settling.
    settledAt: made.status === "paid" ? made.settledAt : null,
    branchId,
    createdById: known?.createdById ?? call.person.id,
  };
}

function create(call: Call): ExpenseResponse {
  const { recurring, reference, status, taxType, ...input } = call.read(CreateExpenseSchema);
  // A null here counts as not given, so that it doesn't stand in place of the defaults.
  const usual = {
    status: status ?? undefined,
    taxType: taxType ?? undefined,
    reference: reference ?? undefined,
  };
  const expense = written(call, { ...input, ...usual }, null);
  if (recurring) {
    const {
      description,
      categoryId,
      totalAmount: amount,
      paymentMethod,
      paidFromAccountId,
      supplierId,
    } = expense;
    const terms = { categoryId, amount, paymentMethod, paidFromAccountId, supplierId, ...recurring };
    // Checked before the schedule is stored, so a refusal leaves nothing behind.
    refuseEndless(terms);
    const known = { name: description, status: "active", ...terms };
    const schedule = newRecord(RecurringExpenseResponseSchema, known, call.time);
    const { taxType: kind, gstRate, txType } = expense;
    // The schedule takes over the tax terms as worked out, not as sent. Its dueDay is the day that
    // was meant: a cost of 31 January with a next date of 28 February goes on to 31 March.
    const made = call.shop.recurringExpenses.put({
      ...schedule,
      branchId: expense.branchId,
      dueDay: dayMeant(expense.expenseDate, recurring.nextDueDate),
      taxTerms: { taxType: kind, gstRate, txType },
    });
    // Set before booking, so that the stored expense carries the link that history and recordings
    // go by.
    expense.recurringExpenseId = made.id;
  }
  return reply(call, book(call, expense));
}

function matching(call: Call, query: z.output<typeof ListExpensesQuerySchema>): Expense[] {
  const { search, status, categoryId, paymentMethod, gst, dateFrom, dateTo } = query;
  // Without a status filter, deleted expenses are hidden but void ones still show. For gst,
  // "no_gst" picks the untaxed rows and any other value picks all the taxed ones.
  return call
    .inView(call.shop.expenses.all())
    .filter(
      (row) =>
        (status ? row.status === status : row.status !== "deleted") &&
        (!search || holds([row.description, row.reference, row.referenceNumber, row.notes], search)) &&
        (!categoryId || row.categoryId === categoryId) &&
        (!paymentMethod || row.paymentMethod === paymentMethod) &&
        (!gst || (row.taxType === "no_gst") === (gst === "no_gst")) &&
        isWithin(row.expenseDate, dateFrom, dateTo),
    );
}

function list(call: Call) {
  const query = call.filters(ListExpensesQuerySchema);
  const rows = inOrder(matching(call, query), query, {
    usual: (row) => `${row.expenseDate} ${row.createdAt}`,
    amount: (row) => Number(row.totalAmount),
    ref: (row) => row.reference,
    category: (row) => call.shop.expenseCategories.get(row.categoryId)?.name ?? "",
  });
  // The count includes void rows, the amount does not: a paid 100 and a void 50 give a count of 2
  // and a total of 100.
  return pageOf(
    call,
    rows,
    (row) => reply(call, row),
    (all) => ({ count: all.length, totalAmount: sum(all.filter(standing)) }),
  );
}

/**
 * Dates in ISO form compare correctly as text. An end date equal to the next due date is allowed,
 * leaving one last payment, and with either date missing there is nothing to check.
 */
function refuseEndless({ nextDueDate, endDate }: { nextDueDate?: string | null; endDate?: string | null }) {
  if (nextDueDate && endDate && endDate < nextDueDate)
    throw invalid("The end date lies before the next due date");
}

function recordRecurring(call: Call): ExpenseResponse {
  const schedule = call.shop.recurringExpenses.find(call.param("id"));
  // A schedule that is paused, over or cancelled books nothing.
  if (schedule.status !== "active") throw conflict(`${schedule.name} is ${schedule.status}`);
  const { expenseDate, totalAmount, status, referenceNumber, notes } = call.read(
    RecordRecurringExpenseSchema,
  );
  const dueDate = schedule.nextDueDate ?? businessDate(call.now);
  const { name: description, categoryId, paymentMethod, paidFromAccountId, supplierId } = schedule;
  const known = {
    description,
    categoryId,
    paymentMethod,
    paidFromAccountId,
    supplierId,
    referenceNumber,
    notes,
    ...schedule.taxTerms,
  };
  // Amount and date default to the schedule's. The branch is the schedule's too, so the cost and
  // its number belong there whoever records it, and the tax terms are checked again against that
  // branch's company.
  const expense = written(
    call,
    {
      ...known,
      status: status ?? "paid",
      expenseDate: expenseDate ?? dueDate,
      totalAmount: totalAmount ?? schedule.amount,
    },
    null,
    schedule.branchId,
  );
  // The next date is reckoned from the due date, not from the day of the expense, so recording
  // late doesn't shift the schedule. This comes after the expense is worked out: input refused
  // there leaves the schedule where it was.
  const moved = { ...afterRecording(schedule, dueDate), lastRecordedAt: call.time };
  call.shop.recurringExpenses.change(schedule.id, moved);
  return reply(call, book(call, { ...expense, recurringExpenseId: schedule.id }));
}

function history(call: Call) {
  const payments = call.shop.expenses
    .all()
    .filter((row) => row.recurringExpenseId === call.param("id") && standing(row));
  const year = businessDate(call.now).slice(0, 4);
  const total = toPaise(sum(payments));
  // The reversal puts the latest added first. It works on the array that filter made, so the
  // table's own order is untouched.
  return {
    payments: payments.reverse(),
    spentThisYear: sum(payments.filter((row) => row.expenseDate.startsWith(year))),
    avgAmount: average(total, payments.length),
    count: payments.length,
    truncated: false,
  };
}

function scheduleView(call: Call, row: Schedule): RecurringExpenseResponse {
  const schedule = RecurringExpenseResponseSchema.parse(row);
  const category = call.shop.expenseCategories.get(schedule.categoryId);
  // Only an active schedule counts down; for the rest daysUntilDue is null.
  const dueDate = schedule.status === "active" ? schedule.nextDueDate : null;
  return {
    ...schedule,
    categoryName: category?.name ?? "",
    categoryColor: category?.color ?? "#64748b",
    supplierName: call.shop.suppliers.get(schedule.supplierId)?.name ?? null,
    daysUntilDue: dueDate === null ? null : daysBetween(businessDate(call.now), dueDate),
  };
}

function listRecurring(call: Call) {
  // The result is dropped: this call only checks the query, and the sorting below reads it
  // directly.
  call.filters(ListRecurringExpensesQuerySchema);
  // A schedule without a branch is shown whichever branches are in view.
  const schedules = call.shop.recurringExpenses
    .all()
    .filter(({ branchId }) => !branchId || call.viewedBranches.includes(branchId));
  const found = listed(call, schedules, (schedule) => [schedule.name, schedule.description]);
  const keys: Record<string, (row: Schedule) => string | number> = {
    // Those that are over come last.
    nextDue: (row) => row.nextDueDate ?? "9999",
    amount: (row) => Number(row.amount),
    category: (row) => call.shop.expenseCategories.get(row.categoryId)?.name ?? "",
  };
  const key = keys[call.query.sort ?? ""];
  // With no sort, or one that isn't listed above, the rows keep the order they were found in.
  const rows = key ? sortedBy(found, key, call.query.order === "desc" ? "desc" : "asc") : found;
  return pageOf(call, rows, (row) => scheduleView(call, row));
}

export const expenseRoutes = [
  ...collection({
    path: "/expenses/categories",
    table: (shop) => shop.expenseCategories,
    record: ExpenseCategoryResponseSchema,
    create: CreateExpenseCategorySchema,
    update: UpdateExpenseCategorySchema,
    access: { view: "shop", create: "expenses.category.manage", edit: "expenses.category.manage" },
    searched: (category) => [category.name],
    // A given account has to exist in the shop. A category is active unless told otherwise, and an
    // edit that doesn't mention isActive keeps the known value.
    workOut({ shop }, { isActive, accountId }, known) {
      if (accountId) shop.accounts.find(String(accountId));
      return { isActive: Boolean(isActive ?? known?.isActive ?? true) };
    },
    list: "plain",
    reply(call, category) {
      // Counts only standing expenses in the branches the caller has in view, so two callers may
      // see different totals for one category.
      const spent = call
        .inView(call.shop.expenses.all())
        .filter((row) => row.categoryId === category.id && standing(row));
      return { ...category, expenseCount: spent.length, totalAmount: sum(spent) };
    },
    beforeRemove({ shop }, category) {
      // Looks at all branches, not just those in view. Void expenses block the removal too, since
      // they are still listed under their category; deleted ones don't.
      if (shop.expenses.all().some((row) => row.categoryId === category.id && row.status !== "deleted"))
        throw conflict("Expenses use this category");
    },
  }),
  route("GET /expenses/recurring", "expenses.view", listRecurring),
  ...collection<Schedule>({
    path: "/expenses/recurring",
    table: (shop) => shop.recurringExpenses,
    record: ScheduleSchema,
    create: CreateRecurringExpenseSchema,
    update: UpdateRecurringExpenseSchema,
    access: { view: "expenses.view", create: "expenses.create", edit: "expenses.edit" },
    reply: scheduleView,
    workOut(call, input, known) {
      const { status, nextDueDate, endDate } = UpdateRecurringExpenseSchema.parse(input);
      // Cancelling is final, though sending "cancelled" once more is accepted.
      if (known?.status === "cancelled" && status && status !== "cancelled")
        throw conflict("A cancelled schedule can't be started again");
      // An edit may send just one of the two dates, so the other is taken from the known schedule
      // before they are compared.
      refuseEndless({ nextDueDate: nextDueDate ?? known?.nextDueDate, endDate: endDate ?? known?.endDate });
      // Only a date that really changes sets a new day. Sending 28 February again for a schedule
      // meant for the 31st keeps the 31; moving it to 15 March makes it 15.
      const isMoved = nextDueDate && nextDueDate !== known?.nextDueDate;
      // A schedule made directly, without a first expense, belongs to the caller's branch and has
      // no tax terms to take over, so it starts without GST.
      return {
        ...(!known && {
          branchId: call.branchId,
          taxTerms: WITHOUT_GST,
        }),
        ...(isMoved && { dueDay: dayOf(nextDueDate) }),
      };
    },
  }),
  route("POST /expenses/recurring/{id}/record", "expenses.create", recordRecurring),
  route("GET /expenses/recurring/{id}/history", "expenses.view", history),

  route("GET /expenses", "expenses.view", list),
  route("GET /expenses/next-reference", "expenses.view", (call) => ({
    reference: peekNumber(call, "expense"),
  })),
  route("GET /expenses/{id}", "expenses.view", (call) => reply(call, find(call))),
  route("POST /expenses", "expenses.create", create),
  route("PATCH /expenses/{id}", "expenses.edit", update, { of: "expenses" }),
  route(
    "POST /expenses/{id}/void",
    "expenses.void",
    (call) => {
      const { reason } = call.read(VoidExpenseSchema);
      const expense = find(call);
      // Without this a second void would take the same expense out of the books again.
      if (!standing(expense)) throw conflict("This expense has been cancelled already");
      // The books are put right before the status changes, so if this is refused the expense still
      // stands.
      takeBack(call, expense.id, `${expense.reference} cancelled`);
      return reply(call, call.shop.expenses.change(expense.id, { status: "void", voidReason: reason }));
    },
    { of: "expenses" },
  ),
  route(
    "DELETE /expenses/{id}",
    "expenses.void",
    (call) => {
      const { id, reference, status } = find(call);
      // A paid expense has moved money and has to be voided instead.
      if (status !== "pending") throw conflict("Only a pending expense can be deleted");
      // It leaves the reports of its own day: nobody ever paid it.
      call.shop.books.reverse(id, { createdAt: call.time, narration: `${reference} deleted` });
      // The row is kept with its number and only marked, which takes it out of the usual list and
      // the totals.
      call.shop.expenses.change(id, { status: "deleted" });
      return { ok: true };
    },
    { of: "expenses" },
  ),
  route("POST /expenses/{id}/settle", "accounting.payable.pay", settle, { of: "expenses" }),
];
