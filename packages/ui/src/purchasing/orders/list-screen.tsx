import { useState } from "react";
import { useNavigate } from "react-router";
import { useStore } from "zustand";
import type { PurchaseOrderResponse, PurchaseOrderSort } from "#shared/commerce/purchase-orders.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { useRows } from "#ui/data/answer.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { usePurchaseOrder, usePurchaseOrders } from "#ui/data/purchasing.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { ListExportButton } from "#ui/export/list-export-button.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane, ListTabBar } from "#ui/kit/list/bars.tsx";
import { shownColumns } from "#ui/kit/list/column-prefs.ts";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { useTicks } from "#ui/kit/list/ticks.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { OPEN_ORDER_PARAM, PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { PaySupplierModalHost } from "#ui/payments/pay-supplier-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { LoadedRowsFooter } from "../list-footer.tsx";
import { isCancellable } from "../statuses.ts";
import { PoBulkBar } from "./bulk-bar.tsx";
import { PoBulkCancelDialog, PoCancelDialog } from "./cancel-dialog.tsx";
import {
  PURCHASE_ORDER_COLUMN_LABELS,
  PURCHASE_ORDER_FILTER_DEFAULTS,
  PURCHASE_ORDER_LIST_COLUMNS,
  PURCHASE_ORDER_LIST_ID,
  PURCHASE_ORDER_SORT_OPTIONS,
  type PurchaseOrderListFilters,
} from "./columns.ts";
import { PurchaseOrderDetailPanel } from "./detail-panel.tsx";
import { purchaseOrderExportColumns } from "./export-columns.ts";
import { orderFilterNames, PurchaseOrderFilterPanel } from "./filter-panel.tsx";
import { PurchaseOrderRow } from "./row.tsx";
import { PurchaseOrdersTable } from "./table.tsx";
import { type OrderActions, useOrderRights } from "./use-order-rights.ts";

const GUIDE = "purchasing.purchase-orders";
const COLUMN_DEFAULTS = {
  order: [...PURCHASE_ORDER_LIST_COLUMNS],
  visible: [...PURCHASE_ORDER_LIST_COLUMNS],
};

/** What the shop has asked its suppliers for. */
export function PurchaseOrderListScreen() {
  return usePermission("purchasing.view") ? (
    <PurchaseOrderList />
  ) : (
    <CenteredNotice message="purchasing.list.noPermission" />
  );
}

