import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { TaxPolicy } from "#shared/money/gst.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { Charge } from "../cart/charges.ts";
import type { CartLine } from "../cart/line.ts";
import type { BillParty } from "../cart/party.ts";
import type { BillDetails } from "../cart/use-bill-details.ts";

export interface DocumentRef {
  id: string;
  number: string | null;
}

/** An issued bill that is being corrected; it keeps the tax policy of its day. */
export interface EditRef extends DocumentRef {
  taxPolicy: TaxPolicy;
}

/** The estimate that a bill was loaded from: to turn it into an invoice, or to change it. */
export interface EstimateRef {
  id: string;
  purpose: "convert" | "edit";
  /** Of the one that is being changed. */
  number?: string;
  validUntil?: string | null;
}

/** What only the invoice editor has fields for. */
export interface DocumentFields {
  invoiceDate: string | null;
  dueDate: string | null;
  terms: string | null;
  poReference: string | null;
  /** Null for the shop's usual choice. */
  showBankDetails: boolean | null;
  /** Of the account that a saved document names. */
  bankAccountNumber?: string | null;
}

export const noDocumentFields: DocumentFields = {
  invoiceDate: null,
  dueDate: null,
  terms: null,
  poReference: null,
  showBankDetails: null,
};

/** One open bill of the counter. */
export interface BillTab {
  id: string;
  createdAt: number;
  lines: readonly CartLine[];
  cartDiscount: string;
  /** Null for the shop's usual unit. */
  discountType: DiscountType | null;
  roundOff: boolean;
  customer: CustomerResponse | null;
  salespersonId: string;
  priceTierId: string;
  invoiceSeries: string;
  whatsapp: boolean;
  charges: readonly Charge[];
  draft: DocumentRef | null;
  edit: EditRef | null;
  details: BillDetails | null;
  /** Whom the bill is for, once its header was typed in. */
  party?: BillParty;
  redeemPoints?: number;
  estimate?: EstimateRef | null;
  /** What the point of sale has no field for. It goes along to the screens that have one. */
  passedOn?: { note: string; document: DocumentFields | null };
}

/** The number of the saved document that is being changed; null for a bill that will get a new one. */
export function changedNumber({ edit, estimate }: Pick<BillTab, "edit" | "estimate">): string | null {
  if (edit) return edit.number ?? "";
  return estimate?.purpose === "edit" ? (estimate.number ?? null) : null;
}

let last = 0;

export function newBillTab(): BillTab {
  last += 1;
  const now = Date.now();
  return {
    id: `tab-${now.toString(36)}-${last}`,
    createdAt: now,
    lines: [],
    cartDiscount: "0",
    discountType: null,
    roundOff: true,
    customer: null,
    salespersonId: "",
    priceTierId: "",
    invoiceSeries: "",
    whatsapp: false,
    charges: [],
    draft: null,
    edit: null,
    details: null,
  };
}

/** A row in which nothing was typed yet. */
export const isBlankCustomLine = (line: Pick<CartLine, "itemId" | "name" | "unitPrice">) =>
  !line.itemId && !line.name.trim() && !line.unitPrice.trim();

export const isEmptyTab = (tab: BillTab) =>
  tab.lines.every(isBlankCustomLine) && !tab.charges.length && !tab.customer && !tab.draft && !tab.edit;

/** Laid aside while another bill is rung up. */
export const isHeldTab = (tab: BillTab, activeId: string) => tab.id !== activeId && tab.lines.length > 0;

export function billTabLabel(tab: BillTab, activeId: string): string {
  const name = tab.customer?.name ?? translate("billing.bills.walkIn");
  const state = isHeldTab(tab, activeId) ? translate("billing.tabs.onHold") : translate("billing.tabs.draft");
  return `${tab.draft?.number ?? tab.edit?.number ?? state} · ${name}`;
}
