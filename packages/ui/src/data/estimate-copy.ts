import { translate } from "#ui/i18n/translate.ts";
import { formatRecentTime } from "#ui/kit/dates/shown-dates.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import type { Platform } from "#ui/platform/platform.ts";

/** Without the server nobody here knows what has become of an estimate that was with the shop: billed twice, it is paid twice. */
export async function mayBillCopy(db: Pick<Platform["db"], "estimates">, id: string): Promise<boolean> {
  const { findCounterEstimate } = await import("./estimates-from-mirror.ts");
  const made = await findCounterEstimate(db, id);
  if (!made?.deliveredAt || made.convertedBillId) return true;
  return agreesTo({
    title: translate("estimates.list.copyTitle", { number: made.number.number }),
    text: translate("estimates.list.copyText", { time: formatRecentTime(made.deliveredAt) }),
    yes: translate("estimates.list.copyBill"),
    no: translate("estimates.list.copyLeave"),
    isExpected: true,
  });
}
