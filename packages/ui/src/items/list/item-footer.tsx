import { OFFLINE_LIST_LIMIT } from "#ui/data/offline-read.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListFooter } from "#ui/kit/list/bars.tsx";
import type { ItemRows } from "./use-item-rows.ts";

/** How much of the catalogue is in view, and the way to more. */
export function ItemFooter({ list }: { list: ItemRows }) {
  const { rows, counts, tab, isOffline, more } = list;
  const total = counts?.[tab];
  const noun = (total ?? rows.length) === 1 ? "inventory.list.itemOne" : "inventory.list.itemMany";
  return (
    <ListFooter>
      {translate("inventory.list.showing")} {rows.length}
      {total !== undefined && ` ${translate("inventory.list.of")} ${total}`} {translate(noun)}
      {isOffline && rows.length >= OFFLINE_LIST_LIMIT && (
        <span className="text-warning-ink">{translate("common.offlineMode.capped")}</span>
      )}
      <span role="alert" className="ml-auto text-danger-ink">
        {more?.hasFailed && translate("inventory.list.loadError")}
      </span>
      {more && (
        <Button
          type="button"
          variant="ghost"
          size="sm"
          loading={more.isLoading}
          onClick={more.load}
          {...guideId("inventory.item-list.load-more-btn")}
        >
          {translate("common.loadMore")}
        </Button>
      )}
    </ListFooter>
  );
}
