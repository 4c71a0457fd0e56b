import { type KeyboardEvent, useId, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { listPrice } from "#shared/commerce/units.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { onFocusLeave } from "#ui/kit/fields/focus-leave.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Lookup, LookupRow, Matched } from "#ui/kit/popover/lookup.tsx";
import { KeyCap } from "#ui/kit/shortcuts/key-cap.tsx";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { useReadFailure } from "#ui/session/permissions.ts";
import { ModelNote } from "./model-note.tsx";
import { type QuickAdd, QuickAddRow } from "./quick-add-row.tsx";
import { stockOnHand } from "./stock-on-hand.ts";
import { useEnteredOnce } from "./use-entered-once.ts";
import type { GoodsSearch } from "./use-goods-search.ts";

const NO_ACTIONS: readonly QuickAdd[] = [];
const LIST_HEIGHT = 420;
const LIST_SHARE_OF_WINDOW = 0.58;

const usualPrice = (item: ItemWithCostResponse) => listPrice(item, "sellingPrice") ?? item.sellingPrice;

export interface GoodsSearchLook {
  placeholder?: string;
  /** Of the field; its list has the same with "-results". */
  guide?: string;
  /** What stands beside a name: what it sells for, or how much there is. */
  shows?: "price" | "stock";
  /** What one sells for; the shop's usual price when left out. */
  priceOf?: (item: ItemWithCostResponse) => string;
  noMatches?: string;
  className?: string;
  showKbd?: boolean;
  showBarcode?: boolean;
  autoFocus?: boolean;
}

interface GoodsSearchFieldProps extends GoodsSearchLook {
  search: GoodsSearch;
  onPick: (item: ItemWithCostResponse) => Promise<void>;
  /** Keys that the screen takes before the search does. */
  onKeyDown?: (event: KeyboardEvent<HTMLInputElement>) => void;
  onType?: (text: string) => void;
  onPress?: () => void;
  /** Escape: nobody wants what was being sought. */
  onGiveUp?: () => void;
  /** Enter came before the results did: the text may be a whole code or name. */
  onEnter: (text: string) => Promise<void>;
  /** Under the results, and reached by the same keys. */
  actions?: readonly QuickAdd[];
}

/** The field in which items are looked up, with what it finds under it. */
export function GoodsSearchField({
  search,
  onPick,
  onKeyDown,
  onType,
  onPress,
  onGiveUp,
  onEnter,
  actions = NO_ACTIONS,
  placeholder = translate("billing.pos.searchPlaceholder"),
  guide,
  shows = "price",
  priceOf = usualPrice,
  noMatches = translate("billing.pos.noResults"),
  className,
  showKbd = true,
  showBarcode = true,
  autoFocus = false,
}: GoodsSearchFieldProps) {
  const boxRef = useRef<HTMLDivElement>(null);
  const listId = useId();
  const failureText = useReadFailure("inventory.view");
  const [isOpen, setOpen] = useState(true);
  const { asked, rows, current: mark, point } = search;
  const once = useEnteredOnce();
  const clicked = useEnteredOnce();
  const isListed = isOpen && asked !== "";
  // The first of the results waits for Enter; what stands under them waits for the arrow.
  const first = rows.length ? 0 : -1;
  const last = rows.length + actions.length - 1;
  /** The action that the arrows have led to: results that come then put no item under the mark. */
  const [actionAt, setActionAt] = useState(-1);
  const current = Math.min(actionAt < 0 ? first + mark : rows.length + actionAt, last);
  function lead(to: number) {
    // Before the list is open nobody has seen an action.
    setActionAt(isListed ? to - rows.length : -1);
    point(to - first);
  }
  // The keys of the page do not reach into a dialog.
  useShortcut("find", () => search.inputRef.current?.select(), {
    ownerRef: search.inputRef,
    enabled: showKbd,
  });

  function giveUp() {
    search.clear();
    onGiveUp?.();
  }

  function choose({ onSelect }: QuickAdd) {
    const typed = search.typed.trim();
    search.clear();
    onSelect(typed);
  }

  function handleKey(event: KeyboardEvent<HTMLInputElement>) {
    onKeyDown?.(event);
    if (event.defaultPrevented) return;
    const action = isListed ? actions[current - rows.length] : undefined;
    if (event.key === "ArrowDown") lead(Math.min(current + 1, last));
    else if (event.key === "ArrowUp") lead(Math.max(current - 1, first));
    else if (event.key === "Escape" && search.typed !== "") giveUp();
    else if (event.key === "Enter" && action) choose(action);
    else if (event.key === "Enter" && search.typed !== "") {
      const item = isListed ? search.take(current) : undefined;
      if (item) once.enter(() => onPick(item), item.id);
      else if (!search.isCurrent() || rows.length === 0) {
        search.hurry();
        once.enter(() => onEnter(search.typed));
      }
      setOpen(true);
      // An Enter too many, as after a scan, must not save the form around the search.
    } else if (event.key !== "Enter" || !event.currentTarget.form) return;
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
          search.follow();
          once.reset();
          clicked.reset();
          // Asked first: even a change to the same value costs a scanner's key its time.
          if (mark !== 0 || actionAt >= 0) lead(first);
          if (!isOpen) setOpen(true);
          onType?.(search.typed);
        }}
        onFocus={() => setOpen(true)}
        onPointerDown={onPress}
        onKeyDown={handleKey}
        placeholder={placeholder}
        role="combobox"
        aria-label={placeholder}
        aria-expanded={isListed}
        aria-controls={isListed ? listId : undefined}
        autoComplete="off"
        // biome-ignore lint/a11y/noAutofocus: the next item is typed or scanned here.
        autoFocus={autoFocus}
        data-page-search=""
        className="field-bare h-full"
        {...guideId(guide ?? "billing.pos.search-input")}
      />
      {showKbd && <KeyCap>{shortcutLabel("find")}</KeyCap>}
      {showBarcode && <Icon name="barcode" className="text-ink-3" />}
      <Lookup
        anchorRef={boxRef}
        open={isListed}
        onClose={() => setOpen(false)}
        onEscape={giveUp}
        label={placeholder}
        id={listId}
        guide={guide && `${guide}-results`}
        maxHeight={Math.min(LIST_HEIGHT, window.innerHeight * LIST_SHARE_OF_WINDOW)}
        watch={rows.length}
      >
        {rows.map((item, index) => (
          <LookupRow
            key={item.id}
            current={index === current}
            onPoint={() => lead(index)}
            onChoose={() => clicked.enter(() => onPick(item), item.id)}
            guide={guide ? undefined : "billing.pos.search-result"}
          >
            <span className="flex min-w-0 flex-1 items-baseline gap-2">
              <span className="truncate">
                <Matched text={(shows === "stock" && item.displayName) || item.name} search={asked} />
              </span>
              <ModelNote model={item.model} />
            </span>
            <span className="input-mono text-label text-ink-3">{item.itemCode}</span>
            <span className="min-w-20 text-right font-medium whitespace-nowrap">
              {shows === "stock" ? stockOnHand(item) : formatRupeesTrim(priceOf(item))}
            </span>
          </LookupRow>
        ))}
        {rows.length === 0 && (
          <div className="flex min-h-8 items-center px-2 text-ink-2">
            {search.isSearching ? (
              <Spinner size="sm" />
            ) : search.error ? (
              <span className="text-danger-ink">{failureText(search.error)}</span>
            ) : (
              noMatches
            )}
          </div>
        )}
        {actions.map((action, index) => (
          <QuickAddRow
            key={action.guide}
            variant={action.variant}
            guide={action.guide}
            current={current === rows.length + index}
            onSelect={() => choose(action)}
          />
        ))}
      </Lookup>
    </div>
  );
}
