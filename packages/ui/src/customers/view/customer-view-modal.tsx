import { useState } from "react";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { ActivityPanel } from "#ui/activity/activity-panel.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { RecordProfile } from "#ui/kit/record/profile.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { CounterpartyCard } from "#ui/parties/counterparty-card.tsx";
import { PartyProfileActions } from "#ui/parties/profile-actions.tsx";
import { useShopModules } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CustomerDetailsGrid } from "./customer-details-grid.tsx";
import { CustomerFigures } from "./customer-figures.tsx";
import { CustomerFinancialsTab } from "./financials-tab.tsx";
import { CustomerLedgerTab } from "./ledger-tab.tsx";

const GUIDE = "customers.customer-modal";
const TABS = ["details", "financials", "loyalty", "ledger", "activity"] as const;
type CustomerTab = (typeof TABS)[number];

interface CustomerViewModalProps {
  customer: CustomerWithBalanceResponse;
  /** The record is the counter's own copy: only its details can be shown. */
  offline: boolean;
  onClose: () => void;
  onStep?: ((by: 1 | -1) => void) | undefined;
  /** A button shows for each action that is given. */
  onRecordPayment?: (() => void) | undefined;
  onEdit?: (() => void) | undefined;
  onArchive?: (() => void) | undefined;
  onDelete?: (() => void) | undefined;
}

/** Everything that the shop knows of a customer. */
export function CustomerViewModal(props: CustomerViewModalProps) {
  const { customer, offline, onClose, onStep, ...actions } = props;
  const hasLoyalty = useShopModules().loyaltyEnabled !== false;
  const seesActivity = usePermission("activity.view");
  const [chosen, choose] = useState<CustomerTab>("details");
  const tab = offline ? "details" : chosen;
  const isHidden: Partial<Record<CustomerTab, boolean>> = { loyalty: !hasLoyalty, activity: !seesActivity };

  return (
    <RecordProfile
      name={customer.name}
      facts={
        <>
          {customer.phone}
          {customer.status === "active" ? (
            <ToneBadge dot tone="success">
              {translate("customers.viewModal.active")}
            </ToneBadge>
          ) : (
            <ToneBadge dot>{translate("common.record.archivedBadge")}</ToneBadge>
          )}
        </>
      }
      actions={
        <NeedsConnection active={offline} className="items-center gap-1">
          <PartyProfileActions
            status={customer.status}
            {...actions}
            editLabel={translate("customers.viewModal.editCustomer")}
            guide={GUIDE}
            paymentGuide={`${GUIDE}.record-payment`}
          />
        </NeedsConnection>
      }
      tabs={TABS.filter((name) => !isHidden[name]).map((name) => ({
        tab: name,
        label: translate(`customers.viewModal.tab.${name}`),
      }))}
      tab={tab}
      onTab={choose}
      isOffline={offline}
      onClose={onClose}
      onStep={onStep}
      guide={GUIDE}
    >
      {tab === "financials" && <CustomerFinancialsTab customer={customer} />}
      {tab === "ledger" && <CustomerLedgerTab customer={customer} />}
      {tab === "activity" && <ActivityPanel entityType="customer" entityId={customer.id} />}
      {(tab === "details" || tab === "loyalty") && (
        <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4">
          {tab === "details" && !offline && <CustomerFigures customer={customer} />}
          <CustomerDetailsGrid customer={customer} offline={offline} />
          {!offline && <CounterpartyCard key={customer.id} side="customer" id={customer.id} />}
        </div>
      )}
    </RecordProfile>
  );
}
