import { useId, useState } from "react";
import type { useLoyaltyRedemption } from "#ui/data/loyalty-points.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { returnOnEnter } from "../entry/focus.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { redemptionRuleMessage } from "./redemption-rules.ts";
import { SummaryRow } from "./summary-rows.tsx";

interface RedeemPointsPanelProps {
  bill: Pick<OpenBillState, "redeemPoints" | "setRedeemPoints" | "issued">;
  counter: ReturnType<typeof useLoyaltyRedemption>;
  /** "billing.pos", "billing.invoice" or "billing.quick-pos". */
  guide: string;
}

/** Spends the customer's points on the bill. Those that an issued one took stay on it. */
export function RedeemPointsPanel({ bill, counter, guide }: RedeemPointsPanelProps) {
  const { issued, redeemPoints: typed, setRedeemPoints: onPoints } = bill;
  const { quote, show, value, max, points } = counter;
  const [open, setOpen] = useState(false);
  const [isTyping, setTyping] = useState(false);
  const shown = isTyping ? typed : points;
  const noteId = useId();
  // Another customer's points, which are heard of late, take no cursor.
  if (open && !quote) setOpen(false);
  if (issued && Number(issued.pointsDiscount) > 0) {
    return (
      <SummaryRow label="billing.pos.redeem.spent">
        <span className="text-success-ink">-{formatRupees(issued.pointsDiscount)}</span>
      </SummaryRow>
    );
  }
  if (!quote || !show) return null;

  const problem = redemptionRuleMessage(points, quote);
  const hint =
    max > 0
      ? translate("billing.pos.redeem.maxHint", {
          points: max,
          value: formatRupees(quote.redeemableValue),
        })
      : translate("billing.pos.redeem.none");
  const saving = points > 0 && <span className="text-success-ink">-{formatRupees(value)}</span>;

  return (
    <div {...guideId(`${guide}.redeem-points`)}>
      <button
        type="button"
        aria-expanded={open}
        className="flex h-5.5 w-full items-center gap-1 rounded-(--radius-sm) text-ink-2 hover:text-ink"
        onClick={() => setOpen(!open)}
        {...guideId(`${guide}.redeem-points-toggle`)}
      >
        {translate("billing.pos.redeem.title")}
        <Icon name={open ? "chevronUp" : "chevronDown"} size={12} />
        <span className="ml-auto flex gap-2 text-label">
          {!open && saving}
          {translate("billing.pos.redeem.balance", { points: quote.balance ?? 0 })}
        </span>
      </button>
      {open && (
        <>
          {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the field inside. */}
          <div className="flex items-center gap-2 pt-1" onKeyDown={returnOnEnter}>
            <FieldInput
              autoFocus
              inputMode="numeric"
              value={shown > 0 ? shown : ""}
              placeholder="0"
              aria-label={translate("billing.pos.redeem.input")}
              aria-invalid={problem !== null || undefined}
              aria-describedby={noteId}
              onFocus={() => setTyping(true)}
              onBlur={() => setTyping(false)}
              onChange={(event) => onPoints(Number(event.target.value.replace(/\D/g, "").slice(0, 7)))}
              className="field-box h-(--h-tender) w-22 text-right"
              {...guideId(`${guide}.redeem-points-input`)}
            />
            <Button
              variant="ghost"
              disabled={max <= 0 || points === max}
              onClick={() => onPoints(max)}
              guide={`${guide}.redeem-points-max`}
            >
              {translate("billing.pos.redeem.max")}
            </Button>
            <span className="ml-auto">{saving}</span>
          </div>
          <p
            id={noteId}
            role={problem ? "alert" : undefined}
            className={classList("pt-0.5 text-label", problem ? "text-danger-ink" : "text-ink-3")}
          >
            {problem ?? hint}
          </p>
        </>
      )}
    </div>
  );
}
