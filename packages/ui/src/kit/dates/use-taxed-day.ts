import { type RefObject, useState } from "react";
import { flushSync } from "react-dom";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useGstEnd } from "#ui/data/gst-end.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useAskedFirst } from "#ui/kit/fields/asked-first.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";

/** Asks before a paper is saved that bore GST on its day, and gets none any more. */
export function useTaxedDay(field: RefObject<HTMLElement | null>, day: string, isTaxed: boolean): void {
  const since = useGstEnd((end) => end.since);
  const [meant, setMeant] = useState<string | null>(null);
  const isBefore = isTaxed && since !== null && day !== "" && day < since && day !== meant;
  async function askNow(): Promise<boolean> {
    const isMeant = await agreesTo({
      title: translate("common.gstEnd.title", { date: formatDayMonthYear(day) }),
      text: translate("common.gstEnd.text", { since: formatDayMonthYear(since ?? "") }),
      // Whoever saves does not expect it.
      isExpected: false,
      yes: translate("common.gstEnd.save"),
      no: translate("common.back"),
    });
    // The save that goes on finds the answer.
    if (isMeant) flushSync(() => setMeant(day));
    return isMeant;
  }
  useAskedFirst(field, isBefore ? askNow : null);
}
