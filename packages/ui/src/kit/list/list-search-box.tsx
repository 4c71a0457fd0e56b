import { guideId } from "#ui/guides/registry.ts";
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
export function ListSearchBox({ value, onChange, placeholder, label, guide }: ListSearchBoxProps) {
  return (
    <div className="field-box flex h-7 w-60 items-center gap-1.5">
      <Icon name="search" className="text-ink-3" />
      <input
        type="search"
        data-page-search=""
        aria-label={label}
        placeholder={placeholder}
        autoComplete="off"
        spellCheck={false}
        className="field-bare h-full text-ellipsis"
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={enterRowsFromSearch}
        {...(guide && guideId(guide))}
      />
      {!value && <ShortcutKey id="find" />}
    </div>
  );
}
