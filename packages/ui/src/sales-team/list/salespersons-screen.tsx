import { useState } from "react";
import { useNavigate } from "react-router";
import type { SalespersonResponse, SalespersonSort } from "#shared/commerce/salespersons.ts";
import { useRows } from "#ui/data/answer.ts";
import { useCommissionPlans } from "#ui/data/commission.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import {
  useDeleteSalesperson,
  useSalespersonCounts,
  useSalespersonList,
  useSetSalespersonStatus,
} from "#ui/data/salespersons.ts";
import { ListExportButton } from "#ui/export/list-export-button.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane, ListTabBar } from "#ui/kit/list/bars.tsx";
import { shownColumns } from "#ui/kit/list/column-prefs.ts";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TableHeadCell } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { TickAllHead, useTicks } from "#ui/kit/list/ticks.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useRecordStatusConfirm } from "#ui/kit/record/record-status.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CommissionPayDialog } from "../payout/pay-dialog.tsx";
import { SalespersonViewModal } from "../view/salesperson-modal.tsx";
import {
  SALESPERSON_COLUMN_LABELS,
  SALESPERSON_COLUMNS,
  SALESPERSON_FILTER_DEFAULTS,
  SALESPERSON_LIST_ID,
  SALESPERSON_SORT_OPTIONS,
  type SalespersonColumn,
  type SalespersonListFilters,
  salespersonExportColumns,
  salespersonListQuery,
} from "./columns.ts";
import { SalespersonFilterPanel, salespersonFilterNames } from "./filter-panel.tsx";
import { SalespersonHeaderCell, SalespersonRow } from "./row.tsx";

const GUIDE = "salespersons.salesperson-list";
const SORT_PANEL_WIDTH = 210;

