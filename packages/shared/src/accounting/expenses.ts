/*
 * Defines and validates what is accepted and returned for expenses, their categories and their
 * recurring schedules. Each of these records has one map of input fields: the create schema
 * spreads it and rewords or loosens some of them, while the update schema makes the same map
 * partial. Responses are separate schemas that carry amounts as strings and mark an absent value
 * with null, not with a missing key. The GST rate rule spans two fields, so it sits on the whole
 * expense object, and create and update share it. Payment methods, GST rates and supply kinds come
 * from shared lists, so a change there changes what is valid here.
 */
import { z } from "zod";
import { dayRangeFields, listQueryFields, optionalText, trimmed, Uuid } from "#shared/commerce/fields.ts";
import { HexColorSchema } from "#shared/commerce/tags.ts";
import { GST_SLABS, type PurchaseTaxType, PurchaseTaxTypeSchema, SUPPLY_KINDS } from "#shared/money/gst.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import { fieldsSettingSchema } from "#shared/rules/custom-fields.ts";
import { MONEY_OUT_METHODS } from "./money-accounts.ts";

/**
 * Responses and the list filter know all four statuses; input is held to the narrower set below.
 */
export const ExpenseStatusSchema = z.enum(["paid", "pending", "void", "deleted"]);
export type ExpenseStatus = z.infer<typeof ExpenseStatusSchema>;
/**
 * Creating, updating or recording an expense can't set "void" or "deleted". Extracting from the
 * full enumeration makes the compiler refuse a status that doesn't exist there.
 */
export const ExpenseWritableStatusSchema = ExpenseStatusSchema.extract(["paid", "pending"]);
export type ExpenseWritableStatus = z.infer<typeof ExpenseWritableStatusSchema>;

export const EXPENSE_PAYMENT_METHODS = MONEY_OUT_METHODS;
export const ExpensePaymentMethodSchema = z.enum(EXPENSE_PAYMENT_METHODS);
export type ExpensePaymentMethod = z.infer<typeof ExpensePaymentMethodSchema>;

// Filtered, since an enumeration's own `options` put whole numbers first.
export const EXPENSE_GST_RATES = GST_SLABS.filter((rate) => rate !== "0");
/**
 * Rates are text, so "18" passes and the number 18 doesn't. "0" is refused as well: an expense
 * without tax says so by its tax type.
 */
export const ExpenseGstRateSchema = z.enum(EXPENSE_GST_RATES);
export type ExpenseGstRate = z.infer<typeof ExpenseGstRateSchema>;

export const EXPENSE_TX_TYPES = SUPPLY_KINDS;
export const ExpenseTxTypeSchema = z.enum(EXPENSE_TX_TYPES);
export type ExpenseTxType = z.infer<typeof ExpenseTxTypeSchema>;

export const RECURRENCE_FREQUENCIES = ["weekly", "monthly", "quarterly", "half_yearly", "yearly"] as const;
export const RecurrenceFrequencySchema = z.enum(RECURRENCE_FREQUENCIES);
export type RecurrenceFrequency = z.infer<typeof RecurrenceFrequencySchema>;
export const RecurringStatusSchema = z.enum(["active", "paused", "cancelled"]);
export type RecurringStatus = z.infer<typeof RecurringStatusSchema>;

export const EXPENSE_SORT_FIELDS = ["date", "amount", "ref", "category"] as const;
export const ExpenseSortSchema = z.enum(EXPENSE_SORT_FIELDS);
export const RECURRING_SORT_FIELDS = ["nextDue", "name", "amount", "category"] as const;
export const RecurringSortSchema = z.enum(RECURRING_SORT_FIELDS);
export const ExpenseGstFilterSchema = z.enum(["with_gst", "no_gst"]);

