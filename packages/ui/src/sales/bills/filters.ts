/*
 * Defines what the list of bills can be filtered by, the choices offered for it, and how a chosen
 * filter becomes a server query. The option lists take their allowed values from BillFilter, so
 * the type is the place to start when a value changes. billListQuery then turns each "all" into
 * null and handles the two values that are no plain query value, "edited" and "cheque". The labels
 * are set once, as the module loads.
 */
import type { BillDueBand, BillPaymentStatus, BillPaymentType, BillStatus } from "#shared/commerce/bills.ts";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import type { BillFilters } from "#ui/data/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import type { ChipOption } from "#ui/kit/filters/option-chips.tsx";

/** What the list of bills can be narrowed by, as its user saves it. */
export interface BillFilter {
  /**
   * "edited" is no BillStatus: it stands in the same choice but is asked for through a field of
   * its own.
   */
  status: "all" | "edited" | BillStatus;
  paymentStatus: "all" | BillPaymentStatus;
  paymentType: "all" | "cheque" | BillPaymentType;
  dueBand: "all" | BillDueBand;
  /**
   * An empty list means no narrowing by customer; the same holds for the two lists below.
   */
  customerIds: readonly string[];
  salespersonIds: readonly string[];
  createdByIds: readonly string[];
  invoiceSeries: string;
}

/**
 * Lets bills of every status through, drafts and voided ones included.
 */
export const BILL_FILTER_EMPTY: BillFilter = {
  status: "all",
  paymentStatus: "all",
  paymentType: "all",
  dueBand: "all",
  customerIds: [],
  salespersonIds: [],
  createdByIds: [],
  invoiceSeries: ALL_INVOICE_SERIES,
};
/**
 * Differs from the empty filter in status alone, so going back to the defaults and clearing
 * everything are not the same.
 */
export const BILL_FILTER_DEFAULTS: BillFilter = { ...BILL_FILTER_EMPTY, status: "finalized" };
export const BILLS_DATE_DEFAULT: DateRangeValue = { preset: "today" };

/**
 * Ties each option's value to its field, so a misspelt value fails to compile. A value left out of
 * a list does not.
 */
type OptionsOf<Name extends keyof BillFilter> = readonly ChipOption<BillFilter[Name] & string>[];

export const BILL_STATUS_TABS: OptionsOf<"status"> = [
  { value: "all", label: translate("billing.bills.tabAll") },
  { value: "finalized", label: translate("billing.bills.tabIssued") },
  { value: "voided", label: translate("billing.bills.tabCancelled") },
  { value: "draft", label: translate("billing.bills.tabDrafts") },
  { value: "edited", label: translate("billing.edit.edited") },
];

export const BILL_PAYMENT_STATUS_OPTIONS: OptionsOf<"paymentStatus"> = [
  { value: "all", label: "All" },
  { value: "paid", label: "Paid", dot: "var(--success-ink)" },
  { value: "partial", label: "Partial", dot: "var(--warning-ink)" },
  { value: "credit", label: "Credit", dot: "var(--danger-ink)" },
];

export const BILL_PAYMENT_TYPE_OPTIONS: OptionsOf<"paymentType"> = [
  { value: "all", label: "All" },
  { value: "cash", label: "Cash" },
  { value: "upi", label: "UPI" },
  { value: "card", label: "Card" },
  { value: "credit-acc", label: "Credit acc." },
  { value: "cheque", label: "Cheque", inert: true },
];

export const BILL_DUE_OPTIONS: OptionsOf<"dueBand"> = [
  { value: "all", label: "All" },
  { value: "has-due", label: "Has dues" },
  { value: "overdue", label: "Overdue" },
  { value: "no-due", label: "Fully paid" },
];

/**
 * Only the exact word "all" becomes null; any other value passes through unchanged.
 */
const unlessAll = <Value extends string>(value: "all" | Value) => (value === "all" ? null : value);

/** What the server is asked for; it knows no cheques, which older filters may still name. */
export function billListQuery(filter: BillFilter): BillFilters {
  // Status "edited" gives { edited: true } and no status key, "finalized" gives { status:
  // "finalized" }, and "all" gives { status: null }. "cheque" ends up as null, just like "all".
  // The id lists are copied, so the query never shares an array with the filter.
  const { status, paymentType } = filter;
  return {
    ...(status === "edited" ? { edited: true } : { status: unlessAll(status) }),
    paymentStatus: unlessAll(filter.paymentStatus),
    paymentType: paymentType === "cheque" ? null : unlessAll(paymentType),
    dueBand: unlessAll(filter.dueBand),
    customerIds: [...filter.customerIds],
    salespersonIds: [...filter.salespersonIds],
    createdByIds: [...filter.createdByIds],
    invoiceSeries: unlessAll(filter.invoiceSeries),
  };
}
