import { useState } from "react";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { ActivityPanel } from "#ui/activity/activity-panel.tsx";
import { useSupplierSummary } from "#ui/data/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { RecordRowActions } from "#ui/kit/record/record-status.tsx";
import { PartyProfile, ProfileNote, ProfileSpinner } from "#ui/parties/profile.tsx";
import { PaySupplierModal } from "#ui/payments/pay-supplier-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { SUPPLIER_CATEGORY_LABELS } from "../labels.ts";
import { SupplierDetails } from "./details-tab.tsx";
import { SupplierFinancials } from "./financials-tab.tsx";
import { SupplierLedger } from "./ledger-tab.tsx";
import { SupplierOrders } from "./orders-tab.tsx";

const GUIDE = "suppliers.supplier-modal";
const TABS = ["details", "financials", "ledger", "purchaseOrders", "activity"] as const;
type SupplierTab = (typeof TABS)[number];

interface SupplierViewModalProps {
  supplier: SupplierResponse;
  onClose: () => void;
  onStep?: ((by: 1 | -1) => void) | undefined;
  /** A button shows for each action that is given. */
  onEdit?: (() => void) | undefined;
  onArchive?: (() => void) | undefined;
  onDelete?: (() => void) | undefined;
}

/** Everything that the shop knows of a supplier. */
export function SupplierViewModal(props: SupplierViewModalProps) {
  const { supplier, onClose, onStep, onEdit, onArchive, onDelete } = props;
  const seesActivity = usePermission("activity.view");
  const { data: summary, isError } = useSupplierSummary(supplier.id);
  const canPay = usePermission("accounting.payable.pay");
  const [isPaying, setPaying] = useState(false);
  const [tab, setTab] = useState<SupplierTab>("details");
  const isActive = supplier.status === "active";

  return (
    <PartyProfile
      name={supplier.name}
      facts={
        <>
          {supplier.phone}
          {supplier.category && (
            <ToneBadge>{translate(SUPPLIER_CATEGORY_LABELS[supplier.category])}</ToneBadge>
          )}
          <ToneBadge dot tone={isActive ? "success" : "neutral"}>
            {translate(isActive ? "suppliers.form.statusActive" : "suppliers.form.statusInactive")}
          </ToneBadge>
        </>
      }
      actions={
        <>
          {canPay && summary && (
            <Button
              type="button"
              variant="ghost"
              leftIcon={<Icon name="recordPayment" />}
              onClick={() => setPaying(true)}
              {...guideId(`${GUIDE}.record-payment-btn`)}
            >
              {translate("suppliers.rowMenu.recordPayment")}
            </Button>
          )}
          {onEdit && (
            <Button
              type="button"
              variant="ghost"
              leftIcon={<Icon name="edit" />}
              onClick={onEdit}
              {...guideId(`${GUIDE}.edit-btn`)}
            >
              {translate("suppliers.viewModal.edit")}
            </Button>
          )}
          <RecordRowActions
            status={supplier.status}
            onArchive={onArchive}
            onDelete={onDelete}
            guidePrefix={GUIDE}
          />
        </>
      }
      tabs={TABS.filter((name) => name !== "activity" || seesActivity).map((name) => ({
        tab: name,
        label: translate(`suppliers.viewModal.tab.${name}`),
      }))}
      tab={tab}
      onTab={setTab}
      onClose={onClose}
      onStep={onStep}
      guide={GUIDE}
    >
      {tab === "details" && <SupplierDetails supplier={supplier} summary={summary} />}
      {tab === "purchaseOrders" && <SupplierOrders supplierId={supplier.id} />}
      {tab === "activity" && <ActivityPanel entityType="supplier" entityId={supplier.id} />}
      {(tab === "financials" || tab === "ledger") &&
        !summary &&
        (isError ? (
          <ProfileNote failed>{translate("suppliers.form.loadError")}</ProfileNote>
        ) : (
          <ProfileSpinner />
        ))}
      {tab === "financials" && summary && <SupplierFinancials summary={summary} />}
      {tab === "ledger" && summary && <SupplierLedger supplier={supplier} summary={summary} />}
      {isPaying && summary && (
        <PaySupplierModal
          supplier={{ supplierId: supplier.id, supplierName: supplier.name, payable: summary.payable }}
          onClose={() => setPaying(false)}
          onRecorded={() => setPaying(false)}
        />
      )}
    </PartyProfile>
  );
}
