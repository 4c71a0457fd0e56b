/*
 * Shows one delivery in a drawer, with a summary, its history and the actions open to the user.
 * The caller may pass the row of the purchases list; the full receipt is read here by id, and
 * title, supplier and payment state draw on whichever of the two has them. Permissions and the
 * server's answer on editability decide which buttons the footer gets. The edit dialog and the
 * supplier dialog are drawn beside the drawer and not inside it.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { PurchaseReceiptListItem } from "#shared/commerce/deliveries.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead, useReadNow } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { RecordDrawer } from "#ui/kit/record/record-drawer.tsx";
import { PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useWayToSetting } from "#ui/session/use-way-to-setting.ts";
import { DetailActionButton } from "../action-button.tsx";
import { DeliveryPaymentPill } from "../status-pills.tsx";
import { SupplierLine } from "../supplier-line.tsx";
import { useSupplierDialogs } from "../use-supplier-dialogs.tsx";
import { PurchaseReceiptActivity } from "./activity.tsx";
import { EditPurchaseModal } from "./edit-modal.tsx";
import { PurchaseReceiptSummary } from "./summary.tsx";

/**
 * Prefix of the guide ids in this panel.
 */
const GUIDE = "purchasing.purchases";
const GUIDES = {
  panel: `${GUIDE}.detail-panel`,
  close: `${GUIDE}.detail-close`,
  tabs: `${GUIDE}.detail-tab`,
};

/** The settings that stand against an edit. */
const SWITCHES: Readonly<Partial<Record<string, string>>> = {
  disabled: translate("settings.billing.docEdit.purchase.allowEdit"),
  paid: translate("settings.billing.docEdit.purchase.allowEditPaid"),
};

interface PurchaseDetailPanelProps {
  receiptId: string;
  /** Its row of the purchases list, which knows what is owed; null where only the id is known. */
  listing: PurchaseReceiptListItem | null;
  onClose: () => void;
  /**
   * Gets the listing and not the receipt. Without it, or without a listing that names a supplier,
   * there is no payment button; for a paid delivery the button is there but disabled.
   */
  onPay?: ((receipt: PurchaseReceiptListItem) => void) | undefined;
  /** Stands beside the purchases list, in place of over another screen. */
  isBesideList?: boolean;
}

/** One delivery, with what can still be done about it. */
export function PurchaseDetailPanel(props: PurchaseDetailPanelProps) {
  const { receiptId, listing, onClose, onPay, isBesideList = false } = props;
  const navigate = useNavigate();
  const { data: receipt, error, refetch } = useRead(api.purchasing.getReceipt, receiptId);
  const canEdit = usePermission("purchasing.edit_issued");
  const canReturn = usePermission("purchasing.return.create");
  // The id is passed only when the user may edit issued purchases, otherwise null.
  const { data: editability } = useReadNow(api.purchasing.receiptEditability, canEdit ? receiptId : null);
  // Compared with null strictly: before the answer has come the value is undefined, so the edit
  // button does not appear too early.
  const isEditable = editability?.editBlockedReason === null;
  const wayToSetting = useWayToSetting();
  // Set only when the block comes from a setting and there is a way to that setting. The reason
  // "paid" finds its text in the table, while a reason not listed there finds nothing and offers
  // no button. It cannot be set together with isEditable, since a null reason looks up the empty
  // key.
  const switchedOff = wayToSetting && SWITCHES[editability?.editBlockedReason ?? ""];
  const { viewSupplier, modal } = useSupplierDialogs();
  const [isEditing, setEditing] = useState(false);
  // Without a listing the payment state is not known here, and this is false.
  const isPaid = listing?.paymentStatus === "paid";
  const supplierId = listing?.supplierId ?? receipt?.supplierId;
  // Taken from the row first, then from the order behind the delivery. Only when neither has a
  // name is the supplier's own record asked for below.
  const listedName = listing?.supplierName ?? receipt?.order?.supplierName;
  // The list beside it may be another branch's.
  const supplier = useRead(api.suppliers.get, listedName ? null : supplierId).data;
  // The name falls through four steps: list row, order, supplier record, and last a text for an
  // unknown supplier. The line can be opened only when there is both a supplier id and a
  // viewSupplier.
  const supplierCard = (
    <SupplierLine
      name={listedName ?? supplier?.name ?? translate("purchases.detail.unknownSupplier")}
      gstin={receipt?.supplierGstin ?? receipt?.order?.supplierGstin ?? null}
      onOpen={supplierId && viewSupplier ? () => viewSupplier(supplierId) : undefined}
      guide={`${GUIDE}.detail-supplier`}
    />
  );

  // The panes stay null until the receipt is read, while the title can already come from the
  // listing. The footer's condition repeats those of its three buttons, so that no empty footer is
  // drawn; a new button must be added to both.
  return (
    <>
      <RecordDrawer
        title={(receipt ?? listing)?.receiptNumber ?? translate("purchases.detail.delivery")}
        badge={listing && <DeliveryPaymentPill status={listing.paymentStatus} />}
        onClose={onClose}
        problem={error && { error, refetch, title: translate("purchases.loadError") }}
        tabAction={
          onPay &&
          listing?.supplierId && (
            <Button
              variant="ghost"
              disabled={isPaid}
              title={translate(isPaid ? "purchases.detail.paidInFull" : "purchases.detail.payHint")}
              onClick={() => onPay(listing)}
              guide={`${GUIDE}.detail-record-payment`}
            >
              {translate("words.recordPayment")}
            </Button>
          )
        }
        panes={
          receipt
            ? {
                // Panes are passed as functions, so a pane and the reads inside it start only when
                // the drawer draws it.
                summary: () => (
                  <PurchaseReceiptSummary receipt={receipt} listing={listing} supplierCard={supplierCard} />
                ),
                activity: () => <PurchaseReceiptActivity receipt={receipt} listing={listing} />,
              }
            : null
        }
        footer={
          (isEditable || switchedOff || canReturn) && (
            <>
              {isEditable && (
                <DetailActionButton
                  icon="edit"
                  label={translate("common.edit")}
                  onClick={() => setEditing(true)}
                  guide={`${GUIDE}.detail-edit`}
                />
              )}
              {switchedOff && (
                <DetailActionButton
                  icon="edit"
                  label={translate("common.allowEditing")}
                  onClick={() => wayToSetting("billing", switchedOff)}
                  guide={`${GUIDE}.detail-edit`}
                />
              )}
              {canReturn && (
                <DetailActionButton
                  icon="salesReturn"
                  label={translate("purchases.returnToSupplier")}
                  onClick={() => void navigate(PURCHASE_RETURN_ROUTES.newFor(receiptId))}
                  guide={`${GUIDE}.detail-return`}
                />
              )}
            </>
          )
        }
        floats={!isBesideList}
        guides={GUIDES}
      />
      {receipt && isEditing && <EditPurchaseModal receipt={receipt} onClose={() => setEditing(false)} />}
      {modal}
    </>
  );
}
