/*
 * Renders the rows that lead from the subtotal to the bill's amount: item discounts, cart
 * discount, redeemed points, tax and round-off. Amounts arrive already calculated in the totals,
 * and the billing policy decides which of the optional rows appear. Changes to the discount and
 * the round-off switch are handed to the caller through callbacks, so the only state kept here is
 * whether the tax breakdown is open. The tax rows and the single row are exported for use
 * elsewhere.
 */
import { type ReactNode, useState } from "react";
import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { useSettings } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { isCartDiscountOverCap, showCartDiscount } from "../cart/checks.ts";
import type { CartTotals } from "../cart/totals.ts";
import { CartDiscountBox, TakenOff } from "./cart-discount-box.tsx";

interface BillSummaryProps {
  totals: CartTotals;
  /**
   * The discount as typed, in the sense that `discountType` gives it. The amount it comes to is
   * `totals.cartDiscount`, which is shown beside it.
   */
  discount: string;
  discountType: DiscountType;
  onDiscount: (text: string) => void;
  onDiscountType: (type: DiscountType) => void;
  /**
   * Whether rounding is switched on; the rounded amount itself is `totals.roundOff`.
   */
  roundOff: boolean;
  onRoundOff: (on: boolean) => void;
  /**
   * Tax rows need the "regular" tax policy. The round-off row needs both `enableRoundOff` and
   * `showRoundOffLine`, so with either one off the cashier has no switch here.
   */
  policy: BillingPolicy;
  /** Stands under the discount: the customer's points. */
  redeem?: ReactNode;
}

/** How the amount comes about. */
export function BillSummary(props: BillSummaryProps) {
  // Only what several rows or conditions read is unpacked; the discount props go on to the box
  // unchanged.
  const { totals, policy, roundOff } = props;
  return (
    <section aria-label={translate("billing.pos.summary")} className="flex flex-1 flex-col gap-1">
      <h2 className="text-label font-medium text-ink-2">{translate("billing.pos.summary")}</h2>
      <SummaryRow label="billing.pos.subtotal">{formatRupees(totals.subtotal)}</SummaryRow>
      <SummaryRow label="billing.pos.itemDiscounts">
        <TakenOff amount={totals.itemDiscounts} />
      </SummaryRow>
      {showCartDiscount(policy, totals) && (
        <CartDiscountBox
          discount={props.discount}
          discountType={props.discountType}
          onDiscount={props.onDiscount}
          onDiscountType={props.onDiscountType}
          amount={totals.cartDiscount}
          overCap={isCartDiscountOverCap(totals, policy)}
          policy={policy}
          inputGuide="billing.pos.cart-discount-input"
          typeGuide="billing.pos.cart-discount-type"
        />
      )}
      {props.redeem}
      {policy.taxPolicy === "regular" && <GstRows totals={totals} />}
      {policy.enableRoundOff && policy.showRoundOffLine && (
        <SummaryRow
          label="billing.pos.roundOff"
          control={
            <ToggleSwitch
              ariaLabel={translate("billing.pos.roundOff")}
              checked={roundOff}
              onChange={props.onRoundOff}
            />
          }
        >
          {formatRupees(totals.roundOff)}
        </SummaryRow>
      )}
    </section>
  );
}

interface SummaryRowProps {
  /**
   * A catalogue key, not finished text: the row translates it itself.
   */
  label: TextKey;
  /**
   * Stands right after the label, while the amount is pushed to the far end of the row.
   */
  control?: ReactNode;
  className?: string;
  children: ReactNode;
}

/**
 * The caller's `className` is added to the fixed row classes, which is how the tax breakdown
 * indents and dims its rows.
 */
export const SummaryRow = ({ label, control, className, children }: SummaryRowProps) => (
  <div className={classList("flex h-5.5 items-center gap-2 pr-3", className)}>
    <span className="text-ink-2">{translate(label)}</span>
    {control}
    <span className="ml-auto">{children}</span>
  </div>
);

interface GstRowsProps {
  /**
   * Must be the same totals that the rest of the summary shows: the closed row reads `tax`, and
   * the open part reads `taxable` and the split in `gst`.
   */
  totals: CartTotals;
  /** Begins the names of its controls. */
  guide?: string;
}

/** The tax, and on demand of what it is made. */
export function GstRows({ totals, guide = "billing.pos" }: GstRowsProps) {
  // Starts closed and lives only as long as this component is mounted, so it closes again if the
  // tax rows are taken away and come back.
  const [open, setOpen] = useState(false);
  // The second half of a split tax is named by the company's own place: UTGST in a union
  // territory, SGST elsewhere. Only the label changes; the amount is `sgst` in both cases.
  const stateTax = isUnionTerritory(useSettings().company) ? "billing.utgst" : "billing.pos.sgst";
  // Only one form of the split is shown. An `igst` above zero gives a single IGST row; otherwise
  // the CGST and state tax rows appear, even when both are zero. The amounts are converted with
  // `Number` just for that comparison.
  const { igst, cgst, sgst } = totals.gst;
  const note = "pl-4 text-label text-ink-2";
  return (
    <>
      <button
        type="button"
        aria-expanded={open}
        className="flex h-5.5 items-center gap-1 rounded-(--radius-sm) pr-3 text-ink-2 hover:text-ink"
        onClick={() => setOpen(!open)}
        {...guideId(`${guide}.gst-toggle`)}
      >
        {translate("billing.pos.gst")}
        <Icon name={open ? "chevronUp" : "chevronDown"} size={12} />
        <span className="ml-auto text-ink">{formatRupees(totals.tax)}</span>
      </button>
      {open && (
        <div {...guideId(`${guide}.gst-breakdown`)}>
          <SummaryRow label="billing.pos.taxableAmount" className={note}>
            {formatRupees(totals.taxable)}
          </SummaryRow>
          {Number(igst) > 0 ? (
            <SummaryRow label="billing.pos.igst" className={note}>
              {formatRupees(igst)}
            </SummaryRow>
          ) : (
            <>
              <SummaryRow label="billing.pos.cgst" className={note}>
                {formatRupees(cgst)}
              </SummaryRow>
              <SummaryRow label={stateTax} className={note}>
                {formatRupees(sgst)}
              </SummaryRow>
            </>
          )}
        </div>
      )}
    </>
  );
}
