import { type FocusEvent, type KeyboardEvent, useEffect, useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { type DateParts, joinDateParts, splitIsoDate } from "./date-parts.ts";

/** For the box around the parts: it turns red when they are wrong. */
export const DATE_BOX_CLASS =
  "field-box flex items-center has-[[aria-invalid=true]]:[--frame:var(--danger-ink)] has-[[aria-invalid=true]]:[--ring-offset:1px]";

const PARTS = [
  { part: "d", digits: 2, placeholder: "DD", label: "common.dateRange.dayLabel", width: "w-6" },
  { part: "m", digits: 2, placeholder: "MM", label: "common.dateRange.monthLabel", width: "w-6.5" },
  { part: "y", digits: 4, placeholder: "YYYY", label: "common.dateRange.yearLabel", width: "w-9.5" },
] as const;

interface DatePartsInputProps {
  value: string;
  /** "" while what stands there is no date. */
  onChange: (date: string) => void;
  /** Told true when the parts are no date yet, and false when they are one, empty or gone. */
  onUnfinished?: (isUnfinished: boolean) => void;
  disabled?: boolean;
  id?: string;
  describedBy?: string;
  invalid?: boolean;
  dense?: boolean;
}

/** A date typed as day, month and year. */
export function DatePartsInput(props: DatePartsInputProps) {
  const { value, onChange, onUnfinished, disabled = false, id, describedBy, invalid, dense = false } = props;
  const groupRef = useRef<HTMLSpanElement>(null);
  const [parts, setParts] = useState(() => splitIsoDate(value));
  const [left, setLeft] = useState(true);

  const [seenValue, setSeenValue] = useState(value);
  if (value !== seenValue) {
    setSeenValue(value);
    // What is being typed stays, although it is no date yet.
    if (value !== joinDateParts(parts)) setParts(splitIsoDate(value));
  }
  const isUnfinished = value === "" && Object.values(parts).some(Boolean);
  const tell = useRef(onUnfinished);
  useEffect(() => {
    tell.current = onUnfinished;
  });
  useEffect(() => {
    if (!isUnfinished) return;
    tell.current?.(true);
    return () => tell.current?.(false);
  }, [isUnfinished]);

  const focusPart = (index: number) => groupRef.current?.querySelectorAll("input")[index]?.focus();
  const type = (part: keyof DateParts, text: string, index: number) => {
    const { digits } = PARTS[index] ?? { digits: 0 };
    const next = { ...parts, [part]: text.replace(/\D/g, "").slice(0, digits) };
    setParts(next);
    onChange(joinDateParts(next));
    if (part !== "y" && next[part].length === digits) focusPart(index + 1);
  };
  const goBack = (event: KeyboardEvent<HTMLInputElement>, index: number) => {
    if (event.key !== "Backspace" || event.currentTarget.value || index === 0) return;
    event.preventDefault();
    focusPart(index - 1);
  };
  const leave = (event: FocusEvent) => {
    if (!groupRef.current?.contains(event.relatedTarget)) setLeft(true);
  };

  return (
    <span ref={groupRef} className={classList("flex items-center", dense && "text-label")}>
      {PARTS.map(({ part, placeholder, label, width }, index) => (
        <span key={part} className="flex items-center">
          {index > 0 && <DatePartSeparator dense={dense} />}
          <input
            id={index === 0 ? id : undefined}
            aria-describedby={index === 0 ? describedBy : undefined}
            aria-label={translate(label)}
            aria-invalid={invalid || (left && isUnfinished) || undefined}
            inputMode="numeric"
            autoComplete="off"
            placeholder={placeholder}
            disabled={disabled}
            className={classList("field-bare flex-none text-center", width)}
            value={parts[part]}
            onChange={(event) => type(part, event.target.value, index)}
            onKeyDown={(event) => goBack(event, index)}
            // Typing replaces the part: behind two digits there is no room for a third. A click into what is
            // selected already would put the cursor there after all handlers have run.
            onMouseDown={(event) => {
              event.preventDefault();
              event.currentTarget.focus();
              event.currentTarget.select();
            }}
            onFocus={(event) => {
              event.currentTarget.select();
              setLeft(false);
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
