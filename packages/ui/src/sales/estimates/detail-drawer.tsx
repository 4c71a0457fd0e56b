/*
 * Shows one estimate in a drawer with a summary, its activity, a link to its bill and the actions
 * open to the user. The estimate is read by id; until it arrives, the list row supplies number and
 * status for the head, while panes and footer wait. The footer's offers come from the `actions`
 * object, which is given the estimate and whether the read is stale. The activity pane joins the
 * estimate's own dates with its edit log.
 */
import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import type { EstimateDetailResponse, EstimateResponse } from "#shared/commerce/estimates.ts";
import { ActivityList } from "#ui/activity/activity-list.tsx";
import { editEntries } from "#ui/activity/edit-entries.ts";
import { oldestFirst, type TimelineEntry } from "#ui/activity/entry.ts";
import { useActivity } from "#ui/data/activity.ts";
import { isBilled, useEstimate } from "#ui/data/estimates.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { RecordDrawer } from "#ui/kit/record/record-drawer.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { PlaceLink } from "#ui/session/place-link.tsx";
import { ActionButton, menuOf } from "../actions.tsx";
import { EstimateStatusPill } from "./status-pill.tsx";
import { EstimateSummaryTab } from "./summary-tab.tsx";
import type { EstimateActions, EstimateOffers } from "./use-estimate-actions.tsx";

const GUIDE = "estimates.estimate-list";

interface EstimateDetailDrawerProps {
  estimateId: string;
  /** The estimate's row: its number stands there before the rest is read. */
  row: EstimateResponse | undefined;
  /**
   * Made by the list screen, which also renders its dialogs; the drawer only asks it for offers.
   */
  actions: EstimateActions;
  onClose: () => void;
}

export function EstimateDetailDrawer({ estimateId, row, actions, onClose }: EstimateDetailDrawerProps) {
  // The estimate sits in `data` inside the answer, next to `stale`, which the footer takes as the
  // sign of being offline.
  const { data: read, error, refetch } = useEstimate(estimateId);
  const estimate = read?.data;
  // The full read wins over the row once it is there. With neither, the title falls back to the
  // name of the page and no badge is shown.
  const head = estimate ?? row;
  return (
    <RecordDrawer
      title={head?.estimateNumber ?? translate("nav.estimates")}
      badge={head && <EstimateStatusPill status={head.status} />}
      onClose={onClose}
      problem={error && { error, refetch, title: translate("estimates.drawer.loadError") }}
      panes={
        estimate
          ? {
              // Each pane is a function, so its element, and with it the activity query, comes
              // into being only when the drawer calls for that pane.
              summary: () => <EstimateSummaryTab estimate={estimate} />,
              activity: () => <EstimateActivityTab estimate={estimate} />,
            }
          : null
      }
      banner={
        estimate?.convertedBillId && (
          <p className="border-b border-line bg-success-soft px-4 py-2">
            {translate("estimates.list.convertedTo")}{" "}
            <PlaceLink
              to={BILLING_ROUTES.bill(estimate.convertedBillId)}
              {...guideId(`${GUIDE}.converted-invoice-link`)}
            >
              {estimate.convertedBillNumber ?? translate("estimates.drawer.convertedInvoice")}
            </PlaceLink>
          </p>
        )
      }
      footer={
        read && (
          <DrawerActions
            offers={actions.offer(read.data, read.stale)}
            billed={isBilled(read.data)}
            isOffline={read.stale}
          />
        )
      }
      guides={{
        panel: `${GUIDE}.detail-drawer`,
        close: `${GUIDE}.detail-close`,
        tabs: `${GUIDE}.detail-tab`,
      }}
    />
  );
}

interface DrawerActionsProps {
  offers: EstimateOffers;
  /**
   * Disables the convert button and swaps its title for the reason.
   */
  billed: boolean;
  isOffline: boolean;
}

/**
 * Without a convert offer the button is left out; for a billed estimate that still has one, it
 * stays visible but disabled. Print stands outside `NeedsConnection` and share inside it, because
 * only share is tied to the connection here. Delete gets a menu group of its own, apart from edit
 * and download.
 */
function DrawerActions({ offers, billed, isOffline }: DrawerActionsProps) {
  const { convert, print, share, edit, downloadPdf } = offers;
  return (
    <>
      {convert && (
        <Button
          variant="ghost"
          title={billed ? translate("estimates.list.alreadyConverted") : convert.label}
          disabled={billed}
          icon="convert"
          onClick={convert.onSelect}
          guide={`${GUIDE}.convert-btn`}
        >
          {translate("estimates.list.convertShort")}
        </Button>
      )}
      <ActionButton action={print} guide={`${GUIDE}.print-btn`} />
      <NeedsConnection active={isOffline}>
        <ActionButton action={share} guide={`${GUIDE}.share-btn`} />
      </NeedsConnection>
      <RowMenu
        guide={`${GUIDE}.detail-more-btn`}
        menuGuide={`${GUIDE}.detail-more-menu`}
        items={menuOf([edit, downloadPdf], [offers.delete])}
      />
    </>
  );
}

/** What happened to an estimate, oldest first. `trail` are its edits. */
function estimateTimeline(
  estimate: EstimateDetailResponse,
  trail: readonly ActivityEntry[],
): TimelineEntry[] {
  const { createdByName, createdAt, convertedBillId, updatedAt } = estimate;
  // The creation entry is built from the estimate itself, so the timeline has at least one entry
  // even when the trail is empty.
  const entries: TimelineEntry[] = [
    { tone: "green", title: translate("estimates.drawer.actCreated"), actor: createdByName, at: createdAt },
    ...editEntries(trail, translate("estimates.drawer.actEdited")),
  ];
  // A bill id is the sign of a conversion. The entry takes its time from the last update and names
  // no actor.
  if (convertedBillId) {
    entries.push({
      tone: "blue",
      title: translate("estimates.drawer.actConverted"),
      at: updatedAt,
    });
  }
  // Up to here the order is creation, edits, conversion, whatever their times, so the sort has to
  // follow the last push.
  return oldestFirst(entries);
}

/**
 * With an `editCount` of 0 the hook gets null instead of an id, but is still called, since React
 * needs the same hooks on each render. An answer that is not there becomes an empty trail.
 */
function EstimateActivityTab({ estimate }: { estimate: EstimateDetailResponse }) {
  // Only an edited estimate has a trail of its own.
  const trail = useActivity("estimate", estimate.editCount > 0 ? estimate.id : null).data?.entries ?? [];
  return <ActivityList entries={estimateTimeline(estimate, trail)} />;
}