/** Those who are credited with bills. */
export function SalespersonListScreen() {
  const navigate = useNavigate();
  const canCreate = usePermission("salespersons.create");
  const canEdit = usePermission("salespersons.edit");
  const canPay = usePermission("commission.pay");
  const counts = useSalespersonCounts().data;
  usePageHeader({ title: translate("salespersons.list.title"), meta: counts && countText(counts.all) });

  const state = useListState<SalespersonListFilters, SalespersonSort>(SALESPERSON_LIST_ID, {
    sort: "name",
    order: "asc",
    filters: SALESPERSON_FILTER_DEFAULTS,
  });
  const { filters, sort } = state;
  const columns = useColumnPrefs<SalespersonColumn>(SALESPERSON_LIST_ID, SALESPERSON_COLUMNS, {
    order: [...SALESPERSON_COLUMNS],
    visible: [...SALESPERSON_COLUMNS],
  });
  const shown = shownColumns(columns);

  const list = useRows(useSalespersonList(salespersonListQuery(state.sought, sort, filters)));
  const people = list.rows;
  const plans = useCommissionPlans().data ?? [];
  const ticks = useTicks();
  const profile = useOpenedRecord(people);
  const [payeeId, setPayeeId] = useState<string | null>(null);

  const setStatus = useSetSalespersonStatus();
  const remove = useDeleteSalesperson();
  const status = useRecordStatusConfirm<SalespersonResponse>({
    noun: translate("salespersons.record"),
    canArchive: canEdit,
    onSetStatus: ({ id }, next) => setStatus.mutateAsync({ id, status: next }),
    onDelete: canEdit ? ({ id }) => remove.mutateAsync(id) : undefined,
    guidePrefix: GUIDE,
  });
  const { hiddenFields } = useFieldConfig("salesperson").data ?? {};

  const add = () => void navigate(SALES_TEAM_ROUTES.new);
  const edit = (id: string) => void navigate(SALES_TEAM_ROUTES.edit(id));
  const nameLabel = translate("salespersons.list.colName");

  return (
    <div ref={profile.listRef} className="flex min-h-0 min-w-0 flex-1 flex-col">
      <ListTabBar>
        {canCreate && (
          <ListCreateButton
            label={translate("salespersons.list.newSalesperson")}
            onClick={add}
            guide={`${GUIDE}.new-salesperson-btn`}
          />
        )}
      </ListTabBar>
      <ListBar
        state={state}
        searchLabel={translate("salespersons.list.searchPlaceholder")}
        filterPanel={(panel) => <SalespersonFilterPanel {...panel} plans={plans} />}
        sorts={SALESPERSON_SORT_OPTIONS}
        hasSortDirection={false}
        sortPanelWidth={SORT_PANEL_WIDTH}
        guide={GUIDE}
      >
        <ListExportButton
          right="reports.export"
          fileBase="salespersons"
          title={translate("salespersons.list.title")}
          state={state}
          filters={salespersonFilterNames(filters, plans)}
          list={list}
          total={state.isNarrowed ? undefined : counts?.all}
          columns={salespersonExportColumns}
          hiddenFields={hiddenFields}
          guide={`${GUIDE}.export-btn`}
        />
        <ColumnsPopover
          columns={columns}
          labels={SALESPERSON_COLUMN_LABELS}
          fixed={[{ key: "name", label: nameLabel }]}
          guide={GUIDE}
        />
      </ListBar>
      <ListPane>
        <Answered isCurrent={list.isCurrent}>
          <TableFrame
            list={list}
            columns={shown.length + 3}
            isEmpty={people.length === 0}
            loadError={translate("salespersons.list.loadError")}
            empty={
              state.isNarrowed ? (
                <ListNotice title={translate("salespersons.list.noResults")} />
              ) : (
                <ListNotice
                  icon="salesman"
                  title={translate("salespersons.list.empty")}
                  hint={translate("salespersons.list.emptyHint")}
                >
                  {canCreate && (
                    <Button
                      type="button"
                      variant="ghost"
                      leftIcon={<Icon name="plus" />}
                      onClick={add}
                      {...guideId(`${GUIDE}.empty-add-btn`)}
                    >
                      {translate("salespersons.list.emptyCta")}
                    </Button>
                  )}
                </ListNotice>
              )
            }
            guide={`${GUIDE}.table`}
            heads={
              <>
                <TickAllHead ticks={ticks} rows={people} label={translate("salespersons.list.selectAll")} />
                <SortableHeader
                  label={nameLabel}
                  field="name"
                  sort={sort}
                  order="asc"
                  onSort={() => state.sortBy("name", "asc")}
                />
                {shown.map((column) => (
                  <SalespersonHeaderCell key={column} column={column} />
                ))}
                <TableHeadCell className="w-28" />
              </>
            }
          >
            {people.map((person) => (
              <SalespersonRow
                key={person.id}
                person={person}
                columns={shown}
                planName={plans.find(({ id }) => id === person.commissionPlanId)?.name}
                isCurrent={profile.currentId === person.id}
                ticks={ticks}
                onOpen={() => profile.open(person)}
                onEdit={canEdit ? () => edit(person.id) : undefined}
                onPay={canPay ? () => setPayeeId(person.id) : undefined}
                statusActions={status.itemsFor(person)}
              />
            ))}
          </TableFrame>
        </Answered>
        <LoadMoreFooter list={list} loadMoreGuide={`${GUIDE}.load-more`}>
          {people.length > 0 && countText(people.length)}
        </LoadMoreFooter>
      </ListPane>
      {profile.opened && (
        <SalespersonViewModal
          person={profile.opened}
          onClose={profile.close}
          onStep={profile.step}
          onEdit={canEdit ? () => edit(profile.opened?.id ?? "") : undefined}
          onArchive={canEdit ? profile.leaveFor(status.toggleArchive) : undefined}
          onDelete={canEdit ? profile.leaveFor(status.remove) : undefined}
        />
      )}
      {payeeId && <CommissionPayDialog salespersonId={payeeId} onClose={() => setPayeeId(null)} />}
      {status.dialogs}
    </div>
  );
}

const countText = (count: number) =>
  pluralize(count, translate("salespersons.list.one"), translate("salespersons.list.many"));
