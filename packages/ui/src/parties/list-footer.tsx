import { OFFLINE_LIST_LIMIT } from "#ui/data/offline-read.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListFooter } from "#ui/kit/list/bars.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface PartyListFooterProps {
  section: PartySection;
  shown: number;
  total: number | undefined;
  list: { hasNextPage: boolean; isFetchingNextPage: boolean; fetchNextPage: () => unknown };
  isOffline?: boolean;
}

/** How much of the list is in view, and the way to more. */
export function PartyListFooter(props: PartyListFooterProps) {
  const { section, shown, total, list, isOffline = false } = props;
  const noun = translate(`${section}.list.${(total ?? shown) === 1 ? "one" : "many"}`);
  return (
    <ListFooter>
      {translate(`${section}.list.showing`)} {shown}
      {total !== undefined && ` ${translate(`${section}.list.of`)} ${total}`} {noun}
      {isOffline && shown >= OFFLINE_LIST_LIMIT && (
        <span className="text-warning-ink">{translate("common.offlineMode.capped")}</span>
      )}
      {list.hasNextPage && (
        <Button
          type="button"
          variant="ghost"
          size="sm"
          className="ml-auto"
          disabled={list.isFetchingNextPage}
          onClick={() => void list.fetchNextPage()}
          {...guideId(`${PARTY_LISTS[section].guide}.load-more`)}
        >
          {translate(list.isFetchingNextPage ? "common.loading" : "common.loadMore")}
        </Button>
      )}
    </ListFooter>
  );
}
