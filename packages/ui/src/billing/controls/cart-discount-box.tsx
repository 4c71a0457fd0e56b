/*
 * Draws the discount field for the whole bill with its unit, the rupees it comes to and a message
 * when it is over the cap. Nothing is reckoned here: text and unit go out through callbacks, and
 * the caller hands back amount and overCap. Both must come from the same discount and policy, or
 * the message would not fit the figure beside it.
 */
import type { DiscountType } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { readAmount } from "#ui/kit/fields/typed.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import { discountCapMessage } from "../cart/checks.ts";
import { DiscountUnitSelect } from "./disc-unit-header.tsx";

interface CartDiscountBoxProps {
  /**
   * The text as it stands in the field. Its length also sets the least width of the box: ten
   * characters ask for 10ch plus 2.625rem.
   */
  discount: string;
  /**
   * Only "flat" gives the field readAmount as its reader; otherwise the field is left to its own
   * way of reading.
   */
  discountType: DiscountType;
  onDiscount: (text: string) => void;
  onDiscountType: (type: DiscountType) => void;
  /** What it comes to, in rupees. */
  amount: string;
  /**
   * Marks the field invalid and shows the alert, in the danger colour when policy.discountLimit is
   * "block" and in the warning colour otherwise. Typing goes on either way.
   */
  overCap: boolean;
  policy: BillingPolicy;
  inputGuide: string;
  typeGuide: string;
}

/**
 * Puts the minus sign in front itself, so the amount must come without one. Zero is shown plain,
 * with neither sign nor colour.
 */
export const TakenOff = ({ amount }: { amount: string }) =>
  isZeroAmount(amount) ? (
    formatRupees(amount)
  ) : (
    <span className="text-success-ink">-{formatRupees(amount)}</span>
  );

/** The discount on the whole bill. */
export function CartDiscountBox(props: CartDiscountBoxProps) {
  const { discount, discountType, amount, overCap, policy } = props;
  const label = translate("billing.pos.cartDiscount");
  return (
    <div>
      <div className="flex flex-wrap items-center gap-2 pr-3">
        <span className="whitespace-nowrap text-ink-2">{label}</span>
        <span
          className="field-box flex h-(--h-tender) w-18 flex-none items-center pr-0 pl-1"
          // A long amount is read to its last digit.
          style={{ minWidth: `calc(${discount.length}ch + 2.625rem)` }}
        >
          <FieldInput
            inputMode="decimal"
            reads={discountType === "flat" ? readAmount : undefined}
            aria-label={label}
            aria-invalid={overCap || undefined}
            value={discount}
            onChange={(event) => props.onDiscount(event.target.value)}
            onFocus={(event) => event.target.select()}
            className="field-bare text-right"
            {...guideId(props.inputGuide)}
          />
          <DiscountUnitSelect
            unit={discountType}
            onUnit={props.onDiscountType}
            ariaLabel={translate("billing.pos.discountUnit")}
            guide={props.typeGuide}
            className="h-full w-auto flex-none gap-0 border-0 bg-transparent px-0.5 text-ink-2"
          />
        </span>
        <span className="ml-auto whitespace-nowrap">
          <TakenOff amount={amount} />
        </span>
      </div>
      {overCap && (
        <p
          role="alert"
          className={classList(
            "text-label",
            policy.discountLimit === "block" ? "text-danger-ink" : "text-warning-ink",
          )}
        >
          {discountCapMessage("cart", policy, "control")}
        </p>
      )}
    </div>
  );
}
