import { billExtrasPayload } from "../cart/extras.ts";
import { billPartyPayload, trimOrNull } from "../cart/party.ts";
import type { CartTotals } from "../cart/totals.ts";
import type { BillDetails } from "../cart/use-bill-details.ts";
import type { OpenBill } from "../open-bill/open-bill.ts";
import { documentRequest } from "../save/requests.ts";

export interface InvoiceContent {
  bill: Pick<OpenBill, "lines" | "charges" | "party" | "salespersonId" | "poReference" | "draft" | "edit">;
  details: BillDetails;
  totals: Pick<CartTotals, "cartDiscount">;
  /** Undefined where the shop hides the field, as the terms. */
  notes: string | undefined;
  terms: string | undefined;
  /** As the bank card shows them; the id is null in a shop without a bank account. */
  bank: { showBankDetails: boolean; bankAccountId: string | null };
}

/**
 * What every request of the editor says of its document. What the shop hides stays as it was on a document that
 * exists already.
 */
export function invoiceRequest({ bill, details, totals, notes, terms, bank }: InvoiceContent) {
  const hidden = bill.draft || bill.edit ? undefined : "";
  const shownTerms = terms ?? hidden;
  const { lines, charges, party, salespersonId, poReference } = bill;
  const content = {
    lines,
    charges,
    party,
    salespersonId,
    poReference,
    details: { ...billPartyPayload(details.party), ...billExtrasPayload(details.extras) },
    priceTierId: "",
    totals,
    notes: notes ?? hidden,
  };
  return {
    ...documentRequest(content, false),
    customerName: trimOrNull(party.name),
    customerPhone: trimOrNull(party.phone),
    ...(shownTerms !== undefined && { terms: trimOrNull(shownTerms) }),
    showBankDetails: bank.showBankDetails,
    // Also where it is not to be shown: a bill that names none prints the shop's own.
    ...(bank.bankAccountId && { bankAccountId: bank.bankAccountId }),
  };
}
