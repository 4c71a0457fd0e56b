/*
 * Finds an active supplier by typed text and hands the chosen one to the parent. The trimmed text
 * drives useLookup, whose rows fill the dropdown, and Enter, a click on a row or leaving the field
 * can all end in `pick`. An answer may come after the cursor has left, so `pick` also reports
 * whether the user is already typing elsewhere. The field does not clear itself after a choice;
 * that is up to the parent.
 */
import { useRef, useState } from "react";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { errorText } from "#ui/api/errors.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { useUnchosen } from "#ui/kit/fields/unfinished.ts";
import { Lookup, Matched } from "#ui/kit/popover/lookup.tsx";
import { MatchDropdown, useFocusWithin } from "#ui/kit/popover/match-dropdown.tsx";
import { useLookup } from "#ui/kit/popover/use-lookup.ts";
import { isEditableTarget } from "#ui/kit/shortcuts/use-shortcut.ts";

const GUIDE = "purchasing.purchase-order-form";
const MATCH_LIMIT = 6;

/**
 * Has the form of a hook that takes a search text, because useLookup gets it as an argument. Only
 * the first page is used, and rows stay undefined until there is data.
 */
function useActiveSuppliers(search: string) {
  const { data, isFetching, error } = useSupplierList({
    status: "active",
    search,
    sort: "name",
    order: "asc",
  });
  return { rows: data?.pages[0]?.items, isFetching, error };
}

interface SupplierSearchProps {
  /** `isLate`: found while something is typed elsewhere, where the cursor should stay. */
  onSelect: (supplier: SupplierResponse, isLate: boolean) => void;
  /** What stands in it, for whoever makes a new supplier of it. */
  onType?: (typed: string) => void;
  disabled?: boolean;
  autoFocus?: boolean;
}

/** Finds one supplier of the whole shop. */
export function SupplierSearch({ onSelect, onType, disabled, autoFocus }: SupplierSearchProps) {
  const inputRef = useRef<HTMLInputElement>(null);
  const [text, setTyped] = useState("");
  // Every change of the text has to go through here, Escape included, or the parent would keep an
  // outdated text for a new supplier.
  const setText = (next: string) => {
    setTyped(next);
    onType?.(next.trim());
  };
  const hasFocus = useFocusWithin(inputRef);
  const typed = text.trim();
  const lookup = useLookup(useActiveSuppliers, typed, { limit: MATCH_LIMIT });
  // An empty field shows no rows, even if the lookup still has some.
  const matches = typed ? lookup.rows : [];
  const label = translate("purchasing.form.supplier");
  /** While the cursor is on its way, no field has it. */
  const goingTo = useRef<Element | null>(null);
  // The field about to get the cursor comes first, then the one that has it. If the user tabbed
  // from here into an input, isLate is true; if the cursor is still in this field, or went to
  // something that cannot be typed in, it is false.
  const pick = (supplier: SupplierResponse) => {
    const place = goingTo.current ?? document.activeElement;
    onSelect(supplier, place !== inputRef.current && isEditableTarget(place));
  };
  const unchosen = useUnchosen(typed, lookup.isSearching);
  // What was typed stays: left too early, it still finds its supplier.
  const list = { anchorRef: inputRef, onClose: () => {}, onEscape: () => setText(""), label };
  // Only one of the two popovers has something to show: the dropdown needs matches, the message
  // needs none. The message also waits for the search to end, so it does not claim that nobody was
  // found too early.
  return (
    <>
      <TextInput
        ref={inputRef}
        role="combobox"
        aria-expanded={matches.length > 0}
        aria-label={label}
        placeholder={translate("purchasing.supplierCard.search")}
        spellCheck={false}
        autoFocus={autoFocus}
        disabled={disabled}
        value={text}
        onChange={({ target }) => {
          setText(target.value);
          unchosen.onType();
        }}
        onBlur={({ target, relatedTarget }) => {
          // Set before lookup.leave, which may call `pick` at once, when document.activeElement
          // does not yet name the next field.
          goingTo.current = relatedTarget;
          lookup.leave(target.value.trim(), pick);
          // Cleared again, so that a pick made later, when the answer arrives, looks at where the
          // cursor is by then.
          goingTo.current = null;
          unchosen.onLeave();
        }}
        invalid={unchosen.fault !== undefined}
        title={unchosen.fault}
        {...unchosen.mark}
        onKeyDown={lookup.keyHandler(pick)}
        guide={`${GUIDE}.supplier-search`}
      />
      <MatchDropdown
        {...list}
        matches={matches}
        highlight={lookup.current}
        onHighlight={lookup.point}
        onPick={pick}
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
      <Lookup {...list} open={hasFocus && typed !== "" && !lookup.isSearching && matches.length === 0}>
        <p className="px-2 py-1.5 text-ink-2">
          {lookup.error
            ? errorText(lookup.error, "common.errorGeneric")
            : translate("purchasing.supplierCard.noMatch")}
        </p>
      </Lookup>
    </>
  );
}
