/*
 * Builds the profile of one supplier: its head with status and actions, the tabs, and the body of
 * the chosen tab. The summary is read once here and shared by the details, financials and ledger
 * tabs, while orders and activity are given the supplier's id. Details are drawn even without the
 * summary; financials and ledger give way to a pending panel until it arrives. Recording a payment
 * has a flag of its own, apart from the chosen tab.
 */
import { useState } from "react";
import type { SupplierSummaryResponse } from "#shared/commerce/supplier-summary.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { formatDateIN } from "#shared/rules/business-date.ts";
import { ActivityPanel } from "#ui/activity/activity-panel.tsx";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { RecordProfile } from "#ui/kit/record/profile.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { CounterpartyCard } from "#ui/parties/counterparty-card.tsx";
import { PartyProfileActions, type ProfileActions } from "#ui/parties/profile-actions.tsx";
import { PaySupplierModal } from "#ui/payment-dialogs/pay-supplier-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { daysText } from "../labels.ts";
import { SupplierFinancials } from "./financials-tab.tsx";
import { SupplierLedger } from "./ledger-tab.tsx";
import { SupplierOrders } from "./orders-tab.tsx";

/**
 * The ledger and orders tabs write this prefix out in full in their own guide names, so a change
 * here has to be made there too.
 */
const GUIDE = "suppliers.supplier-modal";
/**
 * The order here is the order on screen. Each name is also the end of a translation key and is
 * compared in the body below, so a new one needs a label and a branch of its own.
 */
const TABS = ["details", "financials", "ledger", "purchaseOrders", "activity"] as const;
type SupplierTab = (typeof TABS)[number];

interface SupplierViewModalProps extends ProfileActions {
  supplier: SupplierResponse;
  onClose: () => void;
  /**
   * The explicit undefined lets a parent hand on a missing handler also where
   * exactOptionalPropertyTypes is on.
   */
  onStep?: ((by: 1 | -1) => void) | undefined;
}

/** Everything that the shop knows of a supplier. */
export function SupplierViewModal(props: SupplierViewModalProps) {
  // Whatever is not picked out here goes on to PartyProfileActions, so a new prop meant for this
  // component has to be named in this line.
  const { supplier, onClose, onStep, ...actions } = props;
  const seesActivity = usePermission("activity.view");
  // Read above the tabs, so that changing tabs neither drops nor repeats the read on its own. The
  // summary is undefined both before the answer and after a failed first read; the error tells the
  // pending panel which it is.
  const { data: summary, error, refetch } = useRead(api.suppliers.summary, supplier.id);
  // Offering the payment takes this permission and a loaded summary; without either, the action
  // gets no handler.
  const canPay = usePermission("accounting.payable.pay");
  // Separate from the tab, so the dialog can open over any of them and closing it leaves the
  // reader where they were. Once open, it no longer depends on the summary.
  const [isPaying, setPaying] = useState(false);
  // Starts on the one summary tab that can be drawn before the summary is there. Only the chosen
  // tab is mounted, so state kept inside a tab is lost on leaving it.
  const [tab, setTab] = useState<SupplierTab>("details");
  // Every status other than "active" is shown as inactive.
  const isActive = supplier.status === "active";

  // The activity tab is listed only with its permission. For financials and ledger, the pending
  // panel and the content test the summary in opposite ways, so exactly one of them shows.
  return (
    <RecordProfile
      name={supplier.name}
      facts={
        <>
          {supplier.phone}
          {supplier.category && <ToneBadge>{translate(`suppliers.category.${supplier.category}`)}</ToneBadge>}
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
          editLabel={translate("suppliers.form.titleEdit")}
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
        />
      )}
    </RecordProfile>
  );
}

/**
 * The supplier alone is enough for the contact and business facts, which therefore stay readable
 * when the summary is late or its read fails.
 */
interface SupplierDetailsProps {
  supplier: SupplierResponse;
  /** None while it is read. */
  summary: SupplierSummaryResponse | undefined;
}

/**
 * Leaves out null and empty parts, so no stray commas appear: "Mill Road", null and "Fort" give
 * "Mill Road, Fort". With nothing left the result is an empty string, not null.
 */
const joined = (...parts: readonly (string | null)[]) => parts.filter(Boolean).join(", ");

/**
 * The order count tests the summary and not the number, so a supplier without orders reads "0" and
 * only a missing summary reads "-". The two amounts hand undefined to the formatter in that case.
 */
function SupplierDetails({ supplier, summary }: SupplierDetailsProps) {
  // Credit days are compared with null because 0 is a real value: a truth test would drop it,
  // while here it still goes through daysText. A missing payment mode passes through without a
  // translation being looked up.
  const { creditDays, defaultPaymentMode: mode } = supplier;
  // The key on CounterpartyCard makes React build a new card when the supplier changes, so state
  // held for the previous one is not carried over.
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4">
      <RecordFigures>
        <RecordFigure
          label={translate("suppliers.viewModal.totalPurchases")}
          value={formatRupeesRounded(summary?.lifetimePurchases)}
          sub={translate("customers.viewModal.lifetime")}
        />
        <RecordFigure
          label={translate("suppliers.viewModal.orders")}
          value={summary ? String(summary.orderCount) : "-"}
          sub={translate("suppliers.viewModal.purchaseOrders")}
        />
        <RecordFigure
          label={translate("suppliers.viewModal.avgOrder")}
          value={formatRupeesRounded(summary?.avgOrderValue)}
          sub={translate("suppliers.viewModal.perOrder")}
        />
        <RecordFigure
          label={translate("suppliers.viewModal.partnerSince")}
          value={formatDateIN(new Date(supplier.createdAt), { month: "short", year: "numeric" })}
          sub={translate("suppliers.viewModal.onRecord")}
        />
      </RecordFigures>
      <div className="grid gap-x-8 sm:grid-cols-2">
        <DetailBlock
          label={translate("words.contact")}
          facts={[
            ["suppliers.form.phone", supplier.phone, { mono: true }],
            ["suppliers.form.email", supplier.email],
            ["words.address", joined(supplier.addressLine1, supplier.addressLine2, supplier.area)],
            ["suppliers.form.city", joined(supplier.city, supplier.state)],
          ]}
        />
        <DetailBlock
          label={translate("suppliers.viewModal.business")}
          facts={[
            ["suppliers.import.colCompany", supplier.companyName],
            ["suppliers.form.gstin", supplier.gstin, { mono: true }],
            ["suppliers.viewModal.pan", null],
            ["suppliers.form.creditDays", creditDays === null ? null : daysText(creditDays)],
            ["suppliers.form.sectionPayment", mode && translate(`suppliers.paymentMode.${mode}`)],
          ]}
        />
      </div>
      <CounterpartyCard key={supplier.id} side="supplier" id={supplier.id} />
    </div>
  );
}
