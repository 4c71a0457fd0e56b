/*
 * Shows the search dialog and leads from typed text to an opened record. The text passes a
 * debounce and, with the chosen scope, feeds the query, whose groups are flattened into one list
 * for the arrow keys. Enter only notes that a result is wanted; an effect opens the active one as
 * soon as the answer belongs to the text in the field. Opening stores the search, closes the
 * palette and goes on only if the dialogs beneath may be left.
 */
import { type KeyboardEvent, useEffect, useId, useRef, useState } from "react";
import {
  SEARCH_MAX_QUERY_LENGTH,
  SEARCH_TYPE_PERMISSIONS,
  type SearchResult,
  type SearchScope,
  searchScopesFor,
} from "#shared/commerce/search.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { mayLeaveDialogs } from "#ui/kit/record/departure.ts";
import { KeyCap } from "#ui/kit/shortcuts/key-cap.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import { useWayTo } from "#ui/session/places.ts";
import { PaletteResults, RecentSearches } from "./palette-results.tsx";
import { useCommandPalette, useRecentSearches } from "./palette-store.ts";
import { isSearchable, useGlobalSearch } from "./queries.ts";
import { searchResultPaths } from "./result.ts";

export const SEARCH_DEBOUNCE_MS = 200;

/**
 * Sets the order of the tabs. Those that the person's permissions do not offer are left out when
 * they are drawn.
 */
export const SEARCH_SCOPE_TABS = ["all", "invoices", "items", "customers", "suppliers", "expenses"] as const;

/** Finds a bill, an item or a person from wherever one is. */
export function CommandPalette() {
  const { open, closePalette } = useCommandPalette();
  return (
    <Modal
      bare
      open={open}
      onClose={closePalette}
      ariaLabel={translate("search.palette.title")}
      panelClassName="mt-[10vh] flex max-h-[calc(100%-10vh)]! w-full max-w-140 flex-col self-start"
    >
      <Palette />
    </Modal>
  );
}

function Palette() {
  const wayTo = useWayTo();
  const can = usePermissionChecker();
  const listId = useId();
  const inputRef = useRef<HTMLInputElement>(null);
  const { closePalette } = useCommandPalette();
  const { rememberSearch } = useRecentSearches();
  const [text, setText] = useState("");
  const [scope, setScope] = useState<SearchScope>("all");
  const search = useDebouncedValue(text, SEARCH_DEBOUNCE_MS);
  const answer = useGlobalSearch(search, scope);
  // The index is kept together with the search and scope it was picked in, so nothing has to reset
  // it: index 3 picked for "ri" no longer counts once the search is "ric".
  const [chosen, setChosen] = useState({ search, scope, index: 0 });
  const [isAwaited, setAwaited] = useState(false);

  // A search that is too short gives an empty list, even if the query still holds an earlier
  // answer.
  const results = (isSearchable(search) && answer.data?.groups.flatMap((group) => group.results)) || [];
  // Another search starts at its first result.
  const active = chosen.search === search && chosen.scope === scope ? chosen.index : 0;
  // The index runs through all groups: with one bill and one item they are 0 and 1.
  const setActive = (index: number) => setChosen({ search, scope, index });
  // The results of the search before stay until the next ones come.
  const isAnswered = search === text && !answer.isFetching;
  const offered = searchScopesFor(Object.values(SEARCH_TYPE_PERMISSIONS).filter(can));

  // The cursor returns to the field because the click took it away, and the keys are meant to go
  // on from there.
  function searchAgain(recent: string) {
    setText(recent);
    inputRef.current?.focus();
  }

  async function open(result: SearchResult) {
    // The results belong to the debounced search, so that is what is stored; the raw text serves
    // only while the search is empty.
    rememberSearch(search || text);
    // Has to come before the palette closes: React empties the ref once the input is gone. The
    // promise is awaited only after closing, so a question from a dialog is not covered by the
    // palette.
    const mayLeave = mayLeaveDialogs(inputRef.current);
    closePalette();
    // If the result has no way for this person, the palette is closed and the screen stays as it
    // is.
    if (await mayLeave) wayTo(...searchResultPaths(result))?.();
  }

  // Whoever types a bill number and Enter at once gets that bill, not the first one of the search before.
  useEffect(() => {
    // The effect has no dependency list and looks again after every render, so it sees the current
    // results. It waits while the debounce lags behind the text or a request is under way.
    if (!isAwaited || !isAnswered) return;
    // Lowered before opening, or the next render would open the result again. An answer without
    // results uses up the Enter as well.
    setAwaited(false);
    if (results[active]) void open(results[active]);
  });

  function handleKey(event: KeyboardEvent) {
    // Only Enter in the field counts; on a tab or the close button it keeps its usual effect.
    if (event.key === "Enter" && event.target === inputRef.current) {
      event.preventDefault();
      return setAwaited(true);
    }
    // Any key but the two arrows gives undefined and keeps its normal work.
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step || results.length === 0) return;
    event.preventDefault();
    // The length is added because % keeps the minus sign. With two results, up from 0 gives (0 - 1
    // + 2) % 2 = 1, and down from 1 gives (1 + 1 + 2) % 2 = 0.
    setActive((active + step + results.length) % results.length);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys of the field work from the tabs too.
    <div className="flex min-h-0 flex-col" onKeyDown={handleKey}>
      <div className="flex h-12 flex-none items-center gap-2 px-4">
        <Icon name="search" className="text-ink-3" />
        <input
          ref={inputRef}
          role="combobox"
          aria-expanded={results.length > 0}
          aria-controls={listId}
          aria-label={translate("search.palette.placeholder")}
          placeholder={translate("search.palette.placeholder")}
          autoComplete="off"
          spellCheck={false}
          maxLength={SEARCH_MAX_QUERY_LENGTH}
          className="h-full min-w-0 flex-1 text-read outline-0"
          value={text}
          onChange={(event) => {
            setText(event.target.value);
            // Typing on takes back an Enter that still waits, so a result for the longer text does
            // not open unasked.
            setAwaited(false);
          }}
          // A screen that gets its answer behind the search may want the cursor.
          onBlur={({ currentTarget, relatedTarget }) => {
            // Takes the cursor back only when it goes to something inside the main area; a move to
            // anywhere else is left alone.
            if (relatedTarget?.closest("main")) currentTarget.focus();
          }}
          {...guideId("search.global-search.input")}
        />
        <PlainButton
          aria-label={translate("search.palette.esc")}
          className="flex rounded-(--radius-sm) hover:bg-hover"
          onClick={closePalette}
          guide="search.global-search.close-btn"
        >
          <KeyCap>{translate("search.palette.esc")}</KeyCap>
        </PlainButton>
      </div>
      <div
        role="tablist"
        aria-label={translate("search.palette.scopeLabel")}
        className="flex h-8 flex-none border-b border-line px-4"
      >
        {SEARCH_SCOPE_TABS.filter((name) => offered.includes(name)).map((name) => (
          <TabPill
            key={name}
            label={translate(`search.scope.${name}`)}
            active={name === scope}
            onClick={() => {
              setScope(name);
              // The click put the focus on the tab. Back in the field, typing and Enter work on at
              // once.
              inputRef.current?.focus();
            }}
            guide="search.global-search.scope-tab"
          />
        ))}
      </div>
      <div className="max-h-90 min-h-0 overflow-y-auto p-1">
        {isSearchable(search) ? (
          <PaletteResults
            answer={answer}
            search={search}
            listId={listId}
            active={active}
            onPoint={setActive}
            onOpen={open}
          />
        ) : (
          <RecentSearches onChoose={searchAgain} />
        )}
      </div>
    </div>
  );
}
