import { type KeyboardEvent, memo, useId, useRef, useState } from "react";
import { BUYER_FIELDS } from "#shared/commerce/buyer-copies.ts";
import type { CustomerResponse, CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { BuyerEntry } from "#ui/data/buyer.ts";
import { dueAndAdvance } from "#ui/data/customers.ts";
import { useLoyaltyPoints } from "#ui/data/loyalty-points.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { type PartyDraft, pickDraftFields } from "#ui/data/party-draft.ts";
import { useSettings } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { selectedOnEntry } from "#ui/kit/fields/selected-on-entry.ts";
import { useUnchosen } from "#ui/kit/fields/unfinished.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useFocusWithin } from "#ui/kit/popover/match-dropdown.tsx";
import { rowNamed } from "#ui/kit/popover/named-row.ts";
import { BALANCE_TONE_CLASSES, formatBalance, formatCount } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CreateCustomerButton } from "./create-customer-button.tsx";
import { CustomerMatchDropdown } from "./customer-match-dropdown.tsx";
import { CustomerFormDialog } from "./form/customer-form-dialog.tsx";
import { nameSought, phoneSought } from "./party-search.ts";
import { useCustomerLookup } from "./use-customer-lookup.ts";
import { useCustomerOpen } from "./use-customer-open.tsx";

interface PosCustomerPickerProps {
  bill: BuyerEntry;
  /** "billing.pos", "billing.invoice" or "billing.quick-pos". */
  guide: string;
}

/** Whom a bill is for: a customer found by number or name, or a walk-in with whatever was typed. */
export const PosCustomerPicker = memo(function PosCustomerPicker({ bill, guide }: PosCustomerPickerProps) {
  const { customer, party, leftOut, buyerSearch, setCustomer, setParty, setBuyerSearch } = bill;
  const phoneFrameRef = useRef<HTMLDivElement>(null);
  const phoneRef = useRef<HTMLInputElement>(null);
  const nameRef = useRef<HTMLInputElement>(null);
  const matchListId = useId();

  const isNameSearch = nameSought(buyerSearch) !== "";
  const lookup = useCustomerLookup(isNameSearch ? buyerSearch : party.phone);
  const isSearching = lookup.asked.trim() !== "" && (isNameSearch || party.phone !== "") && !customer;
  const matches = isSearching ? lookup.rows : [];
  // Before the answer is there, a save looks for him itself.
  const isAnswered = isNameSearch && lookup.isCurrent();
  const unchosen = useUnchosen(isAnswered ? buyerSearch : "", false, "customers.picker.unchosen");

  /** Only from the number does the cursor go on to the name: not out of an item that is being typed. */
  function pick(picked: CustomerWithBalanceResponse) {
    const isHere = phoneFrameRef.current?.contains(document.activeElement);
    setCustomer(picked);
    lookup.point(-1);
    if (isHere) nameRef.current?.focus();
  }

  /** A saved customer may come without his balance. */
  function pickSaved(saved: CustomerResponse) {
    const known = customer?.id === saved.id ? customer : { balanceDue: saved.openingBalance };
    setCustomer({ ...known, ...saved });
    nameRef.current?.focus();
  }

  function type(typed: string) {
    const phone = phoneSought(typed);
    const owner = phone && rowNamed(matches, phone);
    if (owner) return pick(owner);
    // Another number is another person, whose name nobody has said yet.
    if (customer) setCustomer(null);
    setBuyerSearch(typed);
    setParty({ phone });
    unchosen.onType();
    lookup.point(-1);
  }

  function clear() {
    if (customer) setCustomer(null);
    // Whoever corrects a number still means the one whose address he has typed.
    else setParty({ name: "", phone: "" });
    setBuyerSearch("");
    lookup.point(-1);
    // The pressed button goes: what is typed next must not be lost.
    phoneRef.current?.focus();
  }

  const moveInList = lookup.keyHandler(pick);
  function handleKey(event: KeyboardEvent) {
    if (!customer) moveInList(event);
    // The name is typed next: the buttons between are reached from there, backwards.
    const isNext = event.key === "Enter" || (event.key === "Tab" && !event.shiftKey);
    if (!isNext || event.defaultPrevented) return;
    event.preventDefault();
    nameRef.current?.focus();
    nameRef.current?.select();
  }

  function leave(typed: string) {
    if (customer) return;
    const phone = phoneSought(typed);
    lookup.leave(phone || typed, pick);
    // A number is shown as it stands on the bill.
    if (phone || typed.trim() === "") setBuyerSearch("");
    unchosen.onLeave();
  }

  const { mode, openCustomer, modal } = useCustomerOpen(pickSaved, guide);
  const openLabel = translate(mode === "edit" ? "customers.picker.edit" : "customers.picker.view");
  const isListed = useFocusWithin(phoneFrameRef) && matches.length > 0;

  return (
    <div className="grid gap-0.5">
      <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,13rem),1fr))] gap-x-2 gap-y-1">
        <div ref={phoneFrameRef} className="field-box flex h-(--h-md) items-center gap-1.5 pr-0.5">
          <Icon name={customer ? "user" : "search"} className="text-ink-3" />
          {!isNameSearch && <span className="text-ink-3">{translate("auth.login.countryCode")}</span>}
          <input
            ref={phoneRef}
            value={buyerSearch || party.phone}
            onChange={(event) => type(event.target.value)}
            onKeyDown={handleKey}
            // Nobody lengthens the number of a customer on file: what is typed there is another one's.
            {...(customer && selectedOnEntry)}
            onBlur={({ target, relatedTarget }) => {
              selectedOnEntry.onBlur();
              if (!phoneFrameRef.current?.contains(relatedTarget)) leave(target.value);
            }}
            {...unchosen.mark}
            aria-invalid={unchosen.fault ? true : undefined}
            title={unchosen.fault}
            role="combobox"
            aria-expanded={isListed}
            aria-controls={isListed ? matchListId : undefined}
            aria-autocomplete="list"
            aria-label={translate("words.phoneNumber")}
            placeholder={translate("customers.picker.phonePlaceholder")}
            autoComplete="off"
            className="field-bare h-full"
            data-sale-field="customer"
            {...guideId(`${guide}.customer-phone`)}
          />
          {!customer && (
            <CreateCustomerButton
              // Who was sought by name in vain need not be typed again.
              name={party.name || (isNameSearch ? buyerSearch : "")}
              phone={party.phone}
              details={pickDraftFields(party, BUYER_FIELDS)}
              isOfflineAnswer={lookup.isStale}
              onCreated={setCustomer}
              onSaved={pickSaved}
              guide={guide}
            />
          )}
          {(customer || party.name !== "" || buyerSearch !== "" || party.phone !== "") && (
            <Button
              variant="subtle"
              size="sm"
              className="px-1"
              title={translate("common.clear")}
              aria-label={translate("common.clear")}
              onClick={clear}
              guide={`${guide}.customer-clear`}
            >
              <Icon name="close" />
            </Button>
          )}
        </div>
        <div className="field-box flex h-(--h-md) items-center gap-1.5 pr-0.5">
          <input
            ref={nameRef}
            value={party.name}
            maxLength={160}
            readOnly={customer !== null}
            onChange={(event) => setParty({ name: event.target.value })}
            aria-label={translate("customers.picker.name")}
            placeholder={translate("customers.picker.name")}
            autoComplete="off"
            className="field-bare h-full font-medium"
            {...guideId(`${guide}.customer-name`)}
          />
          {customer && openCustomer && (
            <Button
              variant="subtle"
              size="sm"
              className="px-1"
              title={openLabel}
              aria-label={openLabel}
              onClick={() => openCustomer(customer.id)}
              guide={`${guide}.customer-open`}
            >
              <Icon name={mode === "edit" ? "edit" : "eyeShow"} />
            </Button>
          )}
        </div>
      </div>
      {customer && <CustomerDuesLine customer={customer} />}
      {customer && leftOut?.gstin && (
        <LeftOutGstin
          // Of the bill that he is on, whichever is in front when he is saved.
          key={customer.id}
          customer={customer}
          gstin={leftOut.gstin}
          leftOut={leftOut}
          onSaved={pickSaved}
        />
      )}
      {unchosen.fault && <p className="truncate text-label text-danger-ink">{unchosen.fault}</p>}
      <CustomerMatchDropdown
        anchorRef={phoneFrameRef}
        id={matchListId}
        matches={matches}
        highlight={lookup.current}
        onHighlight={lookup.point}
        onPick={pick}
        onClose={() => lookup.point(-1)}
        search={lookup.asked}
        guide={`${guide}.customer-results`}
      />
      {modal}
    </div>
  );
});

