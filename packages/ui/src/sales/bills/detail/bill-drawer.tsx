import type { ListedBill } from "#ui/data/bills.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { useDrawer } from "#ui/kit/overlay/drawer.ts";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { DetailLine } from "#ui/kit/record/detail-line.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { DetailTabs } from "#ui/kit/record/detail-tabs.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ESTIMATE_ROUTES } from "#ui/paths/sales.ts";
import { ActionButton, menuOf } from "#ui/sales/actions.tsx";
import { DocumentItems } from "#ui/sales/document-items.tsx";
import { DocumentTotals } from "#ui/sales/document-totals.tsx";
import { PlaceLink } from "#ui/session/place-link.tsx";
import { billDay } from "../bill-day.ts";
import { BillPaymentPill } from "../payment-pill.tsx";
import type { BillActions } from "../use-bill-actions.tsx";
import { BillActivity } from "./activity.tsx";
import { DetailBanners } from "./banners.tsx";
import { BillBranchLine, BillCustomer, BillSeriesLine } from "./bill-facts.tsx";
import { BillDocumentDetails } from "./document-details.tsx";
import { BillPayments } from "./payments.tsx";
import { BillReturnsSummary } from "./returns.tsx";
import { BalanceDueBox } from "./settlement.tsx";
import { type ShownBill, useBillDetail } from "./use-bill-detail.ts";
import { useDetailTabs } from "./use-detail-tabs.ts";

interface BillDetailDrawerProps {
  id: string;
  /** The bill's row: its number stands there before the rest is read. */
  row: ListedBill | undefined;
  actions: BillActions;
  onExpand: () => void;
  onClose: () => void;
}

/** One bill beside the list, which keeps the focus: the arrow keys leaf from bill to bill. */
export function BillDetailDrawer({ id, row, actions, onExpand, onClose }: BillDetailDrawerProps) {
  const { shown, stale, error, refetch } = useBillDetail(id);
  const { panelProps } = useDrawer<HTMLElement>(onClose);
  const { tab, setTab, showReturns } = useDetailTabs();
  const head = shown?.bill ?? row;
  const offered = shown ? actions.offer(shown.bill) : {};
  const number = head?.billNumber ?? head?.draftNumber ?? translate("billing.bills.detailTitle");

  return (
    <aside
      ref={panelProps.ref}
      aria-label={number}
      className="flex w-90 flex-none flex-col border-l border-line"
    >
      <header className="flex h-9.5 flex-none items-center gap-2 border-b border-line pr-2 pl-4">
        <h2 className="truncate text-title font-semibold">{number}</h2>
        {head && <BillPaymentPill bill={head} />}
        <span className="flex-1" />
        <IconButton
          icon="expand"
          label={translate("billing.bills.expandView")}
          guide="billing.bills.detail-expand"
          onClick={onExpand}
        />
        <IconButton
          icon="close"
          label={translate("common.close")}
          guide="billing.bills.detail-close"
          onClick={onClose}
        />
      </header>
      <div className="flex h-10.5 flex-none items-center border-b border-line pr-3 pl-4">
        <DetailTabs tab={tab} onTab={setTab} guide="billing.bills.detail-tab" />
        <span className="flex-1" />
        <NeedsConnection active={stale}>
          <ActionButton action={offered.recordPayment} guide="billing.bills.detail-record-payment" />
        </NeedsConnection>
      </div>
      {shown ? (
        <>
          <DetailBanners shown={shown} stale={stale} actions={offered} onShowReturns={showReturns} />
          <div className="min-h-0 flex-1 overflow-y-auto p-4">
            {tab === "summary" ? <BillSummaryPane shown={shown} /> : <BillActivity shown={shown} />}
          </div>
        </>
      ) : (
        <DetailPending error={error} refetch={refetch} />
      )}
      {shown && shown.bill.status !== "voided" && (
        <footer className="flex h-13 flex-none items-center gap-2 border-t border-line px-4">
          <NeedsConnection active={stale}>
            <ActionButton action={offered.startReturn} guide="billing.bills.detail-return" />
          </NeedsConnection>
          <ActionButton action={offered.print} guide="billing.bills.detail-print" shortcut="completePrint" />
          <NeedsConnection active={stale}>
            <span className="flex items-center gap-2">
              <ActionButton action={offered.share} guide="billing.bills.detail-share" />
              <RowMenu
                guide="billing.bills.detail-more-btn"
                menuGuide="billing.bills.detail-more-menu"
                items={menuOf(
                  [offered.edit, offered.downloadPdf, offered.duplicate],
                  [offered.deleteDraft, offered.void],
                )}
              />
            </span>
          </NeedsConnection>
        </footer>
      )}
    </aside>
  );
}

/** A bill at a glance, beside the list. */
function BillSummaryPane({ shown }: { shown: ShownBill }) {
  const { bill, returns } = shown;
  const { convertedFromEstimateId, convertedFromEstimateNumber } = bill;
  return (
    <>
      <BalanceDueBox bill={bill} />
      <DetailBlock label={translate("billing.bills.invoiceDetails")}>
        <DetailLine label={translate("billing.pos.date")}>
          {Object.values(billDay(bill)).join(" · ")}
        </DetailLine>
        <DetailLine label={translate("billing.pos.billType")}>
          {translate("billing.bills.posInvoice")}
        </DetailLine>
        <BillBranchLine bill={bill} />
        <BillSeriesLine bill={bill} />
        <DetailLine label={translate("billing.bills.statusLabel")}>
          {translate(`billing.bills.status.${bill.status}`)}
        </DetailLine>
        {convertedFromEstimateId && convertedFromEstimateNumber && (
          <DetailLine label={translate("billing.bills.fromEstimate")}>
            <PlaceLink
              to={ESTIMATE_ROUTES.estimate(convertedFromEstimateId)}
              {...guideId("billing.bills.summary-from-estimate")}
            >
              {convertedFromEstimateNumber}
            </PlaceLink>
          </DetailLine>
        )}
      </DetailBlock>
      <DetailBlock label={translate("billing.pos.customer")}>
        <BillCustomer bill={bill} guide="billing.bills.summary-customer" />
      </DetailBlock>
      <BillDocumentDetails bill={bill} />
      <DocumentItems items={bill.items} charges={bill.charges} />
      <div className="mb-4.5">
        <DocumentTotals document={bill} gst={translate("billing.pos.gst")} />
      </div>
      <BillPayments shown={shown} />
      <BillReturnsSummary returns={returns} />
    </>
  );
}
