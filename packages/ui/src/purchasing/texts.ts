import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";
import { fillPlaceholders, pluralize, translate } from "#ui/i18n/translate.ts";
import { formatQty } from "#ui/lib/money-format.ts";

/** "1 item", "12 items" */
export const itemCountText = (count: number) =>
  pluralize(count, translate("purchasing.list.item"), translate("purchasing.list.items"));

/** "14 still outstanding"; what came beyond an order makes up for nothing else. */
export function outstandingQuantityLabel({ lines }: Pick<PurchaseOrderResponse, "lines">): string {
  const outstanding = lines.reduce(
    (sum, line) => sum + Math.max(0, Number(line.quantity) - Number(line.receivedQuantity)),
    0,
  );
  return fillPlaceholders(translate("purchasing.receive.pickOrderOutstanding"), {
    count: formatQty(outstanding),
  });
}

const cost = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 2, maximumFractionDigits: 3 });

/** 1,234.568 */
export const formatPrevCost = (text: string) =>
  Number.isFinite(Number(text)) ? cost.format(Number(text)) : "—";

type CompanyAddress = Pick<
  CompanyProfile,
  "addressLine1" | "addressLine2" | "area" | "city" | "state" | "pin"
>;

/** The shop's registered address on one line. */
export function companyAddressText(company: CompanyAddress | undefined): string {
  if (!company) return "";
  const join = (parts: readonly (string | null | undefined)[], separator: string) =>
    parts
      .map((part) => part?.trim())
      .filter(Boolean)
      .join(separator);
  const { addressLine1, addressLine2, area, city, state, pin } = company;
  return join([addressLine1, addressLine2, area, join([join([city, state], ", "), pin], " - ")], ", ");
}
