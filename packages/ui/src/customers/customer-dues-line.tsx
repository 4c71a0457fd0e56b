import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { useLoyaltyPoints } from "#ui/data/loyalty-points.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { BALANCE_TONE_CLASSES, formatBalance, formatCount } from "#ui/lib/money-format.ts";

/** What the customer owes or has in advance, where the shop wants to see it, and the points he holds. */
export function CustomerDuesLine({ customer }: { customer: CustomerWithBalanceResponse }) {
  const { showCustomerDues } = useSettings().billing;
  const { text, tone } = formatBalance(customer.balanceDue);
  const points = useLoyaltyPoints(customer.id);
  const hasDues = showCustomerDues && tone !== "settled";
  if (!hasDues && points === 0) return null;
  return (
    <p className="flex justify-between gap-3 text-label text-ink-2">
      <span>
        {hasDues && (
          <>
            {translate(tone === "owed" ? "billing.pos.dues" : "billing.pos.advance")}:{" "}
            <b className={`font-medium ${BALANCE_TONE_CLASSES[tone]}`}>{text}</b>
          </>
        )}
      </span>
      {points > 0 && (
        <span>
          {translate("customers.picker.points")}: {formatCount(points)}
        </span>
      )}
    </p>
  );
}
