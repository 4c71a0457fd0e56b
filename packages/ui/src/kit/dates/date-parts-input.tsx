import { type ClipboardEvent, type FocusEvent, type KeyboardEvent, useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { datePartsIn, digitsIn, isComposing, wholeYear } from "#ui/kit/fields/text-readers.ts";
import { useUnfinished } from "#ui/kit/fields/unfinished.ts";
import { useUnreadText } from "#ui/kit/fields/unread-texts.tsx";
import { useWholeValue } from "#ui/kit/shortcuts/scanner-keys.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { type DateParts, endOfPrintedMonth, joinDateParts, splitIsoDate } from "./date-parts.ts";

/** For the box around the parts: it turns red when they are wrong. */
export const DATE_BOX_CLASS =
  "field-box flex items-center has-[[aria-invalid=true]]:[--frame:var(--danger-ink)] has-[[aria-invalid=true]]:[--ring-offset:1px]";

const PARTS = [
  { part: "d", digits: 2, placeholder: "DD", label: "common.dateRange.dayLabel", width: "w-6" },
  { part: "m", digits: 2, placeholder: "MM", label: "common.dateRange.monthLabel", width: "w-6.5" },
  { part: "y", digits: 4, placeholder: "YYYY", label: "common.dateRange.yearLabel", width: "w-9.5" },
] as const;

function whyNoDate({ d, m, y }: DateParts): string | undefined {
  if (d && m && y.length === 4) return translate("common.date.noSuchDay");
  return d || m || y ? translate("common.date.unfinished") : undefined;
}

interface DatePartsInputProps {
  value: string;
  /** "" while what stands there is no date. */
  onChange: (date: string) => void;
  disabled?: boolean;
  id?: string;
  describedBy?: string;
  invalid?: boolean;
  dense?: boolean;
  isExpiry?: boolean;
}

const SEPARATORS = ["/", "-", ".", " "];

/** 26 is 2026 at once; 20 may be how 2026 begins. */
const dateOf = (parts: DateParts) =>
  joinDateParts(/^(?:19|20)$/.test(parts.y) ? parts : { ...parts, y: wholeYear(parts.y) });

/** Half a date, as it was typed before its field was drawn anew. */
function partsIn(text = ""): DateParts | undefined {
  const [d = "", m = "", y = ""] = text.split("/");
  return text ? { d, m, y } : undefined;
}

const digitsOnly = (part: string) => (/^\d+$/.test(part) ? part.padStart(2, "0") : "");

/** A date typed as day, month and year, or pasted whole. */
export function DatePartsInput(props: DatePartsInputProps) {
  const { value, onChange, disabled = false, id, describedBy, invalid, dense = false } = props;
  const isMonthEnd = useRef(false);
  const groupRef = useRef<HTMLSpanElement>(null);
  const unread = useUnreadText();
  const [parts, setParts] = useState(() => (!value && partsIn(unread.typed?.text)) || splitIsoDate(value));

  const date = dateOf(parts);
  const { mark, fault, onType, onLeave } = useUnfinished(date ? undefined : whyNoDate(parts));

  const [seenValue, setSeenValue] = useState(value);
  const [isAnswered, setAnswered] = useState(true);
  if (!isAnswered) setAnswered(true);
  if (value !== seenValue) {
    setSeenValue(value);
    // What is being typed stays, also where the caller puts a usual date in the place of none.
    if (value !== date && isAnswered) setParts(splitIsoDate(value));
  }

  const write = (next: DateParts) => {
    setParts(next);
    unread.keep(!dateOf(next) && whyNoDate(next) ? PARTS.map(({ part }) => next[part]).join("/") : null);
    setAnswered(false);
    onChange(dateOf(next));
  };
  useWholeValue(groupRef, parts, write);
  const focusPart = (index: number) => groupRef.current?.querySelectorAll("input")[index]?.focus();
  const type = (part: keyof DateParts, text: string, index: number) => {
    const { digits } = PARTS[index] ?? { digits: 0 };
    const typed = digitsIn(text).slice(0, digits);
    onType();
    // Behind a month alone the year may still grow from 20 to 2027, or be corrected.
    const printed =
      props.isExpiry && typed.length >= 2
        ? (part === "m" && endOfPrintedMonth(parts.d, typed)) ||
          (part === "y" && isMonthEnd.current && endOfPrintedMonth(parts.m, typed))
        : null;
    isMonthEnd.current = Boolean(printed) || (part === "y" && isMonthEnd.current);
    write(printed || { ...parts, [part]: typed });
    if (part !== "y" && typed.length === digits) focusPart(index + 1);
  };
  const press = (event: KeyboardEvent<HTMLInputElement>, part: keyof DateParts, index: number) => {
    if (event.ctrlKey || event.metaKey || event.altKey) return;
    const { value: text, selectionStart, selectionEnd } = event.currentTarget;
    if (event.key === "Backspace" && !text && index > 0) {
      event.preventDefault();
      focusPart(index - 1);
    } else if (SEPARATORS.includes(event.key)) {
      event.preventDefault();
      // Behind two digits the cursor has moved on by itself: the part is selected, and not typed yet.
      if (part === "y" || !text || selectionStart !== selectionEnd) return;
      write({ ...parts, [part]: text.padStart(2, "0") });
      focusPart(index + 1);
    }
  };
  const paste = (event: ClipboardEvent<HTMLInputElement>) => {
    const text = event.clipboardData.getData("text");
    if (/^\p{Nd}{1,4}$/u.test(text.trim())) return;
    event.preventDefault();
    const { d, m, y } = datePartsIn(text);
    // 31 February stands there as it was pasted, and is pointed out like a typed one.
    const pasted = { d: digitsOnly(d), m: digitsOnly(m), y: digitsOnly(y) };
    if (!Object.values(pasted).some(Boolean)) return;
    write(pasted);
    focusPart(PARTS.length - 1);
  };
  const leave = (event: FocusEvent) => {
    if (groupRef.current?.contains(event.relatedTarget)) return;
    if (parts.y.length === 2) write({ ...parts, y: wholeYear(parts.y) });
    onLeave();
  };

  return (
    <span ref={groupRef} className={classList("flex items-center", dense && "text-label")}>
      {PARTS.map(({ part, placeholder, label, width }, index) => (
        <span key={part} className="flex items-center">
          {index > 0 && <DatePartSeparator dense={dense} />}
          <input
            {...(index === 0 && mark)}
            id={index === 0 ? id : undefined}
            aria-describedby={index === 0 ? describedBy : undefined}
            aria-label={translate(label)}
            aria-invalid={invalid || fault !== undefined || undefined}
            title={fault}
            inputMode="numeric"
            autoComplete="off"
            placeholder={placeholder}
            disabled={disabled}
            className={classList("field-bare flex-none text-center", width)}
            value={parts[part]}
            onChange={({ target, nativeEvent }) => {
              // Moving on in the middle of a composition would write its digits twice.
              if (isComposing(nativeEvent)) setParts({ ...parts, [part]: target.value });
              else type(part, target.value, index);
            }}
            onCompositionEnd={({ currentTarget }) => type(part, currentTarget.value, index)}
            onKeyDown={(event) => press(event, part, index)}
            onPaste={paste}
            // Typing replaces the part: behind two digits there is no room for a third. A click into what is
            // selected already would put the cursor there after all handlers have run.
            onMouseDown={(event) => {
              event.preventDefault();
              event.currentTarget.focus();
              event.currentTarget.select();
            }}
            onFocus={(event) => {
              event.currentTarget.select();
            }}
            onBlur={leave}
          />
        </span>
      ))}
    </span>
  );
}

export function DatePartSeparator({ dense = false }: { dense?: boolean }) {
  return (
    <span aria-hidden="true" className={classList("text-ink-3", !dense && "px-0.5")}>
      /
    </span>
  );
}
