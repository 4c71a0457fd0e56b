import { translate } from "#ui/i18n/translate.ts";
import { LoadMoreFooter, type PagedList } from "#ui/kit/list/load-more-footer.tsx";

interface LoadedRowsFooterProps {
  shown: number;
  /** Nothing while nobody knows. */
  total: number | undefined;
  noun?: string;
  list: PagedList;
  guide?: string;
}

/** "Showing 50 of 120", and the way to more. */
export const LoadedRowsFooter = ({ shown, total, noun, list, guide }: LoadedRowsFooterProps) => (
  <LoadMoreFooter list={list} loadMoreGuide={guide}>
    {total !== undefined &&
      `${translate("purchasing.list.showing")} ${shown} ${translate("purchasing.list.of")} ${total} ${noun ?? ""}`}
  </LoadMoreFooter>
);
