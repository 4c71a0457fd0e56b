import { type KeyboardEvent, useEffect, useId, useRef, useState } from "react";
import type { CustomerResponse, CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { type BillParty, billPartyOfCustomer, emptyBillParty } from "#ui/billing/cart/party.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { matchRowId, useFocusWithin } from "#ui/kit/popover/match-dropdown.tsx";
import { CreateCustomerButton } from "./create-customer-button.tsx";
import { CustomerDuesLine } from "./customer-dues-line.tsx";
import { CustomerMatchDropdown } from "./customer-match-dropdown.tsx";
import { ownerOfPhone, partySearch } from "./party-search.ts";
import { useCustomerLookup } from "./use-customer-lookup.ts";
import { useCustomerOpen } from "./use-customer-open.tsx";

interface PosCustomerPickerProps {
  value: BillParty;
  onChange: (party: BillParty) => void;
  /** The attached customer, whom the screen keeps beside the party. */
  customer: CustomerWithBalanceResponse | null;
  onSelectCustomer: (customer: CustomerWithBalanceResponse | null) => void;
  showDues?: boolean;
  /** "billing.pos", "billing.invoice" or "billing.quick-pos". */
  guide: string;
}

/** Whom a bill is for: a customer found by number or name, or a walk-in with whatever was typed. */
export function PosCustomerPicker(props: PosCustomerPickerProps) {
  const { value, onChange, customer, onSelectCustomer, showDues = false, guide } = props;
  const phoneFrameRef = useRef<HTMLDivElement>(null);
  const phoneRef = useRef<HTMLInputElement>(null);
  const nameRef = useRef<HTMLInputElement>(null);
  const matchListId = useId();
  const [box, setBox] = useState(() => partySearch(value.phone));
  const [enteredPhone, setEnteredPhone] = useState("");
  // A number that did not come from this box belongs to another bill.
  if (value.phone !== box.phone) setBox({ text: value.phone, phone: value.phone });

  const lookup = useCustomerLookup(box.phone || box.text);
  const isSearching = lookup.asked.trim() !== "" && box.text !== "" && !customer;
  const matches = isSearching ? lookup.rows : [];

  function attach(picked: CustomerWithBalanceResponse) {
    const party = billPartyOfCustomer(picked);
    onSelectCustomer(picked);
    onChange(party);
    setBox({ text: party.phone, phone: party.phone });
    lookup.point(-1);
  }

  function pick(picked: CustomerWithBalanceResponse) {
    attach(picked);
    nameRef.current?.focus();
  }

  /** A saved customer comes without his balance. */
  const pickSaved = (saved: CustomerResponse) =>
    pick({ ...saved, balanceDue: customer?.id === saved.id ? customer.balanceDue : saved.openingBalance });

  function type(typed: string) {
    setEnteredPhone("");
    const next = partySearch(typed);
    const owner = ownerOfPhone(next.phone, matches);
    if (owner) return pick(owner);
    setBox(next);
    lookup.point(-1);
    if (customer) onSelectCustomer(null);
    onChange({ customerId: null, name: customer ? "" : value.name, phone: next.phone });
  }

  function clear() {
    onSelectCustomer(null);
    onChange(emptyBillParty());
    setBox({ text: "", phone: "" });
    lookup.point(-1);
    // The pressed button goes: what is typed next must not be lost.
    phoneRef.current?.focus();
  }

  // A whole number typed faster than its answer came: Enter takes its owner.
  const owner = ownerOfPhone(box.phone, matches);
  const isOwnerMeant = lookup.current < 0 && owner !== undefined;
  const marked = isOwnerMeant ? matches.indexOf(owner) : lookup.current;
  // The cashier goes on, and the owner may come while the next item is scanned.
  useEffect(() => {
    if (owner && enteredPhone === owner.phone) attach(owner);
  });
  const moveInList = lookup.keyHandler((picked) => {
    // The answer may come late: whoever types the next item by then goes on there.
    if (phoneFrameRef.current?.contains(document.activeElement)) pick(picked);
    else attach(picked);
  });
  function handleKey(event: KeyboardEvent) {
    if (isSearching && !(isOwnerMeant && event.key === "Enter")) moveInList(event);
    // The name is typed next: the buttons between are reached from there, backwards.
    const isNext = event.key === "Enter" || (event.key === "Tab" && !event.shiftKey);
    if (!isNext || event.defaultPrevented || event.nativeEvent.isComposing) return;
    event.preventDefault();
    if (isOwnerMeant) return pick(owner);
    nameRef.current?.focus();
    nameRef.current?.select();
  }

  const { mode, openCustomer, modal } = useCustomerOpen(pickSaved, guide);
  const openLabel = translate(mode === "edit" ? "customers.picker.edit" : "customers.picker.view");
  const isNameSearch = box.text !== box.phone;
  const isListed = useFocusWithin(phoneFrameRef) && matches.length > 0;

  return (
    <div className="grid gap-0.5">
      <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,13rem),1fr))] gap-x-2 gap-y-1">
        <div ref={phoneFrameRef} className="field-box flex h-(--h-md) items-center gap-1.5 pr-0.5">
          <Icon name={customer ? "user" : "search"} className="text-ink-3" />
          {!isNameSearch && <span className="text-ink-3">{translate("auth.login.countryCode")}</span>}
          <input
            ref={phoneRef}
            value={box.text}
            onChange={(event) => type(event.target.value)}
            onKeyDown={handleKey}
            onBlur={({ relatedTarget }) => {
              if (!phoneFrameRef.current?.contains(relatedTarget)) setEnteredPhone(box.phone);
            }}
            role="combobox"
            aria-expanded={isListed}
            aria-controls={isListed ? matchListId : undefined}
            aria-activedescendant={marked < 0 ? undefined : matchRowId(matchListId, marked)}
            aria-autocomplete="list"
            aria-label={translate("customers.picker.phone")}
            placeholder={translate("customers.picker.phonePlaceholder")}
            autoComplete="off"
            className="field-bare h-full"
            {...guideId(`${guide}.customer-phone`)}
          />
          {!customer && (
            <CreateCustomerButton
              // Who was sought by name in vain need not be typed again.
              name={value.name || (box.phone ? "" : box.text)}
              phone={box.phone}
              isOfflineAnswer={lookup.isStale}
              onCreated={pick}
              onSaved={pickSaved}
              guide={guide}
            />
          )}
          {(customer || value.name !== "" || box.text !== "") && (
            <Button
              type="button"
              variant="subtle"
              size="sm"
              className="px-1"
              title={translate("common.clear")}
              aria-label={translate("common.clear")}
              onClick={clear}
              {...guideId(`${guide}.customer-clear`)}
            >
              <Icon name="close" />
            </Button>
          )}
        </div>
        <div className="field-box flex h-(--h-md) items-center gap-1.5 pr-0.5">
          <input
            ref={nameRef}
            value={value.name}
            readOnly={customer !== null}
            onChange={(event) => onChange({ ...value, name: event.target.value })}
            aria-label={translate("customers.picker.name")}
            placeholder={translate("customers.picker.name")}
            autoComplete="off"
            className="field-bare h-full font-medium"
            {...guideId(`${guide}.customer-name`)}
          />
          {customer && openCustomer && (
            <Button
              type="button"
              variant="subtle"
              size="sm"
              className="px-1"
              title={openLabel}
              aria-label={openLabel}
              onClick={() => openCustomer(customer.id)}
              {...guideId(`${guide}.customer-open`)}
            >
              <Icon name={mode === "edit" ? "edit" : "eyeShow"} />
            </Button>
          )}
        </div>
      </div>
      {customer && <CustomerDuesLine customer={customer} showDues={showDues} />}
      <CustomerMatchDropdown
        anchorRef={phoneFrameRef}
        id={matchListId}
        matches={matches}
        highlight={marked}
        onHighlight={lookup.point}
        onPick={pick}
        onClose={() => lookup.point(-1)}
        search={lookup.asked}
        guide={`${guide}.customer-results`}
      />
      {modal}
    </div>
  );
}
