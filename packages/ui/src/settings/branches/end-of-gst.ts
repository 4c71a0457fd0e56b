/*
 * Asks for a confirmation when a change of registration would end the charging of GST.
 */
import { businessToday } from "#shared/rules/business-date.ts";
import { type GstRegistration, isTaxed, resolveTaxPolicy } from "#shared/rules/tax-policy.ts";
import { translate } from "#ui/i18n/translate.ts";
import { monthLongName, monthsBefore } from "#ui/kit/dates/calendar-days.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";

type Scheme = Pick<GstRegistration, "gstin" | "scheme">;

const chargesGst = ({ gstin, scheme }: Scheme) => isTaxed(resolveTaxPolicy({ gstin, scheme }, ""));

/** Whoever ends GST reads first what becomes of papers that nobody has entered yet. */
export async function mayEndGst(before: Scheme, after: Scheme): Promise<boolean> {
  // Only the step from charging to not charging is asked about; starting GST or keeping it passes
  // at once.
  if (!chargesGst(before) || chargesGst(after)) return true;
  // The month before the current one: in April 2026 the slice cuts "03" out of the date, which
  // becomes 3.
  const month = monthLongName(Number(monthsBefore(businessToday(), 1).slice(5, 7)));
  return agreesTo({
    title: translate("settings.branches.endGst.title"),
    text: translate("settings.branches.endGst.text", { month }),
    yes: translate("settings.branches.endGst.yes"),
    no: translate("common.cancel"),
  });
}
