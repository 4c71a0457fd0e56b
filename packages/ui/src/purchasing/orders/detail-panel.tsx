/*
 * Shows one purchase order in a drawer, with a summary, an activity pane and its actions. The
 * rights work on two levels: flags such as `rights.canPay` decide whether a button is drawn, while
 * calls such as `rights.edits(order)` decide whether it does anything for this order. Editing,
 * receiving, paying and cancelling go back to the caller through callbacks. Printing and saving a
 * PDF are started from the footer itself.
 */
import { useState } from "react";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import type { MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { RecordDrawer } from "#ui/kit/record/record-drawer.tsx";
import { PrintDialog } from "#ui/printing/print-dialog.tsx";
import { usePrint } from "#ui/printing/use-print.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { DetailActionButton, DetailIconButton } from "../action-button.tsx";
import { PurchaseOrderStatusPill } from "../status-pills.tsx";
import { SupplierLine } from "../supplier-line.tsx";
import { useSupplierDialogs } from "../use-supplier-dialogs.tsx";
import { PurchaseOrderActivity } from "./deliveries.tsx";
import { PurchaseOrderDetailBody } from "./detail-body.tsx";
import { purchaseOrderPrintRef } from "./print-ref.ts";
import type { OrderActions, OrderRights } from "./use-order-rights.ts";

const GUIDE = "purchasing.purchase-orders";
/**
 * All three ids hang on the one prefix, as do those of the single buttons further down.
 */
const GUIDES = {
  panel: `${GUIDE}.detail-panel`,
  close: `${GUIDE}.detail-close`,
  tabs: `${GUIDE}.detail-tab`,
};

/**
 * The callbacks `onEdit`, `onReceive`, `onCancel` and `onPay` come from `OrderActions`. The panel
 * hands its whole set of props on to the footer, so an action added there reaches it without
 * further wiring.
 */
interface PurchaseOrderDetailPanelProps extends OrderActions {
  order: PurchaseOrderResponse;
  /** The supplier's business name. */
  supplierAlias: string | undefined;
  /**
   * Asked again on each drawing with the order at hand, so the buttons follow a change of its
   * status.
   */
  rights: OrderRights;
  onClose: () => void;
}

/** An order beside the list, with what can be done about it. */
export function PurchaseOrderDetailPanel(props: PurchaseOrderDetailPanelProps) {
  const { order, supplierAlias, rights, onClose, onPay } = props;
  // `viewSupplier` may be missing, and the supplier's line then gets no `onOpen`. The `modal` is
  // drawn next to the drawer and not inside it.
  const { viewSupplier, modal } = useSupplierDialogs();
  // A paid order keeps its payment button, but disabled and with a tooltip that says why. Without
  // the right to pay there is no button at all.
  const isPaid = order.paymentStatus === "paid";
  return (
    <>
      <RecordDrawer
        title={order.poNumber}
        badge={<PurchaseOrderStatusPill status={order.status} />}
        headAction={
          <DetailIconButton
            icon="expand"
            label={translate("purchasing.detail.expand")}
            title={translate("purchasing.detail.expandHint")}
            guide={`${GUIDE}.detail-expand`}
          />
        }
        onClose={onClose}
        tabAction={
          rights.canPay && (
            <Button
              variant="ghost"
              disabled={isPaid}
              title={translate(isPaid ? "purchasing.detail.paidInFull" : "purchasing.detail.paymentHint")}
              onClick={() => onPay(order)}
              guide={`${GUIDE}.detail-record-payment`}
            >
              {translate("purchasing.list.recordPayment")}
            </Button>
          )
        }
        panes={{
          // The panes are functions, so the drawer decides when their content is built.
          summary: () => (
            <PurchaseOrderDetailBody
              order={order}
              supplierCard={
                <SupplierLine
                  name={order.supplierName}
                  gstin={order.supplierGstin}
                  alias={supplierAlias}
                  onOpen={viewSupplier ? () => viewSupplier(order.supplierId) : undefined}
                  guide={`${GUIDE}.detail-supplier`}
                />
              }
            />
          ),
          // The reads for the trail and the deliveries are hooks inside this component, so they
          // begin only once it is mounted.
          activity: () => <PurchaseOrderActivity order={order} />,
        }}
        footer={<PanelActions {...props} />}
        guides={GUIDES}
      />
      {modal}
    </>
  );
}

function PanelActions(props: PurchaseOrderDetailPanelProps) {
  const { order, rights, onEdit, onReceive, onCancel } = props;
  // The print dialog is always mounted and gets null while nothing is to be printed; this flag
  // only switches its document.
  const [isPrinting, setPrinting] = useState(false);
  const { savePdf, pdfSupported } = usePrint();
  // These three concern this one order. Where edit or receive is false, the button stays but gets
  // no handler, and its tooltip gives the reason.
  const canEdit = rights.edits(order);
  const canReceive = rights.receives(order);
  const canCancel = rights.cancels(order);
  // Called on each drawing, outside of any condition, as hooks must be.
  const canShare = useEditionCapability("publicSharing");
  // What does not apply stays in the menu as an inert entry and is not removed: the PDF where
  // saving is not supported, and cancelling where this order does not allow it.
  const further: MenuEntry[] = [
    // Still to come.
    ...(canShare
      ? [{ label: translate("purchasing.detail.share"), icon: "share" as const, inert: true, onSelect() {} }]
      : []),
    {
      label: translate("printing.downloadPdf"),
      icon: "download",
      inert: !pdfSupported,
      // It tells of its failure itself.
      onSelect: () => void savePdf(purchaseOrderPrintRef(order)).catch(() => {}),
    },
    { kind: "separator" },
    {
      label: translate("purchasing.list.cancelOrder"),
      icon: "ban",
      danger: true,
      inert: !canCancel,
      // Only reports the wish; the question and the request are up to the caller's `onCancel`.
      onSelect: () => onCancel(order),
    },
  ];
  // Two similar names meet here. `rights.canReceive` decides whether the row with the receive
  // button exists, and the local `canReceive` whether it works for this order. Someone who holds
  // the right thus sees the button on every order, with a hint in place of the action where
  // receiving is not possible. `rights.canCreate` and `canEdit` divide the edit button in the same
  // way. Printing depends on no right here.
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-2 py-3">
      {rights.canReceive && (
        <div className="flex">
          <DetailActionButton
            primary
            icon="receiveItems"
            label={translate("purchases.receiveItems")}
            onClick={canReceive ? () => onReceive(order) : undefined}
            title={canReceive ? undefined : translate("purchasing.list.receiveOnlySent")}
            guide={`${GUIDE}.detail-receive`}
          />
        </div>
      )}
      <div className="flex items-center gap-2">
        {rights.canCreate && (
          <DetailActionButton
            icon="edit"
            label={translate("common.edit")}
            onClick={canEdit ? () => onEdit(order) : undefined}
            title={canEdit ? undefined : translate("purchasing.list.editOnlyDraft")}
            guide={`${GUIDE}.detail-edit`}
          />
        )}
        <DetailActionButton
          icon="print"
          label={translate("words.print")}
          onClick={() => setPrinting(true)}
          guide={`${GUIDE}.detail-print`}
        />
        <RowMenu size={32} guide={`${GUIDE}.detail-more`} items={further} />
      </div>
      <PrintDialog
        doc={isPrinting ? purchaseOrderPrintRef(order) : null}
        onClose={() => setPrinting(false)}
      />
    </div>
  );
}
