import { useNavigate } from "react-router";
import type { PurchaseReturnListItem, PurchaseReturnSort } from "#shared/commerce/purchase-returns.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { useAnswer } from "#ui/data/answer.ts";
import { usePurchaseReturns } from "#ui/data/purchasing-returns.ts";
import { ListExportButton } from "#ui/export/list-export-button.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { chosenLabel } from "#ui/kit/filters/pick-one-row.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListFooter, ListPane, ListTabBar } from "#ui/kit/list/bars.tsx";
import { shownColumns } from "#ui/kit/list/column-prefs.ts";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import type { ExportColumnDef } from "#ui/kit/list/list-export.ts";
import { useListState } from "#ui/kit/list/list-state.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useOpenByLink, useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { returnsMonthText } from "#ui/lib/returns-month-text.ts";
import { OPEN_RETURN_PARAM, PURCHASE_RETURN_ROUTES, RETURN_NEW_PARAM } from "#ui/paths/purchasing.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { PurchasingListTable } from "../list-table.tsx";
import {
  PURCHASE_RETURN_COLUMN_WIDTHS,
  PURCHASE_RETURN_FILTER_DEFAULTS,
  PURCHASE_RETURN_LIST_COLUMNS,
  PURCHASE_RETURN_LIST_ID,
  PURCHASE_RETURN_SORT_OPTIONS,
  type PurchaseReturnFilters,
  purchaseReturnColumnLabels,
  purchaseReturnStatusOptions,
} from "./columns.ts";
import { PurchaseReturnDetailPanel } from "./detail-panel.tsx";
import { PurchaseReturnFilterPanel } from "./filter-panel.tsx";
import { ReceiptPickerDialog } from "./receipt-picker.tsx";
import { PurchaseReturnRow } from "./row.tsx";

const GUIDE = "purchase-returns.list";
const GUIDES = { search: "search", filter: "filters", sort: "sort" };
const LIST_LIMIT = 50;
const COLUMN_DEFAULTS = {
  order: [...PURCHASE_RETURN_LIST_COLUMNS],
  visible: [...PURCHASE_RETURN_LIST_COLUMNS],
};

