import { computedPaise } from "#shared/money/paise.ts";
import { ROUND_OFF_STEP_PAISE } from "#shared/settings/billing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

/** The shop values a document by its prices and GST of that moment: somebody may have changed them since it was opened. */
export function useTellOtherTotal() {
  const toast = useToast();
  return (number: string, booked: string, shown: string) => {
    const difference = computedPaise(booked) - computedPaise(shown);
    // A paisa of rounding is no news.
    if (difference > -ROUND_OFF_STEP_PAISE && difference < ROUND_OFF_STEP_PAISE) return;
    const told = { number, booked: formatRupees(booked), shown: formatRupees(shown) };
    toast({ tone: "warning", message: translate("purchasing.otherTotal", told) });
  };
}
