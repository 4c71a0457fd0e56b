import { useState } from "react";
import type { BillSort } from "#shared/commerce/bills.ts";
import { formatDateIN, shopTime } from "#shared/rules/business-date.ts";
import { NextInvoiceByScan } from "#ui/billing/opening/next-invoice.tsx";
import { useRows } from "#ui/data/answer.ts";
import { useBillList, useBillSummary } from "#ui/data/bills.ts";
import { useDateRange } from "#ui/data/day.ts";
import { OFFLINE_LIST_LIMIT, useOfflineMode } from "#ui/data/offline-read.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane } from "#ui/kit/list/bars.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { TableScroll } from "#ui/kit/list/table.tsx";
import { untick, useTicks } from "#ui/kit/list/ticks.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { OfflineBanner } from "#ui/kit/theme/connection.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { BillsTable } from "./bills-table.tsx";
import { BillsBulkBar } from "./bulk-bar.tsx";
import { BILL_COLUMNS, BILL_DEFAULT_COLUMNS, BILL_LIST_ID, shownBillColumns } from "./columns.ts";
import { BillDetailDrawer } from "./detail/bill-drawer.tsx";
import { BillDetailModal } from "./detail/bill-modal.tsx";
import {
  BILL_FILTER_DEFAULTS,
  BILL_FILTER_EMPTY,
  BILLS_DATE_DEFAULT,
  type BillFilter,
  billListQuery,
} from "./filters.ts";
import { BillsEmptyState } from "./list-notices.tsx";
import { BillListRow } from "./list-row.tsx";
import { BillsListToolbar } from "./list-toolbar.tsx";
import { BillsSummaryStrip } from "./summary-strip.tsx";
import { useBillActions } from "./use-bill-actions.tsx";

/** The shop's register of invoices. */
export function BillsListScreen() {
  const today = formatDateIN(shopTime(), {
    weekday: "long",
    day: "numeric",
    month: "long",
  });
  usePageHeader({ title: translate("billing.bills.title"), meta: today });
  const isOffline = useOfflineMode();
  const canSeeFigures = usePermission("reports.view");

  const state = useListState<BillFilter, BillSort>(BILL_LIST_ID, {
    sort: "date",
    order: "desc",
    filters: BILL_FILTER_DEFAULTS,
    range: BILLS_DATE_DEFAULT,
  });
  const { search, sought, range, filters, sort, order } = state;
  const columns = useColumnPrefs(BILL_LIST_ID, BILL_COLUMNS, BILL_DEFAULT_COLUMNS);
  const ticks = useTicks();
  const { opened, close, listProps, rowProps } = useRecordBesideList("bill");
  const [expanded, setExpanded] = useState<string | null>(null);
  // A link has led to another bill, which would open under the large one.
  if (opened && expanded) setExpanded(null);
  const actions = useBillActions((id) => {
    // Another one may be open by now.
    if (id === opened) close();
    setExpanded((now) => (now === id ? null : now));
    untick(ticks, id);
  });

  const searched = { search: sought || null };
  // A number that is typed is looked for on every day, unless a period was chosen for it.
  const isEveryDay = searched.search !== null && range === BILLS_DATE_DEFAULT;
  const { from, to } = useDateRange(isEveryDay ? { preset: "all" } : range);
  const query = isOffline ? searched : { ...billListQuery(filters), ...searched, dateFrom: from, dateTo: to };
  const list = useRows(useBillList({ ...query, sort, order }));
  const bills = list.rows;
  const summary = useBillSummary(query, { enabled: canSeeFigures });
  // The browser may be online and the shop's server away all the same.
  const isStale = isOffline || list.isStale;
  const shownColumns = shownBillColumns(columns, { isOffline: isStale, isNarrow: opened !== null });

  const isNarrowed = state.isFiltered || range.preset !== "all";
  const isAsOpened =
    range === BILLS_DATE_DEFAULT && JSON.stringify(filters) === JSON.stringify(BILL_FILTER_DEFAULTS);
  const narrowedBy = () => {
    if (search !== "") return "choice";
    if (isStale || !isNarrowed) return "nothing";
    return isAsOpened ? "today" : "choice";
  };
  /** The text goes last: it is what was looked for. */
  const clearFilters = () => {
    if (!isNarrowed) state.setSearch("");
    state.setFilters(BILL_FILTER_EMPTY);
    state.setRange({ preset: "all" });
  };

  return (
    <div className="flex min-h-0 flex-1">
      <NextInvoiceByScan />
      <div {...listProps} className="flex min-w-0 flex-1 flex-col">
        <BillsListToolbar
          summary={
            canSeeFigures &&
            !isStale &&
            !summary.isLoadingError && (
              <BillsSummaryStrip summary={summary.data} isToday={range.preset === "today" && !isEveryDay} />
            )
          }
          state={state}
          columns={columns}
          isOffline={isStale}
        />
        {isStale && <OfflineBanner message={translate("billing.bills.offlineNotice")} />}
        <ListPane>
          <Answered isCurrent={list.isCurrent}>
            <TableScroll>
              <BillsTable
                columns={shownColumns}
                sort={sort}
                order={order}
                onSort={state.turn}
                isOffline={isStale}
                ticks={ticks}
                bills={bills}
                isLoading={list.isPending}
                hasActions={!opened}
              >
                {bills.map((bill) => (
                  <BillListRow
                    key={bill.id}
                    bill={bill}
                    columns={shownColumns}
                    actions={opened ? null : actions.offer(bill)}
                    isOffline={isStale}
                    ticks={ticks}
                    row={rowProps(bill.id)}
                  />
                ))}
              </BillsTable>
              {list.error && bills.length === 0 ? (
                <LoadFailed error={list.error} refetch={list.refetch} />
              ) : (
                list.data &&
                bills.length === 0 && <BillsEmptyState narrowedBy={narrowedBy()} onClear={clearFilters} />
              )}
              {isStale && bills.length >= OFFLINE_LIST_LIMIT && (
                <p className="p-3 text-center text-ink-3">{translate("common.offlineMode.capped")}</p>
              )}
            </TableScroll>
          </Answered>
          {list.hasNextPage && <LoadMoreFooter list={list}>{null}</LoadMoreFooter>}
          <BillsBulkBar ticks={ticks} list={list} />
        </ListPane>
      </div>
      {opened && (
        <BillDetailDrawer
          id={opened}
          row={bills.find(({ id }) => id === opened)}
          actions={actions}
          onExpand={() => {
            close();
            setExpanded(opened);
          }}
          onClose={close}
        />
      )}
      {expanded && <BillDetailModal id={expanded} actions={actions} onClose={() => setExpanded(null)} />}
      {actions.dialogs}
    </div>
  );
}
