import { MAX_DOCUMENT_CHARGES, MAX_DOCUMENT_LINES, Phone } from "#shared/commerce/fields.ts";
import {
  computedPaise,
  divRound,
  isAboveMrp,
  type Paise,
  toPaise,
  toRateUnits,
  toRupees,
} from "#shared/money/paise.ts";
import { DISCOUNT_CAP_EPSILON, isOverDiscountCap } from "#shared/rules/discount-cap.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import type { BillParty } from "#ui/data/buyer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { lineDiscount } from "../lines/amounts.ts";
import { type Charge, chargesPayload } from "../lines/charges.ts";
import { cartLineGross, parseMilli, parsePaise, percentOf, rateTextOrZero } from "../lines/decimals.ts";
import { hasDiscount, lineDiscountPercent } from "../lines/discount-unit.ts";
import type { CartLine } from "../lines/line.ts";
import { oncePerLine } from "../lines/once-per-line.ts";
import { lineMrp, priceInLineUnit } from "../lines/units.ts";
import type { CartTotals } from "./totals.ts";

/** Whose discount is over the shop's cap. */
type CapBreach = "item" | "cart" | null;

/** Half a paisa, in ten-thousandths of a rupee. */
const FLOOR_PRICE_TOLERANCE = 50n;

/** A price in ten-thousandths of a rupee times a quantity in thousandths comes to so many of these for a paisa. */
const PRICED_UNITS_PER_PAISA = 100_000n;

export interface BillCheck {
  lines: readonly CartLine[];
  party: BillParty;
  policy: BillingPolicy;
  capBreach: CapBreach;
  salespersonRequired?: boolean;
  salespersonId?: string;
  /** Labels of the required fields that are empty. */
  missingFields?: readonly string[];
  /** `discountNotGiven` */
  notGiven?: string | null;
  /** `cartDiscountRoom`, when the discount on the whole bill is beyond it. */
  beyondRoom?: string | null;
  /** `discountBeyondBill` */
  beyondAll?: string | null;
}

export const missingFieldMessage = (field: string) => translate("billing.pos.fieldRequired", { field });

/** The first reason why the bill cannot be saved as it stands, in words. */
export function validateBillForSave(bill: BillCheck): string | null {
  const { lines, party, policy } = bill;
  const phone = party.phone.trim();
  const missing = bill.missingFields?.[0];
  if (lines.length === 0) return translate("billing.pos.emptyCartBlocked");
  if (policy.requireCustomerName && !party.customerId && !party.name.trim()) {
    return translate("billing.pos.customerNameRequired");
  }
  if (policy.requireCustomerPhone && !phone) return translate("billing.pos.customerPhoneRequired");
  if (phone && !Phone.safeParse(phone).success) return translate("billing.pos.customerPhoneInvalid");
  if (bill.salespersonRequired && !bill.salespersonId) return translate("billing.pos.salespersonRequired");
  if (missing) return missingFieldMessage(missing);
  if (bill.notGiven) return bill.notGiven;
  if (bill.capBreach) return discountCapMessage(bill.capBreach, policy);
  const floorMissed =
    policy.minSellingPrice === "block" && (belowFloorMessage(lines, policy) || bill.beyondRoom);
  return (
    floorMissed || aboveMrpMessage(lines) || unsavableMessage(lines) || bill.beyondAll || lineGivenAway(lines)
  );
}

/** A slip of the hand, such as rupees typed as a percentage, takes off more than there is: the goods would go out free. */
function isMoreThanAll(typed: string, isFlat: boolean, all: Paise): boolean {
  return isFlat ? all > 0n && parsePaise(typed) > all : Number(typed) > 100;
}

export const isDiscountBeyondLine = ({ quantity, unitPrice, discountValue, discountIsFlat }: CartLine) =>
  isMoreThanAll(discountValue, discountIsFlat, cartLineGross(quantity, unitPrice));

function lineGivenAway(lines: readonly CartLine[]): string | null {
  const line = lines.find(isDiscountBeyondLine);
  return line ? translate("billing.pos.discountBeyondLine", { item: line.name }) : null;
}

