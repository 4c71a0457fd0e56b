/*
 * Puts together the screen that lists bills: the record list with its summary, row actions and
 * footer, a drawer for the bill opened beside it, and a large modal view. Search, filters and
 * period come from the list's state and are turned into one query, which feeds both the rows and
 * the summary. The drawer follows the record that is opened beside the list, the large view a
 * local id, and the two are not to be open together. Without the server the rows come from the
 * counter's own copy, and what that copy cannot answer is switched off.
 */
import { useState } from "react";
import type { BillListSummary } from "#shared/commerce/bills.ts";
import { formatDateIN, shopTime } from "#shared/rules/business-date.ts";
import { NextInvoiceByScan } from "#ui/billing/opening/next-invoice.tsx";
import { useBillList, useBillSummary } from "#ui/data/bills.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { OFFLINE_LIST_LIMIT, useOfflineMode } from "#ui/data/offline-read.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { sameJson } from "#ui/kit/filters/saved-filters.ts";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { untick } from "#ui/kit/list/ticks.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { formatCount, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { unfiltered } from "#ui/lists/filters.tsx";
import { RecordList, useRecordList } from "#ui/lists/record-list.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { ActionIcon, menuOf } from "../actions.tsx";
import { NewDocumentButton } from "../new-document-button.tsx";
import { BillsBulkBar } from "./bulk-bar.tsx";
import { BillDetailDrawer } from "./detail/bill-drawer.tsx";
import { BillDetailModal } from "./detail/bill-modal.tsx";
import { BILLS } from "./list.tsx";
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

  // Search, filters, period and ticks live in here; the screen derives the rest from them on each
  // render.
  const shown = useRecordList(BILLS);
  const { state, ticks } = shown;
  const { search, sought, range, filters } = state;
  const record = useRecordBesideList("bill");
  const { opened, close } = record;
  const [expanded, setExpanded] = useState<string | null>(null);
  // A link has led to another bill, which would open under the large one.
  if (opened && expanded) setExpanded(null);
  // One set of actions serves the rows, the drawer and the large view, and its dialogs are drawn
  // once, at the end of the screen, so a question does not depend on the row or view that asked
  // it.
  const actions = useBillActions((id) => {
    // Nothing is closed but the deleted bill itself.
    if (id === opened) close();
    // Compares with the value at the moment of the update, as a deletion may be answered after
    // another bill was enlarged.
    setExpanded((now) => (now === id ? null : now));
    untick(ticks, id);
  });

  // A number that is typed is looked for on every day, unless a period was chosen for it.
  const isEveryDay = sought !== "" && range === BILLS.first.range;
  // The period in the state is not touched by this: with "101" typed the query covers every day,
  // and once the text is cleared the opening period applies again. The comparison above is by
  // identity, so a period that was picked counts as chosen even if it equals the first one.
  const { from, to } = useDateRange(isEveryDay ? { preset: "all" } : range);
  // Sorting is split off because totals do not depend on it; a new order reads the rows again but
  // leaves the summary's query as it was.
  const { sort, order, ...asked } = shown.query;
  // Offline just the text is sent on; filters and period are left out.
  const query = isOffline ? { search: asked.search } : { ...asked, dateFrom: from, dateTo: to };
  const list = useRows(useBillList({ ...query, sort, order }));
  const bills = list.rows;
  // Not asked for without the permission to see figures.
  const summary = useBillSummary(query, { enabled: canSeeFigures });
  // The browser may be online and the shop's server away all the same.
  const isStale = isOffline || list.isStale;

  // As many rows as the limit allows means that there may be more which are not shown, so the
  // footer says so.
  const isCapped = isStale && bills.length >= OFFLINE_LIST_LIMIT;
  // Any period but "all" narrows the list, including the one it opens with.
  const isNarrowed = state.isFiltered || range.preset !== "all";
  const isAsOpened = range === BILLS.first.range && sameJson(filters, state.saved.resting);
  const narrowedBy = () => {
    // Text that was typed counts as a choice in every case, offline too; the lines below deal with
    // an empty search box.
    if (search !== "") return "choice";
    // Without the server an empty list is not blamed on filters or period.
    if (isStale || !isNarrowed) return "nothing";
    return isAsOpened ? "today" : "choice";
  };
  /** The text goes last: it is what was looked for. */
  const clearFilters = () => {
    // With filters or a period set, the first press drops those and keeps the text; if there is
    // still nothing, the next press finds `isNarrowed` false and empties the text as well.
    if (!isNarrowed) state.setSearch("");
    // Goes to no filters rather than back to the saved resting ones, which might be what hides the
    // bills.
    state.setFilters(unfiltered(BILLS.filters));
    state.setRange({ preset: "all" });
  };

  // The summary strip is left out without permission, without the server or after a failed first
  // load. The drawer's `row` is undefined when a link leads to a bill that is not among the loaded
  // rows, so the drawer must do with the id.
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
            // The drawer has to go as the large view comes: with both ids set, the check during
            // render would take the large view away again.
            close();
            // `opened` is still the id from the render in which the drawer was drawn, so closing
            // first does not lose it.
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
  // A bill that can be restored offers that alone; the other actions are not drawn beside it.
  if (restore) return <ActionIcon action={restore} guide="billing.bills.row-restore-btn" />;
  // Actions that are undefined leave no gap here, and the menu gets its separator only if both
  // groups have something in them.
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

