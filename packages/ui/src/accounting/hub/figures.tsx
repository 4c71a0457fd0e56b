/*
 * Shows revenue, expenses, net profit and the cash and bank position side by side from one
 * overview object. The first three share a common block whose last line is filled by the caller,
 * with a change against the previous period or with the net margin. It holds no state and reads
 * nothing itself.
 */
import type { AccountingOverview } from "#shared/reports/accounting-overview.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";

/** The period's result, and the money that is there. */
export function HubFigures({ overview }: { overview: AccountingOverview }) {
  const { revenue, revenueDeltaPct, expenses, expensesDeltaPct, netProfit, netMarginPct } = overview;
  // Only the sign matters here, so the conversion to a number cannot distort the printed amount,
  // which is formatted from the original string.
  const isLoss = Number(netProfit) < 0;
  const cash = `${translate("accounting.cash")} ${formatRupeesRounded(overview.cash)}`;
  const bank = `${translate("accounting.bank")} ${formatRupeesRounded(overview.bank)}`;
  // The cash block is pushed to the right edge by its automatic margin. Its total, with the rupee
  // sign removed, comes from its own field and is not added up from the two parts shown under it.
  return (
    <div className="flex flex-none flex-wrap items-center gap-y-2 border-b border-line px-4 py-3">
      <Figure
        icon="acctRevenue"
        label={translate("accounting.revenue")}
        amount={revenue}
        guide="accounting.hub.kpi-revenue"
      >
        <Change percent={revenueDeltaPct} goodWhen="up" />
      </Figure>
      <Figure
        icon="acctExpense"
        label={translate("accounting.expenses")}
        amount={expenses}
        guide="accounting.hub.kpi-expenses"
      >
        <Change percent={expensesDeltaPct} goodWhen="down" />
      </Figure>
      <Figure
        icon="acctProfit"
        label={translate("accounting.netProfit")}
        amount={netProfit}
        isBad={isLoss}
        guide="accounting.hub.kpi-profit"
      >
        <span className={classList(isLoss && "text-danger-ink")}>
          {netMarginPct}% {translate("accounting.netMargin")}
        </span>
      </Figure>
      <div className="ml-auto" {...guideId("accounting.hub.kpi-cash")}>
        <Plate
          inline
          label={translate("accounting.cashAndBank")}
          amount={formatRupeesRounded(overview.cashAndBank).replace("₹", "")}
        />
        <p className="mt-1 text-right text-label text-ink-3">
          {cash} · {bank}
        </p>
      </div>
    </div>
  );
}

interface FigureProps {
  icon: IconName;
  label: string;
  amount: string;
  isBad?: boolean;
  guide: string;
  /** How it compares. */
  children: React.ReactNode;
}

/**
 * Keeps the comparison line's height even when Change returns null, which holds the blocks level.
 */
const Figure = ({ icon, label, amount, isBad, guide, children }: FigureProps) => (
  <div className="min-w-44 border-l border-line px-6 first:border-l-0 first:pl-0" {...guideId(guide)}>
    <div className="flex items-center gap-1.5 text-label text-ink-2">
      <Icon name={icon} className="text-ink-3" />
      {label}
    </div>
    <div className={classList("text-figure font-semibold", isBad && "text-danger-ink")}>
      {formatRupeesRounded(amount)}
    </div>
    <div className="h-4 text-label text-ink-3">{children}</div>
  </div>
);

/** "12.5% vs prev period", with an arrow for its direction. */
function Change({ percent, goodWhen }: { percent: string | null; goodWhen: "up" | "down" }) {
  // Must come before the conversion, because Number(null) is 0 and would pass for an unchanged
  // figure.
  if (percent === null) return null;
  const isUp = Number(percent) >= 0;
  // A fall in revenue, "-8.0" with up as the good direction, is marked red and printed as 8.0%
  // beside a downward arrow. The same fall in expenses is not marked.
  const isBad = isUp !== (goodWhen === "up");
  return (
    <span className={classList("flex items-center gap-1", isBad && "text-danger-ink")}>
      <Icon name={isUp ? "caretUp" : "chevronDown"} size={12} />
      {percent.replace("-", "")}% {translate("accounting.vsPrevPeriod")}
    </span>
  );
}
