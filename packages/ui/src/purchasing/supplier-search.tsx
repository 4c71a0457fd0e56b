import { useRef, useState } from "react";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { errorText } from "#ui/api/errors.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useLastKnown } from "#ui/items/use-last-known.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Lookup, Matched } from "#ui/kit/popover/lookup.tsx";
import { MatchDropdown, matchListKeyHandler, useFocusWithin } from "#ui/kit/popover/match-dropdown.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";

const GUIDE = "purchasing.purchase-order-form";
const SEARCH_DEBOUNCE_MS = 150;
const MATCH_LIMIT = 6;

interface SupplierSearchProps {
  onSelect: (supplier: SupplierResponse) => void;
  disabled?: boolean;
  autoFocus?: boolean;
}

/** Finds one supplier of the whole shop. */
export function SupplierSearch({ onSelect, disabled, autoFocus }: SupplierSearchProps) {
  const inputRef = useRef<HTMLInputElement>(null);
  const [text, setText] = useState("");
  const [highlight, setHighlight] = useState(0);
  const hasFocus = useFocusWithin(inputRef);
  const typed = text.trim();
  const search = useDebouncedValue(typed, SEARCH_DEBOUNCE_MS);
  const { data, isPending, error } = useSupplierList({
    status: "active",
    search,
    sort: "name",
    order: "asc",
  });
  const isAnswered = search === typed && !isPending;
  const known = useLastKnown(data, isPending)?.pages[0]?.items ?? [];
  // Until the answer is there, Enter must not choose one that an earlier text found.
  const found = isAnswered ? known : known.filter((supplier) => isNamed(supplier, typed));
  const matches = typed ? found.slice(0, MATCH_LIMIT) : [];
  const label = translate("purchasing.form.supplier");
  const clear = () => setText("");
  return (
    <>
      <TextInput
        ref={inputRef}
        role="combobox"
        aria-expanded={matches.length > 0}
        aria-label={label}
        placeholder={translate("purchasing.supplierCard.search")}
        autoComplete="off"
        spellCheck={false}
        autoFocus={autoFocus}
        disabled={disabled}
        value={text}
        onChange={({ target }) => {
          setText(target.value);
          setHighlight(0);
        }}
        onKeyDown={matchListKeyHandler({ matches, highlight, setHighlight, onPick: onSelect })}
        {...guideId(`${GUIDE}.supplier-search`)}
      />
      <MatchDropdown
        anchorRef={inputRef}
        matches={matches}
        highlight={highlight}
        onHighlight={setHighlight}
        onPick={onSelect}
        onClose={clear}
        label={label}
        guide={`${GUIDE}.supplier-results`}
        minWidth={360}
        getKey={({ id }) => id}
        renderRow={({ name, companyName, gstin }) => (
          <>
            <span className="min-w-0 flex-1 truncate">
              <Matched text={name} search={typed} />
              {companyName && <span className="ml-2 text-label text-ink-3">{companyName}</span>}
            </span>
            <span className="text-label text-ink-3">{gstin}</span>
          </>
        )}
      />
      <Lookup
        anchorRef={inputRef}
        open={hasFocus && typed !== "" && isAnswered && matches.length === 0}
        onClose={clear}
        label={label}
      >
        <p className="px-2 py-1.5 text-ink-2">
          {error ? errorText(error, "common.errorGeneric") : translate("purchasing.supplierCard.noMatch")}
        </p>
      </Lookup>
    </>
  );
}

const isNamed = ({ name, companyName }: SupplierResponse, typed: string) =>
  `${name}\n${companyName ?? ""}`.toLowerCase().includes(typed.toLowerCase());
