import type { LoyaltyRules, LoyaltyTransaction } from "#shared/settings/loyalty.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { formatCount, formatRupees } from "#ui/lib/money-format.ts";

const oneDecimal = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 1, maximumFractionDigits: 1 });

/** "Earn ₹100 = 1 point · Redeem 100 points = ₹50.00 · Points expire after 12 months" */
export function loyaltyRulesSummary(rules: LoyaltyRules): string {
  const { earningMethod, earnPerAmount, earnPercent, redeemBlockPoints, redeemBlockValue, expiryMonths } =
    rules;
  const point = rules.pointName.trim() || "point";
  const plural = `${point}s`;
  const texts = [
    translate(`loyalty.rule.${earningMethod === "per_amount" ? "earnPerAmount" : "earnPercent"}`),
    translate("loyalty.rule.redeem"),
    translate(`loyalty.rule.${expiryMonths > 0 ? "expiry" : "noExpiry"}`),
  ];
  return fillPlaceholders(texts.join(" · "), {
    rupees: earnPerAmount,
    pct: earnPercent,
    points: redeemBlockPoints,
    value: formatRupees(redeemBlockValue),
    months: expiryMonths,
    point,
    plural,
    Plural: plural.charAt(0).toUpperCase() + plural.slice(1),
  });
}

/** "+12.5% vs last 30 days" */
export function issuedChange(issued: number, before: number): string {
  if (before <= 0) return translate("loyalty.figure.noEarlier");
  const percent = ((issued - before) / before) * 100;
  return translate("loyalty.figure.change", {
    change: `${percent >= 0 ? "+" : ""}${oneDecimal.format(percent)}%`,
  });
}

/** Where the points of an entry came from or went. */
export function loyaltyActivityText({ type, billNumber, amount, note }: LoyaltyTransaction): string {
  if (type === "earn" && billNumber && amount) {
    return translate("loyalty.activity.spent", { bill: billNumber, amount: formatRupees(amount) });
  }
  if (type === "redeem") {
    return translate("loyalty.activity.redeemed", { bill: billNumber ?? "" });
  }
  if (type === "reverse") return note || translate("loyalty.activity.reversed");
  if (type === "expire") return translate("loyalty.activity.expired");
  return note || translate("loyalty.activity.adjusted");
}

/** "+120" or "−50" */
export const signedPoints = (points: number) => `${points > 0 ? "+" : "−"}${formatCount(Math.abs(points))}`;
