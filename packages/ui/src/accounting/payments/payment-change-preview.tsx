/*
 * Puts the effect of a changed payment amount into words: nothing when it is the same, an alert
 * when it cannot be used, a list of what is taken back when it is lower, and a choice with its
 * outcome when it is higher. It keeps no state and does no sums. A click on the choice goes up
 * through onIncrease, and new figures appear once the parent passes down another effect.
 */
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import type { PaymentChangeEffect, PaymentIncreaseMode } from "./payment-change.ts";

interface PaymentChangePreviewProps {
  effect: PaymentChangeEffect;
  increase: PaymentIncreaseMode;
  onIncrease: (increase: PaymentIncreaseMode) => void;
}

/** What another amount does to the documents that the payment has settled. */
export function PaymentChangePreview({ effect, increase, onIncrease }: PaymentChangePreviewProps) {
  // The early returns narrow the effect kind by kind, so the last block can rely on the figures of
  // an increase.
  if (effect.kind === "same") return null;
  if (effect.kind === "invalid" || effect.kind === "over") {
    return (
      <p role="alert" className="text-label text-danger-ink">
        {effect.kind === "over"
          ? fillPlaceholders(translate("payments.edit.overMax"), { max: formatRupees(effect.max) })
          : translate("payments.edit.invalidAmount")}
      </p>
    );
  }
  if (effect.kind === "down") {
    const { fromAdvance, released } = effect;
    // A decrease with nothing to tell shows no box. One of 100.00 against an advance of 200.00
    // shows a single line for the advance, with no documents.
    if (isZeroAmount(fromAdvance) && released.length === 0) return null;
    return (
      <ul className="rounded-(--radius) bg-sunken px-3 py-2 text-label text-ink-2">
        {!isZeroAmount(fromAdvance) && (
          <li>
            {fillPlaceholders(translate("payments.edit.fromAdvance"), {
              amount: formatRupees(fromAdvance),
            })}
          </li>
        )}
        {released.map(({ number, amount }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two documents may lack their numbers.
          <li key={`${number} ${index}`}>
            {fillPlaceholders(translate("payments.edit.released"), {
              amount: formatRupees(amount),
              number: number || "-",
            })}
          </li>
        ))}
      </ul>
    );
  }
  // The mode has to come back through the props for the control and the result line to agree,
  // since the settled and on-account sums are already fixed in the effect.
  return (
    <div className="grid justify-items-start gap-2 rounded-(--radius) bg-sunken px-3 py-2 text-label text-ink-2">
      <p>{fillPlaceholders(translate("payments.edit.extra"), { amount: formatRupees(effect.extra) })}</p>
      <SegmentedControl
        size="sm"
        ariaLabel={translate("payments.edit.extraWhere")}
        value={increase}
        onChange={onIncrease}
        options={(["spread", "advance"] as const).map((value) => ({
          value,
          label: translate(`payments.edit.${value}`),
        }))}
        {...guideId("payments.edit.increase")}
      />
      <p>
        {fillPlaceholders(translate("payments.edit.upResult"), {
          settles: formatRupees(effect.settles),
          onAccount: formatRupees(effect.onAccount),
        })}
      </p>
    </div>
  );
}