export const REQUIRABLE_EXPENSE_FIELDS = ["tags", "referenceNumber", "notes"] as const;
export const EXPENSE_FIELD_SECTIONS = ["gst", "recurring"] as const;
export const ExpenseFieldsSettingSchema = fieldsSettingSchema(
  REQUIRABLE_EXPENSE_FIELDS,
  EXPENSE_FIELD_SECTIONS,
);

/**
 * Unlike the fields built with `trimmed`, notes keep their outer spaces, and these count towards
 * the 1000 characters.
 */
const notes = z.string().max(1000).nullish();
const referenceNumber = optionalText(80);

const categoryFields = {
  name: trimmed(80).min(1),
  color: HexColorSchema,
  description: optionalText(300),
  accountId: Uuid.nullish(),
  isActive: z.boolean().nullish(),
};
/**
 * The name must come after the spread, since the later key wins. It repeats the limits of the
 * shared field and changes only the message.
 */
export const CreateExpenseCategorySchema = z.object({
  ...categoryFields,
  name: trimmed(80).min(1, "Category name is required"),
});
/**
 * A key may be left out, but one that is sent still has to pass: an empty name fails, and so does
 * null for the name.
 */
export const UpdateExpenseCategorySchema = z.object(categoryFields).partial();
export type UpdateExpenseCategory = z.infer<typeof UpdateExpenseCategorySchema>;

