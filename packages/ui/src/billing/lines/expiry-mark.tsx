import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";

/** Behind goods that should be sold to nobody any more, and behind those that the shop wants to be warned of before. */
export function ExpiryMark({ date }: { date: string | null | undefined }) {
  const { nearExpiryWarnDays: warnDays } = useSettings().inventory;
  const today = businessToday();
  if (!date || warnDays === 0) return null;
  if (date < today) {
    return (
      <span className="flex-none text-label font-medium text-danger-ink">
        {translate("billing.batchPicker.expired")}
      </span>
    );
  }
  if (date > addDays(today, warnDays)) return null;
  return (
    <span className="flex-none text-label font-medium text-warning-ink">
      {translate("billing.batchPicker.expiresSoon", { date: formatCellDate(date) })}
    </span>
  );
}
