/*
 * Draws one salesperson's profile with three tabs, and the bills tab as a table of commission
 * entries. The reads for statistics, plan, plan versions and the month's earnings sit in the outer
 * component, so they start whichever tab is open, and their results travel as one bundle to the
 * details and commission tabs. The bills tab reads for itself once it is opened. Stepping to
 * another person and closing are left to the caller, while the open tab and the payout dialog are
 * local state.
 */
import { useState } from "react";
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCommissionEntries } from "#ui/data/commission.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { resolveDateRange } from "#ui/kit/dates/range.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { RecordProfile } from "#ui/kit/record/profile.tsx";
import { formatCellDate } from "#ui/lib/date-format.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { PartyProfileActions, type ProfileActions } from "#ui/parties/profile-actions.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { CommissionPayDialog } from "../payout/pay-dialog.tsx";
import { versionInForce } from "../plan-terms.ts";
import { SalespersonStatusBadge } from "../status-badge.tsx";
import { SalespersonDetailsTab } from "./details-tab.tsx";
import { SalespersonPlanTab } from "./plan-tab.tsx";

/**
 * Root of the guide ids: the one for the pay button becomes
 * "salespersons.salesperson-modal.pay-btn".
 */
const GUIDE = "salespersons.salesperson-modal";
/**
 * The order here is the order of the tabs. Each name also ends a translation key, so a new tab
 * needs a label under "salespersons.viewModal.tab" and a branch of its own in the body below.
 */
const SALESPERSON_VIEW_TABS = ["details", "bills", "commission"] as const;

interface SalespersonViewModalProps extends ProfileActions {
  person: SalespersonResponse;
  onClose: () => void;
  onStep: (by: 1 | -1) => void;
}

/** What a salesperson sold and earned. */
export function SalespersonViewModal(props: SalespersonViewModalProps) {
  // What is left in `actions` goes on to the profile buttons as it came, so a new prop that is not
  // meant for them has to be taken out here.
  const { person, onClose, onStep, ...actions } = props;
  // Without this permission the payment handler is passed as undefined.
  const canPay = usePermission("commission.pay");
  const [tab, setTab] = useState<(typeof SALESPERSON_VIEW_TABS)[number]>("details");
  const [isPaying, setPaying] = useState(false);
  // Midnight may pass while the profile is open.
  const [month] = useState(() => resolveDateRange({ preset: "month" }));

  const stats = useRead(api.salespersons.stats, person.id).data;
  // Kept whole, unlike the other reads: the commission tab needs its error and refetch as long as
  // there is no plan to show.
  const planRead = useRead(api.commissionPlans.get, person.commissionPlanId);
  const plan = planRead.data;
  const versions = useRead(api.commissionPlans.versions, person.commissionPlanId).data;
  // The month comes from state, so a new render asks for the same dates, and the sum keeps to the
  // month in which the profile was opened.
  const earnings = useRead(api.commission.summary, {
    salespersonId: person.id,
    dateFrom: month.from,
    dateTo: month.to,
  }).data;
  // The first three may be undefined while their reads are under way; `effectiveFrom` falls back
  // to null when no version in force is found.
  const known = { stats, plan, earnings, effectiveFrom: versionInForce(versions)?.effectiveFrom ?? null };

  // A plan id without a plan means that the read is pending or has failed, so the commission tab
  // shows the waiting state with a way to retry. Somebody without a plan id gets the tab at once,
  // as there is nothing to wait for.
  return (
    <RecordProfile
      name={person.name}
      facts={
        <>
          <span className="input-mono">{person.code}</span>
          <SalespersonStatusBadge status={person.status} />
          {plan && translate(`commission.type.${plan.type}`)}
        </>
      }
      actions={
        <PartyProfileActions
          status={person.status}
          onRecordPayment={canPay ? () => setPaying(true) : undefined}
          {...actions}
          paymentLabel={translate("words.recordPayment")}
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

/** The latest bills that earned commission. */
function SalespersonBillsTab({ salespersonId }: { salespersonId: string }) {
  const read = useCommissionEntries({ salespersonId, sort: "date", order: "desc" });
  const { isPending } = read;
  // Just the first page is used and no further one is asked for; sorted newest first, that page
  // holds the latest bills.
  const entries = read.data?.pages[0]?.items ?? [];
  // This comes before the check for emptiness: a first load that failed has no entries either, and
  // would otherwise read as somebody who earned nothing.
  if (read.isLoadingError) return <LoadFailed error={read.error} refetch={read.refetch} />;
  if (!isPending && entries.length === 0) {
    return (
      <ListNotice
        icon="commission"
        title={translate("commission.ledger.empty")}
        hint={translate("salespersons.viewModal.billsEmptyHint")}
      />
    );
  }
  // While the read is pending `entries` is empty, and skeleton rows stand under the real headings;
  // their `cols` has to match the five head cells. A reversed entry stays in the list, but faded.
  return (
    <Table rows="compact">
      <TableHead>
        <tr>
          <TableHeadCell>{translate("words.date")}</TableHeadCell>
          <TableHeadCell>{translate("commission.ledger.colBill")}</TableHeadCell>
          <TableHeadCell>{translate("words.customer")}</TableHeadCell>
          <TableHeadCell align="right">{translate("salespersons.viewModal.billsAmount")}</TableHeadCell>
          <TableHeadCell align="right">{translate("words.commission")}</TableHeadCell>
        </tr>
      </TableHead>
      <TableBody>
        {isPending && <TableSkeletonRows cols={5} />}
        {entries.map((entry) => (
          <TableRow key={entry.id} className={entry.status === "reversed" ? "opacity-65" : undefined}>
            <TableCell>{formatCellDate(entry.earnedAt)}</TableCell>
            <TableCell className="input-mono">{entry.billNumber ?? "-"}</TableCell>
            <TableCell>{entry.customerName ?? "-"}</TableCell>
            <TableCell align="right">{formatRupeesTrim(entry.basisAmount)}</TableCell>
            <TableCell align="right" className="font-medium">
              {formatRupeesTrim(entry.commissionAmount)}
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}
