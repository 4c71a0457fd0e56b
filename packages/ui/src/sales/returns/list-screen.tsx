import { useNavigate } from "react-router";
import type { ReturnResponse, ReturnSort, ReturnStatus } from "#shared/commerce/sales-returns.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { useRows } from "#ui/data/answer.ts";
import { useReturnPages } from "#ui/data/sales-returns.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane, ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useOpenByLink, useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { returnsMonthText } from "#ui/lib/returns-month-text.ts";
import { RETURN_NEW_PARAM, RETURN_ROUTES } from "#ui/paths/sales.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { LIST_FILTER_EMPTY, type ListFilter, listFilterQuery } from "../list-filter.ts";
import { ListFilterPanel } from "../list-filter-panel.tsx";
import {
  RETURN_COLUMN_LABELS,
  RETURN_FILTER_ID,
  RETURN_LIST_COLUMNS,
  RETURN_LIST_ID,
  RETURN_SORT_OPTIONS,
  type ReturnColumn,
  returnColumnWidth,
  SALES_RETURN_RIGHT_COLUMNS,
  SALES_RETURN_STATUS_OPTIONS,
  shownReturnColumns,
} from "./columns.ts";
import { ReturnDetailModal } from "./detail.tsx";
import { ReturnInvoicePicker } from "./invoice-picker.tsx";
import { SalesReturnRow } from "./row.tsx";

const COLUMN_DEFAULTS = { order: [...RETURN_LIST_COLUMNS], visible: [...RETURN_LIST_COLUMNS] };
const GUIDE = "returns.return-list";
const GUIDES = { search: "search", filter: "filters", sort: "sort" };

export function SalesReturnsListScreen() {
  const navigate = useNavigate();
  const canReturn = usePermission("returns.create");
  const [isPicking, setIsPicking] = useOpenByLink(RETURN_NEW_PARAM);
  const state = useListState<ListFilter<ReturnStatus>, ReturnSort>(RETURN_FILTER_ID, {
    sort: "date",
    order: "desc",
    filters: LIST_FILTER_EMPTY,
  });
  const { sought, filters, dates, sort, order } = state;
  const list = useRows(
    useReturnPages({ search: sought, ...listFilterQuery(filters), sort, order, ...dates }),
  );
  const returns = list.rows;
  usePageHeader({
    title: translate("returns.title"),
    meta:
      list.data &&
      returnsMonthText(returns, businessToday(), ({ refunded }) => refunded, translate("returns.refunded")),
  });
  const columns = useColumnPrefs(RETURN_LIST_ID, RETURN_LIST_COLUMNS, COLUMN_DEFAULTS);
  const { opened, close, listProps, rowProps } = useRecordBesideList("return");
  const shownColumns = shownReturnColumns(columns, opened !== null);

  return (
    <div className="flex min-h-0 flex-1">
      <div {...listProps} className="flex min-w-0 flex-1 flex-col">
        <ListTabBar>
          {canReturn && (
            <ListCreateButton
              label={translate("returns.newReturn")}
              onClick={() => setIsPicking(true)}
              guide={`${GUIDE}.new-return`}
            />
          )}
        </ListTabBar>
        <ListBar
          state={state}
          searchLabel={translate("returns.searchPlaceholder")}
          hasPeriod
          filterPanel={(panel) => (
            <ListFilterPanel
              {...panel}
              title={translate("returns.filterTitle")}
              statuses={SALES_RETURN_STATUS_OPTIONS}
              guide={GUIDE}
            />
          )}
          sorts={RETURN_SORT_OPTIONS}
          onSort={state.turn}
          guide={GUIDE}
          guides={GUIDES}
        >
          <ColumnsPopover
            columns={columns}
            labels={RETURN_COLUMN_LABELS}
            fixed={[{ key: "number", label: translate("returns.col.number") }]}
            guide={GUIDE}
          />
        </ListBar>
        <ListPane>
          <Answered isCurrent={list.isCurrent}>
            <TableScroll>
              {list.error && returns.length === 0 ? (
                <LoadFailed
                  error={list.error}
                  refetch={list.refetch}
                  title={translate("returns.loadError")}
                />
              ) : (
                <ReturnsTable columns={shownColumns} returns={list.data && returns} rowProps={rowProps} />
              )}
              {list.data && returns.length === 0 && <ReturnsEmptyState isNarrowed={state.isNarrowed} />}
            </TableScroll>
          </Answered>
          {returns.length > 0 && (
            <LoadMoreFooter list={list}>
              {translate("returns.showing")} {returns.length} {translate("returns.of")}{" "}
              {list.firstPage?.total ?? returns.length} {translate("returns.returns")}
            </LoadMoreFooter>
          )}
        </ListPane>
      </div>
      {opened && <ReturnDetailModal returnId={opened} onClose={close} isBesideList />}
      {isPicking && canReturn && (
        <ReturnInvoicePicker
          onClose={() => setIsPicking(false)}
          onPick={(billId) => void navigate(RETURN_ROUTES.newFor(billId))}
        />
      )}
    </div>
  );
}

interface ReturnsTableProps {
  columns: readonly ReturnColumn[];
  /** Nothing while they load. */
  returns: readonly ReturnResponse[] | undefined;
  rowProps: ReturnType<typeof useRecordBesideList>["rowProps"];
}

function ReturnsTable({ columns, returns, rowProps }: ReturnsTableProps) {
  return (
    <Table className="table-fixed [--row-height:2.75rem]">
      <TableHead>
        <tr>
          <TableHeadCell style={{ width: returnColumnWidth("number", columns) }}>
            {translate("returns.col.number")}
          </TableHeadCell>
          {columns.map((column) => (
            <TableHeadCell
              key={column}
              style={{ width: returnColumnWidth(column, columns) }}
              align={SALES_RETURN_RIGHT_COLUMNS.includes(column) ? "right" : "left"}
            >
              {RETURN_COLUMN_LABELS[column]}
            </TableHeadCell>
          ))}
        </tr>
      </TableHead>
      <TableBody whole>
        {returns ? (
          returns.map((goods) => (
            <SalesReturnRow key={goods.id} goods={goods} columns={columns} row={rowProps(goods.id)} />
          ))
        ) : (
          <TableSkeletonRows cols={columns.length + 1} />
        )}
      </TableBody>
    </Table>
  );
}

function ReturnsEmptyState({ isNarrowed }: { isNarrowed: boolean }) {
  if (isNarrowed) return <ListNotice title={translate("returns.noMatch")} />;
  return (
    <ListNotice
      icon="salesReturn"
      title={translate("returns.emptyTitle")}
      hint={translate("returns.emptyHint")}
    >
      <FirstRecordButton />
    </ListNotice>
  );
}