export const discountBeyondBill = (
  typed: string,
  type: DiscountType,
  { cartBase }: Pick<CartTotals, "cartBase">,
): string | null =>
  isMoreThanAll(typed, type === "flat", computedPaise(cartBase))
    ? translate("billing.pos.discountBeyondBill")
    : null;

/** What no document can hold. A line without a readable quantity or price would leave the shop unpaid. */
export function unsavableMessage(lines: readonly CartLine[], charges: readonly Charge[] = []): string | null {
  if (lines.length > MAX_DOCUMENT_LINES) {
    return translate("billing.pos.tooManyLines", { max: MAX_DOCUMENT_LINES });
  }
  if (chargesPayload(charges).length > MAX_DOCUMENT_CHARGES) {
    return translate("billing.pos.tooManyCharges", { max: MAX_DOCUMENT_CHARGES });
  }
  for (const { itemId, name, quantity, unitPrice } of lines) {
    const item = { item: name };
    if (parseMilli(quantity) === 0n) return translate("billing.pos.quantityNeeded", item);
    const isPriced = itemId === null || (unitPrice !== "" && rateTextOrZero(unitPrice) === unitPrice);
    if (!isPriced) return translate("billing.pos.priceNeeded", item);
  }
  return null;
}

/** The points that an issued invoice took are spent: its goods must go on being worth them. */
export function overspentPointsMessage(
  issued: { pointsDiscount: string } | null,
  { pointsBase }: Pick<CartTotals, "pointsBase">,
): string | null {
  if (!issued || toPaise(issued.pointsDiscount) <= computedPaise(pointsBase)) return null;
  const amount = formatRupees(issued.pointsDiscount);
  return translate("billing.edit.pointsOverspent", { amount });
}

function isItemDiscountOverCap(percent: number, policy: BillingPolicy): boolean {
  if (!policy.allowItemDiscounting || policy.discountLimit === "allow") return false;
  return Number.isFinite(percent) && percent > policy.maxItemDiscountPercent + DISCOUNT_CAP_EPSILON;
}

export function isCartDiscountOverCap(
  totals: Pick<CartTotals, "cartBase" | "cartDiscount">,
  policy: BillingPolicy,
): boolean {
  if (!policy.allowCartDiscounting || policy.discountLimit === "allow") return false;
  const discount = computedPaise(totals.cartDiscount);
  return isOverDiscountCap(discount, computedPaise(totals.cartBase), policy.maxCartDiscountPercent);
}

/** The cap itself may come to a little more than its percentage, since it is rounded to the paisa. */
export function isLineOverCap(line: CartLine, policy: BillingPolicy): boolean {
  if (!isItemDiscountOverCap(lineDiscountPercent(line), policy)) return false;
  const gross = cartLineGross(line.quantity, line.unitPrice);
  return lineDiscount(line, gross) > percentOf(gross, String(policy.maxItemDiscountPercent));
}

export function discountCapBreach(
  lines: readonly CartLine[],
  totals: Pick<CartTotals, "cartBase" | "cartDiscount">,
  policy: BillingPolicy,
): CapBreach {
  if (lines.some((line) => isLineOverCap(line, policy))) return "item";
  return isCartDiscountOverCap(totals, policy) ? "cart" : null;
}

/** A breach that keeps the bill from being saved, not one that is only pointed out. */
export const blockingCapBreach = (...bill: Parameters<typeof discountCapBreach>): CapBreach =>
  bill[2].discountLimit === "block" ? discountCapBreach(...bill) : null;

/** On a control the message names the cap; where the bill is refused it says what to do as well. */
export function discountCapMessage(
  scope: Exclude<CapBreach, null>,
  policy: BillingPolicy,
  stage: "commit" | "control" = "commit",
): string {
  const isCart = scope === "cart";
  const text = translate(isCart ? "billing.pos.discountCapped" : "billing.pos.itemDiscountCapped");
  const message = `${text} ${isCart ? policy.maxCartDiscountPercent : policy.maxItemDiscountPercent}%`;
  const isRefusal = policy.discountLimit === "block" && stage === "commit";
  return isRefusal ? `${message} - ${translate("billing.pos.overCapBlocked")}` : message;
}

