/*
 * Puts the estimate list and the drawer of the opened estimate side by side. The list's state
 * yields the query, and the rows it returns feed both the table and the drawer's head. One set of
 * actions serves rows and drawer, and its dialogs are rendered here once. A stale list counts as
 * offline, which is passed to the row actions and hides the count in the footer.
 */
import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { useEstimateCounts, useEstimateList } from "#ui/data/estimates.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { LoadMoreFooter, shownText } from "#ui/kit/list/load-more-footer.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { RecordList, useRecordList } from "#ui/lists/record-list.tsx";
import { ESTIMATE_DRAWER_PARAM } from "#ui/paths/sales.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { ActionIcon, menuOf } from "../actions.tsx";
import { NewDocumentButton } from "../new-document-button.tsx";
import { EstimateDetailDrawer } from "./detail-drawer.tsx";
import { ESTIMATES } from "./list.tsx";
import { type EstimateOffers, useEstimateActions } from "./use-estimate-actions.tsx";

/**
 * Taken from the list's description, so the guide names here share its prefix and change with it.
 */
const { guide: GUIDE } = ESTIMATES;

export function EstimatesListScreen() {
  // Until the counts arrive the header has no text beside its title, and the footer passes on an
  // undefined total.
  const { data: counts } = useEstimateCounts();
  usePageHeader({
    title: ESTIMATES.title,
    meta: counts && `${counts.open} ${translate("estimates.list.openSuffix")}`,
  });
  const shown = useRecordList(ESTIMATES);
  const list = useRows(useEstimateList(shown.query));
  const isOffline = list.isStale;

  const record = useRecordBesideList(ESTIMATE_DRAWER_PARAM);
  // `opened` can name an estimate that is not among the loaded rows, as with a link to an old one.
  // The search for its row then gives undefined and the drawer's head waits for its own read.
  const { opened, close } = record;
  // The id is compared with the one on show, so an action that ends late does not close the drawer
  // of another estimate opened meanwhile.
  const actions = useEstimateActions((id) => {
    if (id === opened) close();
  });

  return (
    <div className="flex min-h-0 flex-1">
      <RecordList
        shown={shown}
        list={list}
        opening={record}
        isOffline={isOffline}
        create={
          <NewDocumentButton
            docType="estimate"
            label={translate("estimates.list.newEstimate")}
            menuLabel={translate("estimates.list.newEstimateTypePick")}
            screens={["invoice", "pos", "quick"]}
            usual={(label) => ({ label: `${label} •` })}
            guide={`${GUIDE}.new-estimate`}
          />
        }
        actions={(estimate: EstimateResponse) => (
          <EstimateRowActions offers={actions.offer(estimate, isOffline)} isOffline={isOffline} />
        )}
        footer={
          <LoadMoreFooter list={list} loadMoreGuide={`${GUIDE}.load-more`}>
            {list.data &&
              !isOffline &&
              shownText(list.rows.length, counts?.all, translate("estimates.list.estimates"))}
          </LoadMoreFooter>
        }
      />
      {opened && (
        <EstimateDetailDrawer
          estimateId={opened}
          row={list.rows.find(({ id }) => id === opened)}
          actions={actions}
          onClose={close}
        />
      )}
      {actions.dialogs}
    </div>
  );
}

/**
 * Share and edit are wrapped in `NeedsConnection`, while convert, print and download are not, so
 * an estimate can still be billed and printed offline. Delete forms its own menu group.
 */
function EstimateRowActions({ offers, isOffline }: { offers: EstimateOffers; isOffline: boolean }) {
  // Without this capability the share button is left out altogether, not merely disabled.
  const canShare = useEditionCapability("publicSharing");
  const { share, convert, edit, print, downloadPdf } = offers;
  // Convert and edit share this reason.
  const whyInert = translate("estimates.list.alreadyConverted");
  return (
    <>
      {canShare && (
        <NeedsConnection active={isOffline}>
          <ActionIcon action={share} guide={`${GUIDE}.row-share`} />
        </NeedsConnection>
      )}
      <ActionIcon action={convert} guide={`${GUIDE}.row-convert`} whyInert={whyInert} />
      <NeedsConnection active={isOffline}>
        <ActionIcon action={edit} guide={`${GUIDE}.row-edit`} whyInert={whyInert} />
      </NeedsConnection>
      <RowMenu size={28} guide={`${GUIDE}.row-more`} items={menuOf([print, downloadPdf], [offers.delete])} />
    </>
  );
}
