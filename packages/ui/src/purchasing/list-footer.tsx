import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListFooter } from "#ui/kit/list/bars.tsx";

interface LoadedRowsFooterProps {
  shown: number;
  /** Nothing while nobody knows. */
  total: number | undefined;
  noun?: string;
  list: { hasNextPage: boolean; isFetchingNextPage: boolean; fetchNextPage: () => unknown };
  guide?: string;
}

/** "Showing 50 of 120", and the way to more. */
export function LoadedRowsFooter({ shown, total, noun, list, guide }: LoadedRowsFooterProps) {
  return (
    <ListFooter>
      {total !== undefined &&
        `${translate("purchasing.list.showing")} ${shown} ${translate("purchasing.list.of")} ${total} ${noun ?? ""}`}
      {list.hasNextPage && (
        <Button
          type="button"
          variant="ghost"
          size="sm"
          className="ml-auto"
          loading={list.isFetchingNextPage}
          onClick={() => void list.fetchNextPage()}
          {...(guide && guideId(guide))}
        >
          {translate("common.loadMore")}
        </Button>
      )}
    </ListFooter>
  );
}
