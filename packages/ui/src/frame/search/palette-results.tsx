import type { SearchResult } from "#shared/commerce/search.ts";
import { errorText } from "#ui/api/errors.ts";
import { useBranches } from "#ui/data/branches.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { useRecentSearches } from "./palette-store.ts";
import type { useGlobalSearch } from "./queries.ts";
import { SEARCH_RESULT_GROUPS } from "./result.ts";
import { SearchResultRow } from "./search-result-row.tsx";

interface PaletteResultsProps {
  answer: ReturnType<typeof useGlobalSearch>;
  search: string;
  listId: string;
  active: number;
  onPoint: (index: number) => void;
  onOpen: (result: SearchResult) => void;
}

export function PaletteResults({ answer, search, listId, active, onPoint, onOpen }: PaletteResultsProps) {
  const showBranch = (useBranches().data?.branches.length ?? 0) > 1;
  const { data, error, isFetching, isCurrent } = answer;
  const results = data?.groups.flatMap((group) => group.results) ?? [];
  if (results.length === 0) {
    if (isFetching) return null;
    // A search that failed has found nothing out: who believes "no matches" adds a customer twice.
    if (error) return <Note title={errorText(error)} />;
    return <Note title={translate("common.noMatches")} text={translate("search.empty.hint")} />;
  }
  return (
    <Answered isCurrent={isCurrent}>
      <div role="listbox" id={listId} aria-label={translate("search.palette.resultsLabel")}>
        {data?.groups.map((group) => (
          // biome-ignore lint/a11y/useSemanticElements: in a fieldset the rows count as buttons, not as options.
          <div key={group.type} role="group" aria-label={translate(SEARCH_RESULT_GROUPS[group.type].heading)}>
            <MenuSectionLabel>{translate(SEARCH_RESULT_GROUPS[group.type].heading)}</MenuSectionLabel>
            {group.results.map((result) => {
              const index = results.indexOf(result);
              return (
                <SearchResultRow
                  key={result.id}
                  result={result}
                  search={search}
                  showBranch={showBranch}
                  active={index === active}
                  onSelect={() => onOpen(result)}
                  onHover={() => onPoint(index)}
                />
              );
            })}
          </div>
        ))}
      </div>
      {data?.isOffline && (
        <p className="px-2 py-2 text-label text-ink-3">{translate("search.palette.offline")}</p>
      )}
      {data?.truncated && (
        <p className="px-2 py-2 text-label text-ink-3">{translate("search.palette.truncated")}</p>
      )}
    </Answered>
  );
}

/** What the box offers before anything is searched for. */
export function RecentSearches({ onChoose }: { onChoose: (text: string) => void }) {
  const { recents, clearRecents } = useRecentSearches();
  if (recents.length === 0) return <p className="px-2 py-3 text-ink-3">{translate("search.palette.hint")}</p>;
  return (
    <>
      <div className="flex items-center justify-between">
        <MenuSectionLabel>{translate("search.group.recent")}</MenuSectionLabel>
        <Button variant="subtle" size="sm" onClick={clearRecents} guide="search.global-search.clear-recents">
          {translate("common.clear")}
        </Button>
      </div>
      {recents.map((recent) => (
        <PlainButton
          key={recent}
          className="menu-row"
          onClick={() => onChoose(recent)}
          guide="search.global-search.recent-row"
        >
          <Icon name="search" className="text-ink-3" />
          <span className="truncate">{recent}</span>
        </PlainButton>
      ))}
    </>
  );
}

const Note = ({ title, text }: { title: string; text?: string }) => (
  <div role="status" className="px-2 py-3">
    <strong className="font-semibold">{title}</strong>
    {text && <p className="text-ink-2">{text}</p>}
  </div>
);
