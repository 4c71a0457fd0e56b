/*
 * Turns the counts, quantities, costs and addresses of purchasing into display text, and tells a
 * form what it still lacks and which field to lead to. The functions do not depend on each other
 * and keep no state.
 */
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";
import { onOneLine } from "#ui/documents/display-texts.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import type { Missing } from "#ui/kit/record/editing.ts";
import { formatQty } from "#ui/lib/money-format.ts";

/** "1 item", "12 items" */
export const itemCountText = (count: number) =>
  pluralize(count, translate("words.itemOne"), translate("words.itemMany"));

/** What a form cannot do without. */
export const lackOf = (what: "supplier" | "goods" | "payment" | false): Missing | undefined =>
  what
    ? {
        text: translate(`purchasing.missing.${what}`),
        field: {
          supplier: '[role="combobox"]',
          goods: "[data-page-search]",
          payment: undefined,
        }[what],
      }
    : undefined;

/** "14 still outstanding"; what came beyond an order makes up for nothing else. */
export function outstandingQuantityLabel({ lines }: Pick<PurchaseOrderResponse, "lines">): string {
  // Each line is cut off at zero before it is added. Ordered 10 and received 4 leaves 6; ordered 5
  // and received 8 leaves 0, not -3, so the two lines together give 6.
  const outstanding = lines.reduce(
    (sum, line) => sum + Math.max(0, Number(line.quantity) - Number(line.receivedQuantity)),
    0,
  );
  return translate("purchasing.receive.pickOrderOutstanding", { count: formatQty(outstanding) });
}

/**
 * Shared by all calls, as building a formatter costs far more than using it. The Indian grouping
 * makes 1234567.5 into 12,34,567.50.
 */
const cost = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 2, maximumFractionDigits: 3 });

/** 1,234.568 */
export const formatPrevCost = (text: string) =>
  Number.isFinite(Number(text)) ? cost.format(Number(text)) : "—";

/** The shop's registered address on one line. */
export function companyAddressText(company: CompanyProfile): string {
  // The PIN follows city and state after a dash. Missing parts are filtered out before joining, so
  // an address without a PIN ends without a stray dash.
  const { addressLine1, addressLine2, area, city, state, pin } = company;
  const place = [onOneLine(city, state), pin?.trim()].filter(Boolean).join(" - ");
  return onOneLine(addressLine1, addressLine2, area, place);
}
