import { OFFLINE_LIST_LIMIT } from "#ui/data/offline-read.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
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
    <LoadMoreFooter list={list} loadMoreGuide={`${PARTY_LISTS[section].guide}.load-more`}>
      {translate(`${section}.list.showing`)} {shown}
      {total !== undefined && ` ${translate(`${section}.list.of`)} ${total}`} {noun}
      {isOffline && shown >= OFFLINE_LIST_LIMIT && (
        <span className="text-warning-ink">{translate("common.offlineMode.capped")}</span>
      )}
    </LoadMoreFooter>
  );
}
