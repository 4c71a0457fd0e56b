import type { ItemResponse } from "#shared/commerce/items.ts";
import { convertUnitPrice } from "#shared/commerce/listed-price.ts";
import { costWithoutGst } from "#shared/commerce/supplier-prices.ts";
import type { TaxPolicy } from "#shared/money/gst.ts";
import { type MilliUnits, toRateUnits } from "#shared/money/paise.ts";
import { chargedRate } from "#shared/rules/tax-policy.ts";
import type { InventorySettings } from "#shared/settings/inventory.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { parseMilli, rateTextOrZero } from "./decimals.ts";
import type { CartLine } from "./line.ts";
import { lineUnit, primaryQuantity } from "./units.ts";

export interface StockRules {
  outOfStockPolicy: NonNullable<InventorySettings["outOfStockPolicy"]>;
  canOverrideStock: boolean;
}

interface StockCheck {
  allowed: boolean;
  message: string | null;
}

const FINE: StockCheck = { allowed: true, message: null };

/**
 * Whether a sale would take the item's stock below zero, and what to tell the cashier. Quantities are in the
 * item's primary unit. The server applies the same rule when the bill is issued.
 */
export function checkStock(
  rules: StockRules,
  item: Pick<ItemResponse, "name" | "trackInventory" | "currentStock">,
  adding: string,
  inCart = 0n,
): StockCheck {
  // Counted in thousandths: 0.3 - 0.1 - 0.2 is not zero otherwise.
  const stock = Math.round(Number(item.currentStock ?? "none") * 1000);
  if (rules.outOfStockPolicy === "allow" || !item.trackInventory || Number.isNaN(stock)) return FINE;
  const left = stock - Number(inCart + parseMilli(adding));
  if (left >= 0) return FINE;
  if (rules.outOfStockPolicy === "block" && !rules.canOverrideStock) {
    const text = translate("billing.pos.outOfStockBlocked");
    return { allowed: false, message: fillPlaceholders(text, { item: item.name }) };
  }
  const text = translate("billing.pos.outOfStockWarning");
  return { allowed: true, message: fillPlaceholders(text, { item: item.name, qty: left / 1000 }) };
}

/**
 * What to tell the cashier of the whole cart: a quantity may be typed long after its item was added. The server has the last
 * word, since the stock may have changed by then.
 */
export function cartStockNotice(rules: StockRules, lines: readonly CartLine[]): string | null {
  if (rules.outOfStockPolicy === "allow") return null;
  const inCart = new Map<string | null, MilliUnits>();
  const counted = lines.filter(({ stock, isIssued }) => stock !== null && !isIssued);
  for (const line of counted) {
    inCart.set(line.itemId, (inCart.get(line.itemId) ?? 0n) + primaryQuantity(line));
  }
  for (const { itemId, name, stock: currentStock } of counted) {
    const item = { name, trackInventory: true, currentStock };
    const { message } = checkStock(rules, item, "0", inCart.get(itemId));
    if (message) return message;
  }
  return null;
}

/**
 * Without the server nobody else looks: what a scan is refused for, a typed quantity is too. What was added without it has no
 * figure, and is sold.
 */
export const stockRefusal = (rules: StockRules, lines: readonly CartLine[]) =>
  rules.outOfStockPolicy === "block" && !rules.canOverrideStock ? cartStockNotice(rules, lines) : null;

/** Whether the line leaves less to the shop than its goods have cost, both in the unit that it sells. */
export function isBelowCost(line: CartLine, taxPolicy: TaxPolicy): boolean {
  const price = line.unitPrice;
  if (!line.purchasePrice || rateTextOrZero(price) !== price) return false;
  const cost = convertUnitPrice(line.purchasePrice, lineUnit(line)?.factorToPrimary ?? "1", "1");
  const left = costWithoutGst(price, { gstType: line.gstType, gstRate: chargedRate(taxPolicy, line) });
  return toRateUnits(left) < toRateUnits(rateTextOrZero(cost));
}
