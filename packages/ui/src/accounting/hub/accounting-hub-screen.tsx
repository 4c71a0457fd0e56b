import { useState } from "react";
import type { AccountingOverview } from "#shared/reports/accounting-overview.ts";
import { useAccountingOverview } from "#ui/data/accounting.ts";
import { useDateRange } from "#ui/data/day.ts";
import { FiguresLoading } from "#ui/figures/read-state.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangePreset, DateRangeValue } from "#ui/kit/dates/range.ts";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { BooksHealth } from "./books-health.tsx";
import { HubFigures } from "./figures.tsx";
import { PartyBalances } from "./party-balances.tsx";
import { RecentEntries } from "./recent-entries.tsx";
import { HubShortcuts } from "./shortcuts.tsx";

const PRESETS: readonly DateRangePreset[] = ["today", "week", "month", "year"];

/** Where the books stand: what came in, what went out, who owes, and the way to each part of them. */
export function AccountingHubScreen() {
  usePageHeader({ title: translate("accounting.title") });
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "month" });
  const { from, to } = useDateRange(period);
  const { data, isPending, error, refetch } = useAccountingOverview({ dateFrom: from, dateTo: to });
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
