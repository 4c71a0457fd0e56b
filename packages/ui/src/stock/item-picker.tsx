/*
 * Searches active items while the user types and hands one picked item to the caller. The trimmed
 * text passes through a delay into the item query, and the answer is filtered and cut to a short
 * list. A scanner presses Enter before its answer is there, so that Enter is remembered and
 * settled by an effect once the results for the same text arrive. Keyboard, pointer and effect all
 * end in the same pick step, which empties the field before it tells the caller.
 */
import { type KeyboardEvent, type Ref, useEffect, useId, useImperativeHandle, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { useItemList } from "#ui/data/items.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useLastKnown } from "#ui/items/use-last-known.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { onFocusLeave } from "#ui/kit/fields/focus-leave.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Lookup, LookupRow, Matched } from "#ui/kit/popover/lookup.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { stockOnHand } from "./stock-on-hand.ts";

/**
 * Applied after the filtering, so excluded or untracked items take none of the 20 places.
 */
const ITEM_PICKER_RESULT_LIMIT = 20;
/**
 * An Enter whose results are still awaited does not wait for this delay.
 */
const SEARCH_DEBOUNCE_MS = 250;

export interface ItemPickerHandle {
  focus: () => void;
  clear: () => void;
}

interface ItemPickerProps {
  ref?: Ref<ItemPickerHandle>;
  onPick: (item: ItemWithCostResponse) => void;
  /** Items that are there already, and not offered again. */
  excludeIds: ReadonlySet<string>;
  placeholder: string;
  guide: string;
  className?: string;
  /** Shows the name of the picked item in place of an empty field. */
  keepTextOnPick?: boolean;
  /**
   * Leaves out items whose stock is not tracked.
   */
  trackedOnly?: boolean;
  showBarcode?: boolean;
  autoFocus?: boolean;
  /** What the user typed; a pick does not count. */
  onTextChange?: (text: string) => void;
}

/**
 * An empty display name falls back to the plain name too, not only a missing one.
 */
const itemName = (item: ItemWithCostResponse) => item.displayName || item.name;

/** Whether a row that an earlier search has left may be chosen by its name; a number may be another item's code. */
const isMeant = (item: ItemWithCostResponse, typed: string) =>
  !/^\d+$/.test(typed) && itemName(item).toLowerCase().includes(typed.toLowerCase());

/** Finds one active item by its name, its code or its barcode. */
export function ItemPicker(props: ItemPickerProps) {
  const { ref, onPick, excludeIds, placeholder, guide, className, trackedOnly, showBarcode, autoFocus } =
    props;
  const boxRef = useRef<HTMLDivElement>(null);
  const inputRef = useRef<HTMLInputElement>(null);
  const listId = useId();
  const [text, setText] = useState("");
  // Not enough to show the list: there must also be text other than blanks.
  const [isOpen, setOpen] = useState(false);
  const [highlight, setHighlight] = useState(0);
  /** Entered before its results were there, as a scanner does. */
  const [entered, setEntered] = useState("");

  // Searching and comparing use the trimmed text, while the field keeps what was typed, blanks
  // included.
  const typed = text.trim();
  const settled = useDebouncedValue(typed, SEARCH_DEBOUNCE_MS);
  // Once Enter is remembered for exactly this text, the query goes out at once instead of after
  // the delay. If another character follows, the two differ again and the delay applies. An
  // emptied field matches the empty remembered text, so it too is taken over at once.
  const asked = entered === typed ? typed : settled;
  const { data, isPending, error } = useItemList({ search: asked, status: "active" });
  // While a new search is pending, these can still be the rows of the one before, so isCurrent has
  // to be asked before they are trusted as the answer.
  const items = useLastKnown(data, isPending)?.pages.flatMap((page) => page.items) ?? [];
  const results = items
    .filter((item) => !excludeIds.has(item.id) && (item.trackInventory || !trackedOnly))
    .slice(0, ITEM_PICKER_RESULT_LIMIT);
  // Both parts are needed: during the delay there may be data, but for an older text; after it the
  // text is right, but the answer may not have come.
  const isCurrent = asked === typed && data !== undefined;
  const isListed = isOpen && typed !== "";
  // A highlight beyond the end of a list that has become shorter falls back to the first row; with
  // no results this is undefined.
  const current = results[highlight] ?? results[0];

  const clear = () => {
    setText("");
    setOpen(false);
    setHighlight(0);
  };
  useImperativeHandle(ref, () => ({ focus: () => inputRef.current?.focus(), clear }));

  // The order matters: clear empties the text, and the name set after it wins when the caller
  // wants it kept. Forgetting the remembered Enter keeps the effect from picking again.
  const pick = (item: ItemWithCostResponse) => {
    clear();
    if (props.keepTextOnPick) setText(itemName(item));
    setEntered("");
    onPick(item);
  };

  // Compares the whole code exactly, among the listed results only, so an excluded item is not
  // found even by its barcode.
  const withCode = () => results.find((item) => item.barcode === typed || item.itemCode === typed);
  // It has no dependency list and so runs after each render, always with that render's results and
  // pick function. The guard lets it through only when Enter was remembered, the text is unchanged
  // and its results are there.
  useEffect(() => {
    if (!entered || entered !== typed || !isCurrent) return;
    // Cleared before the match is looked for, so one Enter is settled once, also when no code
    // fits; the results then stay for the user to choose from.
    setEntered("");
    // Nobody has seen these results yet: only the very code may choose.
    const item = withCode();
    if (item) pick(item);
  });

  const handleKey = (event: KeyboardEvent) => {
    // During composition with an input method, Enter confirms the characters and must not choose
    // an item.
    if (event.nativeEvent.isComposing) return;
    if (!isListed) {
      // A second Enter after a scan must not lead away from the search.
      if (event.key === "Enter") event.preventDefault();
      return;
    }
    // The index stops at both ends instead of wrapping: with 3 results it goes no further than 2.
    if (event.key === "ArrowDown") setHighlight(Math.min(highlight + 1, results.length - 1));
    else if (event.key === "ArrowUp") setHighlight(Math.max(highlight - 1, 0));
    else if (event.key === "Enter") {
      // An exact code beats the highlighted row. Otherwise that row counts if the results are
      // current or its name contains the text: with "crack" typed over rows left by "cra",
      // "Crackers" can be taken at once, while "4006" waits for its own results.
      const item = withCode() ?? (isCurrent || (current && isMeant(current, typed)) ? current : undefined);
      // Without an item, Enter is remembered only while results are outstanding; when they are
      // there and nothing fits, it does nothing.
      if (item) pick(item);
      else if (!isCurrent) setEntered(typed);
    } else return;
    // Reached only for the arrows and Enter, so other keys keep their usual effect in the field.
    event.preventDefault();
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the list closes when the focus leaves the whole box.
    <div
      ref={boxRef}
      onBlur={onFocusLeave(() => setOpen(false))}
      className={classList("field-box flex h-8 items-center gap-2", className)}
    >
      <Icon name="search" className="text-ink-3" />
      <input
        ref={inputRef}
        role="combobox"
        aria-label={placeholder}
        aria-expanded={isListed}
        aria-controls={isListed ? listId : undefined}
        aria-activedescendant={isListed && current ? `${listId}-${current.id}` : undefined}
        placeholder={placeholder}
        autoComplete="off"
        spellCheck={false}
        // biome-ignore lint/a11y/noAutofocus: the first item is typed or scanned here.
        autoFocus={autoFocus}
        className="field-bare h-full text-ellipsis"
        value={text}
        onChange={({ target }) => {
          setText(target.value);
          setOpen(true);
          // The rows are about to change, so an old position would point at an unrelated item.
          setHighlight(0);
          props.onTextChange?.(target.value);
        }}
        onFocus={() => setOpen(true)}
        onKeyDown={handleKey}
        {...guideId(guide)}
      />
      {showBarcode && <Icon name="barcode" className="text-ink-3" />}
      <Lookup
        anchorRef={boxRef}
        open={isListed}
        onClose={() => setOpen(false)}
        label={placeholder}
        id={listId}
        guide={`${guide}-results`}
        watch={results.length}
      >
        {results.map((item, position) => (
          <LookupRow
            key={item.id}
            id={`${listId}-${item.id}`}
            current={item === current}
            onPoint={() => setHighlight(position)}
            onChoose={() => pick(item)}
            className="h-auto! py-1"
          >
            <span className="min-w-0 flex-1">
              <span className="block truncate">
                <Matched text={itemName(item)} search={asked} />
              </span>
              <span className="input-mono block text-label text-ink-3">{item.itemCode}</span>
            </span>
            <span className="text-ink-2">{stockOnHand(item)}</span>
          </LookupRow>
        ))}
        {results.length === 0 && (
          <p className="flex min-h-8 items-center px-2 text-ink-2">
            {isCurrent ? (
              translate("inventory.bulkStock.noMatches")
            ) : error ? (
              <span className="text-danger-ink">{errorText(error)}</span>
            ) : (
              <Spinner size="sm" />
            )}
          </p>
        )}
      </Lookup>
    </div>
  );
}
