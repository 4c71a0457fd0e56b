import { useState } from "react";
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { resolveDateRange } from "#ui/kit/dates/range.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { RecordProfile } from "#ui/kit/record/profile.tsx";
import { PartyProfileActions } from "#ui/parties/profile-actions.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { CommissionPayDialog } from "../payout/pay-dialog.tsx";
import { COMMISSION_TYPE_LABELS, versionInForce } from "../plan-terms.ts";
import { SalespersonStatusBadge } from "../status-badge.tsx";
import { SalespersonBillsTab } from "./bills-tab.tsx";
import { SalespersonDetailsTab } from "./details-tab.tsx";
import { SalespersonPlanTab } from "./plan-tab.tsx";

const GUIDE = "salespersons.salesperson-modal";
const SALESPERSON_VIEW_TABS = ["details", "bills", "commission"] as const;

interface SalespersonViewModalProps {
  person: SalespersonResponse;
  onClose: () => void;
  onStep: (by: 1 | -1) => void;
  onEdit: (() => void) | undefined;
  /** A button shows for each of these that is given. */
  onArchive: (() => void) | undefined;
  onDelete: (() => void) | undefined;
}

/** What a salesperson sold and earned. */
export function SalespersonViewModal(props: SalespersonViewModalProps) {
  const { person, onClose, onStep, ...actions } = props;
  const canPay = usePermission("commission.pay");
  const [tab, setTab] = useState<(typeof SALESPERSON_VIEW_TABS)[number]>("details");
  const [isPaying, setPaying] = useState(false);
  // Midnight may pass while the profile is open.
  const [month] = useState(() => resolveDateRange({ preset: "month" }));

  const stats = useRead(api.salespersons.stats, person.id).data;
  const planRead = useRead(api.commissionPlans.get, person.commissionPlanId);
  const plan = planRead.data;
  const versions = useRead(api.commissionPlans.versions, person.commissionPlanId).data;
  const earnings = useRead(api.commission.summary, {
    salespersonId: person.id,
    dateFrom: month.from,
    dateTo: month.to,
  }).data;
  const known = { stats, plan, earnings, effectiveFrom: versionInForce(versions)?.effectiveFrom ?? null };

  return (
    <RecordProfile
      name={person.name}
      facts={
        <>
          <span className="input-mono">{person.code}</span>
          <SalespersonStatusBadge status={person.status} />
          {plan && translate(COMMISSION_TYPE_LABELS[plan.type])}
        </>
      }
      actions={
        <PartyProfileActions
          status={person.status}
          onRecordPayment={canPay ? () => setPaying(true) : undefined}
          {...actions}
          paymentLabel={translate("salespersons.viewModal.recordPayment")}
          editLabel={translate("common.edit")}
          guide={GUIDE}
          paymentGuide={`${GUIDE}.pay-btn`}
        />
      }
      tabs={SALESPERSON_VIEW_TABS.map((name) => ({
        tab: name,
        label: translate(`salespersons.viewModal.tab.${name}`),
      }))}
      tab={tab}
      onTab={setTab}
      onClose={onClose}
      onStep={onStep}
      guide={GUIDE}
    >
      <div className="flex min-h-0 flex-1 flex-col overflow-y-auto">
        {tab === "details" && <SalespersonDetailsTab person={person} {...known} />}
        {tab === "bills" && <SalespersonBillsTab salespersonId={person.id} />}
        {tab === "commission" &&
          (person.commissionPlanId && !plan ? (
            <DetailPending error={planRead.error} refetch={planRead.refetch} />
          ) : (
            <SalespersonPlanTab {...known} />
          ))}
      </div>
      {isPaying && <CommissionPayDialog salespersonId={person.id} onClose={() => setPaying(false)} />}
    </RecordProfile>
  );
}
