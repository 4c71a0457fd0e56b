import { businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";

/** Behind a batch whose goods should be sold to nobody any more. */
export const ExpiredMark = ({ date }: { date: string | null | undefined }) =>
  date &&
  date < businessToday() && (
    <span className="flex-none text-label font-medium text-danger-ink">
      {translate("billing.batchPicker.expired")}
    </span>
  );
