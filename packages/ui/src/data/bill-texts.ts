/*
 * Turns bills and the company's profile into what is printed or shown as text: the reference for
 * the print service, the label of the discount, the names of dispatch fields and the head of a
 * receipt. The functions only reshape what they are given.
 */
import type { BillResponse } from "#shared/commerce/bills.ts";
import type { DispatchField } from "#shared/commerce/document-fields.ts";
import type { ReceiptData } from "#shared/printing/payloads.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCount } from "#ui/lib/money-format.ts";

/** What the print service is told to print. */
export const billPrintRef = ({ id, billNumber, draftNumber }: BillResponse) => ({
  kind: "invoice" as const,
  id,
  number: billNumber ?? draftNumber,
});

/**
 * Missing points count as 0 and leave the plain label. With 50 points the label and the formatted
 * count are put together by one translated sentence, so each language keeps its own word order.
 */
export function billDiscountLabel({
  discountAfterTax,
  pointsRedeemed = 0,
}: Pick<BillResponse, "discountAfterTax" | "pointsRedeemed">): string {
  const label = translate(discountAfterTax ? "billing.pos.discountAfterTax" : "billing.pos.cartDiscount");
  if (pointsRedeemed <= 0) return label;
  const points = formatCount(pointsRedeemed);
  return translate("billing.pos.discountWithPoints", { label, points });
}

/**
 * The satisfies check makes a new dispatch field a type error until it has a label here.
 */
export const DISPATCH_FIELD_LABELS = {
  ewayBillNumber: "billing.invoice.ewayBillNumber",
  transporterName: "billing.invoice.transporterName",
  vehicleNumber: "billing.invoice.vehicleNumber",
  lrNumber: "billing.invoice.lrNumber",
} as const satisfies Record<DispatchField, TextKey>;

/** The head of a receipt that the counter prints by itself. */
export function receiptShopHeader(company: CompanyProfile): ReceiptData["shop"] {
  // Blank parts go before joining, so a city without a state gives "Pune" and not "Pune, ".
  const place = [company.city, company.state].filter((part) => part?.trim()).join(", ");
  // Lines that are missing or only spaces are dropped, so no empty line is printed.
  const addressLines = [company.addressLine1, place, company.pin].flatMap((line) =>
    line?.trim() ? [line] : [],
  );
  // Uses || and not ??, because an empty text in the profile must also count as absent. With no
  // address at all the key is left out instead of holding an empty list.
  return {
    name: company.businessName || company.legalName || "",
    ...(addressLines.length && { addressLines }),
    phone: company.primaryPhone || null,
    gstin: company.gstin || null,
  };
}
