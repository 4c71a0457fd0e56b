import { useEffect, useState } from "react";
import { useNavigate } from "react-router";
import type { PurchaseReceiptListItem, PurchaseReceiptSort } from "#shared/commerce/goods-receipts.ts";
import { useRows } from "#ui/data/answer.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { usePurchases } from "#ui/data/purchasing.ts";
import { ListExportButton } from "#ui/export/list-export-button.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane, ListTabBar } from "#ui/kit/list/bars.tsx";
import { shownColumns } from "#ui/kit/list/column-prefs.ts";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { OPEN_PURCHASE_PARAM, PURCHASE_ORDER_ROUTES, PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { PaySupplierModalHost } from "#ui/payments/pay-supplier-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { LoadedRowsFooter } from "../list-footer.tsx";
import { PurchasingListTable } from "../list-table.tsx";
import {
  PURCHASES_COLUMN_WIDTHS,
  PURCHASES_FILTER_DEFAULTS,
  PURCHASES_LIST_COLUMNS,
  PURCHASES_LIST_ID,
  PURCHASES_NUMBER_COLUMNS,
  PURCHASES_SORT_OPTIONS,
  type PurchasesFilters,
  purchasesColumnLabels,
} from "./columns.ts";
import { PurchaseDetailPanel } from "./detail-panel.tsx";
import { purchasesExportColumns } from "./export-columns.ts";
import { PurchasesFilterPanel, purchasesFilterNames } from "./filter-panel.tsx";
import { PurchaseRow } from "./row.tsx";

const GUIDE = "purchasing.purchases";
const GUIDES = { search: "search", filter: "filters", sort: "sort" };
const COLUMN_DEFAULTS = { order: [...PURCHASES_LIST_COLUMNS], visible: [...PURCHASES_LIST_COLUMNS] };

/** Everything that the shop has taken in. */
export function PurchasesListScreen() {
  const navigate = useNavigate();
  const canReceive = usePermission("purchasing.receive");
  const canReturn = usePermission("purchasing.return.create");
  const canPay = usePermission("accounting.payable.pay");
  const state = useListState<PurchasesFilters, PurchaseReceiptSort>(PURCHASES_LIST_ID, {
    sort: "receivedAt",
    order: "desc",
    filters: PURCHASES_FILTER_DEFAULTS,
  });
  const { sought, filters, dates, sort, order, isNarrowed } = state;
  const list = useRows(
    usePurchases({
      search: sought,
      dateFrom: dates.from,
      dateTo: dates.to,
      source: filters.source === "all" ? null : filters.source,
      paymentStatus: filters.payment === "all" ? null : filters.payment,
      supplierId: filters.supplierIds[0] ?? null,
      sort,
      order,
    }),
  );
  const receipts = list.rows;
  const summary = list.firstPage?.summary;
  const { hasNextPage, isFetchingNextPage, isFetchNextPageError, fetchNextPage } = list;
  // The server narrows by payment after it has read a page: an empty one need not be the last.
  const isReadingOn = receipts.length === 0 && hasNextPage && !isFetchNextPageError;
  useEffect(() => {
    if (isReadingOn && !isFetchingNextPage) void fetchNextPage();
  }, [isReadingOn, isFetchingNextPage, fetchNextPage]);
  usePageHeader({ title: translate("purchases.title"), meta: summary && summaryText(summary) });

  const columns = useColumnPrefs(PURCHASES_LIST_ID, PURCHASES_LIST_COLUMNS, COLUMN_DEFAULTS);
  const { opened, close, listProps, rowProps } = useRecordBesideList(OPEN_PURCHASE_PARAM);
  // Beside a delivery there is less room.
  const shown = shownColumns(columns, opened ? ["items"] : []);
  const [paid, setPaid] = useState<PurchaseReceiptListItem | null>(null);
  const { hiddenFields } = useFieldConfig("purchase_receipt").data ?? {};

  return (
    <div className="flex min-h-0 flex-1">
      <div {...listProps} className="flex min-w-0 flex-1 flex-col">
        <ListTabBar>
          {canReceive && (
            <ListCreateButton
              icon="receiveItems"
              label={translate("purchases.receiveItems")}
              onClick={() => void navigate(PURCHASE_ORDER_ROUTES.receive)}
              guide={`${GUIDE}.receive`}
            />
          )}
        </ListTabBar>
        <ListBar
          state={state}
          searchLabel={translate("purchases.search")}
          hasPeriod
          filterPanel={(panel) => <PurchasesFilterPanel {...panel} />}
          sorts={PURCHASES_SORT_OPTIONS}
          guide={GUIDE}
          guides={GUIDES}
        >
          <ListExportButton
            right="reports.export"
            fileBase="purchases"
            title={translate("purchases.title")}
            state={state}
            filters={purchasesFilterNames(filters)}
            list={list}
            total={summary?.count}
            columns={purchasesExportColumns}
            hiddenFields={hiddenFields}
            guide={`${GUIDE}.export`}
          />
          <ColumnsPopover
            columns={columns}
            labels={purchasesColumnLabels}
            fixed={[{ key: "receiptNumber", label: translate("purchases.col.receiptNumber") }]}
            guide={GUIDE}
          />
        </ListBar>
        <ListPane>
          <Answered isCurrent={list.isCurrent}>
            <PurchasingListTable
              list={{ ...list, isPending: list.isPending || isReadingOn }}
              loadError={translate("purchases.loadError")}
              isEmpty={receipts.length === 0}
              empty={
                <ListNotice
                  icon={isNarrowed ? "search" : "purchase"}
                  title={translate(isNarrowed ? "purchases.noMatch" : "purchases.empty")}
                  hint={translate(isNarrowed ? "purchases.noMatchHint" : "purchases.emptyHint")}
                >
                  {!isNarrowed && <FirstRecordButton />}
                </ListNotice>
              }
              numberHead={{
                label: translate("purchases.col.receiptNumber"),
                width: opened ? "24%" : "18%",
              }}
              columns={shown}
              labels={purchasesColumnLabels}
              widths={PURCHASES_COLUMN_WIDTHS}
              amounts={PURCHASES_NUMBER_COLUMNS}
              hasActions={!opened}
            >
              {receipts.map((receipt) => (
                <PurchaseRow
                  key={receipt.id}
                  receipt={receipt}
                  columns={shown}
                  row={rowProps(receipt.id)}
                  hasActions={!opened}
                  onReturn={
                    canReturn ? () => void navigate(PURCHASE_RETURN_ROUTES.newFor(receipt.id)) : undefined
                  }
                  onPay={canPay ? () => setPaid(receipt) : undefined}
                />
              ))}
            </PurchasingListTable>
          </Answered>
          <LoadedRowsFooter
            shown={receipts.length}
            total={summary?.count}
            noun={translate("purchases.purchases")}
            list={list}
          />
        </ListPane>
      </div>
      {opened && (
        <PurchaseDetailPanel
          receiptId={opened}
          listing={receipts.find(({ id }) => id === opened) ?? null}
          onClose={close}
          onPay={canPay ? setPaid : undefined}
          isBesideList
        />
      )}
      <PaySupplierModalHost
        payment={paid && paymentFor(paid)}
        onClose={() => setPaid(null)}
        onRecorded={() => setPaid(null)}
      />
    </div>
  );
}

/** "120 deliveries · ₹4,12,300 received" */
function summaryText({ count, totalAmount }: { count: number; totalAmount: string }): string {
  const deliveries = pluralize(
    count,
    translate("purchases.deliveryOne"),
    translate("purchases.deliveryMany"),
  );
  return `${deliveries} · ${formatRupeesRounded(totalAmount)} ${translate("purchases.received")}`;
}

/** Nobody can be paid for goods without a supplier. */
const paymentFor = ({ id, receiptNumber, supplierId, supplierName }: PurchaseReceiptListItem) =>
  supplierId
    ? { supplier: { supplierId, supplierName: supplierName ?? "" }, receipt: { id, receiptNumber } }
    : null;
