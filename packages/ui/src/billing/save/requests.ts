import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { chargesPayload } from "../lines/charges.ts";
import { buyerPayload, trimOrNull } from "../sale/buyer.ts";
import { billExtrasPayload } from "../sale/extras.ts";
import type { BillContent } from "../sale/open-bill.ts";
import { cartLinesPayload } from "./line-payload.ts";

/** A bill as it is to be saved. */
export interface Writing {
  content: BillContent;
  /** In rupees. */
  cartDiscount: string;
}

/**
 * What every request for a bill or estimate has. What was not said is left out: a new document then follows the shop's rules,
 * and a saved one keeps what it has.
 */
function documentRequest({ content, cartDiscount }: Writing) {
  const { note, terms, saved, showBankDetails, bankAccountId } = content;
  return {
    ...buyerPayload(content.buyer),
    ...billExtrasPayload(content.extras),
    salespersonId: content.salespersonId || null,
    ...(note !== null && { notes: trimOrNull(note) }),
    ...(terms !== null && { terms: trimOrNull(terms) }),
    ...((content.poReference || saved) && { poReference: trimOrNull(content.poReference) }),
    ...(showBankDetails !== null && { showBankDetails }),
    ...(bankAccountId && { bankAccountId }),
    lines: cartLinesPayload(content.lines),
    discountAmount: cartDiscount,
    charges: chargesPayload(content.charges),
    roundOff: content.roundOff,
  };
}

/** What is new has the day that this counter shows, whatever the server's clock says by then; a saved document keeps its own. */
function dayOf<Field extends string>(field: Field, { documentDate: typed, saved }: BillContent) {
  const day = typed || (saved ? null : businessToday());
  return typed !== null || day ? ({ [field]: day ?? null } as Record<Field, string | null>) : null;
}

export function billRequest(writing: Writing) {
  const { priceTierId, dueDate, saved } = writing.content;
  return {
    ...documentRequest(writing),
    ...((!saved || priceTierId) && { priceTierId: priceTierId || null }),
    ...dayOf("invoiceDate", writing.content),
    ...(dueDate && { dueDate }),
  };
}

/** By when a new invoice is to be paid that stays on account. No till asks for the day, and a draft may have an old one. */
export function dueDateOnAccount(
  { documentDate, dueDate }: Pick<BillContent, "documentDate" | "dueDate">,
  usualDays: number,
): string {
  const issuedOn = documentDate || businessToday();
  return dueDate >= issuedOn ? dueDate : addDays(issuedOn, usualDays);
}

/** An estimate needs a name; a customer brings his own. */
export function estimateRequest(writing: Writing) {
  const { buyer, dueDate } = writing.content;
  return {
    ...documentRequest(writing),
    customerName:
      buyer.kind === "on file" ? null : buyer.party.name.trim() || translate("billing.pos.walkin"),
    ...dayOf("estimateDate", writing.content),
    ...(dueDate && { validUntil: dueDate }),
  };
}
