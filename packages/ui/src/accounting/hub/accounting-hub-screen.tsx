/*
 * Draws the accounting start page for a chosen period. The period is the screen's only state: it
 * becomes a pair of dates, the dates go into one overview read, and that single answer feeds the
 * health line, the figures, the recent entries and the party balances. Nothing below the screen
 * component reads the overview again; the parts get it as props and only format it or navigate
 * from it.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { AccountingOverview, JournalEntrySummary } from "#shared/reports/accounting-overview.ts";
import { monthShortName } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useRead } from "#ui/data/reads.ts";
import { FiguresLoading } from "#ui/figures/read-state.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangePreset, DateRangeValue } from "#ui/kit/dates/range.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { formatCount, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { originLabel } from "../labels.ts";
import { PartyBalances } from "./party-balances.tsx";
import { HubSection } from "./section.tsx";
import { HubShortcuts } from "./shortcuts.tsx";

/**
 * The choices offered by the period button; the preset the screen starts with should be among
 * them.
 */
const PRESETS: readonly DateRangePreset[] = ["today", "week", "month", "year"];

/** Where the books stand: what came in, what went out, who owes, and the way to each part of them. */
export function AccountingHubScreen() {
  usePageHeader({ title: translate("accounting.title") });
  // The choice is held as a preset and not as dates, which useDateRange works out from it.
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "month" });
  const { from, to } = useDateRange(period);
  // The dates are part of the request, so another period asks for another overview.
  const { data, isPending, error, refetch } = useRead(api.accounting.overview, {
    dateFrom: from,
    dateTo: to,
  });
  // Data decides what is shown: while there is some, the body stays, even if a later read fails.
  // The failure notice appears only when loading has ended with nothing to show, and it offers the
  // refetch.
  return (
    <>
      <ListFilterBar>
        <PeriodButton
          value={period}
          onChange={setPeriod}
          presets={PRESETS}
          guide="accounting.hub.period-picker"
        />
        {from && to && <span className="text-ink-3">{formatCompactDateSpan(from, to)}</span>}
        <span className="flex-1" />
        {data && <BooksHealth {...data} />}
      </ListFilterBar>
      {isPending && <FiguresLoading />}
      {!isPending && !data && (
        <LoadFailed title={translate("accounting.loadError")} error={error} refetch={refetch} />
      )}
      {data && <HubBody overview={data} />}
    </>
  );
}

/**
 * Only this part scrolls, so the filter bar above stays in view. The two columns fall under each
 * other on screens below the lg width.
 */
const HubBody = ({ overview }: { overview: AccountingOverview }) => (
  <div className="flex min-h-0 flex-1 flex-col overflow-y-auto">
    <HubFigures overview={overview} />
    <div className="grid flex-1 border-b border-line lg:grid-cols-[minmax(0,1fr)_26rem]">
      <RecentEntries entries={overview.recentEntries} />
      <PartyBalances overview={overview} />
    </div>
    <HubShortcuts />
  </div>
);

/**
 * Just the three fields the health line needs, though the caller spreads the whole overview into
 * it.
 */
type Health = Pick<AccountingOverview, "isBalanced" | "unpostedCount" | "entryCount">;

/**
 * The texts are translation keys, resolved at render. The const assertion keeps them as literal
 * types, so that translate and Icon can check them instead of receiving any string.
 */
const STATES = {
  unbalanced: { text: "accounting.statusNotBalanced", tone: "text-danger-ink", icon: "alertCircle" },
  unposted: { text: "accounting.statusUnposted", tone: "text-warning-ink", icon: "alertCircle" },
  balanced: { text: "accounting.statusBalanced", tone: "text-success-ink", icon: "check" },
} as const;

/**
 * The order of the tests is the order of gravity. Unbalanced books with 3 unposted entries are
 * reported as unbalanced; balanced books with 3 are unposted, and only balanced books with 0 get
 * the check mark.
 */
const stateOf = ({ isBalanced, unpostedCount }: Health) =>
  !isBalanced ? STATES.unbalanced : unpostedCount > 0 ? STATES.unposted : STATES.balanced;

/** Whether the books can be trusted as they stand. */
function BooksHealth(health: Health) {
  // The state colours the first part alone. The unposted count has its own test below, so it is
  // still highlighted when the state is unbalanced.
  const { text, tone, icon } = stateOf(health);
  const { entryCount, unpostedCount } = health;
  return (
    <div
      role="status"
      className="flex items-center gap-3 text-label text-ink-3"
      {...guideId("accounting.hub.health-banner")}
    >
      <span className={classList("flex items-center gap-1.5 font-medium", tone)}>
        <Icon name={icon} />
        {translate(text)}
      </span>
      <span>
        {formatCount(entryCount)} {translate("accounting.entriesThisPeriod")}
      </span>
      <span className={classList(unpostedCount > 0 && "font-medium text-warning-ink")}>
        {formatCount(unpostedCount)} {translate("accounting.unposted")}
      </span>
    </div>
  );
}

