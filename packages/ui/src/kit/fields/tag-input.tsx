import { type KeyboardEvent, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import type { FieldAttributes } from "./form-field.tsx";

/** So long may a tag be in every record that has some. */
const MAX_LENGTH = 40;

interface TagInputProps extends Omit<Partial<FieldAttributes>, "id"> {
  value: readonly string[];
  onChange: (tags: string[]) => void;
  /** Of the text input, for its label. */
  inputId?: string;
  max?: number;
  /** "Weekly" and "weekly" are then two tags. */
  matchCase?: boolean;
  placeholder?: string;
  guide?: string;
  /** As a field hands it to its control. */
  "data-guide-id"?: string;
}

/** Tags as chips, with room to type the next one. */
export function TagInput(props: TagInputProps) {
  const { "data-guide-id": fieldGuide, guide = fieldGuide, ...own } = props;
  const { value, onChange, inputId, max = 20, matchCase, ...describing } = own;
  const { placeholder = translate("common.addTag"), ...attributes } = describing;
  const [typed, setTyped] = useState("");
  const inputRef = useRef<HTMLInputElement>(null);
  const addTyped = useEffectEvent(() => add([typed]));
  // Saved by a key, the form goes while the box still has the focus: what stands there belongs to it too.
  useLayoutEffect(() => {
    const form = inputRef.current?.form;
    const settle = () => flushSync(addTyped);
    form?.addEventListener("submit", settle, true);
    return () => form?.removeEventListener("submit", settle, true);
  }, []);

  /** Adds the texts one after another; those that find no room stay in the box. */
  function add(texts: readonly string[], rest = "") {
    let tags = value;
    const refused: string[] = [];
    for (const text of texts) {
      const next = addTag(tags, text, max, matchCase);
      if (next) tags = next;
      else refused.push(text);
    }
    setTyped([...refused, rest].filter(Boolean).join(","));
    if (tags !== value) onChange([...tags]);
  }

  function handleKey(event: KeyboardEvent) {
    if (event.key === "Backspace" && typed === "" && value.length > 0) onChange(value.slice(0, -1));
    const adds = event.key === "," || (event.key === "Enter" && typed.trim() !== "");
    if (!adds) return;
    event.preventDefault();
    add([typed]);
  }

  function handleText(text: string) {
    // `maxLength` would cut a pasted list as a whole.
    const pieces = text.split(",").map((piece) => piece.slice(0, MAX_LENGTH));
    const rest = pieces.pop() ?? "";
    if (pieces.length === 0) setTyped(rest);
    else add(pieces, rest);
  }

  return (
    <div className="field-box input-field flex min-h-8 flex-wrap items-center gap-1 py-1" {...guideId(guide)}>
      {value.map((tag) => (
        <span key={tag} className="badge badge-neutral group h-5.5 gap-0.5 pr-0.5">
          {tag}
          <PlainButton
            aria-label={`${translate("common.remove")} ${tag}`}
            title={translate("common.remove")}
            className="flex rounded-(--radius-sm) p-0.5 opacity-0 group-hover:opacity-100 hover:bg-press [@media(hover:none)]:opacity-100 focus-visible:opacity-100"
            onClick={() => onChange(value.filter((other) => other !== tag))}
          >
            <Icon name="close" size={12} />
          </PlainButton>
        </span>
      ))}
      <input
        {...attributes}
        ref={inputRef}
        id={inputId}
        value={typed}
        placeholder={placeholder}
        autoComplete="off"
        className="field-bare h-5.5 min-w-24"
        onChange={(event) => handleText(event.target.value)}
        onKeyDown={handleKey}
        onBlur={() => add([typed])}
      />
    </div>
  );
}

/** The tags with one more: the same ones when there is nothing new in the text, null when there is no room. */
function addTag(
  tags: readonly string[],
  text: string,
  max: number,
  matchCase = false,
): readonly string[] | null {
  const tag = text.trim().replace(/,$/, "").trim();
  const isKnown = tags.some(
    (known) => known === tag || (!matchCase && known.toLowerCase() === tag.toLowerCase()),
  );
  if (tag === "" || isKnown) return tags;
  return tags.length < max ? [...tags, tag] : null;
}
