import {
  type ChangeEvent,
  type ClipboardEvent,
  type ComponentProps,
  type KeyboardEvent,
  useState,
} from "react";
import { latinDigits } from "#shared/commerce/spelling.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { groupDigits, wholePaise } from "#ui/lib/decimal-text.ts";
import { isComposing, readAmount, readNumber, readSignedNumber, type Typed } from "./text-readers.ts";
import { useUnfinished } from "./unfinished.ts";
import { useUnreadText } from "./unread-texts.tsx";

export interface FieldInputProps extends ComponentProps<"input"> {
  /** What its text means; with `inputMode="decimal"` it is a number anyway. */
  reads?: (text: string) => Typed<string>;
  /** An amount in rupees: 12 or 12.50. */
  isMoney?: boolean | undefined;
  /** Its text is a code, which is known by the digits 0 to 9. */
  code?: boolean | undefined;
  guide?: string | undefined;
}

/**
 * The input of every field. Where it reads numbers, what is being typed stays as it is, and the caller gets what it
 * means: 1180 for "1,180" and for "१,१८०", and "" for what is no number (yet).
 */
export function FieldInput(props: FieldInputProps) {
  const { reads, code, isMoney = reads === readAmount, guide, ...rest } = props;
  // The browser proposes nothing that was typed elsewhere, but where a field asks for it.
  const input = { ...rest, autoComplete: rest.autoComplete ?? "off", ...guideId(guide) };
  const { inputMode, value, onChange } = input;
  if (input.type === "number") return <StepInput {...input} value={String(value)} reads={readNumber} />;
  const reader = reads ?? (inputMode === "decimal" ? readNumber : undefined);
  if (reader && typeof value === "string") {
    // A field of the shop's own may hold a year or a serial number.
    const isNumber = inputMode === "decimal" && reader !== readSignedNumber;
    const rested = (text: string) => (isNumber ? groupDigits(isMoney ? wholePaise(text) : text) : text);
    // What holds while it is empty looks like what would be typed there.
    const placeholder = input.placeholder && rested(input.placeholder);
    return (
      <ReadingInput
        {...input}
        placeholder={placeholder}
        value={value}
        reads={reader}
        atRest={rested(value)}
      />
    );
  }
  if (!reader && !code && inputMode !== "numeric") return <input {...input} />;
  const write = (event: ChangeEvent<HTMLInputElement>) => {
    const { target } = event;
    const text = reader ? meaning(reader(target.value)) : latinDigits(target.value);
    if (text !== target.value) target.value = text;
    onChange?.(event);
  };
  return <ComposedInput {...input} onChange={write} onCompose={onChange} />;
}

interface ComposedInputProps extends ComponentProps<"input"> {
  /** Hears every step of a composition as it is written. */
  onCompose?: ComponentProps<"input">["onChange"];
}

/**
 * An input whose text may be written anew by `onChange`, which waits for the end of a composition: in the middle of it
 * the input method would write its part once more.
 */
function ComposedInput({ value, onChange, onCompose, ...input }: ComposedInputProps) {
  const [composed, setComposed] = useState<string | null>(null);
  return (
    <input
      {...input}
      value={value === undefined ? value : (composed ?? value)}
      onChange={(event) => {
        const isPart = isComposing(event.nativeEvent);
        // Escape may empty a search in the middle of a word: nothing else tells of its end.
        setComposed(isPart ? event.target.value : null);
        (isPart ? onCompose : onChange)?.(event);
      }}
      onCompositionEnd={(event) => {
        setComposed(null);
        onChange?.(Object.assign(event, { target: event.currentTarget }));
      }}
    />
  );
}

const meaning = (typed: Typed<string>) => (typed.is === "value" ? typed.value : "");

/** "Rs. 500" begins with letters. */
const CURRENCY = /^\s*(?:rs?|i|inr?)$/i;

/** A sum stays as it was typed, and is no number: without its sign, "500+200" would be 5,00,200. */
const SUM = /[+*×÷]/;

/**
 * A key with which the text can become nothing that can be read, such as a letter or a third decimal of an amount, is
 * not taken. What is pasted shows as it is, and so do a minus and the first point: without them, an advance of "-250.50"
 * would be a debt, and "1,00.5" would be 1,005.
 */
function isStrayKey(key: string, text: string, reads: (text: string) => Typed<string>): boolean {
  if (key.length !== 1 || /[-−]/.test(key) || (SUM.test(text) && !/\p{L}/u.test(key))) return false;
  if (CURRENCY.test(text) && reads(text).is === "unfinished") return false;
  if (key === "." && text.indexOf(".") === text.lastIndexOf(".")) return false;
  // "1 000" would stay at 1: behind its blank the zeros are such keys. And "1/2" is no 12, but might become "1/-".
  const ends = key === " " ? ["0"] : ["", "0", "00", "000", "-"];
  const size = text.replace(/^\s*[-−]/, "");
  return /\p{L}/u.test(key) || ends.every((end) => reads(size + end).is !== "value");
}

