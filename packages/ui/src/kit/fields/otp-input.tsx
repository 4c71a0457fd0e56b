import {
  type ClipboardEvent,
  type FocusEvent,
  type KeyboardEvent,
  type MouseEvent,
  useLayoutEffect,
  useRef,
} from "react";
import { useWholeValue } from "#ui/kit/shortcuts/scanner-keys.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { digitsIn, isComposing } from "./text-readers.ts";

const BOXES = [0, 1, 2, 3, 4, 5];

interface OtpInputProps {
  value: string;
  onChange: (code: string) => void;
  label: string;
}

/** A six-digit code in six boxes. The code has no gaps: an emptied box closes up, until its digit is typed anew. */
export function OtpInput({ value, onChange, label }: OtpInputProps) {
  const groupRef = useRef<HTMLFieldSetElement>(null);
  useWholeValue(groupRef, value, onChange);
  const focusBox = (index: number) => groupRef.current?.querySelectorAll("input")[index]?.focus();
  /** The box that was emptied last, while the cursor is still there: it shows the digit behind it. */
  const emptied = useRef<number | null>(null);
  const replaceBox = (index: number, digit: string) => {
    const isMissing = emptied.current === index && value.length < BOXES.length;
    // First: the new code may be drawn before `onChange` returns.
    emptied.current = digit ? null : index;
    onChange(value.slice(0, index) + digit + value.slice(isMissing ? index : index + 1));
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever another digit has moved into the box.
  useLayoutEffect(() => {
    if (emptied.current !== null) groupRef.current?.querySelectorAll("input")[emptied.current]?.select();
  }, [value]);
  const enter = (event: FocusEvent<HTMLInputElement> | MouseEvent<HTMLInputElement>) => {
    emptied.current = null;
    selectOnFocus(event);
  };

  const type = (index: number, text: string) => {
    const digit = digitsIn(text).slice(-1);
    replaceBox(index, digit);
    if (digit && index < BOXES.length - 1) focusBox(index + 1);
  };

  const press = (event: KeyboardEvent, index: number) => {
    // The digit that is there already changes nothing, but the next one belongs into the next box.
    if (event.key === value[index]) {
      event.preventDefault();
      return type(index, event.key);
    }
    if (event.key !== "Backspace" || value[index] || index === 0) return;
    event.preventDefault();
    replaceBox(index - 1, "");
    focusBox(index - 1);
  };

  const paste = (event: ClipboardEvent) => {
    event.preventDefault();
    const digits = digitsIn(event.clipboardData.getData("text")).slice(0, BOXES.length);
    if (!digits) return;
    onChange(digits);
    focusBox(Math.min(digits.length, BOXES.length - 1));
  };

  return (
    <fieldset ref={groupRef} aria-label={label} data-enter-group="" className="flex gap-2">
      {BOXES.map((index) => (
        <input
          key={index}
          aria-label={`${label} ${index + 1}`}
          inputMode="numeric"
          autoComplete="off"
          maxLength={1}
          value={value[index] ?? ""}
          className={classList(
            "field-box h-13 w-11.5 px-0 text-center text-figure",
            value[index] && "border-accent",
          )}
          onFocus={enter}
          onClick={enter}
          onChange={(event) => {
            // The next box, in the middle of a composition, would get its digits again.
            if (!isComposing(event.nativeEvent)) type(index, event.target.value);
          }}
          onCompositionEnd={(event) => type(index, event.currentTarget.value)}
          onKeyDown={(event) => press(event, index)}
          onPaste={paste}
        />
      ))}
    </fieldset>
  );
}

/** The next digit typed replaces what is there. */
export function selectOnFocus(event: FocusEvent<HTMLInputElement> | MouseEvent<HTMLInputElement>): void {
  event.currentTarget.select();
}
