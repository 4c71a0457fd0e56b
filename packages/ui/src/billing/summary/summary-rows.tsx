/*
 * Renders rows of a bill's summary: a plain row of label and amount, the round-off line and the
 * GST lines. The amounts arrive ready in the totals; the code here picks which of them to show and
 * formats them as rupees. The round-off and GST parts both build on the plain row. Whether the GST
 * breakdown is open is the one piece of state kept here.
 */
import { type ReactNode, useState } from "react";
import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import { useSettings } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { GstStartLine } from "#ui/session/gst-start-line.tsx";
import type { CartTotals } from "../reckoning/totals.ts";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";

interface SummaryRowProps {
  label: TextKey;
  control?: ReactNode;
  className?: string;
  children: ReactNode;
}

export const SummaryRow = ({ label, control, className, children }: SummaryRowProps) => (
  <div className={classList("flex h-5.5 items-center gap-2 pr-3", className)}>
    <span className="text-ink-2">{translate(label)}</span>
    {control}
    <span className="ml-auto">{children}</span>
  </div>
);

interface RoundOffRowProps {
  work: Pick<BillWork, "totals" | "policy">;
  /** Where the cashier may switch it off. */
  bill?: Pick<OpenBillState, "roundOff" | "patch">;
}

export function RoundOffRow({ work: { totals, policy }, bill }: RoundOffRowProps) {
  // Both flags must be on. A shop that rounds but hides the line gets no row, and so no switch in
  // it either.
  if (!policy.enableRoundOff || !policy.showRoundOffLine) return null;
  // Without a bill this is undefined and the row shows the amount alone. The switch holds no
  // state: it shows bill.roundOff and hands each change to bill.patch.
  const control = bill && (
    <ToggleSwitch
      ariaLabel={translate("billing.pos.roundOff")}
      checked={bill.roundOff}
      onChange={(roundOff) => bill.patch({ roundOff })}
    />
  );
  return (
    <SummaryRow label="billing.pos.roundOff" control={control}>
      {formatRupees(totals.roundOff)}
    </SummaryRow>
  );
}

interface GstRowsProps {
  totals: CartTotals;
  /** Begins the names of its controls. */
  guide: string;
}

/** The tax, and on demand of what it is made; where the shop charges none, whether that is meant. */
export function GstRows({ totals, guide }: GstRowsProps) {
  const [open, setOpen] = useState(false);
  // The settings hook has to run before the early return below, because React needs the same hooks
  // in the same order on every render, even when the tax policy changes between two of them.
  const stateTax = isUnionTerritory(useSettings().company) ? "billing.utgst" : "billing.pos.sgst";
  if (totals.taxPolicy !== "regular") return <GstStartLine onBill />;
  // An igst above zero gives a single row; otherwise the central and state parts are shown as a
  // pair, even when both are zero.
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
