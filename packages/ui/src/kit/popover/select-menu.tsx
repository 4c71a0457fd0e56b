import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { isTextKey } from "#ui/kit/shortcuts/match.ts";
import { endsScan, fastKeys } from "#ui/kit/shortcuts/scanner-keys.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { MenuSectionLabel } from "./menu-parts.tsx";
import {
  type LeftSearch,
  MORE_OPTION_VALUE,
  optionByLetters,
  type SelectOption,
  shownOptions,
} from "./options.ts";
import { useDismissOnOutside } from "./popups.ts";
import { useReturnFocus } from "./return-focus.ts";
import { TYPING_PAUSE_MS } from "./select-typing.ts";
import { usePopoverPosition } from "./use-popover-position.ts";
import { placeByKey } from "./walk-list.ts";

export const SELECT_MENU_MIN_WIDTH = 112;
export const SELECT_MENU_MAX_HEIGHT = 264;

interface SelectMenuProps {
  anchorRef: RefObject<Element | null>;
  options: readonly SelectOption[];
  value: string;
  onCommit: (value: string) => void;
  /** With what stands in the search, unless it was given up or an option was chosen. */
  onClose: (left?: LeftSearch) => void;
  onType?: (text: string) => void;
  ariaLabel: string;
  searchable?: boolean;
  /** What its search begins with. */
  typed?: string;
  /** When given, the caller narrows the options itself. */
  onSearch?: (text: string) => void;
  /** Whether its options answer what is typed by now: until then Enter must not choose one. */
  isAnswered?: boolean;
  align?: "left" | "right";
  menuWidth?: number;
  menuClassName?: string;
}

/** Ties a trigger to the list that it opens. */
export function listboxId(ariaLabel: string): string {
  return `${ariaLabel.replace(/\s+/g, "-").toLowerCase()}-listbox`;
}

