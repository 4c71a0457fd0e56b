import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import { returnOnEnter } from "../entry/focus.ts";
import {
  cartDiscountRoom,
  discountBeyondBill,
  discountCapMessage,
  isCartDiscountOverCap,
  showCartDiscount,
} from "../reckoning/checks.ts";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import { DiscountUnitSelect } from "../rows/disc-unit-header.tsx";
import type { OpenBillState } from "../sale/use-open-bill.ts";

interface CartDiscountBoxProps {
  bill: Pick<OpenBillState, "cartDiscount" | "lines" | "patch">;
  work: Pick<BillWork, "totals" | "policy" | "discountType">;
  inputGuide: string;
  typeGuide: string;
}

export const TakenOff = ({ amount }: { amount: string }) =>
  isZeroAmount(amount) ? (
    formatRupees(amount)
  ) : (
    <span className="text-success-ink">-{formatRupees(amount)}</span>
  );

/** The discount on the whole bill, where the shop gives any or the bill has one still. */
export function CartDiscountBox({ bill, work, inputGuide, typeGuide }: CartDiscountBoxProps) {
  const { cartDiscount, patch } = bill;
  const { totals, policy, discountType } = work;
  if (!showCartDiscount(policy, totals)) return null;
  const room = cartDiscountRoom(bill.lines, totals, policy);
  const beyondAll = discountBeyondBill(cartDiscount, discountType, totals);
  const limits = [
    beyondAll !== null && { message: beyondAll, isRefusal: true },
    isCartDiscountOverCap(totals, policy) && {
      message: discountCapMessage("cart", policy, "control"),
      isRefusal: policy.discountLimit === "block",
    },
    room !== null && { message: room, isRefusal: policy.minSellingPrice === "block" },
  ].filter((limit) => limit !== false);
  const label = translate("billing.pos.cartDiscount");
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the field inside.
    <div onKeyDown={returnOnEnter}>
      <div className="flex flex-wrap items-center gap-2 pr-3">
        <span className="whitespace-nowrap text-ink-2">{label}</span>
        <span
          className="field-box flex h-(--h-tender) w-18 flex-none items-center pr-0 pl-1"
          // A long amount is read to its last digit.
          style={{ minWidth: `calc(${cartDiscount.length}ch + 2.625rem)` }}
        >
          <FieldInput
            inputMode="decimal"
            reads={discountType === "flat" ? readAmount : undefined}
            aria-label={label}
            aria-invalid={limits.length > 0 || undefined}
            value={cartDiscount}
            onChange={(event) => patch({ cartDiscount: event.target.value })}
            onFocus={(event) => event.target.select()}
            className="field-bare text-right"
            {...guideId(inputGuide)}
          />
          <DiscountUnitSelect
            unit={discountType}
            onUnit={(unit) => patch({ discountType: unit })}
            ariaLabel={translate("billing.pos.discountUnit")}
            guide={typeGuide}
            className="h-full w-auto flex-none gap-0 border-0 bg-transparent px-0.5 text-ink-2"
          />
        </span>
        <span className="ml-auto whitespace-nowrap">
          <TakenOff amount={totals.cartDiscount} />
        </span>
      </div>
      {limits.map(({ message, isRefusal }) => (
        <p
          key={message}
          role="alert"
          className={classList("text-label", isRefusal ? "text-danger-ink" : "text-warning-ink")}
        >
          {message}
        </p>
      ))}
    </div>
  );
}
