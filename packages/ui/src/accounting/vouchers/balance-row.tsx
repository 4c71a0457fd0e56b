/*
 * Shows in one status line how the voucher's lines stand, with the difference beside the message
 * in each state. The ready flag wins over the other props. When it is false, isEmpty only softens
 * the colour and icon, while the text is the given problem or, where that is null, the "not
 * balanced" message.
 */
import { type Paise, toRupees } from "#shared/money/paise.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface VoucherBalanceRowProps {
  ready: boolean;
  /** Nothing is entered yet, so nothing is wrong. */
  isEmpty: boolean;
  /** What is wrong with lines that balance. */
  problem: string | null;
  /**
   * Held in paise and turned into rupees only for display.
   */
  difference: Paise;
}

export const VoucherBalanceRow = ({ ready, isEmpty, problem, difference }: VoucherBalanceRowProps) => (
  <div
    role="status"
    className={classList(
      "flex min-h-9 items-center gap-2 px-4 py-1 font-medium",
      ready && "bg-success-soft text-success-ink",
      !ready && (isEmpty ? "text-ink-3" : "bg-danger-soft text-danger-ink"),
    )}
    {...guideId("accounting.voucher.balance-row")}
  >
    <Icon name={ready ? "check" : isEmpty ? "infoCircle" : "alertCircle"} />
    <span className="flex-1">
      {ready
        ? translate("accounting.voucher.balanced")
        : (problem ?? translate("accounting.journal.notBalanced"))}
    </span>
    <span>
      {translate("accounting.journal.difference")} ₹{toRupees(difference)}
    </span>
  </div>
);
