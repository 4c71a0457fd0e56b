/*
 * Draws the foot of a list, which is either the bar for ticked rows or the count with the way to
 * more. The component subscribes to the tick store, so the first tick brings the bar and clearing
 * the ticks brings the count back. Both forms are handed the same `list`. Without `onBulkEdit` the
 * count stays, even with rows ticked.
 */
import { useStore } from "zustand";
import { OFFLINE_LIST_LIMIT } from "#ui/data/offline-read.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LoadMoreFooter, type PagedList } from "#ui/kit/list/load-more-footer.tsx";
import { BulkSelectionBar } from "#ui/kit/list/selection-bar.tsx";
import type { Ticks } from "#ui/kit/list/ticks.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface PartyListFooterProps {
  section: PartySection;
  ticks: Ticks;
  shown: number;
  /**
   * While it is undefined the count leaves out its "of" part.
   */
  total: number | undefined;
  /**
   * With `firstPage` undefined no count is written, so a list that has not loaded does not claim
   * to show 0.
   */
  list: PagedList & { firstPage: unknown };
  /** Takes the ticked rows to the grid, for those who may. */
  onBulkEdit: (() => void) | undefined;
  isOffline: boolean;
}

/** How much of the list is in view, and the way to more; with rows ticked, what can be done with them. */
export function PartyListFooter(props: PartyListFooterProps) {
  const { section, ticks, shown, total, list, onBulkEdit, isOffline } = props;
  const { guide } = PARTY_LISTS[section];
  // Read above the early return, because a hook has to run on every render.
  const ticked = useStore(ticks);
  if (onBulkEdit && ticked.length > 0) {
    return (
      <NeedsConnection active={isOffline} className="contents!">
        <BulkSelectionBar
          count={ticked.length}
          label={translate(`${section}.list.selected`)}
          onEdit={onBulkEdit}
          onClear={() => ticks.setState([], true)}
          list={list}
          guide={guide}
        />
      </NeedsConnection>
    );
  }
  // The noun goes by the total where there is one: 1 shown of 40 takes "many", 1 of 1 takes "one".
  // A total of 0 is kept by `??` and takes "many".
  const noun = translate(`${section}.list.${(total ?? shown) === 1 ? "one" : "many"}`);
  return (
    <LoadMoreFooter list={list} loadMoreGuide={`${guide}.load-more`}>
      {list.firstPage !== undefined &&
        [
          `${translate(`${section}.list.showing`)} ${shown}`,
          total !== undefined && `${translate(`${section}.list.of`)} ${total}`,
          noun,
        ]
          .filter(Boolean)
          .join(" ")}
      {isOffline && shown >= OFFLINE_LIST_LIMIT && (
        <span className="text-warning-ink">{translate("common.offlineMode.capped")}</span>
      )}
    </LoadMoreFooter>
  );
}
