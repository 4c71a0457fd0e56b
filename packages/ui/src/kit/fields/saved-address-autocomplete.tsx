import { useRef, useState } from "react";
import { type SavedAddressResponse, savedAddressListText } from "#shared/commerce/saved-addresses.ts";
import { SAVED_ADDRESS_SEARCH_DELAY_MS, useSavedAddressSearch } from "#ui/data/saved-addresses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { MatchDropdown, matchListKeyHandler } from "#ui/kit/popover/match-dropdown.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { usePermission } from "#ui/session/permissions.ts";

interface SavedAddressAutocompleteProps {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
  onPick: (address: SavedAddressResponse) => void;
  guide?: string | undefined;
  className?: string;
  /** Further attributes of the field, also in place of its own. */
  field?: Omit<TextInputProps, "value" | "onChange">;
}

/** A line of an address that can be filled from a saved one. */
export function SavedAddressAutocomplete(props: SavedAddressAutocompleteProps) {
  const { value, onChange, placeholder, onPick, guide, className, field } = props;
  const inputRef = useRef<HTMLInputElement>(null);
  const canSearch = usePermission("settings.view");
  const [isTyping, setTyping] = useState(false);
  const [highlight, setHighlight] = useState(-1);
  const search = useDebouncedValue(value, SAVED_ADDRESS_SEARCH_DELAY_MS);
  const { data } = useSavedAddressSearch(canSearch && isTyping ? search : "");
  const matches = (isTyping && data) || [];

  function pick(address: SavedAddressResponse) {
    setTyping(false);
    onPick(address);
  }

  return (
    <>
      <TextInput
        ref={inputRef}
        value={value}
        onChange={(event) => {
          onChange(event.target.value);
          setTyping(true);
          setHighlight(-1);
        }}
        onKeyDown={matchListKeyHandler({ matches, highlight, setHighlight, onPick: pick })}
        placeholder={`${placeholder} · ${translate("savedAddresses.searchHint")}`}
        aria-label={placeholder}
        role="combobox"
        aria-expanded={matches.length > 0}
        className={className}
        {...field}
        guide={guide}
      />
      <MatchDropdown
        anchorRef={inputRef}
        matches={matches}
        highlight={highlight}
        onHighlight={setHighlight}
        onPick={pick}
        onClose={() => setTyping(false)}
        label={placeholder}
        guide={guide && `${guide}-results`}
        getKey={(address) => address.id}
        renderRow={(address) => (
          <span className="min-w-0 flex-1">
            <span className="flex gap-2">
              <span className="min-w-0 flex-1 truncate font-medium">{address.name}</span>
              <span className="text-ink-2">{address.phone}</span>
            </span>
            <span className="block truncate text-label text-ink-2">{savedAddressListText(address)}</span>
          </span>
        )}
      />
    </>
  );
}
