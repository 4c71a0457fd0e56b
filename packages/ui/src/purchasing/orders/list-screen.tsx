/*
 * Shows the purchase orders as a list with the opened one beside it, and holds the actions that
 * can be taken on them. The list's state gives the query, the query gives the rows, and each row
 * gets its supplier's alias before it is drawn. Ticks live in a store outside the component, while
 * the bulk dialog and the order being paid are local state. Row menus and the detail panel share
 * one set of actions, so both behave alike.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import { useStore } from "zustand";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { api } from "#ui/api/endpoints.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { usePurchaseOrders } from "#ui/data/purchasing.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { LoadMoreFooter, shownText } from "#ui/kit/list/load-more-footer.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { SelectionBar } from "#ui/kit/list/selection-bar.tsx";
import { useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { RecordList, useRecordList } from "#ui/lists/record-list.tsx";
import { OPEN_ORDER_PARAM, PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { PaySupplierModal } from "#ui/payment-dialogs/pay-supplier-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { isCancellable } from "../statuses.ts";
import { cancelOrder, PoBulkCancelDialog } from "./cancel.tsx";
import { PurchaseOrderDetailPanel } from "./detail-panel.tsx";
import { PURCHASE_ORDERS } from "./list.tsx";
import { OrderRowActions } from "./row-actions.tsx";
import { type OrderActions, useOrderRights } from "./use-order-rights.ts";

const { guide: GUIDE } = PURCHASE_ORDERS;

/** What the shop has asked its suppliers for. */
export function PurchaseOrderListScreen() {
  // The check sits outside the list's component, so that without the right none of its hooks run
  // and nothing is requested.
  return usePermission("purchasing.view") ? (
    <PurchaseOrderList />
  ) : (
    <CenteredNotice message="purchasing.list.noPermission" />
  );
}

