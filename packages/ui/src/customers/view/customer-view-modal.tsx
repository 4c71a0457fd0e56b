import { useState } from "react";
import type { CustomerResponse, CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { formatDateIN } from "#shared/rules/business-date.ts";
import { ActivityPanel } from "#ui/activity/activity-panel.tsx";
import { api } from "#ui/api/endpoints.ts";
import { dueAndAdvance } from "#ui/data/customers.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { DetailValue } from "#ui/kit/record/detail-line.tsx";
import { RecordProfile } from "#ui/kit/record/profile.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { BALANCE_TONE_CLASSES, formatBalance, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { CounterpartyCard } from "#ui/parties/counterparty-card.tsx";
import { PartyProfileActions, type ProfileActions } from "#ui/parties/profile-actions.tsx";
import { useShopModules } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CustomerFinancialsTab } from "./financials-tab.tsx";
import { CustomerLedgerTab } from "./ledger-tab.tsx";
import { memberSinceText } from "./member-since.ts";

const GUIDE = "customers.customer-modal";
const TABS = ["details", "financials", "loyalty", "ledger", "activity"] as const;
type CustomerTab = (typeof TABS)[number];

interface CustomerViewModalProps extends ProfileActions {
  customer: CustomerWithBalanceResponse;
  /** The record is the counter's own copy: only its details can be shown. */
  offline: boolean;
  onClose: () => void;
  onStep?: ((by: 1 | -1) => void) | undefined;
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
              {translate("words.active")}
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
            editLabel={translate("customers.form.titleEdit")}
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

interface CustomerDetailsGridProps {
  customer: CustomerResponse;
  /** The record is the counter's own copy, which holds less. */
  offline: boolean;
}

function CustomerDetailsGrid({ customer, offline }: CustomerDetailsGridProps) {
  const { city, state, creditLimit, tags, defaultPriceTierId } = customer;
  return (
    <div className="grid gap-x-8 sm:grid-cols-2">
      <DetailBlock
        label={translate("words.contact")}
        facts={[
          ["customers.form.phone", customer.phone],
          ["customers.form.email", customer.email, { notStored: offline }],
          ["customers.viewModal.whatsapp", null],
          ["customers.form.city", [city, state].filter(Boolean).join(", "), { notStored: offline }],
          ["customers.form.pincode", customer.pincode, { mono: true, notStored: offline }],
        ]}
      />
      <DetailBlock
        label={translate("customers.viewModal.business")}
        facts={[
          ["customers.form.companyName", customer.companyName, { notStored: offline }],
          ["customers.form.gstin", customer.gstin, { mono: true, notStored: offline }],
          [
            "customers.viewModal.priceTier",
            customer.defaultPriceTierName,
            { notStored: offline && defaultPriceTierId !== null },
          ],
          [
            "customers.form.creditLimit",
            creditLimit && formatRupeesRounded(creditLimit),
            { mono: true, notStored: offline },
          ],
        ]}
      >
        <DetailValue
          label={translate("customers.form.tags")}
          value={
            tags.length > 0 && (
              <span className="flex flex-wrap gap-1">
                {tags.map(({ id, name }) => (
                  <span key={id} className="badge badge-neutral">
                    {name}
                  </span>
                ))}
              </span>
            )
          }
          notStored={offline}
        />
      </DetailBlock>
    </div>
  );
}

/** What a customer owes and has bought so far; while nobody knows, no zero claims that it is nothing. */
function CustomerFigures({ customer }: { customer: CustomerWithBalanceResponse }) {
  const stats = useRead(api.customers.stats, customer.id).data;
  const since = stats?.firstBillAt ?? customer.createdAt;
  const balance = formatBalance(customer.balanceDue, true);
  return (
    <RecordFigures>
      <RecordFigure
        label={translate("words.outstanding")}
        value={balance.text}
        tone={BALANCE_TONE_CLASSES[balance.tone]}
        sub={dueAndAdvance(customer)}
      />
      <RecordFigure
        label={translate("customers.financials.lifetimeSpend")}
        value={formatRupeesRounded(stats?.lifetimeSpend)}
        sub={translate("customers.viewModal.lifetime")}
      />
      <RecordFigure
        label={translate("customers.viewModal.totalOrders")}
        value={String(stats?.totalOrders ?? "-")}
        sub={translate("customers.viewModal.invoices")}
      />
      <RecordFigure
        label={translate("customers.viewModal.avgOrder")}
        value={formatRupeesRounded(stats?.avgOrder)}
        sub={translate("customers.viewModal.perInvoice")}
      />
      <RecordFigure
        label={translate("customers.viewModal.memberSince")}
        value={formatDateIN(new Date(since), { month: "short", year: "numeric" })}
        sub={memberSinceText(since)}
      />
    </RecordFigures>
  );
}
