import { useState } from "react";
import { formatDateIN, shopTime } from "#shared/rules/business-date.ts";
import { NextInvoiceByScan } from "#ui/billing/opening/next-invoice.tsx";
import { useBillList, useBillSummary } from "#ui/data/bills.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { OFFLINE_LIST_LIMIT, useOfflineMode } from "#ui/data/offline-read.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { sameJson } from "#ui/kit/filters/saved-filters.ts";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { untick } from "#ui/kit/list/ticks.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { unfiltered } from "#ui/lists/filters.tsx";
import { RecordList, useRecordList } from "#ui/lists/record-list.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { ActionIcon, menuOf } from "../actions.tsx";
import { NewDocumentButton } from "../new-document-button.tsx";
import { BillsBulkBar } from "./bulk-bar.tsx";
import { BillDetailDrawer } from "./detail/bill-drawer.tsx";
import { BillDetailModal } from "./detail/bill-modal.tsx";
import { BILLS } from "./list.tsx";
import { BillsEmptyState } from "./list-notices.tsx";
import { billListQuery } from "./query.ts";
import { BillsSummaryStrip } from "./summary-strip.tsx";
import { type OfferedActions, useBillActions } from "./use-bill-actions.tsx";

/** The shop's register of invoices. */
export function BillsListScreen() {
  const today = formatDateIN(shopTime(), {
    weekday: "long",
    day: "numeric",
    month: "long",
  });
  usePageHeader({ title: BILLS.title, meta: today });
  const isOffline = useOfflineMode();
  const canSeeFigures = usePermission("reports.view");

  const shown = useRecordList(BILLS);
  const { state, ticks } = shown;
  const { search, sought, range, filters, sort, order } = state;
  const record = useRecordBesideList("bill");
  const { opened, close } = record;
  const [expanded, setExpanded] = useState<string | null>(null);
  // A link has led to another bill, which would open under the large one.
  if (opened && expanded) setExpanded(null);
  const actions = useBillActions((id) => {
    // Nothing is closed but the deleted bill itself.
    if (id === opened) close();
    setExpanded((now) => (now === id ? null : now));
    untick(ticks, id);
  });

  const searched = { search: sought || null };
  // A number that is typed is looked for on every day, unless a period was chosen for it.
  const isEveryDay = searched.search !== null && range === BILLS.first.range;
  const { from, to } = useDateRange(isEveryDay ? { preset: "all" } : range);
  const query = isOffline ? searched : { ...billListQuery(filters), ...searched, dateFrom: from, dateTo: to };
  const list = useRows(useBillList({ ...query, sort, order }));
  const bills = list.rows;
  const summary = useBillSummary(query, { enabled: canSeeFigures });
  // The browser may be online and the shop's server away all the same.
  const isStale = isOffline || list.isStale;

  const isCapped = isStale && bills.length >= OFFLINE_LIST_LIMIT;
  const isNarrowed = state.isFiltered || range.preset !== "all";
  const isAsOpened = range === BILLS.first.range && sameJson(filters, state.saved.resting);
  const narrowedBy = () => {
    if (search !== "") return "choice";
    if (isStale || !isNarrowed) return "nothing";
    return isAsOpened ? "today" : "choice";
  };
  /** The text goes last: it is what was looked for. */
  const clearFilters = () => {
    if (!isNarrowed) state.setSearch("");
    state.setFilters(unfiltered(BILLS.filters));
    state.setRange({ preset: "all" });
  };

  return (
    <div className="flex min-h-0 flex-1">
      <NextInvoiceByScan />
      <RecordList
        shown={shown}
        list={list}
        opening={record}
        isOffline={isStale}
        // The counter's own copy does not know who sold.
        unused={isStale ? ["salesperson"] : []}
        tabs={[
          canSeeFigures && !isStale && !summary.isLoadingError && (
            <BillsSummaryStrip
              key="summary"
              summary={summary.data}
              isToday={range.preset === "today" && !isEveryDay}
            />
          ),
        ]}
        create={
          <NewDocumentButton
            label={translate("billing.bills.newBill")}
            menuLabel={translate("billing.bills.newBillTypePick")}
            screens={["pos", "quick", "invoice"]}
            usual={(label) => ({ label, icon: "check" })}
            guide="billing.bills.new-bill"
          />
        }
        actions={(bill) => (
          <NeedsConnection active={isStale} className="relative">
            <span className="inline-flex items-center">
              <BillRowActions actions={actions.offer(bill)} />
            </span>
          </NeedsConnection>
        )}
        notice={<BillsEmptyState narrowedBy={narrowedBy()} onClear={clearFilters} />}
        footer={
          <>
            {(list.hasNextPage || isCapped) && (
              <LoadMoreFooter list={list}>
                {isCapped && translate("common.offlineMode.capped")}
              </LoadMoreFooter>
            )}
            <BillsBulkBar ticks={ticks} list={list} />
          </>
        }
      />
      {opened && (
        <BillDetailDrawer
          id={opened}
          row={bills.find(({ id }) => id === opened)}
          actions={actions}
          onExpand={() => {
            close();
            setExpanded(opened);
          }}
          onClose={close}
        />
      )}
      {expanded && <BillDetailModal id={expanded} actions={actions} onClose={() => setExpanded(null)} />}
      {actions.dialogs}
    </div>
  );
}

function BillRowActions({ actions }: { actions: OfferedActions }) {
  const { restore, recordPayment, startReturn, share } = actions;
  if (restore) return <ActionIcon action={restore} guide="billing.bills.row-restore-btn" />;
  return (
    <>
      <ActionIcon action={recordPayment} guide="billing.bills.record-payment-btn" />
      <ActionIcon action={startReturn} guide="billing.bills.row-return-btn" />
      <ActionIcon action={share} guide="billing.bills.row-share-btn" />
      <RowMenu
        guide="billing.bills.row-more-btn"
        menuGuide="billing.bills.row-more-menu"
        items={menuOf(
          [actions.edit, actions.duplicate, actions.print, actions.downloadPdf],
          [actions.deleteDraft, actions.void],
        )}
      />
    </>
  );
}
