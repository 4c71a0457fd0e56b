import { type ReactNode, useEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { useUnchosen } from "#ui/kit/fields/unfinished.ts";
import { useUnreadText } from "#ui/kit/fields/unread-texts.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { endsScan } from "#ui/kit/shortcuts/scanner-keys.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { type LeftSearch, optionLeft, type SelectOption } from "./options.ts";
import { listboxId, SelectMenu } from "./select-menu.tsx";
import { areLettersWaiting, typeOnClosed } from "./select-typing.ts";

interface SelectDropdownProps extends Partial<FieldAttributes> {
  value: string;
  onChange: (value: string) => void;
  options: readonly SelectOption[];
  ariaLabel: string;
  className?: string;
  menuClassName?: string;
  guide?: string;
  disabled?: boolean;
  searchable?: boolean;
  onSearch?: (text: string) => void;
  isAnswered?: boolean;
  placeholder?: string;
  align?: "left" | "right";
  menuWidth?: number;
  chevronSize?: number;
  required?: boolean;
  /** Replaces the text of the trigger. */
  triggerContent?: ReactNode;
  /** Opens as soon as it is shown. */
  autoOpen?: boolean;
}

const OPENING_KEYS = ["ArrowDown", "Enter", " "];

export function SelectDropdown({
  value,
  onChange,
  options,
  ariaLabel,
  className,
  menuClassName,
  guide,
  disabled = false,
  searchable = false,
  onSearch,
  isAnswered,
  placeholder = translate("common.select"),
  align,
  menuWidth,
  chevronSize = 16,
  required = false,
  triggerContent,
  autoOpen = false,
  ...field
}: SelectDropdownProps) {
  const triggerRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const [isChosen, setChosen] = useState(false);
  /** What is searched for, and has chosen nothing yet. */
  const unread = useUnreadText();
  const [isEntered, setEntered] = useState(false);
  const left = unread.typed?.value === value ? unread.typed.text : "";
  const setLeft = (search: LeftSearch | null) => {
    unread.keep(search?.text || null, value);
    setEntered(search?.isEntered ?? false);
  };
  const unchosen = useUnchosen(left, isAnswered === false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once the search is closed, and once its answer is there.
  useEffect(() => {
    if (!left || open || isAnswered === false) return;
    const meant = optionLeft(options, { text: left, isEntered });
    if (meant) commit(meant.value);
  }, [left, open, isAnswered]);
  useEffect(() => {
    if (autoOpen && !disabled) setOpen(true);
  }, [autoOpen, disabled]);

  function commit(chosen: string) {
    setLeft(null);
    onChange(chosen);
  }

  function close(search?: LeftSearch) {
    const isLeft = search !== undefined && search.text.trim() !== "";
    setOpen(false);
    setLeft(isLeft ? search : null);
    if (isLeft) unchosen.onLeave();
    else unchosen.onType();
  }

  function type(text: string) {
    setLeft({ text, isEntered: false });
    unchosen.onType();
  }

  function searchFor(letters: string) {
    // The cursor has gone on before the list could open.
    if (document.activeElement !== triggerRef.current) {
      onSearch?.(letters);
      close({ text: letters, isEntered: false });
      return;
    }
    // At once: the next key belongs to the search.
    flushSync(() => {
      type(letters);
      setOpen(true);
    });
  }

  const chosen = options.find((option) => option.value === value);
  return (
    <>
      <PlainButton
        {...field}
        {...unchosen.mark}
        ref={triggerRef}
        role="combobox"
        aria-haspopup="listbox"
        aria-expanded={open}
        aria-controls={open ? listboxId(ariaLabel) : undefined}
        aria-label={ariaLabel}
        aria-required={required || undefined}
        aria-invalid={unchosen.fault ? true : field["aria-invalid"]}
        title={unchosen.fault}
        disabled={disabled}
        className={classList("field-box input-md input-field flex items-center gap-1.5 text-left", className)}
        onClick={() => setOpen(!open)}
        onBlur={() => setChosen(false)}
        onKeyDown={(event) => {
          const isScan = endsScan(event.nativeEvent);
          // After a choice Enter leads on to the next field, as from any other.
          if (open || (event.key === "Enter" && isChosen)) return;
          // First: a space between two words belongs to them.
          if (searchable && typeOnClosed(event.nativeEvent, searchFor)) event.preventDefault();
          else if (OPENING_KEYS.includes(event.key)) {
            event.preventDefault();
            // A quick Enter behind typed letters: they open the list themselves, narrowed.
            if (!isScan && !(searchable && areLettersWaiting())) setOpen(true);
          }
        }}
        guide={guide}
      >
        <span
          className={classList(
            "min-w-0 flex-1 truncate",
            !triggerContent && !left && !chosen && "text-ink-3",
          )}
        >
          {left || (triggerContent ?? chosen?.label ?? placeholder)}
        </span>
        <Icon name={open ? "chevronUp" : "chevronDown"} size={chevronSize} className="text-ink-3" />
      </PlainButton>
      {open && (
        <SelectMenu
          anchorRef={triggerRef}
          options={options}
          value={value}
          onCommit={(chosen) => {
            setChosen(true);
            commit(chosen);
          }}
          onClose={close}
          onType={type}
          ariaLabel={ariaLabel}
          searchable={searchable}
          typed={left}
          onSearch={onSearch}
          isAnswered={isAnswered}
          align={align}
          menuWidth={menuWidth}
          menuClassName={menuClassName}
        />
      )}
    </>
  );
}