/** Discounts that a line still has stay in sight when the shop has switched them off. */
export const showItemDiscountColumn = (policy: BillingPolicy, lines: readonly CartLine[]) =>
  policy.allowItemDiscounting || lines.some(hasDiscount);

/** So does one on the whole bill. */
export const showCartDiscount = (policy: BillingPolicy, { cartDiscount }: Pick<CartTotals, "cartDiscount">) =>
  policy.allowCartDiscounting || Number(cartDiscount) > 0;

const lowestPrice = oncePerLine((line) => {
  const price = line.unitPrice;
  if (!line.minSellingPrice || rateTextOrZero(price) !== price) return null;
  return toRateUnits(rateTextOrZero(priceInLineUnit(line, line.minSellingPrice)));
});

/** What the line comes to after its own discount. */
const worthOf = (line: CartLine) =>
  toRateUnits(line.unitPrice) * parseMilli(line.quantity) - lineDiscount(line) * PRICED_UNITS_PER_PAISA;

const missedFloor = oncePerLine((line) => {
  const floor = lowestPrice(line);
  if (floor === null) return null;
  const least = floor - FLOOR_PRICE_TOLERANCE;
  const isBelow =
    toRateUnits(line.unitPrice) < least ||
    // The discount was rounded to the paisa.
    (hasDiscount(line) && worthOf(line) + PRICED_UNITS_PER_PAISA < least * parseMilli(line.quantity));
  return isBelow ? toRupees(divRound(floor, 100n)) : null;
});

/** The lowest price for the line's unit, when the line is below it, also by its own discount. */
export const belowFloorPrice = (line: CartLine, policy: BillingPolicy): string | null =>
  policy.minSellingPrice === "allow" ? null : missedFloor(line);

export function belowFloorMessage(lines: readonly CartLine[], policy: BillingPolicy): string | null {
  for (const line of lines) {
    const floor = belowFloorPrice(line, policy);
    if (floor) return translate("billing.pos.belowFloor", { item: line.name, floor });
  }
  return null;
}

/** "At most ₹41.00: Rice", when the discount on the whole bill takes goods below their lowest price. */
export function cartDiscountRoom(
  lines: readonly CartLine[],
  totals: Pick<CartTotals, "cartBase" | "cartDiscount" | "pointsDiscount">,
  policy: BillingPolicy,
): string | null {
  const discount = computedPaise(totals.cartDiscount);
  if (policy.minSellingPrice === "allow" || discount === 0n) return null;
  // Each line bears as large a part of it as of the bill. Points are the customer's money, and take off no price.
  const base = computedPaise(totals.cartBase) + computedPaise(totals.pointsDiscount);
  const rooms = lines.flatMap((line) => {
    const floor = lowestPrice(line);
    const worth = floor === null ? 0n : worthOf(line);
    if (floor === null || worth <= 0n || missedFloor(line)) return [];
    const above = worth - floor * parseMilli(line.quantity);
    return { item: line.name, most: above > 0n ? divRound(base * above, worth) : 0n };
  });
  const least = rooms.reduce((one, other) => (other.most < one.most ? other : one), {
    item: "",
    most: discount,
  });
  if (least.most >= discount) return null;
  const amount = formatRupees(toRupees(least.most));
  return translate("billing.pos.discountRoom", { amount, item: least.item });
}

const passedMrp = oncePerLine((line) => {
  const mrp = lineMrp(line);
  return mrp && isAboveMrp(line.unitPrice, mrp, line.gstRate, line.gstType) ? mrp : null;
});

export const isAboveItsMrp = (line: CartLine) => passedMrp(line) !== null;

function aboveMrpMessage(lines: readonly CartLine[]): string | null {
  for (const line of lines) {
    const mrp = passedMrp(line);
    if (mrp) return translate("billing.pos.aboveMrp", { item: line.name, mrp });
  }
  return null;
}