/** An invoice says of a customer on file what his record says: the GSTIN that was typed before has to get there first. */
function LeftOutGstin(props: {
  customer: CustomerWithBalanceResponse;
  gstin: string;
  leftOut: PartyDraft;
  onSaved: (saved: CustomerResponse) => void;
}) {
  const { customer, gstin, leftOut, onSaved } = props;
  const [mayEdit, isOffline] = [usePermission("customers.edit"), useOfflineMode()];
  const [isEditing, setEditing] = useState(false);
  // What his record says of his address stays.
  const initial = customer.addressLine1 ? { gstin } : leftOut;
  return (
    <p role="alert" className="text-label text-warning-ink">
      {translate("customers.picker.gstinLeftOut", { gstin, name: customer.name })}{" "}
      {mayEdit && !isOffline && (
        <button type="button" className="underline" onClick={() => setEditing(true)}>
          {translate("customers.picker.addGstin")}
        </button>
      )}
      {isEditing && (
        <CustomerFormDialog
          customerId={customer.id}
          initial={initial}
          onClose={() => setEditing(false)}
          onSaved={onSaved}
        />
      )}
    </p>
  );
}

/** What the customer owes or has in advance, where the shop wants to see it, and the points he holds. */
function CustomerDuesLine({ customer }: { customer: CustomerWithBalanceResponse }) {
  const { showCustomerDues } = useSettings().billing;
  const { text, tone } = formatBalance(customer.balanceDue);
  const points = useLoyaltyPoints(customer.id);
  const both = dueAndAdvance(customer);
  const hasDues = showCustomerDues && (both || tone !== "settled");
  if (!hasDues && points === 0) return null;
  return (
    <p className="flex justify-between gap-3 text-label text-ink-2">
      <span>
        {hasDues && both}
        {hasDues && !both && (
          <>
            {translate(tone === "owed" ? "billing.pos.dues" : "billing.pos.advance")}:{" "}
            <b className={`font-medium ${BALANCE_TONE_CLASSES[tone]}`}>{text}</b>
          </>
        )}
      </span>
      {points > 0 && (
        <span>
          {translate("customers.picker.points")}: {formatCount(points)}
        </span>
      )}
    </p>
  );
}
