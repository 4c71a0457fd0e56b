import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import { toRupees } from "#shared/money/paise.ts";
import { businessToday, formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import type { DeviceState } from "#shared/sync/device-state.ts";
import type {
  OfflineCart,
  OfflineCartLine,
  OfflineDocumentDetails,
  OfflineSavedDraftCart,
} from "#shared/sync/offline-documents.ts";
import { DISPATCH_FIELD_LABELS } from "#ui/data/bill-texts.ts";
import type { BillParty } from "#ui/data/buyer.ts";
import { billDocumentDetails, normaliseBillExtras } from "#ui/documents/bill-details.ts";
import { translate } from "#ui/i18n/translate.ts";
import { moneyAccountField } from "#ui/kit/payment/tender-accounts.ts";
import { lineDiscount } from "../lines/amounts.ts";
import type { CartLine } from "../lines/line.ts";
import { lineUnit } from "../lines/units.ts";
import {
  documentFieldsWithFormulas,
  documentFormulaAmounts,
  lineFormulaValue,
} from "../reckoning/formulas.ts";
import type { CartTotals } from "../reckoning/totals.ts";
import { trimOrNull } from "../sale/buyer.ts";
import { documentField, undefinedFields } from "../sale/field-values.ts";
import type { BillContent, OpenBill } from "../sale/open-bill.ts";

type Definitions = readonly CustomFieldDefResponse[];

export interface OfflineCheck
  extends Pick<BillContent, "lines" | "charges">,
    Partial<Pick<BillContent, "documentDate">> {
  device: Pick<DeviceState, "enrolled" | "seriesCode"> | null;
  hasOwnBank?: boolean;
  supported: boolean;
  /** How many are spent. */
  redeemPoints?: number;
}

/** The receipt would be dated today and name the usual bank account. */
const hasDocumentFields = ({ documentDate, hasOwnBank }: OfflineCheck) =>
  Boolean(hasOwnBank || (documentDate && documentDate !== businessToday()));

/**
 * The offline counter has no field for the customer's order number, which a shop may ask for on every bill, nor for terms:
 * they stand in the note. What is too long is refused only where somebody can shorten it; an estimate brings its texts to
 * screens that have no field for them.
 */
export function offlineNote(
  { note, terms, poReference, screen }: Pick<OpenBill, "note" | "terms" | "poReference" | "screen">,
  usual: { notes: string; terms: string },
): string {
  const reference = poReference.trim() && `${translate("billing.invoice.poRef")}: ${poReference.trim()}\n`;
  const isTypedHere = note !== null && screen === "invoice";
  const text = isTypedHere ? note : (note ?? usual.notes).slice(0, NOTE_LENGTH - reference.length);
  const said = `${reference}${text}`.trim();
  const ownTerms = terms?.trim() === usual.terms.trim() ? "" : (terms?.trim() ?? "");
  const room = NOTE_LENGTH - said.length - 1;
  return ownTerms && room > 0 ? `${said}\n${ownTerms.slice(0, room)}`.trim() : said;
}

/** Sold in a pack or another unit than the item's own. What names no unit is sold in that one. */
const isPrimaryUnitLine = (line: CartLine) =>
  !line.packId && (!line.unitId || lineUnit(line)?.isPrimary === true);

function hasForeignPriceUnit(line: CartLine): boolean {
  const primary = line.sellableUnits.find((unit) => unit.isPrimary);
  if (!primary) return false;
  return Number(primary.factorToStock ?? primary.factorToPrimary) !== Number(line.priceUnitFactor);
}

/** The first reason, in words, why the offline counter cannot take this cart. */
export function offlineBlockReason(cart: OfflineCheck): string | null {
  const { lines, device } = cart;
  if (!cart.supported) return translate("billing.offline.unsupported");
  if (!device?.enrolled || !device.seriesCode) return translate("billing.offline.notActivated");

  const custom = lines.find((line) => line.itemId === null);
  if (custom) {
    return translate("billing.offline.customLine", { name: custom.name || "-" });
  }
  if (cart.charges.length) return translate("billing.offline.charges");
  if (hasDocumentFields(cart)) return translate("billing.offline.documentFields");
  const converted = lines.find((line) => !isPrimaryUnitLine(line));
  if (converted) {
    const { name, uom } = converted;
    return translate("billing.offline.unitConversion", { name, uom });
  }
  const foreign = lines.find(hasForeignPriceUnit);
  if (foreign) return translate("billing.offline.priceUnit", { name: foreign.name });
  if (lines.some((line) => line.batchId !== null)) return translate("billing.offline.batchLine");
  return cart.redeemPoints ? translate("billing.offline.loyaltyPoints") : null;
}

/** A line's own fields as its receipt will print them. */
export function offlineLineCustomFields(
  line: CartLine,
  definitions: Definitions,
  amounts: Parameters<typeof lineFormulaValue>[3],
): DocumentCustomField[] {
  if (definitions.length === 0) return undefinedFields(line.customFields ?? {});
  return definitions.flatMap((definition): DocumentCustomField[] => {
    const { key, label, fieldType } = definition;
    if (fieldType === "address") return [];
    if (fieldType === "formula") {
      const value = lineFormulaValue(definition, definitions, line, amounts);
      return value === null ? [] : [{ key, label, fieldType, value }];
    }
    const field = documentField(definition, line.customFields?.[key]);
    return field ? [field] : [];
  });
}

export interface OfflineBillInput {
  lines: readonly CartLine[];
  lineFields: Definitions;
  billFields: Definitions;
  party: BillParty;
  salespersonId: string;
  salespersonName: string | null;
  billedByName: string | null;
  totals: CartTotals;
  /** False when the cashier switched rounding off. */
  roundOff?: boolean;
  notes: string;
  convertedFromEstimateId: string | null;
  payments: readonly PaymentInput[];
  document: OfflineDocumentDetails | null;
  /** Absent for the branch's default series, null for the standard one. */
  invoiceSeriesId?: string | null;
}

const NOTHING = { taxableValue: "0.00", taxAmount: "0.00", lineTotal: "0.00" };

/** The goods and the people as the offline counter takes them. It prices the goods itself. */
function cartPayload(bill: OfflineBillInput): OfflineSavedDraftCart {
  return {
    lines: bill.lines.map((line, at): OfflineCartLine => {
      const { taxPolicy, priced } = bill.totals;
      const amounts = { taxPolicy, priced: priced[at] ?? NOTHING };
      const customFields = offlineLineCustomFields(line, bill.lineFields, amounts);
      return {
        // Lines without an item were refused before.
        itemId: line.itemId ?? "",
        quantity: line.quantity,
        unitPrice: line.unitPrice,
        discountAmount: toRupees(lineDiscount(line)),
        ...(line.description.trim() && { description: line.description }),
        ...(customFields.length && { customFields }),
      };
    }),
    customerId: bill.party.customerId,
    customerName: trimOrNull(bill.party.name),
    customerPhone: trimOrNull(bill.party.phone),
    salespersonId: bill.salespersonId || null,
    salespersonName: bill.salespersonName,
    notes: noteToKeep(bill.notes),
    billDiscount: bill.totals.cartDiscount,
    lineIds: bill.lines.map(({ uid }) => uid),
    ...(bill.roundOff === false && { roundOff: false }),
  };
}

/** What a bill says beside its goods. A customer on file brings his own address. */
function detailsText({ document, party }: OfflineBillInput): string {
  const saved = normaliseBillExtras(document ?? {});
  const { billTo, shipTo, blocks, dispatch, custom } = billDocumentDetails(saved, formatDayMonthYear);
  const rows = [
    { label: translate("billing.invoice.shipping"), value: shipTo },
    ...blocks.map(({ label, text }) => ({ label, value: text })),
    ...dispatch.map(({ key, value }) => ({ label: translate(DISPATCH_FIELD_LABELS[key]), value })),
    ...custom,
  ];
  const told = rows.filter(({ value }) => value).map(({ label, value }) => `${label}: ${value}`);
  return [party.customerId === null && billTo, ...told].filter(Boolean).join("\n");
}

/** A draft or an estimate. Offline they have no fields for the details, which stand in their note. */
export const offlineDraftPayload = (bill: OfflineBillInput): OfflineSavedDraftCart => ({
  ...cartPayload(bill),
  notes: noteToKeep([bill.notes, detailsText(bill)].filter(Boolean).join("\n")),
});

export const buildOfflineEstimatePayload = (bill: OfflineBillInput, validTill: string) => ({
  ...offlineDraftPayload(bill),
  validTill,
});

/** As long as the record of a document takes it. Cut off by the counter, the customer would miss its end. */
const NOTE_LENGTH = 1000;

function noteToKeep(notes: string): string | null {
  const note = trimOrNull(notes);
  if (note && note.length > NOTE_LENGTH) throw new Error(translate("billing.offline.noteTooLong"));
  return note;
}

type AgreedOfflineCart = OfflineCart & { agreedTotal: string };

export function buildOfflineBillPayload(bill: OfflineBillInput): AgreedOfflineCart {
  const document = detailsWithFormulas(bill);
  return {
    ...cartPayload(bill),
    billedByName: bill.billedByName,
    convertedFromEstimateId: bill.convertedFromEstimateId,
    agreedTotal: bill.totals.total,
    payments: bill.payments.map(({ method, amount, reference = null, moneyAccountId }) => ({
      ...{ method, amount, reference },
      ...moneyAccountField(moneyAccountId),
    })),
    ...(document && { document }),
    ...(bill.invoiceSeriesId !== undefined && { invoiceSeriesId: bill.invoiceSeriesId }),
  };
}

function detailsWithFormulas(bill: OfflineBillInput): OfflineDocumentDetails | null {
  const { document, billFields } = bill;
  if (!billFields.some(({ fieldType }) => fieldType === "formula")) return document;
  const amounts = documentFormulaAmounts(bill.totals, bill.lines);
  const customFields = documentFieldsWithFormulas(document?.customFields ?? [], billFields, amounts);
  return customFields.length ? { ...document, customFields } : document;
}
