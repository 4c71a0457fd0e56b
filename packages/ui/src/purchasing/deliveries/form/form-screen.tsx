/*
 * Takes goods in, from the address to the filled form. The route reads the order that the address
 * names and shows a waiting or an error screen until it is there; an address without an order goes
 * straight on. The next step keeps that reading and turns away an order that cannot be received,
 * or one of another branch. The screen then builds a single form object and hands it to the
 * header, the table of lines, the notes and the rail, so they work on the same values.
 */
import { useCallback, useRef, useState } from "react";
import { useParams } from "react-router";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { api } from "#ui/api/endpoints.ts";
import { useWritesToAnotherBranch } from "#ui/data/branch-view.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { readOf } from "#ui/data/reads.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { type EarlyScans, PendingGoods } from "#ui/goods/early-scans.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { Field } from "#ui/kit/record/fields.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { PendingAttachmentsList } from "#ui/purchasing/attachments.tsx";
import { ClosedForm, UnreadOrder } from "#ui/purchasing/closed-form.tsx";
import { LineEntryBar } from "#ui/purchasing/line-entry-bar.tsx";
import { isReceivable, PURCHASE_ORDER_STATUS_LABELS } from "#ui/purchasing/statuses.ts";
import { itemCountText } from "#ui/purchasing/texts.ts";
import { usePurchaseItemOpener } from "#ui/purchasing/use-purchase-item-opener.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { RECEIVE_COLUMN_LABELS } from "./columns.ts";
import { ReceiveHeader } from "./header.tsx";
import { ReceiveLinesTable } from "./lines-table.tsx";
import { ReceiveRail } from "./rail.tsx";
import { type DeliveryForm, useDeliveryForm } from "./use-delivery-form.ts";

const GUIDE = "purchasing.receive";

/** Receives goods, against the order of the address where it names one. */
export function GoodsReceiptRoute() {
  const { id } = useParams();
  // The proposed quantities come from this reading: with 10 ordered and 9 received it is 1, while
  // an older answer would offer more.
  const { row: order, error, retry } = useFresh(readOf(api.purchasing.get, id));
  // One array for as long as the route is mounted. The waiting screen gets it first and the entry
  // bar later, so goods scanned during the reading are counted on the form.
  const [early] = useState<EarlyScans>([]);
  useHideBanners();
  useRouteSidebarDefault(true);
  usePageHeader({ title: translate("purchasing.receive.title"), hideChrome: true });
  // Without its order, a delivery would leave it open, to be received again.
  if (id && error) return <UnreadOrder error={error} retry={retry} />;
  // Without an id there is no order to wait for, and an undefined one is right.
  if (id && !order) return <PendingGoods early={early} />;
  // Another id in the address mounts a new form. Without the key, the order kept in state below
  // and what was typed for it would stay on under the new address.
  return <OpenReceipt key={id ?? "direct"} order={order} early={early} />;
}

interface OpenReceiptProps {
  /**
   * Undefined for a delivery without an order.
   */
  order: PurchaseOrderResponse | undefined;
  early: EarlyScans;
}

/** The order stays as it was read when the form opened: later readings count this delivery already. */
function OpenReceipt({ order: read, early }: OpenReceiptProps) {
  const [order] = useState(read);
  const isElsewhere = useWritesToAnotherBranch();
  // This looks at the kept reading. An order that is cancelled while its goods are being counted
  // does not close the form and take the count away.
  if (order && !isReceivable(order)) {
    const status = translate(PURCHASE_ORDER_STATUS_LABELS[order.status].labelKey);
    return (
      <ClosedForm
        title={`${order.poNumber} · ${status}`}
        hint={translate("purchasing.list.receiveOnlySent")}
      />
    );
  }
  // Unlike the status, the branch can change under an open form, which then gives way to this
  // notice. A delivery without an order is not stopped here.
  if (order && isElsewhere) {
    return (
      <ClosedForm
        title={translate("purchasing.otherBranch.title")}
        hint={translate("purchasing.otherBranch.receive")}
      />
    );
  }
  return <GoodsReceiptScreen order={order} early={early} />;
}

