/*
 * Shows how many rows are loaded, the total of the current tab once its count is there, and a note
 * when the offline rows reach their limit.
 */
import { OFFLINE_LIST_LIMIT } from "#ui/data/offline-read.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import type { ItemRows } from "./use-item-rows.ts";

/** How much of the catalogue is in view, and the way to more. */
export function ItemFooter({ list }: { list: ItemRows }) {
  const { rows, counts, tab, isOffline } = list;
  const total = counts?.[tab];
  // The total decides the noun when it is known: 1 loaded row of 240 takes the plural, 1 row
  // without counts the singular.
  const noun = (total ?? rows.length) === 1 ? "inventory.list.itemOne" : "inventory.list.itemMany";
  return (
    <LoadMoreFooter list={list} loadMoreGuide="inventory.item-list.load-more-btn">
      {translate("inventory.list.showing")} {rows.length}
      {total !== undefined && ` ${translate("inventory.list.of")} ${total}`} {translate(noun)}
      {isOffline && rows.length >= OFFLINE_LIST_LIMIT && (
        <span className="text-warning-ink">{translate("common.offlineMode.capped")}</span>
      )}
    </LoadMoreFooter>
  );
}
