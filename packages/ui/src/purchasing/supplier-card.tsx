import { useRef, useState } from "react";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { useDebouncedValue } from "#ui/kit/list/debounced-value.ts";
import { Matched } from "#ui/kit/popover/lookup.tsx";
import { MatchDropdown, matchListKeyHandler } from "#ui/kit/popover/match-dropdown.tsx";
import { avatarColor } from "#ui/lib/avatar.ts";
import { PartyAvatar } from "#ui/parties/avatar.tsx";
import { useSupplierDialogs } from "./use-supplier-dialogs.tsx";

const GUIDE = "purchasing.purchase-order-form";
const SEARCH_DEBOUNCE_MS = 150;
const MATCH_LIMIT = 6;

/** What an order or a delivery needs to know of its supplier. */
export type ChosenSupplier = Pick<
  SupplierResponse,
  "id" | "name" | "companyName" | "gstin" | "phone" | "purchasePriceIncludesGst"
>;

interface SupplierCardProps {
  supplier: ChosenSupplier | null;
  onSelect: (supplier: ChosenSupplier | null) => void;
  disabled?: boolean;
  autoFocus?: boolean;
}

/** Who the goods come from. */
export function SupplierCard({ supplier, onSelect, disabled = false, autoFocus }: SupplierCardProps) {
  const [isChanging, setChanging] = useState(false);
  const { viewSupplier, editSupplier, newSupplier, modal } = useSupplierDialogs((saved) => onSelect(saved));
  return (
    <>
      {supplier ? (
        <div className="flex min-w-0 items-center gap-2" {...guideId(`${GUIDE}.supplier-selected`)}>
          <PartyAvatar
            name={supplier.companyName || supplier.name}
            colour={avatarColor(supplier.companyName || supplier.name)}
          />
          <div className="min-w-0 flex-1">
            {viewSupplier ? (
              <button
                type="button"
                title={translate("purchasing.supplierCard.view")}
                className="block max-w-full truncate text-left font-medium hover:underline"
                onClick={() => viewSupplier(supplier.id)}
                {...guideId(`${GUIDE}.supplier-view`)}
              >
                {supplier.name}
              </button>
            ) : (
              <span className="block truncate font-medium">{supplier.name}</span>
            )}
            <div className="truncate text-label text-ink-3">
              {[
                supplier.gstin && `${translate("purchasing.detail.gstin")}: ${supplier.gstin}`,
                supplier.phone,
              ]
                .filter(Boolean)
                .join(" · ")}
            </div>
          </div>
          {!disabled && editSupplier && (
            <Button
              type="button"
              variant="subtle"
              onClick={() => editSupplier(supplier.id)}
              {...guideId(`${GUIDE}.supplier-edit`)}
            >
              {translate("purchasing.supplierCard.edit")}
            </Button>
          )}
          {!disabled && (
            <Button
              type="button"
              variant="subtle"
              onClick={() => {
                setChanging(true);
                onSelect(null);
              }}
              {...guideId(`${GUIDE}.supplier-change`)}
            >
              {translate("purchasing.supplierCard.change")}
            </Button>
          )}
        </div>
      ) : (
        <div className="flex gap-2">
          <SupplierSearch onSelect={onSelect} disabled={disabled} autoFocus={autoFocus || isChanging} />
          {!disabled && newSupplier && (
            <Button
              type="button"
              variant="ghost"
              className="h-8!"
              title={translate("purchasing.supplierCard.newHint")}
              onClick={newSupplier}
              {...guideId(`${GUIDE}.supplier-new`)}
            >
              {translate("purchasing.supplierCard.new")}
            </Button>
          )}
        </div>
      )}
      {modal}
    </>
  );
}

type SupplierSearchProps = Pick<SupplierCardProps, "onSelect" | "disabled" | "autoFocus">;

function SupplierSearch({ onSelect, disabled, autoFocus }: SupplierSearchProps) {
  const inputRef = useRef<HTMLInputElement>(null);
  const [text, setText] = useState("");
  const [highlight, setHighlight] = useState(0);
  const search = useDebouncedValue(text.trim(), SEARCH_DEBOUNCE_MS);
  // Of the whole shop, not of the first page of its suppliers.
  const { data } = useSupplierList({ status: "active", search, sort: "name", order: "asc" });
  const matches = text.trim() && search ? (data?.pages[0]?.items.slice(0, MATCH_LIMIT) ?? []) : [];
  const label = translate("purchasing.form.supplier");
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
        onClose={() => setText("")}
        label={label}
        guide={`${GUIDE}.supplier-results`}
        minWidth={360}
        getKey={({ id }) => id}
        renderRow={({ name, companyName, gstin }) => (
          <>
            <span className="min-w-0 flex-1 truncate">
              <Matched text={name} search={search} />
              {companyName && <span className="ml-2 text-label text-ink-3">{companyName}</span>}
            </span>
            <span className="text-label text-ink-3">{gstin}</span>
          </>
        )}
      />
    </>
  );
}