function GoodsReceiptScreen({ order, early }: OpenReceiptProps) {
  const form = useDeliveryForm(order);
  const searchRef = useRef<HTMLInputElement>(null);
  const { openItem, dialog } = usePurchaseItemOpener();
  const { prefs, locked } = form.columns;
  // The order in the form's values can be taken over or given back while the screen is open, so
  // the subtitle follows it. The order from the props is the one the screen was opened with, and
  // it decides whether the search takes the focus at the start.
  const { lines, posted, order: receivedOn } = form.values;
  // Enter on the last line's cost leads back to the search through this.
  const focusSearch = useCallback(() => searchRef.current?.focus(), []);
  useCompleteShortcuts(() => form.save("save"));

  return (
    <div className="flex min-h-0 flex-1 flex-col bg-surface">
      <RecordLayout density="document" onBack={form.close} backGuide={`${GUIDE}.back-btn`}>
        <RecordTitle
          title={translate("purchasing.receive.title")}
          subtitle={
            receivedOn
              ? `${receivedOn.poNumber} · ${receivedOn.supplierName}`
              : translate("purchasing.receive.direct")
          }
        />
      </RecordLayout>
      <div className="flex min-h-0 flex-1">
        {/* What is posted cannot be typed over. */}
        <div
          ref={form.frame}
          className="flex min-w-0 flex-1 flex-col overflow-y-auto"
          inert={posted !== null}
        >
          <ReceiveHeader form={form} searchRef={searchRef} />
          <div className="sticky top-0 z-(--z-sticky)">
            <LineEntryBar
              entry={form.entry}
              lines={lines}
              early={early}
              searchRef={searchRef}
              autoFocus={order !== undefined}
              placeholder={translate("purchasing.receive.addItem")}
              guide={GUIDE}
            />
          </div>
          <section aria-label={translate("purchasing.receive.linesCard")}>
            <header className="flex h-9 items-center gap-2 border-b border-line px-4">
              <h2 className="text-read font-semibold">{translate("purchasing.receive.linesCard")}</h2>
              <span className="flex-1 text-label text-ink-3">{itemCountText(lines.length)}</span>
              <ColumnsPopover
                columns={prefs}
                inert={locked}
                labels={RECEIVE_COLUMN_LABELS}
                subtitle={translate("purchasing.receive.columnsSubtitle")}
                fixed={FIXED_COLUMNS}
                guide={GUIDE}
              />
            </header>
            <ReceiveLinesTable form={form} onOpenItem={openItem} onLeft={focusSearch} />
          </section>
          <NotesAndPapers form={form} />
        </div>
        <ReceiveRail form={form} />
      </div>
      {dialog}
    </div>
  );
}

/**
 * These keys are not among the receive columns, so no choice of the user's is kept for them.
 */
const FIXED_COLUMNS = [
  { key: "item", label: translate("purchasing.receive.colItem") },
  { key: "receiveNow", label: translate("purchasing.receive.colReceiveNow") },
  { key: "unitCost", label: translate("purchasing.receive.colUnitCost") },
  { key: "value", label: translate("purchasing.receive.colValue") },
];

function NotesAndPapers({ form }: { form: DeliveryForm }) {
  const { field, rules, values, change } = form;
  // The hook stands first on purpose: behind the field rule it would be skipped on some renders,
  // which React does not allow.
  const keepsFiles = useEditionCapability("cloudFiles") && rules.isShown("attachments");
  if (!keepsFiles && !rules.isShown("notes")) return null;
  // Out of reach while the form is busy, so that notes and files do not change under what is being
  // sent.
  return (
    <div className="mt-auto flex gap-4 border-t border-line px-4 py-3" inert={form.isBusy}>
      <Field {...field("notes")} className="flex-1">
        {(control) => <TextArea {...control} minHeight={62} />}
      </Field>
      {keepsFiles && (
        <div className="min-w-0 flex-1">
          <PendingAttachmentsList files={values.files} onChange={(files) => change({ files })} />
        </div>
      )}
    </div>
  );
}
