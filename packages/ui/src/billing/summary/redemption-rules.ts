/*
 * Tests a number of points against the minimum first and the block size second, and returns the
 * first objection as translated text, or null when there is none.
 */
import type { LoyaltyQuote } from "#shared/settings/loyalty.ts";
import { translate } from "#ui/i18n/translate.ts";

type Rules = Pick<LoyaltyQuote, "minRedeemPoints" | "redeemBlockPoints" | "redeemInBlocks">;

/** What the shop's programme has against this number of points. */
export function redemptionRuleMessage(points: number, rules: Rules): string | null {
  const { minRedeemPoints: min = 0, redeemBlockPoints: block = 1, redeemInBlocks } = rules;
  if (points <= 0) return null;
  if (points < min) return translate("billing.pos.redeem.belowMin", { min });
  // With blocks of 10, 25 leaves 5 and is refused; a missing block size counts as 1, which divides
  // every whole number.
  if (redeemInBlocks && points % block !== 0) {
    return translate("billing.pos.redeem.blocks", { block });
  }
  return null;
}
