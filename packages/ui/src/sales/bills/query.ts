/*
 * Turns the filter values of the bill list into the request for the server. A value of "all"
 * becomes null, so that it does not narrow the list, and the id lists are copied into fresh
 * arrays.
 */
import type { BillDueBand, BillPaymentStatus, BillPaymentType } from "#shared/commerce/bills.ts";
import type { BillFilters } from "#ui/data/bills.ts";
import type { Filters } from "#ui/lists/filters.tsx";
import type { BILLS } from "./list.tsx";

const unlessAll = <Value extends string>(value: "all" | Value) => (value === "all" ? null : value);

/** What the server is asked for; it knows no cheques, which older filters may still name. */
export function billListQuery(filters: Filters<(typeof BILLS)["filters"]>): BillFilters {
  // These two need more than the "all" rule: "edited" sets the edited flag and sends no status,
  // and "cheque" becomes null as if no payment type were chosen.
  const { status, paymentType } = filters;
  return {
    ...(status === "edited" ? { edited: true } : { status: unlessAll(status) }),
    paymentStatus: unlessAll<BillPaymentStatus>(filters.paymentStatus),
    paymentType: paymentType === "cheque" ? null : unlessAll<BillPaymentType>(paymentType),
    dueBand: unlessAll<BillDueBand>(filters.dueBand),
    customerIds: [...filters.customerIds],
    salespersonIds: [...filters.salespersonIds],
    createdByIds: [...filters.createdByIds],
    invoiceSeries: unlessAll(filters.invoiceSeries),
  };
}
