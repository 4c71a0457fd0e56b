import { STANDARD_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type Charge, chargesPayload } from "../cart/charges.ts";
import type { CartLine } from "../cart/line.ts";
import { cartLinesPayload } from "../cart/line-payload.ts";
import { type BillParty, trimOrNull } from "../cart/party.ts";
import type { CartTotals } from "../cart/totals.ts";
import type { BillDetailsPayload } from "../cart/use-bill-details.ts";

export interface BillContent {
  lines: readonly CartLine[];
  party: BillParty;
  details: BillDetailsPayload;
  salespersonId: string;
  priceTierId: string;
  totals: Pick<CartTotals, "cartDiscount">;
  charges: readonly Charge[];
  roundOff?: boolean | undefined;
  notes?: string | undefined;
  poReference?: string | undefined;
}

/**
 * What every request for a bill or estimate has. A key that is left out keeps what was saved, so a document that
 * exists already is sent only what the screen has a control for.
 */
export function documentRequest(bill: BillContent, isNew: boolean) {
  const { party, notes, poReference, priceTierId, roundOff } = bill;
  return {
    customerId: party.customerId,
    ...(party.customerId === null && {
      customerName: trimOrNull(party.name),
      customerPhone: trimOrNull(party.phone),
    }),
    salespersonId: bill.salespersonId || null,
    ...((isNew || priceTierId) && { priceTierId: priceTierId || null }),
    ...(notes !== undefined && { notes: trimOrNull(notes) }),
    ...(poReference !== undefined && { poReference: trimOrNull(poReference) }),
    ...bill.details,
    lines: cartLinesPayload(bill.lines),
    discountAmount: bill.totals.cartDiscount,
    charges: chargesPayload(bill.charges),
    ...(roundOff !== undefined && { roundOff }),
  };
}

/** An estimate needs a name; a customer brings his own. */
export const estimateRequest = (bill: BillContent, isNew: boolean) => {
  const { priceTierId: _, ...request } = documentRequest(bill, isNew);
  const { customerId, name } = bill.party;
  return { ...request, customerName: customerId ? null : name.trim() || translate("billing.pos.walkin") };
};

/** Absent for the branch's default series, null for the standard one, else the series' id. */
export function seriesField(choice: string): { invoiceSeriesId?: string | null } {
  if (!choice) return {};
  return { invoiceSeriesId: choice === STANDARD_INVOICE_SERIES ? null : choice };
}
