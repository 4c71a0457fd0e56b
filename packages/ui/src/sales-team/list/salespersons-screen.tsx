import { useRef, useState } from "react";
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
import { useExport } from "#ui/export/use-export.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListFilterBar, ListPane, ListTabBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { buildExportTable } from "#ui/kit/list/list-export.ts";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { SortControl } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TableHeadCell } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useRecordStatusConfirm } from "#ui/kit/record/record-status.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { areAllIn } from "#ui/parties/list-controls.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CommissionPayDialog } from "../payout/pay-dialog.tsx";
import { SalespersonViewModal } from "../view/salesperson-modal.tsx";
import {
  countSalespersonFilters,
  SALESPERSON_COLUMN_LABELS,
  SALESPERSON_COLUMNS,
  SALESPERSON_FILTER_DEFAULTS,
  SALESPERSON_LIST_ID,
  SALESPERSON_SORT_OPTIONS,
  type SalespersonColumn,
  salespersonExportColumns,
  salespersonListQuery,
} from "./columns.ts";
import { SalespersonFilterPanel } from "./filter-panel.tsx";
import { SalespersonHeaderCell, SalespersonRow } from "./row.tsx";

const GUIDE = "salespersons.salesperson-list";
const SALESPERSON_SEARCH_DEBOUNCE_MS = 250;
const SORT_PANEL_WIDTH = 210;

/** Those who are credited with bills. */
export function SalespersonListScreen() {
  const navigate = useNavigate();
  const canCreate = usePermission("salespersons.create");
  const canEdit = usePermission("salespersons.edit");
  const canPay = usePermission("commission.pay");
  const counts = useSalespersonCounts().data;
  usePageHeader(translate("salespersons.list.title"), counts && countText(counts.all));

  const [search, setSearch] = useLeftState(`${SALESPERSON_LIST_ID}.search`, "");
  const sought = useDebouncedValue(search.trim(), SALESPERSON_SEARCH_DEBOUNCE_MS);
  const [sort, setSort] = useState<SalespersonSort>("name");
  const { filters, setFilters, saved } = useSavedFilters(SALESPERSON_LIST_ID, SALESPERSON_FILTER_DEFAULTS);
  const isFiltered = countSalespersonFilters(filters) > 0;
  const columns = useColumnPrefs<SalespersonColumn>(SALESPERSON_LIST_ID, SALESPERSON_COLUMNS, {
    order: [...SALESPERSON_COLUMNS],
    visible: [...SALESPERSON_COLUMNS],
  });
  const shownColumns = columns.order.filter((column) => columns.visible.includes(column));
  const [open, setOpen] = useState<"filter" | "sort" | null>(null);
  const filterRef = useRef<HTMLButtonElement>(null);

  const query = salespersonListQuery(sought, sort, filters);
  const list = useRows(useSalespersonList(query));
  const people = list.rows;
  const ids = people.map(({ id }) => id);
  const plans = useCommissionPlans().data?.pages.flatMap(({ items }) => items) ?? [];
  const [selected, setSelected] = useState<readonly string[]>([]);
  const areAllSelected = areAllIn(selected, ids);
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
  const exportFile = useExport();
  const { hiddenFields } = useFieldConfig("salesperson").data ?? {};

  const add = () => void navigate(SALES_TEAM_ROUTES.new);
  const edit = (id: string) => void navigate(SALES_TEAM_ROUTES.edit(id));
  const searchLabel = translate("salespersons.list.searchPlaceholder");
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
      <ListFilterBar>
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={searchLabel}
          placeholder={searchLabel}
          guide={`${GUIDE}.search-input`}
        />
        <ToolbarDivider />
        <FilterChip
          ref={filterRef}
          icon="filter"
          label={translate("salespersons.list.filter")}
          active={open === "filter" || isFiltered}
          dot={isFiltered}
          onClick={() => setOpen(open === "filter" ? null : "filter")}
          guide={`${GUIDE}.filter-btn`}
        />
        <SortControl
          options={SALESPERSON_SORT_OPTIONS}
          sort={sort}
          order={query.order === "desc" ? "desc" : "asc"}
          showDirection={false}
          onChange={(field) => {
            setSort(field);
            setOpen(null);
          }}
          open={open === "sort"}
          onOpenChange={(opens) => setOpen(opens ? "sort" : null)}
          panelWidth={SORT_PANEL_WIDTH}
          guide={`${GUIDE}.sort-btn`}
          panelGuide={`${GUIDE}.sort-panel`}
        />
        <span className="flex-1" />
        <ExportButton
          right="reports.export"
          disabled={people.length === 0}
          list={list}
          total={counts?.all}
          onExport={(format) =>
            void exportFile(format, {
              fileBase: "salespersons",
              title: translate("salespersons.list.title"),
              table: buildExportTable(salespersonExportColumns(), people, { hiddenFields }),
            })
          }
          guide={`${GUIDE}.export-btn`}
        />
        <ColumnsPopover
          columns={columns}
          labels={columnLabels()}
          fixed={[{ key: "name", label: nameLabel }]}
          guide={GUIDE}
        />
        <SalespersonFilterPanel
          anchorRef={filterRef}
          open={open === "filter"}
          onClose={() => setOpen(null)}
          filters={filters}
          onApply={setFilters}
          saved={saved}
          plans={plans}
        />
      </ListFilterBar>
      <ListPane>
        <Answered isCurrent={list.isCurrent}>
          <TableFrame
            list={list}
            columns={shownColumns.length + 3}
            isEmpty={people.length === 0}
            loadError={translate("salespersons.list.loadError")}
            empty={
              sought || isFiltered ? (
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
                <TableHeadCell className="w-11">
                  <CheckboxInput
                    aria-label={translate("salespersons.list.selectAll")}
                    className="align-middle"
                    disabled={ids.length === 0}
                    checked={areAllSelected}
                    onChange={() => setSelected(areAllSelected ? [] : ids)}
                  />
                </TableHeadCell>
                <SortableHeader
                  label={nameLabel}
                  field="name"
                  sort={sort}
                  order="asc"
                  onSort={() => setSort("name")}
                />
                {shownColumns.map((column) => (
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
                columns={shownColumns}
                planName={plans.find(({ id }) => id === person.commissionPlanId)?.name}
                isCurrent={profile.opened?.id === person.id}
                isSelected={selected.includes(person.id)}
                onSelect={() =>
                  setSelected(
                    selected.includes(person.id)
                      ? selected.filter((id) => id !== person.id)
                      : [...selected, person.id],
                  )
                }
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

const columnLabels = (): Record<SalespersonColumn, string> => ({
  code: translate(SALESPERSON_COLUMN_LABELS.code),
  phone: translate(SALESPERSON_COLUMN_LABELS.phone),
  plan: translate(SALESPERSON_COLUMN_LABELS.plan),
  lastBill: translate(SALESPERSON_COLUMN_LABELS.lastBill),
  monthSales: translate(SALESPERSON_COLUMN_LABELS.monthSales),
  status: translate(SALESPERSON_COLUMN_LABELS.status),
});

const countText = (count: number) =>
  pluralize(count, translate("salespersons.list.one"), translate("salespersons.list.many"));
