/*
 * Shows a search field, the found items with checkboxes, and the chosen ones as chips that can be
 * removed. `ChoiceList` only draws what it is given: `MultiSelectList` narrows a complete list by
 * name in the browser, while a caller that searches elsewhere passes its finds and, until they
 * arrive, `waiting`. Ticking, unticking and removing a chip all go through `onToggle`, and nothing
 * changes on screen until the caller passes a new choice.
 */
import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import type { Choice } from "#ui/data/choices.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { enterRowsFromSearch } from "#ui/kit/list/keyboard-rows.ts";
import { nameHolds } from "#ui/lib/names.ts";

interface MultiSelectListProps {
  items: readonly Choice[];
  /** Ids. */
  selected: readonly string[];
  /**
   * Called alike for adding and removing; the caller tells which from whether the id is already
   * selected.
   */
  onToggle: (id: string) => void;
  searchPlaceholder: string;
  /** Stands in place of the chosen ones. */
  /** Said while none is ticked. */
  noneLabel?: string;
  guide?: string;
}

/**
 * The search narrows only `shown`, so chips stay in view when their checkboxes are filtered out.
 * Chips follow the order of `items`, not of ticking, and a selected id that isn't among `items`
 * gets no chip and doesn't count towards the limit.
 */
export function MultiSelectList({ items, selected, onToggle, ...look }: MultiSelectListProps) {
  const [search, setSearch] = useState("");
  return (
    <ChoiceList
      {...look}
      search={search}
      onSearch={setSearch}
      shown={items.filter((item) => nameHolds(item.name, search))}
      chosen={items.filter((item) => selected.includes(item.id))}
      onToggle={({ id }) => onToggle(id)}
    />
  );
}

interface ChoiceListProps extends Pick<MultiSelectListProps, "searchPlaceholder" | "noneLabel" | "guide"> {
  search: string;
  onSearch: (text: string) => void;
  /** What was found. */
  shown: readonly Choice[];
  /**
   * A choice may stand here with an empty name while its name isn't known; its chip then says that
   * it is loading.
   */
  chosen: readonly Choice[];
  /** Until something is found: why nothing is there yet. */
  waiting?: { error: unknown } | undefined;
  /**
   * Gets the whole choice rather than its id, so that `SoughtList` can remember it before passing
   * the id on.
   */
  onToggle: (choice: Choice) => void;
}

/** A list can be narrowed to so many at once. */
const MOST_CHOSEN = 50;

/** A search, what it found to tick, and what is chosen. */
export function ChoiceList(props: ChoiceListProps) {
  const { search, onSearch, shown, chosen, waiting, onToggle, searchPlaceholder, noneLabel, guide } = props;
  // Compared by id, since the same choice may be a different object in `shown` and in `chosen`.
  const isChosen = (item: Choice) => chosen.some(({ id }) => id === item.id);
  // At 50 the unticked boxes are locked, while ticked ones and chips still work, so the user can
  // get back to 49. The comparison also holds if more than 50 are passed in.
  const isFull = chosen.length >= MOST_CHOSEN;
  return (
    <div className="flex flex-col gap-2">
      <div className="field-box flex h-7 items-center gap-1.5">
        <Icon name="search" className="text-ink-3" />
        <input
          aria-label={searchPlaceholder}
          placeholder={searchPlaceholder}
          autoComplete="off"
          className="field-bare h-full"
          value={search}
          onChange={(event) => onSearch(event.target.value)}
          onKeyDown={enterRowsFromSearch}
          {...guideId(guide)}
        />
      </div>
      <div className="-mx-1 max-h-39 overflow-y-auto px-1">
        {shown.map((item) => (
          <CheckboxInput
            key={item.id}
            data-kb-row=""
            label={<span className="truncate">{item.name}</span>}
            className="flex! h-6.5 rounded-(--radius-sm) px-1 hover:bg-hover"
            checked={isChosen(item)}
            disabled={isFull && !isChosen(item)}
            onChange={() => onToggle(item)}
          />
        ))}
        {shown.length === 0 && <p className="py-1 text-ink-3">{emptyText(waiting)}</p>}
      </div>
      {isFull && (
        <p role="status" className="text-label text-warning-ink">
          {translate("common.filters.mostChosen", { max: MOST_CHOSEN })}
        </p>
      )}
      {chosen.length === 0 ? (
        <p className="text-label text-ink-3">{noneLabel ?? translate("common.filters.noneSelected")}</p>
      ) : (
        <div className="flex flex-wrap gap-1">
          {chosen.map((item) => (
            <span
              key={item.id}
              className="inline-flex h-6 min-w-0 items-center gap-1 rounded-(--radius) border border-line-strong pr-0.5 pl-2 text-label"
            >
              <span className="truncate">{item.name || translate("common.loading")}</span>
              <PlainButton
                aria-label={translate("common.remove")}
                className="inline-flex size-5 flex-none items-center justify-center rounded-(--radius-sm) text-ink-3 hover:text-ink"
                onClick={() => onToggle(item)}
              >
                <Icon name="close" size={14} />
              </PlainButton>
            </span>
          ))}
        </div>
      )}
    </div>
  );
}

/**
 * Asked only when `shown` is empty. Without `waiting` the search is over and found nothing; with
 * it, an error is told if there is one, and otherwise the list is still loading.
 */
function emptyText(waiting: ChoiceListProps["waiting"]): string {
  if (!waiting) return translate("common.filters.noMatches");
  return waiting.error ? errorText(waiting.error) : translate("common.loading");
}
