import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

interface CartRestoreStripProps {
  /** How many lines there are. */
  count: number;
  total: string;
  onRestore: () => void;
}

/** What is left of the cart while it is tucked away. */
export const CartRestoreStrip = ({ count, total, onRestore }: CartRestoreStripProps) => (
  <button
    type="button"
    title={translate("billing.quickPos.showCart")}
    aria-label={translate("billing.quickPos.showCart")}
    className="flex w-11 flex-none flex-col items-center gap-2 border-l border-line bg-sunken py-3 hover:bg-hover"
    onClick={onRestore}
    {...guideId("billing.quick-pos.cart-restore")}
  >
    <Icon name="sales" />
    <span className="text-label text-ink-2">{count}</span>
    <span
      className="mt-1 text-read font-semibold [writing-mode:vertical-rl]"
      {...guideId("billing.quick-pos.total-value")}
    >
      {formatRupees(total)}
    </span>
  </button>
);
