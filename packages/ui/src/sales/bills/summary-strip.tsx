/*
 * Draws a strip with the count, the total, the collected and the outstanding amount of a bill
 * list. Without a summary the same four pills stay in place and show a dash for their figures.
 */
import type { BillListSummary } from "#shared/commerce/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCount, formatRupeesRounded } from "#ui/lib/money-format.ts";

interface BillsSummaryStripProps {
  summary: BillListSummary | undefined;
  /** The list shows today's bills. */
  isToday: boolean;
}

/** What the bills of the list come to. */
export function BillsSummaryStrip({ summary, isToday }: BillsSummaryStripProps) {
  // Only a count of exactly 1 takes the singular; 0 and a missing summary take the plural.
  const bills = translate(summary?.count === 1 ? "billing.bills.pillBill" : "billing.bills.pillBills");
  // The test is for undefined alone, so an amount of zero is formatted and not shown as a dash.
  const money = (amount: string | undefined) => (amount === undefined ? "-" : formatRupeesRounded(amount));
  return (
    // What finds no room wraps out of sight: a figure is shown whole or not at all.
    <div aria-live="polite" className="flex h-5 min-w-0 flex-1 flex-wrap overflow-hidden">
      <SummaryPill
        figure={summary ? formatCount(summary.count) : "-"}
        label={bills + (isToday ? translate("billing.bills.pillBillsScopedToday") : "")}
      />
      <SummaryPill figure={money(summary?.total)} label={translate("billing.bills.pillTotal")} />
      <SummaryPill
        figure={money(summary?.collected)}
        label={translate("billing.bills.pillCollected")}
        className="text-success-ink"
      />
      <SummaryPill
        figure={money(summary?.outstanding)}
        label={translate("billing.bills.pillOutstanding")}
        className="text-warning-ink"
      />
    </div>
  );
}

/**
 * Figure and label never break apart, which lets the strip's fixed height hide a pill as a whole.
 * The className replaces the default text-ink of the figure and does not touch the label. The
 * first pill drops its left border and padding.
 */
export function SummaryPill(props: { figure: string; label: string; className?: string }) {
  const { figure, label, className } = props;
  return (
    <span className="h-5 border-l border-line px-3 text-label/5 whitespace-nowrap text-ink-3 first:border-l-0 first:pl-0">
      <b className={classList("text-body font-semibold", className ?? "text-ink")}>{figure}</b> {label}
    </span>
  );
}
