/*
 * Shows the commission ledger: summary figures, status tabs, filters, the list of entries and the
 * payment dialog. Search, period and salespersons are joined into one scope that feeds the list,
 * the summary and the tab counts, so the three describe the same selection. The tab narrows the
 * list alone. Payment starts from the toolbar or from a row, and both open the same dialog through
 * one piece of state.
 */
import { useState } from "react";
import type { CommissionEntryFilter } from "#shared/commerce/commission.ts";
import { api } from "#ui/api/endpoints.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { SALESPERSON_CHOICES } from "#ui/data/choices.ts";
import { useCommissionEntries } from "#ui/data/commission.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useCountEach, useRead } from "#ui/data/reads.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { dateRangePresetLabel } from "#ui/kit/dates/range-label.ts";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { ListFilterBar, ListPane, ListTabBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { tabPills } from "#ui/kit/list/tab-pill.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CommissionPayDialog } from "../payout/pay-dialog.tsx";
import { CommissionLedgerTable } from "./ledger-table.tsx";

const GUIDE = "commission.commission-ledger";
/**
 * In milliseconds: how long typing must pause before the search text reaches the queries.
 */
const COMMISSION_SEARCH_DEBOUNCE_MS = 250;

const NO_FILTERS: { salespersonIds: readonly string[] } = { salespersonIds: [] };

/**
 * Each key is at once the tab's id, the status asked of the server and the name of its count, so
 * it must be a valid CommissionEntryFilter.
 */
const COMMISSION_LEDGER_TABS = [
  { key: "all", labelKey: "words.all" },
  { key: "unpaid", labelKey: "commission.ledger.tabUnpaid", tone: "amber" },
  { key: "paid", labelKey: "words.paid" },
  { key: "reversed", labelKey: "commission.ledger.tabReversed" },
] as const;

/** What each bill earned its salesperson, and what is still to pay. */
export function CommissionLedgerScreen() {
  usePageHeader({
    title: translate("nav.commissionLedger"),
    backTo: SALES_TEAM_ROUTES.list,
    crumb: translate("nav.salespersons"),
  });
  // The ledger is a component of its own so that its reads start only for those who may view it;
  // hooks could not be skipped inside one component.
  const canView = usePermission("commission.view");
  return canView ? <CommissionLedger /> : <CenteredNotice message="commission.ledger.noPermission" />;
}