/** What the shop has sent back to its suppliers. */
export function PurchaseReturnListScreen() {
  const navigate = useNavigate();
  const canReturn = usePermission("purchasing.return.create");
  const [isPicking, setPicking] = useOpenByLink(RETURN_NEW_PARAM);
  const state = useListState<PurchaseReturnFilters, PurchaseReturnSort>(PURCHASE_RETURN_LIST_ID, {
    sort: "returnDate",
    order: "desc",
    filters: PURCHASE_RETURN_FILTER_DEFAULTS,
  });
  const { sought, filters, dates, sort, order } = state;
  const list = useAnswer(
    null,
    usePurchaseReturns({
      search: sought,
      ...dates,
      status: filters.status === "all" ? null : filters.status,
      sort,
      order,
      limit: LIST_LIMIT,
    }),
  );
  const returns = list.data ?? [];
  usePageHeader({
    title: translate("purchaseReturns.title"),
    meta:
      list.data &&
      returnsMonthText(returns, businessToday(), ({ total }) => total, translate("purchaseReturns.credited")),
  });

  const columns = useColumnPrefs(PURCHASE_RETURN_LIST_ID, PURCHASE_RETURN_LIST_COLUMNS, COLUMN_DEFAULTS);
  const shown = shownColumns(columns);
  const { opened, close, listProps, rowProps } = useRecordBesideList(OPEN_RETURN_PARAM);

  return (
    <div className="flex min-h-0 flex-1">
      <div {...listProps} className="flex min-w-0 flex-1 flex-col">
        <ListTabBar>
          {canReturn && (
            <ListCreateButton
              label={translate("purchaseReturns.newReturn")}
              onClick={() => setPicking(true)}
              guide={`${GUIDE}.new-return`}
            />
          )}
        </ListTabBar>
        <ListBar
          state={state}
          searchLabel={translate("purchaseReturns.search")}
          hasPeriod
          filterPanel={(panel) => <PurchaseReturnFilterPanel {...panel} />}
          sorts={PURCHASE_RETURN_SORT_OPTIONS}
          guide={GUIDE}
          guides={GUIDES}
        >
          <ListExportButton
            right="reports.export"
            fileBase="purchase-returns"
            title={translate("purchaseReturns.title")}
            state={state}
            filters={[
              [
                translate("purchaseReturns.statusLabel"),
                chosenLabel(purchaseReturnStatusOptions, filters.status),
              ],
            ]}
            // The server gives out no more: there may be others.
            list={{ ...list, rows: returns, hasNextPage: returns.length === LIST_LIMIT }}
            columns={exportColumns}
            guide={`${GUIDE}.export`}
          />
          <ColumnsPopover
            columns={columns}
            labels={purchaseReturnColumnLabels}
            fixed={[{ key: "returnNumber", label: translate("purchaseReturns.col.returnNumber") }]}
            guide={GUIDE}
          />
        </ListBar>
        <ListPane>
          <Answered isCurrent={list.isCurrent}>
            <PurchasingListTable
              list={list}
              loadError={translate("purchaseReturns.loadError")}
              isEmpty={returns.length === 0}
              empty={
                <ListNotice
                  icon="salesReturn"
                  title={translate("purchaseReturns.emptyTitle")}
                  hint={translate("purchaseReturns.emptyHint")}
                >
                  <FirstRecordButton />
                </ListNotice>
              }
              numberHead={{ label: translate("purchaseReturns.col.returnNumber"), width: "17%" }}
              columns={shown}
              labels={purchaseReturnColumnLabels}
              widths={PURCHASE_RETURN_COLUMN_WIDTHS}
              amounts={["value"]}
            >
              {returns.map((goods) => (
                <PurchaseReturnRow key={goods.id} goods={goods} columns={shown} row={rowProps(goods.id)} />
              ))}
            </PurchasingListTable>
          </Answered>
          {returns.length > 0 && (
            <ListFooter>
              {translate("purchaseReturns.showing")}{" "}
              {pluralize(
                returns.length,
                translate("purchaseReturns.oneReturn"),
                translate("purchaseReturns.returns"),
              )}
            </ListFooter>
          )}
        </ListPane>
      </div>
      {/* By its key: what is asked about one must not be asked about the next. */}
      {opened && <PurchaseReturnDetailPanel key={opened} returnId={opened} onClose={close} isBesideList />}
      {isPicking && canReturn && (
        <ReceiptPickerDialog
          onClose={() => setPicking(false)}
          onPick={(receiptId) => void navigate(PURCHASE_RETURN_ROUTES.newFor(receiptId))}
        />
      )}
    </div>
  );
}

function exportColumns(): ExportColumnDef<PurchaseReturnListItem>[] {
  const { receipt, supplier, date, reason, status } = purchaseReturnColumnLabels;
  return [
    {
      header: translate("purchaseReturns.col.returnNumber"),
      value: (row) => row.returnNumber,
      required: true,
    },
    { header: receipt, value: (row) => row.receiptNumber, required: true },
    { header: supplier, value: (row) => row.supplierName, required: true },
    { header: date, value: (row) => row.returnDate, type: "date", required: true },
    { header: reason, value: (row) => row.reason, required: true },
    {
      header: translate("purchaseReturns.items"),
      value: (row) => row.lineCount,
      type: "int",
      required: true,
    },
    {
      header: translate("purchaseReturns.value"),
      value: (row) => row.subtotal,
      type: "money",
      required: true,
    },
    { header: translate("purchaseReturns.gst"), value: (row) => row.taxAmount, type: "money" },
    { header: translate("purchaseReturns.total"), value: (row) => row.total, type: "money", required: true },
    { header: status, value: (row) => row.status, required: true },
    { header: translate("purchaseReturns.note"), value: (row) => row.note },
  ];
}
