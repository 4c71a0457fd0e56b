import type { SearchResult } from "#shared/commerce/search.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LookupRow, Matched } from "#ui/kit/popover/lookup.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { SEARCH_RESULT_GROUPS, searchResultDetail, searchResultTitle } from "./result.ts";

interface SearchResultRowProps {
  result: SearchResult;
  search: string;
  showBranch: boolean;
  active: boolean;
  onSelect: () => void;
  onHover: () => void;
}

export function SearchResultRow({
  result,
  search,
  showBranch,
  active,
  onSelect,
  onHover,
}: SearchResultRowProps) {
  const detail = searchResultDetail(result, showBranch);
  return (
    <LookupRow
      current={active}
      onChoose={onSelect}
      onPoint={onHover}
      guide="search.global-search.result-row"
      className="h-11 gap-3"
    >
      <span className="flex w-7 flex-none justify-center text-ink-2">
        {result.type === "customer" ? (
          <Avatar className="size-7 text-cap" name={result.title} />
        ) : (
          <Icon name={SEARCH_RESULT_GROUPS[result.type].icon} />
        )}
      </span>
      <span className="flex min-w-0 flex-1 flex-col">
        <span className="truncate">
          <Matched text={searchResultTitle(result)} search={search} />
        </span>
        {detail && <span className="truncate text-label text-ink-3">{detail}</span>}
      </span>
      {active && <Icon name="arrowRight" className="text-ink-2" />}
    </LookupRow>
  );
}
