import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import type { Charge } from "../cart/charges.ts";
import { type BillExtrasForm, blankBillExtras } from "../cart/extras.ts";
import type { CartLine } from "../cart/line.ts";
import { type BillParty, type BillPartyForm, blankBillParty } from "../cart/party.ts";
import type { PosDocType } from "../constants.ts";
import type { DocumentFields, DocumentRef, EditRef, EstimateRef } from "../tabs/bill-tab.ts";
import { type BillFields, billTabsStore } from "../tabs/store.ts";

/** A bill on its way from one screen to another. What is absent takes the receiver's defaults. */
export interface BillHandoff {
  lines?: readonly CartLine[];
  cartDiscount?: string;
  discountType?: DiscountType | null;
  roundOff?: boolean;
  customer?: CustomerResponse | null;
  party?: BillParty;
  invoiceParty?: BillPartyForm | null;
  extras?: BillExtrasForm | null;
  salespersonId?: string;
  invoiceSeries?: string;
  note?: string;
  docType?: PosDocType;
  whatsapp?: boolean;
  charges?: readonly Charge[];
  draft?: DocumentRef | null;
  edit?: EditRef | null;
  estimate?: EstimateRef | null;
  document?: DocumentFields | null;
  /** The tab of the point of sale that holds this bill. Every screen passes it on. */
  tabId?: string | null;
}

export function isEmptyHandoff(bill: BillHandoff): boolean {
  const { party } = bill;
  const hasContent = bill.lines?.length || bill.charges?.length || bill.customer;
  return !(hasContent || party?.name || party?.phone || bill.note || bill.salespersonId);
}

/**
 * The router state that a bill leaves its screen with. One that was emptied travels as nothing, and is emptied
 * in its tab as well: it would come back otherwise.
 */
export function handoffNavState(bill: BillHandoff | null): { billHandoff: BillHandoff } | undefined {
  if (bill && !isEmptyHandoff(bill)) return { billHandoff: bill };
  if (bill?.tabId) billTabsStore.clearTab(bill.tabId);
  return undefined;
}

/** What a tab of the point of sale takes from a handed-over bill. */
export function tabFieldsOf(bill: BillHandoff): BillFields {
  const { customer, invoiceParty, extras } = bill;
  return {
    lines: bill.lines ?? [],
    cartDiscount: bill.cartDiscount ?? "0",
    discountType: bill.discountType ?? null,
    roundOff: bill.roundOff ?? true,
    customer: customer ?? null,
    salespersonId: bill.salespersonId ?? "",
    invoiceSeries: bill.invoiceSeries ?? "",
    whatsapp: bill.whatsapp ?? false,
    charges: bill.charges ?? [],
    details:
      invoiceParty || extras
        ? { party: invoiceParty ?? blankBillParty, extras: extras ?? blankBillExtras }
        : null,
    draft: bill.draft ?? null,
    edit: bill.edit ?? null,
    ...(bill.estimate && { estimate: bill.estimate }),
  };
}

const stateOf = (state: unknown): { newBill?: unknown; billHandoff?: unknown } =>
  typeof state === "object" && state !== null ? state : {};

/** Asks for a fresh bill: each new stamp makes the billing screen start anew. */
export const newBillNavState = () => ({ state: { newBill: Date.now() } });

export function newBillStamp(state: unknown): number | null {
  const { newBill } = stateOf(state);
  return typeof newBill === "number" ? newBill : null;
}

export function handoffOf(state: unknown): BillHandoff | null {
  const { billHandoff } = stateOf(state);
  return typeof billHandoff === "object" ? billHandoff : null;
}

/** The state of the history entry once its bill has arrived: going back must not bring it again. */
export function stateWithoutHandoff(state: unknown): object {
  const { billHandoff: _, ...rest } = stateOf(state);
  return rest;
}