export const ExpenseCategoryResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  color: z.string(),
  description: z.string().nullable(),
  accountId: Uuid.nullable(),
  accountCode: z.string().nullable(),
  accountName: z.string().nullable(),
  isActive: z.boolean(),
  expenseCount: z.int(),
  totalAmount: z.string(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type ExpenseCategoryResponse = z.infer<typeof ExpenseCategoryResponseSchema>;

/**
 * The strict form of the fields. Updates use it as it stands, so there a reference, status or tax
 * type may be missing but not null; creating relaxes these three to accept null too.
 */
const expenseFields = {
  reference: trimmed(40).min(1),
  expenseDate: z.iso.date(),
  status: ExpenseWritableStatusSchema,
  description: trimmed(300).min(1),
  categoryId: Uuid,
  tags: z.array(trimmed(40).min(1)).max(20).nullish(),
  totalAmount: MoneyString,
  taxType: PurchaseTaxTypeSchema,
  gstRate: ExpenseGstRateSchema.nullish(),
  txType: ExpenseTxTypeSchema.nullish(),
  paymentMethod: ExpensePaymentMethodSchema,
  paidFromAccountId: Uuid.nullish(),
  supplierId: Uuid.nullish(),
  referenceNumber,
  notes,
};

/**
 * Without a tax type there is nothing to check, so the rate is demanded only when this same input
 * names a taxed type. `{ taxType: "gst_itc" }` fails, `{ taxType: "gst_itc", gstRate: "18" }`
 * passes, and `{ notes: "Paid late" }` passes as an update. The stored expense is not consulted.
 */
function hasRateForItsTax(expense: { taxType?: PurchaseTaxType | null; gstRate?: string | null }): boolean {
  return !expense.taxType || expense.taxType === "no_gst" || Boolean(expense.gstRate);
}
/**
 * The path ties the message to the rate field; without it the issue would belong to the expense as
 * a whole.
 */
const rateRequired = {
  path: ["gstRate"],
  error: "GST rate is required when GST applies",
  // Runs the rule only after the fields have passed. A too short text doesn't stop later checks by
  // itself, so a blank description with a missing rate would otherwise give two problems instead
  // of one.
  when: ({ issues }: { issues: readonly unknown[] }) => issues.length === 0,
};

/**
 * Reference, status and tax type may be missing or null here, and no default is filled in, so
 * whoever receives the parsed expense has to settle them. The keys after the spread replace the
 * shared ones and must stay below it.
 */
export const CreateExpenseSchema = z
  .object({
    ...expenseFields,
    reference: expenseFields.reference.nullish(),
    status: expenseFields.status.nullish(),
    description: trimmed(300).min(1, "Description is required"),
    taxType: expenseFields.taxType.nullish(),
    /** Asks the server for a recurring schedule beside this expense. */
    recurring: z
      .object({
        frequency: RecurrenceFrequencySchema,
        nextDueDate: z.iso.date(),
        endDate: z.iso.date().nullish(),
      })
      .nullish(),
  })
  .refine(hasRateForItsTax, rateRequired);

/**
 * Adds no defaults: keys that were not sent stay absent from the result, which lets a caller tell
 * "leave as it is" from null, "clear it". The rule is attached after `partial`, as it has to hold
 * for the partial object.
 */
export const UpdateExpenseSchema = z.object(expenseFields).partial().refine(hasRateForItsTax, rateRequired);
export type UpdateExpense = z.infer<typeof UpdateExpenseSchema>;

export const ExpenseGstBreakdownSchema = z.object({
  baseAmount: z.string(),
  cgst: z.string(),
  sgst: z.string(),
  igst: z.string(),
  taxAmount: z.string(),
});

/**
 * The status can be any of the four, including the two that input can't set. The GST breakdown is
 * present even when rate and supply kind are null, so readers need no check before using it.
 */
export const ExpenseResponseSchema = z.object({
  id: Uuid,
  reference: z.string(),
  expenseDate: z.string(),
  status: ExpenseStatusSchema,
  description: z.string(),
  categoryId: Uuid,
  categoryName: z.string(),
  categoryColor: z.string(),
  tags: z.array(z.string()),
  totalAmount: z.string(),
  taxType: PurchaseTaxTypeSchema,
  gstRate: ExpenseGstRateSchema.nullable(),
  txType: ExpenseTxTypeSchema.nullable(),
  gst: ExpenseGstBreakdownSchema,
  paymentMethod: ExpensePaymentMethodSchema,
  paidFromAccountId: Uuid.nullable(),
  paidFromAccountName: z.string().nullable(),
  supplierId: Uuid.nullable(),
  supplierName: z.string().nullable(),
  referenceNumber: z.string().nullable(),
  notes: z.string().nullable(),
  recurringExpenseId: Uuid.nullable(),
  /** The schedule's three fields come with one expense, not in lists. */
  recurringFrequency: RecurrenceFrequencySchema.nullable(),
  recurringNextDueDate: z.string().nullable(),
  recurringEndDate: z.string().nullable(),
  journalEntryId: Uuid.nullable(),
  settledAt: z.string().nullable(),
  settlementJournalEntryId: Uuid.nullable(),
  voidReason: z.string().nullable(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type ExpenseResponse = z.infer<typeof ExpenseResponseSchema>;

/**
 * Filters are optional, and null counts as not given. The page limit comes from the shared list
 * fields and arrives as text: "1" passes, "0" and "101" don't.
 */
export const ListExpensesQuerySchema = z.object({
  ...listQueryFields,
  status: ExpenseStatusSchema.nullish(),
  categoryId: Uuid.nullish(),
  paymentMethod: ExpensePaymentMethodSchema.nullish(),
  gst: ExpenseGstFilterSchema.nullish(),
  ...dayRangeFields,
  sort: ExpenseSortSchema.nullish(),
});
export type ListExpensesQuery = z.infer<typeof ListExpensesQuerySchema>;

export const ExpenseListTotalsSchema = z.object({ count: z.int(), totalAmount: z.string() });
export type ExpenseListTotals = z.infer<typeof ExpenseListTotalsSchema>;

export const ExpenseNextReferenceSchema = z.object({ reference: z.string() });
export type ExpenseNextReference = z.infer<typeof ExpenseNextReferenceSchema>;

/**
 * Trimming comes before the length check, so a reason of spaces becomes empty and is refused.
 */
export const VoidExpenseSchema = z.object({ reason: trimmed(300).min(1, "A reason is required") });

/**
 * An empty object is valid: date, method, account and texts may all be left out, and the schema
 * supplies nothing in their place.
 */
export const SettleExpenseSchema = z.object({
  paymentDate: z.iso.date().nullish(),
  paymentMethod: ExpensePaymentMethodSchema.nullish(),
  paidFromAccountId: Uuid.nullish(),
  referenceNumber,
  notes,
});

/**
 * A schedule holds a single amount and no tax fields, so tax type and rate can't be given through
 * it.
 */
const recurringFields = {
  name: trimmed(120).min(1),
  description: optionalText(300),
  categoryId: Uuid,
  amount: MoneyString,
  frequency: RecurrenceFrequencySchema,
  nextDueDate: z.iso.date(),
  endDate: z.iso.date().nullish(),
  paymentMethod: ExpensePaymentMethodSchema,
  paidFromAccountId: Uuid.nullish(),
  supplierId: Uuid.nullish(),
  status: RecurringStatusSchema.nullish(),
};
export const CreateRecurringExpenseSchema = z.object({
  ...recurringFields,
  name: trimmed(120).min(1, "Name is required"),
});
/**
 * Sending only `{ status: "paused" }` is enough to pause a schedule; the fields left out are not
 * required again.
 */
export const UpdateRecurringExpenseSchema = z.object(recurringFields).partial();

/**
 * The next due date can be null here, although creating a schedule requires one.
 */
export const RecurringExpenseResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  description: z.string().nullable(),
  categoryId: Uuid,
  categoryName: z.string(),
  categoryColor: z.string(),
  amount: z.string(),
  frequency: RecurrenceFrequencySchema,
  nextDueDate: z.string().nullable(),
  endDate: z.string().nullable(),
  paymentMethod: ExpensePaymentMethodSchema,
  paidFromAccountId: Uuid.nullable(),
  supplierId: Uuid.nullable(),
  supplierName: z.string().nullable(),
  status: RecurringStatusSchema,
  /** Below zero when overdue, null while paused. */
  daysUntilDue: z.int().nullable(),
  lastRecordedAt: z.string().nullable(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type RecurringExpenseResponse = z.infer<typeof RecurringExpenseResponseSchema>;

/**
 * A short form of the expense response: its fields have the same names and types there, so a
 * change to one belongs in both.
 */
export const RecurringPaymentSchema = z.object({
  id: Uuid,
  reference: z.string(),
  expenseDate: z.string(),
  totalAmount: z.string(),
  status: ExpenseStatusSchema,
  paymentMethod: ExpensePaymentMethodSchema,
  settledAt: z.string().nullable(),
});
export type RecurringPayment = z.infer<typeof RecurringPaymentSchema>;

/** The figures cover every payment of the schedule, also when `payments` is `truncated`. */
export const RecurringExpenseHistorySchema = z.object({
  payments: z.array(RecurringPaymentSchema),
  spentThisYear: z.string(),
  avgAmount: z.string(),
  count: z.int(),
  truncated: z.boolean(),
});
export type RecurringExpenseHistory = z.infer<typeof RecurringExpenseHistorySchema>;

/**
 * Status means the schedule's own state here, not that of the expenses recorded from it, and the
 * sort keys differ from those of the expense list.
 */
export const ListRecurringExpensesQuerySchema = z.object({
  ...listQueryFields,
  status: RecurringStatusSchema.nullish(),
  categoryId: Uuid.nullish(),
  frequency: RecurrenceFrequencySchema.nullish(),
  sort: RecurringSortSchema.nullish(),
});
export type ListRecurringExpensesQuery = z.infer<typeof ListRecurringExpensesQuerySchema>;

/**
 * Nothing is required, so `{}` is valid input. An amount that is sent must still be a money text,
 * and the status can only be "paid" or "pending".
 */
export const RecordRecurringExpenseSchema = z.object({
  expenseDate: z.iso.date().nullish(),
  totalAmount: MoneyString.nullish(),
  status: ExpenseWritableStatusSchema.nullish(),
  referenceNumber,
  notes,
});