/** The list of a select, worked by keys wherever the focus is. */
export function SelectMenu({
  anchorRef,
  options,
  value,
  onCommit,
  onClose,
  onType,
  ariaLabel,
  searchable = false,
  typed: begun = "",
  onSearch,
  isAnswered = true,
  align = "left",
  menuWidth,
  menuClassName,
}: SelectMenuProps) {
  const menuRef = useRef<HTMLDivElement>(null);
  const searchRef = useRef<HTMLInputElement>(null);
  const activeRef = useRef<HTMLButtonElement>(null);
  const typed = useRef({ letters: "", at: 0 });
  const [search, setSearch] = useState(begun);
  const [unfolded, setUnfolded] = useState(() =>
    options.some((option) => option.more && option.value === value),
  );
  const [marked, setActive] = useState(() =>
    Math.max(0, begun ? 0 : options.findIndex((option) => option.value === value)),
  );
  const active = isAnswered ? marked : -1;

  const shown = shownOptions(options, {
    search: searchable && !onSearch ? search : "",
    unfolded,
    moreLabel: translate("common.moreOptions"),
  });

  const style = usePopoverPosition(anchorRef, {
    width: menuWidth,
    minWidth: SELECT_MENU_MIN_WIDTH,
    maxHeight: SELECT_MENU_MAX_HEIGHT,
    align,
    watch: shown.length,
  });
  const placed = style !== undefined;

  const choose = (option: SelectOption | undefined) => {
    if (!option || option.disabled) return;
    if (option.value === MORE_OPTION_VALUE) {
      setUnfolded(true);
      setActive(shown.length - 1);
      return;
    }
    onCommit(option.value);
    onClose();
  };

  const leave = (isEntered = false) => onClose({ text: search, isEntered });

  /** Without a search field. Left to a native select, the letters would change it behind its own list. */
  const takeLetter = (event: KeyboardEvent): boolean => {
    const { key, timeStamp } = event;
    fastKeys(event);
    if (searchable || !isTextKey(event)) return false;
    const begun = timeStamp - typed.current.at < TYPING_PAUSE_MS ? typed.current.letters : "";
    if (key === " " && !begun) return false;
    typed.current = { letters: begun + key, at: timeStamp };
    const found = optionByLetters(options, begun + key, active);
    if (options[found]?.more) setUnfolded(true);
    setActive(found);
    return true;
  };

  const takeKey = (event: KeyboardEvent): boolean => {
    const place = placeByKey(event.key, active, shown.length);
    if (place !== null) setActive(place);
    else if (event.key === "Enter") {
      // The code of what was scanned led to some option.
      if (endsScan(event)) return true;
      // What is typed next belongs to the next field, whenever the answer comes.
      if (isAnswered) choose(shown[active]);
      else leave(true);
    } else if (event.key === "Escape") {
      // The caller lists everything again, also what is chosen.
      onSearch?.("");
      onClose();
    } else if (event.key === "Tab") {
      leave();
      return false;
    } else return takeLetter(event);
    return true;
  };
  useDismissOnOutside(true, leave, [menuRef, anchorRef], takeKey);
  useReturnFocus(menuRef, anchorRef);

  // biome-ignore lint/correctness/useExhaustiveDependencies: told once, when the menu opens.
  useEffect(() => {
    onSearch?.(begun);
  }, []);
  useLayoutEffect(() => {
    if (placed) searchRef.current?.focus();
  }, [placed]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: follows the active option.
  useEffect(() => {
    activeRef.current?.scrollIntoView({ block: "nearest" });
    // Whatever has the focus tells a screen reader where its keys have led.
    const focused = searchRef.current ?? anchorRef.current;
    if (activeRef.current) focused?.setAttribute("aria-activedescendant", activeRef.current.id);
    return () => focused?.removeAttribute("aria-activedescendant");
  }, [active, placed, shown.length]);

  if (!placed) return null;
  return createPortal(
    <div
      ref={menuRef}
      className={classList("popup appear z-(--z-select) flex flex-col overflow-hidden", menuClassName)}
      style={style}
    >
      {searchable && (
        <div className="flex items-center gap-1.5 border-b border-line px-3 text-ink-3">
          <Icon name="search" />
          <input
            ref={searchRef}
            aria-label={ariaLabel}
            autoComplete="off"
            placeholder={translate("common.search")}
            className="field-bare h-8 w-full min-w-0 text-body text-ink"
            value={search}
            onChange={(event) => {
              setSearch(event.target.value);
              setActive(0);
              onSearch?.(event.target.value);
              onType?.(event.target.value);
            }}
            onBlur={({ target, relatedTarget }) => {
              // While another window is in front, the search goes on.
              const isLeft = document.activeElement !== target && !menuRef.current?.contains(relatedTarget);
              if (isLeft) leave();
            }}
          />
        </div>
      )}
      <div
        role="listbox"
        id={listboxId(ariaLabel)}
        aria-label={ariaLabel}
        tabIndex={-1}
        className="min-h-0 overflow-y-auto p-1"
      >
        {shown.length === 0 && (
          <p className="px-2 py-1 text-ink-3">
            {isAnswered ? translate("common.noMatches") : <Spinner size="sm" />}
          </p>
        )}
        {shown.map((option, index) => (
          <Option
            key={option.value}
            id={`${listboxId(ariaLabel)}-${index}`}
            ref={index === active ? activeRef : undefined}
            option={option}
            heading={option.group === shown[index - 1]?.group ? undefined : option.group}
            active={index === active}
            selected={option.value === value}
            onPoint={() => setActive(index)}
            onChoose={() => choose(option)}
          />
        ))}
      </div>
    </div>,
    document.body,
  );
}

interface OptionProps {
  ref?: RefObject<HTMLButtonElement | null>;
  id: string;
  option: SelectOption;
  heading?: string;
  active: boolean;
  selected: boolean;
  onPoint: () => void;
  onChoose: () => void;
}

function Option({ ref, id, option, heading, active, selected, onPoint, onChoose }: OptionProps) {
  return (
    <>
      {heading && <MenuSectionLabel>{heading}</MenuSectionLabel>}
      <PlainButton
        ref={ref}
        id={id}
        role="option"
        tabIndex={-1}
        aria-selected={selected}
        disabled={option.disabled}
        className={classList("menu-row", active && "menu-row-active")}
        onMouseMove={onPoint}
        onClick={onChoose}
      >
        <span className="min-w-0 flex-1 truncate">{option.label}</span>
        {option.hint && <span className="text-label text-ink-3">{option.hint}</span>}
        {option.value === MORE_OPTION_VALUE && <Icon name="chevronDown" className="text-ink-3" />}
        {selected && <Icon name="check" className="text-accent-ink" />}
      </PlainButton>
    </>
  );
}
