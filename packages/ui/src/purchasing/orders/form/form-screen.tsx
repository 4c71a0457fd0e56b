/*
 * Opens the purchase order form for a new order or for the one whose id is in the route, and lays
 * out the screen around it. Permission is settled first, then the order and its supplier are read,
 * and the editor is mounted with a start draft once both reads have settled. From then on the
 * object returned by useOrderForm is the shared state: the header fields, entry bar, line table,
 * notes and rail all get it or parts of it. The editor itself keeps only the column choice, the
 * item dialog and the ref through which the focus returns to the search field.
 */
import { useCallback, useRef, useState } from "react";
import { Navigate, useParams, useSearchParams } from "react-router";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { useNextPurchaseOrderNumber } from "#ui/data/purchasing.ts";
import { readOf, useRead } from "#ui/data/reads.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { type EarlyScans, PendingGoods } from "#ui/goods/early-scans.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { shownColumns } from "#ui/kit/list/column-prefs.ts";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { useSteadyList } from "#ui/lib/steady-list.ts";
import { ORDER_SUPPLIER_PARAM, PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { UnreadOrder } from "#ui/purchasing/closed-form.tsx";
import { LineEntryBar } from "#ui/purchasing/line-entry-bar.tsx";
import { PurchaseOrderStatusPill } from "#ui/purchasing/status-pills.tsx";
import { PURCHASE_ORDER_STATUS_LABELS } from "#ui/purchasing/statuses.ts";
import { itemCountText } from "#ui/purchasing/texts.ts";
import { usePurchaseItemOpener } from "#ui/purchasing/use-purchase-item-opener.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { OrderHeaderFields, OrderNotes } from "./fields.tsx";
import { PoLinesTable } from "./lines-table.tsx";
import { draftOfOrder, newOrderDraft, type OrderDraft } from "./order-draft.ts";
import { OrderRail } from "./rail.tsx";
import { PO_FORM_COLUMN_LABELS, usePoFormColumns } from "./use-line-columns.ts";
import { useOrderForm } from "./use-order-form.ts";

/**
 * The line table, the rail and the form hook each hold the same text for their guide ids, so a
 * change here has to be made there too.
 */
const GUIDE = "purchasing.purchase-order-form";

/** Raises an order, or changes one that has not been delivered yet. */
export function PurchaseOrderFormScreen() {
  const { id } = useParams();
  // The permission hook stands before any return and so runs on every render. The form's own hooks
  // sit in a child component, which keeps them from running without the permission.
  if (usePermission("purchasing.create")) return <PurchaseOrderForm id={id} />;
  // A delivery leads here by the number of its order, which everybody may read beside the list.
  if (id) return <Navigate replace to={PURCHASE_ORDER_ROUTES.open(id)} />;
  return <NotPermitted />;
}

/**
 * A component of its own because it sets the page header with a hook, which could not stand behind
 * the early returns above.
 */
function NotPermitted() {
  usePageHeader({ title: translate("purchasing.form.newTitle") });
  return <CenteredNotice message="purchasing.form.noPermission" />;
}

/**
 * Waits for what the editor needs and mounts it. Without an id it is a new order, and only the
 * supplier is waited for.
 */
function PurchaseOrderForm({ id }: { id: string | undefined }) {
  const [params] = useSearchParams();
  useHideBanners();
  useRouteSidebarDefault(true);
  usePageHeader({
    title: translate(id ? "purchasing.form.editTitle" : "purchasing.form.newTitle"),
    hideChrome: true,
  });
  const { row: order, error, retry } = useFresh(readOf(api.purchasing.get, id));
  // An existing order names its supplier only after it has been read, so this read follows the one
  // above. A new order may bring its supplier in the address, and without that parameter the value
  // is null.
  const supplier = useRead(api.suppliers.get, id ? order?.supplierId : params.get(ORDER_SUPPLIER_PARAM));

  const wanted = id ?? "new";
  // The order for which everything was once there. It is compared with `wanted`, so going on to
  // another id closes the form until that order has been read as well.
  const [opened, setOpened] = useState("");
  // State without a setter: the same array lasts from the waiting screen into the editor's entry
  // bar.
  const [early] = useState<EarlyScans>([]);
  // Set while rendering, so React renders again before it draws the children; the first comparison
  // ends the loop. With id "a7" nothing happens until the order is there and its supplier is no
  // longer loading, then `opened` becomes "a7" and the editor follows. A supplier who could not be
  // read does not hold it up, as draftOfOrder falls back on the name and GSTIN kept in the order.
  if (opened !== wanted && (!id || order) && !supplier.isLoading) setOpened(wanted);

  if (id && error) return <UnreadOrder error={error} retry={retry} />;
  // What is typed must not be replaced by what arrives later: the form opens when everything is there, and stays open when
  // a supplier who could not be read is asked for again.
  if ((id && !order) || opened !== wanted) return <PendingGoods early={early} />;
  // `start` is built anew on each render, but useOrderForm keeps the first one. The key gives
  // another id an editor of its own, so that nothing typed for one order is carried into the next.
  return (
    <OrderEditor
      key={id}
      early={early}
      order={order}
      start={order ? draftOfOrder(order, supplier.data) : newOrderDraft(supplier.data ?? null)}
    />
  );
}

interface OrderEditorProps {
  early: EarlyScans;
  /**
   * Undefined for a new order; the title, the number and the way of storing depend on it.
   */
  order: PurchaseOrderResponse | undefined;
  /**
   * Counts only on the first render.
   */
  start: OrderDraft;
}

function OrderEditor({ early, order, start }: OrderEditorProps) {
  const form = useOrderForm(order, start);
  const { values, isFrozen, save } = form;
  const { supplier, lines } = values;
  const searchRef = useRef<HTMLInputElement>(null);
  const nextNumber = useNextPurchaseOrderNumber(!order);
  // For display only: orderInput sends no number, and the message after saving takes it from the
  // saved order.
  const number = order?.poNumber ?? nextNumber ?? translate("purchasing.form.numberPending");
  const status = order?.status ?? "draft";
  const columns = usePoFormColumns();
  // The line rows are memoised and get this array as a prop, so a new array on each render would
  // draw all of them again.
  const shown = useSteadyList(shownColumns(columns));
  // Kept the same between renders for the memoised rows. The ref may be null, hence the optional
  // call.
  const focusSearch = useCallback(() => searchRef.current?.focus(), []);
  const { openItem, dialog } = usePurchaseItemOpener();
  // The same ways to save as in the rail: "save" also sends an order that is still a draft,
  // "print" does so and then prints, and "draft" below stops once the order is stored.
  useCompleteShortcuts(
    () => save("save"),
    () => void save("print"),
  );
  useShortcut("saveDraft", () => void save("draft"));

  return (
    <div className="flex min-h-0 flex-1 flex-col bg-surface">
      <RecordLayout density="document" onBack={form.close} backGuide={`${GUIDE}.back-btn`}>
        <RecordTitle
          title={translate(order ? "purchasing.form.editTitle" : "purchasing.form.newTitle")}
          subtitle={number}
        />
        <span {...guideId(`${GUIDE}.status-badge`)}>
          <PurchaseOrderStatusPill status={status} />
        </span>
      </RecordLayout>
      <div className="flex min-h-0 flex-1">
        <div ref={form.frame} className="flex min-w-0 flex-1 scroll-pt-20 flex-col overflow-y-auto">
          {isFrozen && (
            <Note tone="warning" className="mx-4 mt-3">
              {translate("purchasing.form.frozenNotice", {
                status: translate(PURCHASE_ORDER_STATUS_LABELS[status].labelKey),
              })}
            </Note>
          )}
          <OrderHeaderFields
            form={form}
            number={number}
            createdByName={order?.createdByName ?? null}
            searchRef={searchRef}
          />
          {!isFrozen && (
            <div className="sticky top-0 z-(--z-sticky)">
              <LineEntryBar
                entry={form.entry}
                lines={lines}
                problemOf={form.problemOf}
                early={early}
                searchRef={searchRef}
                autoFocus={supplier !== null}
                placeholder={translate("purchasing.form.addItem")}
                guide={GUIDE}
              />
            </div>
          )}
          <section aria-label={translate("purchasing.form.items")}>
            <header className="flex h-9 items-center gap-2 border-b border-line px-4">
              <h2 className="text-read font-semibold">{translate("purchasing.form.items")}</h2>
              <span className="flex-1 text-label text-ink-3">{itemCountText(lines.length)}</span>
              <ColumnsPopover
                columns={columns}
                labels={PO_FORM_COLUMN_LABELS}
                subtitle={translate("purchasing.form.columnsSubtitle")}
                fixed={[
                  { key: "item", label: translate("purchasing.form.colItem") },
                  { key: "quantity", label: translate("purchasing.form.colQty") },
                ]}
                guide={GUIDE}
              />
            </header>
            <PoLinesTable form={form} columns={shown} onOpenItem={openItem} onLeft={focusSearch} />
          </section>
          <OrderNotes form={form} />
        </div>
        <OrderRail form={form} totals={form.totals} />
      </div>
      {dialog}
    </div>
  );
}
