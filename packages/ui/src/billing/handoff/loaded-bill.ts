import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { STANDARD_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import type { Charge } from "../cart/charges.ts";
import { billExtrasForm } from "../cart/extras.ts";
import { canonicalGstRate } from "../cart/gst-slab.ts";
import { billPartyForm } from "../cart/party.ts";
import { cartLinesFromSaved } from "../cart/saved-lines.ts";
import type { BillHandoff } from "./handoff.ts";

export const savedCharges = ({ charges }: Pick<BillDetailResponse, "charges">): Charge[] =>
  charges.map(({ id, label, amount, gstRate }) => ({
    uid: `draft-${id}`,
    label,
    amount,
    gstRate: canonicalGstRate(gstRate),
  }));

/** A saved bill as the billing screens take it, to work on it further. */
function billTabFromSaved(
  bill: BillDetailResponse,
  customer: CustomerResponse | null,
  roundOff: boolean,
): BillHandoff {
  return {
    lines: cartLinesFromSaved(bill.items),
    cartDiscount: bill.discountAmount,
    discountType: "flat",
    roundOff,
    customer,
    party: {
      customerId: bill.customerId,
      name: bill.customerName ?? "",
      phone: bill.customerPhone ?? "",
    },
    invoiceParty: billPartyForm(bill),
    extras: billExtrasForm(bill),
    salespersonId: bill.salespersonId ?? "",
    invoiceSeries: bill.invoiceSeriesId ?? STANDARD_INVOICE_SERIES,
    note: bill.notes ?? "",
    docType: "invoice",
    whatsapp: false,
    charges: savedCharges(bill),
    document: {
      invoiceDate: bill.invoiceDate,
      dueDate: bill.dueDate,
      terms: bill.terms,
      poReference: bill.poReference,
      showBankDetails: bill.showBankDetails,
      bankAccountNumber: bill.bankAccountNumber,
    },
  };
}

type Saved = Parameters<typeof billTabFromSaved>;

export const billTabFromDraft = (...[bill, ...rest]: Saved): BillHandoff => ({
  ...billTabFromSaved(bill, ...rest),
  draft: { id: bill.id, number: bill.draftNumber },
});

export const billTabFromIssued = (...[bill, ...rest]: Saved): BillHandoff => ({
  ...billTabFromSaved(bill, ...rest),
  edit: { id: bill.id, number: bill.billNumber, taxPolicy: bill.taxPolicy },
});