/** The field with another value than it shows. Written into it, that value would leave Ctrl+Z nothing to take back. */
const asRead = (field: HTMLInputElement, value: string) =>
  new Proxy(field, {
    get(_, name) {
      const part: unknown = name === "value" ? value : Reflect.get(field, name);
      return typeof part === "function" ? part.bind(field) : part;
    },
  });

/** Copied cells of a column: the browser would join them with blanks, and 98, 110 and 112 be 98,110,112. */
function pasteLines(event: ClipboardEvent<HTMLInputElement>): void {
  const text = event.clipboardData.getData("text").trim();
  if (!/[\r\n]/.test(text)) return;
  event.preventDefault();
  document.execCommand("insertText", false, text.replace(/[\r\n]+/g, "\t"));
}

interface ReadingInputProps extends FieldInputProps {
  value: string;
  reads: (text: string) => Typed<string>;
  /** What it shows as long as nobody types there: its digits are grouped. */
  atRest?: string;
}

/** The value in the place of its grouped digits. What is selected stays so, and the cursor behind the same digit. */
function ungroup(field: HTMLInputElement, value: string): void {
  const shown = field.value;
  if (shown === value) return;
  const place = (at: number | null) => shown.slice(0, at ?? 0).replaceAll(",", "").length;
  // Nothing is selected yet when `select()` gives it the focus; a click places the cursor afterwards.
  const isWhole = field.selectionEnd === 0;
  const [start, end] = isWhole ? [0, value.length] : [place(field.selectionStart), place(field.selectionEnd)];
  field.value = value;
  field.setSelectionRange(start, end);
}

function ReadingInput({
  reads,
  value,
  atRest = value,
  onChange,
  onFocus,
  onBlur,
  ...input
}: ReadingInputProps) {
  const unread = useUnreadText();
  const [draft, setDraft] = useState<string | null>(null);
  const [hasFocus, setFocus] = useState(false);
  // Once the caller has another value, that one holds: a corrected amount, a form that begins afresh.
  const isUnfinished = unread.typed?.value === value;
  const text = isUnfinished ? unread.typed?.text : draft;
  const isOwn = isUnfinished || (draft !== null && meaning(reads(draft)) === value);
  const { mark, fault, onType, onLeave } = useUnfinished(
    isUnfinished ? translate("common.unreadableNumber") : undefined,
  );

  return (
    <ComposedInput
      onPaste={pasteLines}
      {...input}
      {...mark}
      aria-invalid={fault ? true : input["aria-invalid"]}
      title={fault ?? input.title}
      value={isOwn ? (text ?? "") : hasFocus ? value : atRest}
      // Refused before it is there: put back afterwards, a selected amount would stand in front of the next digits.
      onBeforeInput={(event) => {
        const { value: shown, selectionStart, selectionEnd } = event.currentTarget;
        const text = shown.slice(0, selectionStart ?? 0) + event.data + shown.slice(selectionEnd ?? 0);
        if (isStrayKey(event.data, text, reads)) event.preventDefault();
      }}
      onChange={(event) => {
        const { target } = event;
        const typed = reads(target.value);
        onType();
        unread.keep(typed.is === "unfinished" ? target.value : null);
        setDraft(target.value);
        onChange?.(Object.assign(event, { target: asRead(target, meaning(typed)) }));
      }}
      onFocus={(event) => {
        // At once: whoever selects the whole text does so now, and React would write over it afterwards.
        if (!isOwn) ungroup(event.currentTarget, value);
        setFocus(true);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        onLeave();
        setFocus(false);
        setDraft(null);
        if (!isUnfinished) unread.keep(null);
        onBlur?.(event);
      }}
    />
  );
}

const STEPS: Readonly<Record<string, number>> = { ArrowUp: 1, ArrowDown: -1 };

/** The platform's own number box knows neither the digits of Indian scripts nor "1,000". */
function StepInput({ onKeyDown, ...input }: ReadingInputProps) {
  function step(event: KeyboardEvent<HTMLInputElement>) {
    onKeyDown?.(event);
    const by = STEPS[event.key];
    if (by === undefined || event.defaultPrevented) return;
    event.preventDefault();
    const { min, max } = input;
    const next = Math.max(
      Number(min ?? -Infinity),
      Math.min(Number(input.value) + by, Number(max ?? Infinity)),
    );
    event.currentTarget.select();
    // 2.2 less 1 would be 1.2000000000000002.
    document.execCommand("insertText", false, String(Number(next.toFixed(6))));
  }
  return (
    <ReadingInput
      {...input}
      type="text"
      inputMode="decimal"
      role="spinbutton"
      aria-valuenow={Number(input.value)}
      onKeyDown={step}
    />
  );
}