function PurchaseOrderList() {
  const navigate = useNavigate();
  const rights = useOrderRights();
  const state = useListState<PurchaseOrderListFilters, PurchaseOrderSort>(PURCHASE_ORDER_LIST_ID, {
    sort: "date",
    order: "desc",
    filters: PURCHASE_ORDER_FILTER_DEFAULTS,
  });
  const { sought, filters, dates, sort, order: direction } = state;
  const list = useRows(
    usePurchaseOrders({
      search: sought,
      status: filters.status === "all" ? null : filters.status,
      supplierId: filters.supplierIds.length === 1 ? filters.supplierIds[0] : null,
      dateFrom: dates.from,
      dateTo: dates.to,
      sort,
      order: direction,
    }),
  );
  const orders = list.rows;
  const summary = list.firstPage?.summary;
  usePageHeader({
    title: translate("purchasing.list.title"),
    meta:
      summary &&
      pluralize(summary.count, translate("purchasing.list.one"), translate("purchasing.list.many")),
  });

  const columns = useColumnPrefs(PURCHASE_ORDER_LIST_ID, PURCHASE_ORDER_LIST_COLUMNS, COLUMN_DEFAULTS);
  const suppliers =
    useSupplierList({ status: "active", sort: "name", order: "asc" }).data?.pages[0]?.items ?? [];
  const aliasOf = ({ supplierId }: PurchaseOrderResponse) =>
    suppliers.find(({ id }) => id === supplierId)?.companyName || undefined;

  const { opened, open, close, listProps, rowProps } = useRecordBesideList(OPEN_ORDER_PARAM);
  const openedRecord = usePurchaseOrder(opened).data;
  const openedOrder = opened ? (openedRecord ?? orders.find(({ id }) => id === opened)) : undefined;

  // Beside an order there is less room.
  const shown = shownColumns(columns, openedOrder ? ["items"] : []);

  const ticks = useTicks();
  const ticked = useStore(ticks);
  const selectedOrders = orders.filter(({ id }) => ticked.includes(id));
  const clearTicks = () => ticks.setState([], true);
  const cancellable = rights.canCreate ? selectedOrders.filter(isCancellable) : [];
  const [isBulkCancelling, setBulkCancelling] = useState(false);
  // Closed for good when the last of them turns out to be received, or it would open by itself at the next tick.
  if (isBulkCancelling && cancellable.length === 0) setBulkCancelling(false);
  const [cancelled, setCancelled] = useState<PurchaseOrderResponse | null>(null);
  const [paid, setPaid] = useState<PurchaseOrderResponse | null>(null);

  const actions: OrderActions = {
    onEdit: ({ id }) => void navigate(PURCHASE_ORDER_ROUTES.edit(id)),
    onReceive: ({ id }) => void navigate(PURCHASE_ORDER_ROUTES.receiveOn(id)),
    onPay: setPaid,
    onCancel: setCancelled,
  };
  const { hiddenFields } = useFieldConfig("purchase_order").data ?? {};

  if (isForbiddenError(list.error)) return <CenteredNotice message="purchasing.list.noPermission" />;

  return (
    <div className="flex min-h-0 flex-1">
      <div {...listProps} className="flex min-w-0 flex-1 flex-col">
        <ListTabBar>{rights.canCreate && <NewOrderButton />}</ListTabBar>
        <ListBar
          state={state}
          searchLabel={translate("purchasing.list.search")}
          hasPeriod
          filterPanel={(panel) => <PurchaseOrderFilterPanel {...panel} />}
          sorts={PURCHASE_ORDER_SORT_OPTIONS}
          sortHeadKey="purchasing.sort.poNumber"
          sortPanelWidth={192}
          guide={GUIDE}
        >
          <ListExportButton
            right="purchasing.export"
            fileBase="purchase-orders"
            title={translate("purchasing.list.title")}
            state={state}
            filters={orderFilterNames(filters)}
            list={list}
            total={summary?.count}
            columns={purchaseOrderExportColumns}
            hiddenFields={hiddenFields}
            guide={`${GUIDE}.export-btn`}
          />
          <ColumnsPopover
            columns={columns}
            labels={PURCHASE_ORDER_COLUMN_LABELS}
            subtitle={translate("purchasing.list.columnsSubtitle")}
            fixed={[{ key: "poNumber", label: translate("purchasing.list.colPoNumber") }]}
            guide={GUIDE}
          />
        </ListBar>
        <ListPane>
          <Answered isCurrent={list.isCurrent}>
            <PurchaseOrdersTable
              list={list}
              state={state}
              columns={shown}
              ticks={ticks}
              hasActions={!openedOrder}
            >
              {orders.map((order) => (
                <PurchaseOrderRow
                  key={order.id}
                  {...actions}
                  order={order}
                  alias={aliasOf(order)}
                  columns={shown}
                  row={rowProps(order.id)}
                  ticks={ticks}
                  rights={rights}
                  hasActions={!openedOrder}
                  onOpen={() => open(order.id)}
                />
              ))}
            </PurchaseOrdersTable>
          </Answered>
          <LoadedRowsFooter
            shown={orders.length}
            total={summary?.count}
            list={list}
            guide={`${GUIDE}.load-more`}
          />
          {selectedOrders.length > 0 && (
            <PoBulkBar
              count={selectedOrders.length}
              list={list}
              cancellableCount={cancellable.length}
              onCancel={() => setBulkCancelling(true)}
              onClear={clearTicks}
            />
          )}
        </ListPane>
      </div>
      {openedOrder && (
        <PurchaseOrderDetailPanel
          {...actions}
          order={openedOrder}
          supplierAlias={aliasOf(openedOrder)}
          rights={rights}
          onClose={close}
        />
      )}
      {isBulkCancelling && (
        <PoBulkCancelDialog
          orders={cancellable}
          onClose={() => setBulkCancelling(false)}
          onDone={() => {
            setBulkCancelling(false);
            clearTicks();
            close();
          }}
        />
      )}
      {cancelled && (
        <PoCancelDialog
          order={cancelled}
          onClose={() => setCancelled(null)}
          onCancelled={() => {
            setCancelled(null);
            close();
          }}
        />
      )}
      <PaySupplierModalHost
        payment={
          paid && {
            supplier: { supplierId: paid.supplierId, supplierName: paid.supplierName },
            order: { poNumber: paid.poNumber },
          }
        }
        onClose={() => setPaid(null)}
        onRecorded={() => setPaid(null)}
      />
    </div>
  );
}

/** Goods that nobody ordered are received from its menu. */
function NewOrderButton() {
  const navigate = useNavigate();
  return (
    <ListCreateButton
      label={translate("purchasing.list.newOrder")}
      onClick={() => void navigate(PURCHASE_ORDER_ROUTES.new)}
      guide={`${GUIDE}.new-po-btn`}
      caret={{
        label: translate("purchasing.list.moreOptions"),
        items: [
          {
            label: translate("purchasing.list.receiveGoods"),
            icon: "receiveItems",
            onSelect: () => void navigate(PURCHASE_ORDER_ROUTES.receive),
          },
        ],
        guide: `${GUIDE}.new-po-caret`,
        menuGuide: `${GUIDE}.new-po-menu`,
      }}
    />
  );
}
