import type { DiscountType } from "#shared/settings/billing.ts";
import { type BillParty, emptyBillParty } from "../cart/party.ts";
import type { PosDocType } from "../constants.ts";
import { type BillHandoff, tabFieldsOf } from "../handoff/handoff.ts";
import type { BillTab } from "../tabs/bill-tab.ts";

/** The bill of a screen that holds one at a time, without tabs. */
export interface OpenBill extends Omit<BillTab, "id" | "createdAt" | "priceTierId" | "passedOn"> {
  docType: PosDocType;
  party: BillParty;
  redeemPoints: number;
  /** Null for the shop's usual text, as the terms. */
  note: string | null;
  terms: string | null;
  poReference: string;
  /** Null for today, "" for none. */
  documentDate: string | null;
  /** "" for the shop's usual term. */
  dueDate: string;
  /** Null for the shop's usual choice, as the account. */
  showBankDetails: boolean | null;
  bankAccountNumber: string | null;
  /** The tab of the point of sale that the bill came from. */
  tabId: string | null;
}

/** A handed-over bill, or an empty one. */
export function openBillFrom(handed: BillHandoff | null, docType: PosDocType): OpenBill {
  const { document, note } = handed ?? {};
  const isSaved = Boolean(handed?.draft ?? handed?.edit) || handed?.estimate?.purpose === "edit";
  return {
    lines: [],
    cartDiscount: "0",
    discountType: null,
    roundOff: true,
    customer: null,
    salespersonId: "",
    invoiceSeries: "",
    whatsapp: false,
    charges: [],
    draft: null,
    edit: null,
    details: null,
    ...tabFieldsOf(handed ?? {}),
    docType: handed?.docType ?? docType,
    party: handed?.party ?? emptyBillParty(),
    redeemPoints: 0,
    // Other screens have no field for the notes: only those of a saved bill are empty on purpose.
    note: note || (isSaved ? "" : null),
    terms: document?.terms ?? (isSaved ? "" : null),
    poReference: document?.poReference ?? "",
    documentDate: document?.invoiceDate ?? null,
    dueDate: document?.dueDate ?? "",
    showBankDetails: document?.showBankDetails ?? null,
    bankAccountNumber: document?.bankAccountNumber ?? null,
    tabId: handed?.tabId ?? null,
  };
}

/** The bill as it goes to another billing screen. */
export function handoffOfBill(bill: OpenBill, discountType: DiscountType): BillHandoff {
  const { details, note, documentDate, dueDate, terms, poReference, ...others } = bill;
  const { showBankDetails, bankAccountNumber, ...rest } = others;
  return {
    ...rest,
    discountType,
    invoiceParty: details?.party ?? null,
    extras: details?.extras ?? null,
    note: note ?? "",
    document: {
      invoiceDate: documentDate || null,
      dueDate: dueDate || null,
      terms,
      poReference: poReference || null,
      showBankDetails,
      bankAccountNumber,
    },
  };
}
