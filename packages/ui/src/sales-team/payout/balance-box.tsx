/*
 * Shows a commission balance: a heading, the sum without its sign, and a line with the figures
 * behind it. The sign of the outstanding sum steers the heading, the colour and the note
 * underneath.
 */
import type { CommissionBalance } from "#shared/commerce/commission.ts";
import { toPaiseSigned } from "#shared/money/paise.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

/** What a salesperson is owed, and how it comes about. */
export function CommissionBalanceBox({ balance }: { balance: CommissionBalance }) {
  const { earned, reversed, paid, outstanding } = balance;
  // Compared as a bigint in paise, since the balance holds its sums as strings. With "-300.00"
  // this is below 0n: the heading says that the salesperson owes it back, and the minus is taken
  // off the figure because the heading already tells the direction.
  const owed = toPaiseSigned(outstanding);
  // A reversed sum of zero leaves false in this array; the filter before the join drops it, so no
  // stray dot appears.
  const parts = [
    `${translate("commission.payModal.earned")} ${formatRupees(earned)}`,
    toPaiseSigned(reversed) > 0n && `${translate("commission.payModal.reversed")} ${formatRupees(reversed)}`,
    `${translate("words.paid")} ${formatRupees(paid)}`,
  ];
  return (
    <section
      className="rounded-(--radius) border border-line bg-sunken px-3 py-2"
      {...guideId("commission.pay-modal.balance")}
    >
      <div className="flex items-baseline justify-between gap-4">
        <h3 className="font-medium">
          {translate(owed < 0n ? "commission.payModal.owesBack" : "commission.payModal.owed")}
        </h3>
        <span
          className={classList(
            "text-figure font-semibold",
            owed < 0n ? "text-danger-ink" : owed > 0n ? "text-warning-ink" : "text-ink-3",
          )}
        >
          {formatRupees(outstanding.replace("-", ""))}
        </span>
      </div>
      <p className="text-label text-ink-3">{parts.filter(Boolean).join(" · ")}</p>
      {owed < 0n && <p className="mt-1 text-danger-ink">{translate("commission.payModal.clawbackNote")}</p>}
      {owed === 0n && <p className="mt-1 text-ink-2">{translate("commission.payModal.nothingOwed")}</p>}
    </section>
  );
}