interface BillsEmptyStateProps {
  /** "today" as the list opens: nobody has narrowed it. */
  narrowedBy: "nothing" | "today" | "choice";
  onClear: () => void;
}

/** No bills: none at all, none yet today, or none that the filters let through. */
function BillsEmptyState({ narrowedBy, onClear }: BillsEmptyStateProps) {
  // Both cases invite a first bill. "today" adds a way to every day, since older bills may well be
  // there.
  if (narrowedBy !== "choice") {
    const isToday = narrowedBy === "today";
    return (
      <ListNotice
        icon="receipt"
        title={translate(isToday ? "billing.bills.emptyToday" : "billing.bills.emptyTitle")}
        hint={translate("billing.bills.emptyHint")}
      >
        <FirstRecordButton />
        {isToday && (
          <Button variant="ghost" onClick={onClear}>
            {translate("billing.bills.showEveryDay")}
          </Button>
        )}
      </ListNotice>
    );
  }
  // Here bills may exist behind the text or filters, so the notice offers to clear them and not to
  // make a first one.
  return (
    <ListNotice
      title={translate("billing.bills.emptyFilteredTitle")}
      hint={translate("billing.bills.emptyFilteredHint")}
    >
      <Button variant="ghost" onClick={onClear} guide="billing.bills.clear-filters-btn">
        {translate("billing.bills.clearFilters")}
      </Button>
    </ListNotice>
  );
}

interface BillsSummaryStripProps {
  summary: BillListSummary | undefined;
  /** The list shows today's bills. */
  isToday: boolean;
}

/** What the bills of the list come to. */
function BillsSummaryStrip({ summary, isToday }: BillsSummaryStripProps) {
  // While the summary is loading the count is undefined, which takes the plural.
  const bills = translate(summary?.count === 1 ? "words.billOne" : "words.billMany");
  // A dash stands for a figure that is not known yet; a real zero such as "0.00" is formatted like
  // any other amount.
  const money = (amount: string | undefined) => (amount === undefined ? "-" : formatRupeesRounded(amount));
  return (
    // What finds no room wraps out of sight: a figure is shown whole or not at all.
    <div aria-live="polite" className="flex h-5 min-w-0 flex-1 flex-wrap overflow-hidden">
      <SummaryPill
        figure={summary ? formatCount(summary.count) : "-"}
        label={bills + (isToday ? translate("billing.bills.pillBillsScopedToday") : "")}
      />
      <SummaryPill figure={money(summary?.total)} label={translate("billing.bills.pillTotal")} />
      <SummaryPill
        figure={money(summary?.collected)}
        label={translate("billing.bills.pillCollected")}
        className="text-success-ink"
      />
      <SummaryPill
        figure={money(summary?.outstanding)}
        label={translate("billing.bills.pillOutstanding")}
        className="text-warning-ink"
      />
    </div>
  );
}

function SummaryPill(props: { figure: string; label: string; className?: string }) {
  const { figure, label, className } = props;
  // A given colour replaces the default ink rather than joining it. The height equals that of the
  // strip, so a pill that wraps lands wholly below the visible line.
  return (
    <span className="h-5 border-l border-line px-3 text-label/5 whitespace-nowrap text-ink-3 first:border-l-0 first:pl-0">
      <b className={classList("text-body font-semibold", className ?? "text-ink")}>{figure}</b> {label}
    </span>
  );
}
