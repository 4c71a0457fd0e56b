import type { EstimateSort, EstimateStatus } from "#shared/commerce/estimates.ts";
import { useRows } from "#ui/data/answer.ts";
import { useEstimateCounts, useEstimateList } from "#ui/data/estimates.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane } from "#ui/kit/list/bars.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { TableScroll } from "#ui/kit/list/table.tsx";
import { useTicks } from "#ui/kit/list/ticks.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { OfflineBanner } from "#ui/kit/theme/connection.tsx";
import { ESTIMATE_DRAWER_PARAM } from "#ui/paths/sales.ts";
import { LIST_FILTER_EMPTY, type ListFilter, listFilterQuery } from "../list-filter.ts";
import {
  ESTIMATE_COLUMN_DEFAULTS,
  ESTIMATE_COLUMNS,
  ESTIMATE_LIST_ID,
  shownEstimateColumns,
} from "./columns.ts";
import { EstimateDetailDrawer } from "./detail-drawer.tsx";
import { EstimateRow } from "./row.tsx";
import { EstimatesTable } from "./table.tsx";
import { EstimatesToolbar } from "./toolbar.tsx";
import { useEstimateActions } from "./use-estimate-actions.tsx";

export function EstimatesListScreen() {
  const { data: counts } = useEstimateCounts();
  usePageHeader({
    title: translate("estimates.list.title"),
    meta: counts && `${counts.open} ${translate("estimates.list.openSuffix")}`,
  });
  const state = useListState<ListFilter<EstimateStatus>, EstimateSort>(ESTIMATE_LIST_ID, {
    sort: "date",
    order: "desc",
    filters: LIST_FILTER_EMPTY,
  });
  const { sought, filters, dates, sort, order } = state;
  const list = useRows(
    useEstimateList({
      search: sought,
      ...listFilterQuery(filters),
      sort,
      order,
      dateFrom: dates.from,
      dateTo: dates.to,
    }),
  );
  const estimates = list.rows;
  const columns = useColumnPrefs(ESTIMATE_LIST_ID, ESTIMATE_COLUMNS, ESTIMATE_COLUMN_DEFAULTS);

  const ticks = useTicks();
  const { opened, close, listProps, rowProps } = useRecordBesideList(ESTIMATE_DRAWER_PARAM);
  const shownColumns = shownEstimateColumns(columns, opened !== null);
  const actions = useEstimateActions((id) => {
    if (id === opened) close();
  });

  return (
    <div className="flex min-h-0 flex-1">
      <div {...listProps} className="flex min-w-0 flex-1 flex-col">
        <EstimatesToolbar state={state} columns={columns} isOffline={list.isStale} />
        {list.isStale && <OfflineBanner message={translate("estimates.list.offlineNotice")} />}
        <ListPane>
          <Answered isCurrent={list.isCurrent}>
            <TableScroll>
              {list.error && estimates.length === 0 ? (
                <LoadFailed
                  error={list.error}
                  refetch={list.refetch}
                  title={translate("estimates.list.loadError")}
                />
              ) : (
                <EstimatesTable
                  columns={shownColumns}
                  sort={sort}
                  order={order}
                  onSort={state.turn}
                  isOffline={list.isStale}
                  ticks={ticks}
                  estimates={estimates}
                  isLoading={list.isPending}
                  hasActions={!opened}
                >
                  {estimates.map((estimate) => (
                    <EstimateRow
                      key={estimate.id}
                      estimate={estimate}
                      columns={shownColumns}
                      offers={opened ? null : actions.offer(estimate, list.isStale)}
                      isOffline={list.isStale}
                      ticks={ticks}
                      row={rowProps(estimate.id)}
                    />
                  ))}
                </EstimatesTable>
              )}
              {list.data && estimates.length === 0 && <EstimatesEmptyState isNarrowed={state.isNarrowed} />}
            </TableScroll>
          </Answered>
          <LoadMoreFooter list={list} loadMoreGuide="estimates.estimate-list.load-more">
            {list.data && !list.isStale && countText(estimates.length, counts?.all)}
          </LoadMoreFooter>
        </ListPane>
      </div>
      {opened && (
        <EstimateDetailDrawer
          estimateId={opened}
          row={estimates.find(({ id }) => id === opened)}
          actions={actions}
          onClose={close}
        />
      )}
      {actions.dialogs}
    </div>
  );
}

/** "Showing 50 of 120 estimates" */
function countText(shown: number, all: number | undefined): string {
  const count = all === undefined ? shown : `${shown} ${translate("estimates.list.of")} ${all}`;
  return `${translate("estimates.list.showing")} ${count} ${translate("estimates.list.estimates")}`;
}

function EstimatesEmptyState({ isNarrowed }: { isNarrowed: boolean }) {
  if (isNarrowed) return <ListNotice title={translate("estimates.list.noResults")} />;
  return (
    <ListNotice
      icon="fileDoc"
      title={translate("estimates.list.empty")}
      hint={translate("estimates.list.emptyHint")}
    >
      <FirstRecordButton />
    </ListNotice>
  );
}
