import { useState } from "react";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { ActivityPanel } from "#ui/activity/activity-panel.tsx";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { RecordProfile } from "#ui/kit/record/profile.tsx";
import { PartyProfileActions } from "#ui/parties/profile-actions.tsx";
import { PaySupplierModal } from "#ui/payment-dialogs/pay-supplier-modal.tsx";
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
  const { supplier, onClose, onStep, ...actions } = props;
  const seesActivity = usePermission("activity.view");
  const { data: summary, error, refetch } = useRead(api.suppliers.summary, supplier.id);
  const canPay = usePermission("accounting.payable.pay");
  const [isPaying, setPaying] = useState(false);
  const [tab, setTab] = useState<SupplierTab>("details");
  const isActive = supplier.status === "active";

  return (
    <RecordProfile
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
        <PartyProfileActions
          status={supplier.status}
          onRecordPayment={canPay && summary ? () => setPaying(true) : undefined}
          {...actions}
          editLabel={translate("suppliers.viewModal.edit")}
          guide={GUIDE}
          paymentGuide={`${GUIDE}.record-payment-btn`}
        />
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
      {(tab === "financials" || tab === "ledger") && !summary && (
        <DetailPending error={error} title={translate("suppliers.form.loadError")} refetch={refetch} />
      )}
      {tab === "financials" && summary && <SupplierFinancials summary={summary} />}
      {tab === "ledger" && summary && <SupplierLedger supplier={supplier} summary={summary} />}
      {isPaying && (
        <PaySupplierModal
          supplier={{ supplierId: supplier.id, supplierName: supplier.name }}
          onClose={() => setPaying(false)}
          onRecorded={() => setPaying(false)}
        />
      )}
    </RecordProfile>
  );
}