/**
 * Shows the entries in the order and number they are given; it neither sorts nor cuts the list.
 */
function RecentEntries({ entries }: { entries: readonly JournalEntrySummary[] }) {
  const navigate = useNavigate();
  // Built here and handed to the section as its action. The void operator drops the promise that
  // navigate may return, as a click handler has no use for it.
  const viewAll = (
    <Button
      variant="subtle"
      onClick={() => void navigate(ACCOUNTING_ROUTES.entries)}
      guide="accounting.hub.view-all-entries"
    >
      {translate("accounting.viewAll")}
      <Icon name="chevronRight" size={12} />
    </Button>
  );
  return (
    <HubSection title={translate("accounting.recentEntries")} action={viewAll}>
      {entries.length === 0 && <p className="px-4 py-2 text-ink-3">{translate("accounting.noEntriesYet")}</p>}
      {entries.map((entry) => (
        <HubEntryRow
          key={entry.id}
          entry={entry}
          onOpen={() => void navigate(ACCOUNTING_ROUTES.entry(entry.id))}
        />
      ))}
    </HubSection>
  );
}

/**
 * The whole row is one button. The origin badge hides when the row itself is narrower than 22rem,
 * whatever the width of the window, because the container query measures the button.
 */
function HubEntryRow({ entry, onOpen }: { entry: JournalEntrySummary; onOpen: () => void }) {
  // The title is the first of narration, source label and entry number that is not empty; an empty
  // string is passed over like null. The date is cut up as year-month-day text: "2025-04-09" gives
  // day "09", and month "04" becomes 3, since monthShortName counts from zero.
  const { entryDate, entryNumber, narration, sourceLabel, isManual, amount } = entry;
  return (
    <PlainButton
      data-kb-row=""
      className="@container flex h-11 w-full items-center gap-3 border-t border-line-soft px-4 text-left hover:bg-hover focus-visible:-outline-offset-2"
      onClick={onOpen}
      guide="accounting.hub.entry-row"
    >
      <span className="w-7 flex-none text-center text-label leading-4 text-ink-3">
        <span className="block font-semibold text-ink-2">{entryDate.slice(8, 10)}</span>
        {monthShortName(Number(entryDate.slice(5, 7)) - 1)}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{narration || sourceLabel || entryNumber}</span>
        <span className="input-mono block truncate text-label text-ink-3">{entryNumber}</span>
      </span>
      <span className="@max-[22rem]:hidden">
        <ToneBadge>{originLabel(isManual)}</ToneBadge>
      </span>
      <span className="min-w-16 text-right font-medium">{formatRupeesRounded(amount)}</span>
    </PlainButton>
  );
}

/** The period's result, and the money that is there. */
function HubFigures({ overview }: { overview: AccountingOverview }) {
  // Amounts and percentages are strings and are printed from them; they are turned into numbers
  // only to find their sign.
  const { revenue, revenueDeltaPct, expenses, expensesDeltaPct, netProfit, netMarginPct } = overview;
  // A result of exactly zero is no loss. The flag reddens both the amount and the margin below it,
  // so the two agree.
  const isLoss = Number(netProfit) < 0;
  const cash = `${translate("accounting.cash")} ${formatRupeesRounded(overview.cash)}`;
  const bank = `${translate("accounting.bank")} ${formatRupeesRounded(overview.bank)}`;
  // The changes in revenue and expenses are judged in opposite ways: a rise is good for the first
  // and bad for the second. The rupee sign is taken out of the cash and bank total before Plate
  // gets it, while the split beneath keeps its signs.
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
      <div className="plate-in-row" {...guideId("accounting.hub.kpi-cash")}>
        <Plate
          inline
          label={translate("accounting.cashAndBank")}
          amount={formatRupeesRounded(overview.cashAndBank).replace("₹", "")}
        />
        <p className="text-label text-ink-3">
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
  /**
   * Left out, the amount keeps its normal colour; only net profit sets it.
   */
  isBad?: boolean;
  guide: string;
  /** How it compares. */
  children: React.ReactNode;
}

/**
 * The line for the children has a fixed height and is drawn even when they render nothing, so a
 * figure without a comparison stays as tall as its neighbours.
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
  // Null means there is no comparison to show, which is different from a change of zero.
  if (percent === null) return null;
  const isUp = Number(percent) >= 0;
  // Bad is a direction other than the wanted one. Expenses at "12.5" go up where down is good, so
  // they turn red; at "-4.2" they go down and stay neutral. The minus is removed from the text
  // because the arrow already tells the direction.
  const isBad = isUp !== (goodWhen === "up");
  return (
    <span className={classList("flex items-center gap-1", isBad && "text-danger-ink")}>
      <Icon name={isUp ? "caretUp" : "chevronDown"} size={12} />
      {percent.replace("-", "")}% {translate("accounting.vsPrevPeriod")}
    </span>
  );
}
