import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { enterRowsFromSearch } from "./keyboard-rows.ts";

interface ListSearchBoxProps {
  value: string;
  onChange: (text: string) => void;
  placeholder?: string;
  label: string;
  guide?: string;
}

/** The search of a list. Enter and ↓ lead on to its rows. */
export function ListSearchBox({ value, onChange, label, placeholder = label, guide }: ListSearchBoxProps) {
  return (
    <div className="field-box flex h-7 max-h-7 max-w-88 grow basis-40 items-center gap-1.5">
      <Icon name="search" className="text-ink-3" />
      <FieldInput
        // Numbers and codes are looked for as often as names.
        code
        type="search"
        // No server takes a longer one.
        maxLength={100}
        data-page-search=""
        aria-label={label}
        placeholder={placeholder}
        spellCheck={false}
        className="field-bare h-full text-ellipsis"
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={enterRowsFromSearch}
        guide={guide}
      />
      {!value && <ShortcutKey id="find" />}
    </div>
  );
}
