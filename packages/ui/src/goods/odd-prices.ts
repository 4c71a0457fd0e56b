import { translate } from "#ui/i18n/translate.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";

/** Whether a price was typed that gives goods away. */
export const isNothing = (price: string | null | undefined) => Boolean(price?.trim()) && Number(price) === 0;

/** "Butter 100 g is given away: its price is ₹0.00." */
export const givenAwayText = (name: string) => translate("common.oddPrices.free", { name });

const NAMED_AT_MOST = 5;

/** Of a long list only the number is told. */
export const givenAwayTexts = (names: readonly string[]): readonly string[] =>
  names.length > NAMED_AT_MOST
    ? [translate("common.oddPrices.freeMany", { n: names.length })]
    : names.map(givenAwayText);

/** Whether prices are meant that sell goods for nothing, or that the till refuses: each with its reason. */
export const agreesToOddPrices = async (reasons: readonly string[]): Promise<boolean> =>
  reasons.length === 0 ||
  agreesTo({
    title: translate("common.oddPrices.title"),
    text: reasons.join(" "),
    yes: translate("common.oddPrices.save"),
    no: translate("common.back"),
  });