function PurchaseOrderList() {
  const navigate = useNavigate();
  const rights = useOrderRights();
  const shown = useRecordList(PURCHASE_ORDERS);
  const list = useRows(usePurchaseOrders(shown.query));
  // The count comes with the first page. Until that has been read, the header has no meta text and
  // the list no total.
  const summary = list.firstPage?.summary;
  usePageHeader({
    title: PURCHASE_ORDERS.title,
    meta:
      summary &&
      pluralize(summary.count, translate("purchasing.list.one"), translate("purchasing.list.many")),
  });

  const suppliers =
    useSupplierList({ status: "active", sort: "name", order: "asc" }).data?.pages[0]?.items ?? [];
  // Looks through the first page of active suppliers; for an order of another supplier there is no
  // alias. An empty company name counts as none too.
  const aliasOf = ({ supplierId }: PurchaseOrderResponse) =>
    suppliers.find(({ id }) => id === supplierId)?.companyName || undefined;
  const orders = list.rows.map((order) => ({ ...order, alias: aliasOf(order) }));

  const record = useRecordBesideList(OPEN_ORDER_PARAM);
  const { opened, open, close } = record;
  const openedRecord = useRead(api.purchasing.get, opened).data;
  // The order's own read wins, and its row in the list stands in until that has answered. An order
  // that is not among the loaded rows can thus still be opened by its id.
  const openedOrder = opened ? (openedRecord ?? orders.find(({ id }) => id === opened)) : undefined;

  const { ticks } = shown;
  const ticked = useStore(ticks);
  // The store holds ids, and only those among the loaded rows count as selected.
  const selectedOrders = orders.filter(({ id }) => ticked.includes(id));
  // The second argument replaces the state. Without it zustand would merge the empty array into
  // the old ticks and leave them there.
  const clearTicks = () => ticks.setState([], true);
  // Ticked orders that can't be cancelled stay selected but are left out here. Without the right
  // to create, nothing is cancellable and the button is disabled.
  const cancellable = rights.canCreate ? selectedOrders.filter(isCancellable) : [];
  const bulkCancel = translate("purchasing.list.bulkCancel");
  // With 4 ticked and 3 of them cancellable, the button adds "(3)" to its label. When all or none
  // are cancellable, it shows the plain label.
  const isMixed = cancellable.length > 0 && cancellable.length !== selectedOrders.length;
  // It is also reset while rendering, just below. React then renders again at once, and the check
  // on the flag itself keeps that from looping.
  const [isBulkCancelling, setBulkCancelling] = useState(false);
  // Closed for good when the last of them turns out to be received, or it would open by itself at the next tick.
  if (isBulkCancelling && cancellable.length === 0) setBulkCancelling(false);
  // Keeps the order as it was when paying was chosen, so a later answer for the list does not
  // change the dialog under the user.
  const [paid, setPaid] = useState<PurchaseOrderResponse | null>(null);

  const actions: OrderActions = {
    onEdit: ({ id }) => void navigate(PURCHASE_ORDER_ROUTES.edit(id)),
    onReceive: ({ id }) => void navigate(PURCHASE_ORDER_ROUTES.receiveOn(id)),
    onPay: setPaid,
    // The opened order closes only when cancelOrder reports success; otherwise it stays as it is.
    onCancel: async (order) => (await cancelOrder(order)) && close(),
  };
  const { hiddenFields } = useFieldConfig("purchase_order").data ?? {};

  // Has to stay below the hooks, since React needs the same ones in each render. The server may
  // refuse the list even though the permission check let the screen through.
  if (isForbiddenError(list.error)) return <CenteredNotice message="purchasing.list.noPermission" />;

  return (
    <div className="flex min-h-0 flex-1">
      <RecordList
        shown={shown}
        list={{ ...list, rows: orders }}
        // Beside an order there is less room, once it is there.
        opening={{ ...record, opened: openedOrder ? opened : null }}
        total={summary?.count}
        hiddenFields={hiddenFields}
        create={rights.canCreate && <NewOrderButton />}
        actions={(order) => (
          <OrderRowActions {...actions} order={order} rights={rights} onOpen={() => open(order.id)} />
        )}
        footer={
          <>
            <LoadMoreFooter list={list} loadMoreGuide={`${GUIDE}.load-more`}>
              {summary && shownText(orders.length, summary.count)}
            </LoadMoreFooter>
            {selectedOrders.length > 0 && (
              <SelectionBar
                count={selectedOrders.length}
                onClear={clearTicks}
                clearGuide={`${GUIDE}.bulk-clear`}
                list={list}
                loadMoreGuide={`${GUIDE}.load-more`}
              >
                <Button
                  variant="danger"
                  disabled={cancellable.length === 0}
                  title={cancellable.length > 0 ? bulkCancel : translate("purchasing.list.bulkNoneOpen")}
                  onClick={() => setBulkCancelling(true)}
                  guide={`${GUIDE}.bulk-cancel`}
                >
                  {isMixed ? `${bulkCancel} (${cancellable.length})` : bulkCancel}
                </Button>
              </SelectionBar>
            )}
          </>
        }
      />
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
            // Clearing the ticks matters as much as closing the dialog: the cancelled orders would
            // otherwise remain selected.
            setBulkCancelling(false);
            clearTicks();
            close();
          }}
        />
      )}
      {paid && (
        <PaySupplierModal
          key={paid.id}
          supplier={{ supplierId: paid.supplierId, supplierName: paid.supplierName }}
          order={{ poNumber: paid.poNumber, balance: paid.balance }}
          onClose={() => setPaid(null)}
        />
      )}
    </div>
  );
}

/** Goods that nobody ordered are received from its menu. */
function NewOrderButton() {
  // The button itself leads to the form for a new order, its caret to receiving goods.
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
            // This route takes no order id, unlike the one behind a row's receive action.
            onSelect: () => void navigate(PURCHASE_ORDER_ROUTES.receive),
          },
        ],
        guide: `${GUIDE}.new-po-caret`,
        menuGuide: `${GUIDE}.new-po-menu`,
      }}
    />
  );
}
