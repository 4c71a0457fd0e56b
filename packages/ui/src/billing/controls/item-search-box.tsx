/*
 * Draws the input for an item search and, anchored under it, a list of matches to be picked by key
 * or pointer. The text and the results belong to the search object that the caller passes in; the
 * state kept here is whether the list is open and which row is highlighted. Typing makes the
 * search follow the input, resets the highlight and reopens the list. Enter hands the highlighted
 * item to onPick or, while the results lag behind the text, hands the text to onCode.
 */
import {
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice } from "#shared/commerce/units.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { onFocusLeave } from "#ui/kit/fields/focus-leave.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Lookup, LookupRow, Matched } from "#ui/kit/popover/lookup.tsx";
import { KeyCap } from "#ui/kit/shortcuts/key-cap.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { POS_SHORTCUT_HINTS } from "../constants.ts";
import type { ItemSearch } from "./use-item-search.ts";

/**
 * The list is at most this many px high, and less in a low window: 600 px of window allow 348,
 * while at 800 px the share would be 464 and the 420 hold.
 */
const LIST_HEIGHT = 420;
const LIST_SHARE_OF_WINDOW = 0.58;

interface ItemSearchFieldProps {
  search: ItemSearch;
  /**
   * Called for Enter and for a chosen row alike. The field does not clear its text afterwards;
   * that is left to the caller.
   */
  onPick: (item: ItemWithCostResponse) => void;
  inputRef?: RefObject<HTMLInputElement | null>;
  /** Keys that the screen takes before the search does. */
  onKeyDown?: (event: KeyboardEvent<HTMLInputElement>) => void;
  onType?: (text: string) => void;
  /** Enter came before the results did: the text may be a whole code. */
  onCode?: (text: string) => void;
  /** Rows under the results. */
  footer?: ReactNode;
  placeholder?: string;
  className?: string;
  inputClassName?: string;
  showKbd?: boolean;
  showBarcode?: boolean;
  autoFocus?: boolean;
}

/** The field in which items are looked up, with what it finds under it. */
export function ItemSearchField({
  search,
  onPick,
  inputRef,
  onKeyDown,
  onType,
  onCode,
  footer,
  placeholder = translate("billing.pos.searchPlaceholder"),
  className,
  inputClassName,
  showKbd = true,
  showBarcode = true,
  autoFocus = false,
}: ItemSearchFieldProps) {
  const boxRef = useRef<HTMLDivElement>(null);
  const listId = useId();
  const [isOpen, setOpen] = useState(true);
  const [highlight, setHighlight] = useState(0);
  const { asked, items } = search;
  // The input already carries the search's own ref, so the caller's ref is pointed at the same
  // element here.
  useImperativeHandle<HTMLInputElement | null, HTMLInputElement | null>(
    inputRef,
    () => search.inputRef.current,
  );
  // The open flag starts as true, so the empty query is what keeps the list hidden at first.
  const isListed = isOpen && asked !== "";
  // Limited when it is read, because the results can shrink under a stored highlight: 5 with three
  // items left gives row 2.
  const current = Math.min(highlight, Math.max(items.length - 1, 0));

  function handleKey(event: KeyboardEvent<HTMLInputElement>) {
    // The caller sees the key first and claims it with preventDefault. Keys of an unfinished
    // input-method composition are passed over as well, since Enter there confirms characters and
    // not an item.
    onKeyDown?.(event);
    if (event.defaultPrevented || event.nativeEvent.isComposing) return;
    if (event.key === "ArrowDown") setHighlight(Math.min(current + 1, items.length - 1));
    else if (event.key === "ArrowUp") setHighlight(Math.max(current - 1, 0));
    else if (event.key === "Enter" && search.typed !== "") {
      // The rows may still answer an earlier text: the key must not take one of those.
      const item = isListed && search.isCurrent ? items[current] : undefined;
      // When the results are current but the list is closed or empty, neither branch runs: Enter
      // then picks nothing and just opens the list.
      if (item) onPick(item);
      else if (!search.isCurrent) {
        search.hurry();
        onCode?.(search.typed);
        // What is typed next is another item's.
        event.currentTarget.select();
      }
      setOpen(true);
    } else return;
    // Reached for the handled keys alone; all others have returned with their default action
    // intact. It keeps the arrows from moving the caret and Enter from submitting a surrounding
    // form.
    event.preventDefault();
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the list closes when the focus leaves the whole box.
    <div
      ref={boxRef}
      onBlur={onFocusLeave(() => setOpen(false))}
      className={classList("field-box flex h-9 items-center gap-2 text-read", className)}
    >
      <Icon name="search" className="text-ink-3" />
      <input
        ref={search.inputRef}
        onChange={() => {
          // The input gets no value prop: the element itself holds the text, so a typed character
          // appears without waiting for a render.
          search.follow();
          // Asked first: even a change to the same value costs a scanner's key its time.
          if (highlight !== 0) setHighlight(0);
          if (!isOpen) setOpen(true);
          onType?.(search.typed);
        }}
        onFocus={() => setOpen(true)}
        onKeyDown={handleKey}
        placeholder={placeholder}
        role="combobox"
        aria-label={placeholder}
        aria-expanded={isListed}
        aria-controls={isListed ? listId : undefined}
        aria-activedescendant={isListed && items[current] ? `${listId}-${items[current].id}` : undefined}
        autoComplete="off"
        // biome-ignore lint/a11y/noAutofocus: the next item is typed or scanned here.
        autoFocus={autoFocus}
        data-page-search=""
        className={classList("field-bare h-full", inputClassName)}
        {...guideId("billing.pos.search-input")}
      />
      {showKbd && <KeyCap>{POS_SHORTCUT_HINTS.search}</KeyCap>}
      {showBarcode && <Icon name="barcode" className="text-ink-3" />}
      <Lookup
        anchorRef={boxRef}
        open={isListed}
        onClose={() => setOpen(false)}
        label={placeholder}
        id={listId}
        maxHeight={Math.min(LIST_HEIGHT, window.innerHeight * LIST_SHARE_OF_WINDOW)}
        watch={items.length}
      >
        {items.map((item, index) => (
          <LookupRow
            key={item.id}
            id={`${listId}-${item.id}`}
            current={index === current}
            onPoint={() => setHighlight(index)}
            onChoose={() => onPick(item)}
            guide="billing.pos.search-result"
          >
            <span className="min-w-0 flex-1 truncate">
              <Matched text={item.name} search={asked} />
            </span>
            <span className="input-mono text-label text-ink-3">{item.itemCode}</span>
            <span className="w-20 text-right font-medium">₹{effectiveSellingPrice(item)}</span>
          </LookupRow>
        ))}
        {items.length === 0 && <EmptyList isSearching={search.isSearching} />}
        {footer}
      </Lookup>
    </div>
  );
}

/**
 * Takes the place of the rows when there are none. The spinner keeps it from claiming that nothing
 * was found while the search still runs.
 */
const EmptyList = ({ isSearching }: { isSearching: boolean }) => (
  <div className="flex h-8 items-center px-2 text-ink-2">
    {isSearching ? <Spinner size="sm" /> : translate("billing.pos.noResults")}
  </div>
);
