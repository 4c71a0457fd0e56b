import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import { BUYER_COPIES, byCopy, SHIPPING_COPIES } from "#shared/commerce/buyer-copies.ts";
import { DISPATCH_FIELDS, type PaperDetails, type paperFields } from "#shared/commerce/document-fields.ts";
import type { AddressFieldPart } from "#shared/rules/custom-fields.ts";
import { recordOf } from "#shared/rules/record-of.ts";
import type { OfflineDocumentDetails } from "#shared/sync/offline-documents.ts";
import { joinAddressLines, onOneLine } from "./display-texts.ts";

type FormatDate = (text: string) => string;

const ADDRESS_LINES = ["line1", "line2", "area"];
const CITY_LINE = ["city", "state", "pincode"];

export function addressFieldText(parts: readonly AddressFieldPart[]): string {
  const filled = parts.filter((part) => part.value.trim() !== "");
  const cityLine = CITY_LINE.map((key) => filled.find((part) => part.key === key)?.value);
  const lines = filled.filter((part) => ADDRESS_LINES.includes(part.key)).map((part) => part.value);
  const others = filled.filter((part) => ![...ADDRESS_LINES, ...CITY_LINE].includes(part.key));
  return (
    joinAddressLines([
      ...lines,
      onOneLine(...cityLine),
      ...others.map(({ label, value }) => `${label}: ${value}`),
    ]) ?? ""
  );
}

function customFieldText({ fieldType, value }: DocumentCustomField, formatDate: FormatDate): string {
  if (Array.isArray(value)) return addressFieldText(value);
  if (fieldType === "boolean") return value === true ? "Yes" : "No";
  return fieldType === "date" ? formatDate(String(value)) : String(value);
}

export function customFieldTexts(
  fields: readonly DocumentCustomField[],
  formatDate: FormatDate,
): Record<string, string> {
  return Object.fromEntries(fields.map((field) => [field.key, customFieldText(field, formatDate)]));
}

export function customRowsOf(fields: readonly DocumentCustomField[], formatDate: FormatDate) {
  return fields.map((field) => ({
    key: field.key,
    label: field.label,
    value: customFieldText(field, formatDate),
  }));
}

/** What was written for one line of a bill: the shop's own fields, and the words under the goods. */
export function lineDetails(
  line: {
    description?: string | null | undefined;
    customFields?: readonly DocumentCustomField[] | undefined;
  },
  formatDate: FormatDate,
): string[] {
  const own = customRowsOf(line.customFields ?? [], formatDate);
  return [...own.map(({ label, value }) => `${label}: ${value}`), line.description ?? ""].filter(Boolean);
}

/** Null where the goods go to the billing address. */
export function shipToAddress(bill: PaperDetails): string | null {
  if (bill.shippingSameAsBilling) return null;
  return joinAddressLines([
    bill.shippingAddressLine1,
    bill.shippingAddressLine2,
    bill.shippingArea,
    onOneLine(bill.shippingCity, bill.shippingState),
    bill.shippingPincode,
  ]);
}

/** What a bill's detail shows of its document: whom it went to, how it travelled, the shop's own fields. */
export function billDocumentDetails(bill: PaperDetails, formatDate: FormatDate) {
  const isAddress = (field: DocumentCustomField) => Array.isArray(field.value);
  return {
    billTo: joinAddressLines([
      bill.billingAddressLine1,
      bill.billingAddressLine2,
      bill.billingArea,
      onOneLine(bill.billingCity, bill.billingState, bill.billingPincode),
      bill.customerGstin && `GSTIN: ${bill.customerGstin}`,
      bill.customerEmail,
    ]),
    shipTo: shipToAddress(bill),
    dispatch: DISPATCH_FIELDS.flatMap((key) => {
      const value = bill[key];
      return value ? [{ key, value }] : [];
    }),
    custom: customRowsOf(
      bill.customFields.filter((field) => !isAddress(field)),
      formatDate,
    ),
    blocks: bill.customFields
      .filter(isAddress)
      .map((field) => ({ label: field.label, text: customFieldText(field, formatDate) }))
      .filter(({ text }) => text !== ""),
  };
}

/** The details of a bill that was issued on this counter, as the shop server would keep them. */
export function normaliseBillExtras(extras: Partial<OfflineDocumentDetails>): PaperDetails {
  const text = (field: Exclude<keyof typeof paperFields, "shippingSameAsBilling">) =>
    extras[field]?.trim() || null;
  const shippingSameAsBilling = extras.shippingSameAsBilling !== false;
  return {
    ...byCopy(BUYER_COPIES, text),
    shippingSameAsBilling,
    ...byCopy(SHIPPING_COPIES, (field) => (shippingSameAsBilling ? null : text(field))),
    ...recordOf(DISPATCH_FIELDS, text),
    ewayBillNumber: text("ewayBillNumber")?.toUpperCase() ?? null,
    vehicleNumber: text("vehicleNumber")?.toUpperCase() ?? null,
    customFields: extras.customFields ?? [],
  };
}