function CommissionLedger() {
  // Without this right the toolbar button is absent and the table gets no onPay, which removes the
  // row buttons as well.
  const canPay = usePermission("commission.pay");
  const [tab, setTab] = useState<CommissionEntryFilter>("all");
  // Holds the text as typed, for the box. Queries use the trimmed and delayed copy below, so "
  // ravi " asks for "ravi" and a trailing space starts no new search.
  const [search, setSearch] = useState("");
  const sought = useDebouncedValue(search.trim(), COMMISSION_SEARCH_DEBOUNCE_MS);
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "month" });
  const filtering = useSavedFilters("commission-ledger", NO_FILTERS);
  const { salespersonIds } = filtering.filters;
  // Null means that the dialog is closed. An object opens it, either for the given salesperson or,
  // with a null id, for nobody in particular; a bare id could not tell these two apart.
  const [payment, setPayment] = useState<{ salespersonId: string | null } | null>(null);

  const { from, to } = useDateRange(period);
  // Empty parts are left out instead of being sent as blanks: with no search and nobody picked,
  // only the dates remain. Status is kept out because the list and each count add their own.
  const scope = {
    ...(sought && { search: sought }),
    ...(salespersonIds.length > 0 && { salespersonIds: [...salespersonIds] }),
    ...(from && { dateFrom: from }),
    ...(to && { dateTo: to }),
  };
  // Decides which text an empty list shows. "month" is the starting period and so does not count
  // as narrowing; a changed default above must be changed here too.
  const isNarrowed =
    Boolean(sought) || salespersonIds.length > 0 || tab !== "all" || period.preset !== "month";
  const list = useCommissionEntries({ ...scope, status: tab, sort: "date", order: "desc" });
  // Joins the pages loaded so far; empty until the first one arrives.
  const entries = list.data?.pages.flatMap(({ items }) => items) ?? [];
  // Does not follow the tab, so the money figures stay put when the user moves from unpaid to
  // paid.
  const summary = useRead(api.commission.summary, scope).data;
  // Asks for one count per tab under the same scope. Besides the tabs, the bills figure needs the
  // "all" and "reversed" counts.
  const counts = useCountEach(
    api.commission.entries,
    COMMISSION_LEDGER_TABS.map(({ key }) => ({ key, asks: { ...scope, status: key } })),
  ).data;
  const periodLabel = dateRangePresetLabel(period);
  // Chooses the source of the bills figure. For this month it is the summary's own number; for
  // another period it is all entries less the reversed ones, so 40 with 3 reversed shows 37. Until
  // the source has answered it reads "-", while a true 0 is shown as 0.
  const isThisMonth = period.preset === "month";
  const searchLabel = translate("commission.ledger.searchPlaceholder");
  // The toolbar button presets a salesperson only when exactly one is filtered. With none,
  // onlyChosen is null; with one, it is that id and others is empty; with two, others holds one id
  // and the dialog opens with null.
  const [onlyChosen = null, ...others] = salespersonIds;

  // The server can refuse even when the local permission allowed the screen. Other errors go on to
  // the table through the list. This must stay below the hooks.
  if (isForbiddenError(list.error)) return <CenteredNotice message="commission.ledger.noPermission" />;

  // The footer takes its total from the first page and falls back to the number of loaded entries
  // if there is none.
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <div className="flex-none border-b border-line px-4 py-3">
        <RecordFigures>
          <RecordFigure
            label={translate("commission.ledger.totalEarned", { period: periodLabel })}
            value={formatRupeesTrim(summary?.totalEarned)}
            sub={translate("commission.ledger.totalEarnedSub")}
          />
          <RecordFigure
            label={translate("commission.ledger.totalPaid")}
            value={formatRupeesTrim(summary?.totalPaid)}
            sub={translate("commission.ledger.totalPaidSub")}
            tone="text-success-ink"
          />
          <RecordFigure
            label={translate("words.outstanding")}
            value={formatRupeesTrim(summary?.outstanding)}
            sub={translate("commission.ledger.outstandingSub")}
            tone="text-warning-ink"
          />
          <RecordFigure
            label={
              isThisMonth
                ? translate("commission.ledger.billsThisMonth")
                : translate("commission.ledger.billsOfPeriod", { period: periodLabel })
            }
            value={String(
              (isThisMonth ? summary?.billsThisMonth : counts && counts.all - counts.reversed) ?? "-",
            )}
            sub={translate("commission.ledger.billsThisMonthSub")}
          />
        </RecordFigures>
      </div>
      <ListTabBar>
        {tabPills(COMMISSION_LEDGER_TABS, { open: tab, onOpen: setTab, counts, guide: GUIDE })}
        <span className="flex items-center gap-2">
          <Button
            type="button"
            variant="subtle"
            disabled
            title={translate("commission.ledger.exportUnavailable")}
            icon="exportTray"
            guide={`${GUIDE}.export-btn`}
          >
            {translate("common.export")}
          </Button>
          {canPay && (
            <Button
              icon="rupeePayments"
              onClick={() => setPayment({ salespersonId: others.length === 0 ? onlyChosen : null })}
              guide={`${GUIDE}.pay-btn`}
            >
              {translate("commission.ledger.payCommission")}
            </Button>
          )}
        </span>
      </ListTabBar>
      <ListFilterBar>
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={searchLabel}
          placeholder={searchLabel}
          guide={`${GUIDE}.search-input`}
        />
        <ToolbarDivider />
        <PeriodButton
          value={period}
          onChange={setPeriod}
          guide={`${GUIDE}.period-filter`}
          panelGuide={`${GUIDE}.period-panel`}
        />
        <FilterButton
          controls={filtering}
          firstRow="salesperson"
          guide={`${GUIDE}.filter`}
          rows={(draft, choose) => (
            <PickManyRow
              id="salesperson"
              label={translate("words.salesperson")}
              source={SALESPERSON_CHOICES}
              chosen={draft.salespersonIds}
              onChange={(chosen) => choose({ salespersonIds: chosen })}
              searchLabel={translate("commission.ledger.searchSalesperson")}
              guide={`${GUIDE}.filter-salesperson`}
            />
          )}
        />
      </ListFilterBar>
      <ListPane>
        <CommissionLedgerTable
          list={list}
          entries={entries}
          isNarrowed={isNarrowed}
          onPay={canPay ? (salespersonId) => setPayment({ salespersonId }) : undefined}
        />
        <LoadMoreFooter list={list} loadMoreGuide={`${GUIDE}.load-more`}>
          {list.data &&
            `${translate("commission.ledger.showing", {
              shown: entries.length,
              total: list.data.pages[0]?.total ?? entries.length,
            })} · ${periodLabel}`}
        </LoadMoreFooter>
      </ListPane>
      {payment && <CommissionPayDialog {...payment} onClose={() => setPayment(null)} />}
    </div>
  );
}
