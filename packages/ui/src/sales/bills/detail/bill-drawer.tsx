/*
 * Shows one bill in a drawer beside the list. The id drives the reading of the bill; until that is
 * done, the list row supplies the title and the badge, and the panes, banners and footer wait.
 * Once the bill is there, the actions offered for it are worked out in one place and shared among
 * the tab bar, the banners and the footer. Whatever needs the server is wrapped according to
 * whether the copy is stale.
 */
import type { ListedBill } from "#ui/data/bills.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { DetailFacts, DetailLine } from "#ui/kit/record/detail-line.tsx";
import { RecordDrawer } from "#ui/kit/record/record-drawer.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ESTIMATE_ROUTES } from "#ui/paths/sales.ts";
import { ActionButton, menuOf } from "#ui/sales/actions.tsx";
import { DocumentItems } from "#ui/sales/document-items.tsx";
import { DocumentTotals } from "#ui/sales/document-totals.tsx";
import { PlaceLink } from "#ui/session/place-link.tsx";
import { billDay } from "../bill-day.ts";
import { BillPaymentPill } from "../payment-pill.tsx";
import type { BillActions, OfferedActions } from "../use-bill-actions.tsx";
import { BillActivity } from "./activity.tsx";
import { DetailBanners } from "./banners.tsx";
import { BillBranchLine, BillCustomer, BillSeriesLine, billReferences } from "./bill-facts.tsx";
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
  /**
   * Carries dialogs of its own besides the offers. They are not drawn here, so whoever renders the
   * drawer must draw them too, as BillDetailHost does for the modal.
   */
  actions: BillActions;
  onExpand: () => void;
  onClose: () => void;
}

/** One bill beside the list, which keeps the focus: the arrow keys leaf from bill to bill. */
export function BillDetailDrawer({ id, row, actions, onExpand, onClose }: BillDetailDrawerProps) {
  const { shown, stale, error, refetch } = useBillDetail(id);
  // `showReturns` is split off because it belongs to the returns banner; the rest goes to the
  // drawer whole as its tabs.
  const { showReturns, ...tabs } = useDetailTabs();
  // The full bill wins over the row as soon as it is read. Both carry the number and what the
  // payment pill needs, so the head can change its source without changing its shape.
  const head = shown?.bill ?? row;
  // Offers depend on the bill itself, not on the row. Until it is read the object is empty and
  // each action reads as undefined.
  const offered = shown ? actions.offer(shown.bill) : {};
  // The title tries the bill number, then the draft number, then a general heading, so a draft
  // without a bill number still shows its own. The footer is dropped for a cancelled bill, whose
  // way back is the restore button in the banner. `problem` is filled only when there is an error,
  // and brings along the refetch for trying again.
  return (
    <RecordDrawer
      title={head?.billNumber ?? head?.draftNumber ?? translate("billing.bills.detailTitle")}
      badge={head && <BillPaymentPill bill={head} />}
      headAction={
        <IconButton
          icon="expand"
          label={translate("billing.bills.expandView")}
          guide="billing.bills.detail-expand"
          onClick={onExpand}
        />
      }
      onClose={onClose}
      problem={error && { error, refetch }}
      tabs={tabs}
      tabAction={
        <NeedsConnection active={stale}>
          <ActionButton action={offered.recordPayment} guide="billing.bills.detail-record-payment" />
        </NeedsConnection>
      }
      banner={
        shown && <DetailBanners shown={shown} stale={stale} actions={offered} onShowReturns={showReturns} />
      }
      panes={
        shown
          ? {
              // Passed as functions, so a pane's elements are made only when the drawer calls for
              // them. Null in place of the object says that there is no bill to show yet.
              summary: () => <BillSummaryPane shown={shown} />,
              activity: () => <BillActivity shown={shown} />,
            }
          : null
      }
      footer={shown && shown.bill.status !== "voided" && <DrawerActions offered={offered} stale={stale} />}
      guides={{ close: "billing.bills.detail-close", tabs: "billing.bills.detail-tab" }}
    />
  );
}

/**
 * Printing stands outside the connection wrappers, so a stale copy does not hold it back.
 * Returning, sharing and the whole menu are inside them. The menu takes two groups, which keeps
 * deleting and cancelling apart from editing, downloading and duplicating.
 */
const DrawerActions = ({ offered, stale }: { offered: OfferedActions; stale: boolean }) => (
  <>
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
  </>
);

/** A bill at a glance, beside the list. */
function BillSummaryPane({ shown }: { shown: ShownBill }) {
  const { bill, returns } = shown;
  // Both are needed for the link: the id makes its path, the number is its text. If either is
  // missing, the line is left out.
  const { convertedFromEstimateId, convertedFromEstimateNumber } = bill;
  // The date line joins the values of `billDay` in the order of its keys, so reordering them there
  // reorders the text here. The returns come from `shown`, beside the bill and not within it,
  // because they are read separately and may fail on their own.
  return (
    <>
      <BalanceDueBox bill={bill} />
      <DetailBlock
        label={translate("billing.bills.invoiceDetails")}
        facts={[
          ["billing.pos.date", Object.values(billDay(bill)).join(" · ")],
          ["billing.pos.billType", translate("billing.bills.posInvoice")],
        ]}
      >
        <BillBranchLine bill={bill} />
        <BillSeriesLine bill={bill} />
        <DetailFacts
          of={[["words.status", translate(`billing.bills.status.${bill.status}`)], ...billReferences(bill)]}
        />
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
