/*
 * Defines the form's values and converts between them, the server's expense and the requests. A
 * record becomes form values, the check finds what is missing or wrong, and then a new expense is
 * built whole while an edited one is compared with its earlier values. Both requests share the
 * same two builders, one for the describing words and one for the booked facts, so a value is
 * cleaned alike in each. Inside the form empty text stands for no value; null appears in the
 * requests.
 */
import type {
  CreateExpenseSchema,
  ExpenseGstRate,
  ExpensePaymentMethod,
  ExpenseResponse,
  ExpenseTxType,
  ExpenseWritableStatus,
  RecurrenceFrequency,
  UpdateExpenseSchema,
} from "#shared/accounting/expenses.ts";
import type { PurchaseTaxType } from "#shared/money/gst.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { Sent } from "#ui/api/calls.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { amountFault } from "#ui/kit/fields/faults.ts";
import { type Changes, changedFields } from "#ui/kit/record/changes.ts";
import { endDateFault } from "../dates.ts";

export interface ExpenseFormValues {
  makeRecurring: boolean;
  frequency: RecurrenceFrequency;
  nextDueDate: string;
  endDate: string;
  expenseDate: string;
  status: ExpenseWritableStatus;
  description: string;
  categoryId: string;
  tags: string[];
  /**
   * Kept as text, as typed; the check judges it and the request trims it.
   */
  totalAmount: string;
  taxType: PurchaseTaxType;
  gstRate: ExpenseGstRate;
  txType: ExpenseTxType;
  paymentMethod: ExpensePaymentMethod;
  paidFromAccountId: string;
  referenceNumber: string;
  notes: string;
}

const EXPENSE_DEFAULT_GST_RATE = "18";

export const newExpenseValues = (): ExpenseFormValues => ({
  makeRecurring: false,
  frequency: "monthly",
  nextDueDate: "",
  endDate: "",
  expenseDate: businessToday(),
  status: "paid",
  description: "",
  categoryId: "",
  tags: [],
  totalAmount: "",
  taxType: "no_gst",
  gstRate: EXPENSE_DEFAULT_GST_RATE,
  txType: "intra",
  paymentMethod: "bank_transfer",
  paidFromAccountId: "",
  referenceNumber: "",
  notes: "",
});

/**
 * Starts from the defaults, so the recurring fields stay off for an existing expense. Nulls become
 * empty strings, and a missing rate or transaction type gets its default, ready in case GST is
 * chosen later. Any status but pending is shown as paid.
 */
export const expenseToValues = (expense: ExpenseResponse): ExpenseFormValues => ({
  ...newExpenseValues(),
  expenseDate: expense.expenseDate,
  status: expense.status === "pending" ? "pending" : "paid",
  description: expense.description,
  categoryId: expense.categoryId,
  tags: expense.tags,
  totalAmount: expense.totalAmount,
  taxType: expense.taxType,
  gstRate: expense.gstRate ?? EXPENSE_DEFAULT_GST_RATE,
  txType: expense.txType ?? "intra",
  paymentMethod: expense.paymentMethod,
  paidFromAccountId: expense.paidFromAccountId ?? "",
  referenceNumber: expense.referenceNumber ?? "",
  notes: expense.notes ?? "",
});

/**
 * Fields that the shop's rules may make compulsory; the others checked below are required in every
 * case.
 */
const REQUIRABLE_FIELDS = ["tags", "referenceNumber", "notes"] as const;

type ExpenseFormErrors = Partial<Record<keyof ExpenseFormValues, string>>;

/** What is wrong in the form, in the order in which it stands there. */
export function checkExpense(values: ExpenseFormValues, rules: FieldRules): ExpenseFormErrors {
  const errors: ExpenseFormErrors = {};
  const required = translate("common.required");
  // The recurring fields count when the switch is on and the section is shown; otherwise an error
  // could block saving from a field that nobody sees.
  if (values.makeRecurring && rules.isSectionShown("recurring")) {
    if (!values.nextDueDate) errors.nextDueDate = required;
    const endFault = endDateFault(values);
    if (endFault) errors.endDate = endFault;
  }
  if (!values.expenseDate) errors.expenseDate = required;
  if (!values.description.trim()) errors.description = required;
  if (!values.categoryId) errors.categoryId = required;
  const wrongAmount = amountFault(values.totalAmount);
  if (wrongAmount) errors.totalAmount = wrongAmount;
  for (const field of REQUIRABLE_FIELDS) {
    // A hidden field passes with true. For a shown one the rule's answer is an error when it is a
    // string, and that string is the message.
    const verdict = !rules.isShown(field) || rules.requiredRule(field)(values[field]);
    if (typeof verdict === "string") errors[field] = verdict;
  }
  return errors;
}

/** What can still be changed once an expense is in the books. */
const describing = (values: ExpenseFormValues) => ({
  description: values.description.trim(),
  tags: values.tags,
  referenceNumber: values.referenceNumber.trim() || null,
  notes: values.notes || null,
});

function booked(values: ExpenseFormValues, isUntaxed: boolean) {
  // Without GST, the rate and transaction type go out as null whatever the form still holds: a
  // draft with rate 18 and intra becomes no_gst, null, null.
  const taxType = isUntaxed ? "no_gst" : values.taxType;
  const hasGst = taxType !== "no_gst";
  return {
    expenseDate: values.expenseDate,
    status: values.status,
    categoryId: values.categoryId,
    totalAmount: values.totalAmount.trim(),
    taxType,
    gstRate: hasGst ? values.gstRate : null,
    txType: hasGst ? values.txType : null,
    paymentMethod: values.paymentMethod,
  };
}

interface ChangesOptions {
  /** In the books, only its words can be changed. */
  isPosted: boolean;
  /** The shop has no GST on the day that the expense now has. */
  isUntaxed: boolean;
}

/** What to send of an edited expense. */
export function expenseChanges(
  before: ExpenseFormValues,
  now: ExpenseFormValues,
  { isPosted, isUntaxed }: ChangesOptions,
): Changes<Sent<typeof UpdateExpenseSchema>> {
  // Booked facts are not even compared here, so they cannot slip into the request of a posted
  // expense.
  if (isPosted) return changedFields(describing(before), describing(now));
  // Both sides pass through the same cleaning, so a space added after the description is no
  // change. An emptied account goes out as null, which an update can tell from a field left out.
  const request = (values: ExpenseFormValues, lacksGst: boolean) => ({
    ...describing(values),
    ...booked(values, lacksGst),
    paidFromAccountId: values.paidFromAccountId || null,
  });
  // The earlier side keeps its own tax and just the new side may lose it, so a move to a day
  // without GST shows up as a change. The groups name fields that depend on one another: tax type
  // with its rate and transaction type, method with its account.
  return changedFields(request(before, false), request(now, isUntaxed), [
    ["taxType", "gstRate", "txType"],
    ["paymentMethod", "paidFromAccountId"],
  ]);
}

export const newExpenseInput = (
  values: ExpenseFormValues,
  { isUntaxed, mayRecur }: { isUntaxed: boolean; mayRecur: boolean },
): Sent<typeof CreateExpenseSchema> => ({
  ...describing(values),
  ...booked(values, isUntaxed),
  // Left out, the method names the account.
  ...(values.paidFromAccountId && { paidFromAccountId: values.paidFromAccountId }),
  ...(mayRecur &&
    values.makeRecurring && {
      recurring: {
        frequency: values.frequency,
        nextDueDate: values.nextDueDate,
        endDate: values.endDate || null,
      },
    }),
});
