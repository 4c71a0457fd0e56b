/*
 * Lets the user choose whose statement is shown. A filter chip opens a popover with a search box,
 * and the matches appear in a dropdown anchored to that box. The typed text drives the lookup,
 * whose rows and highlight the dropdown shows. Keyboard and dropdown both end in the same
 * `onPick`, which hands over the customer and closes the popover.
 */
import { useId, useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { CustomerMatchDropdown } from "#ui/customers/customer-match-dropdown.tsx";
import { useEveryCustomerLookup } from "#ui/customers/use-customer-lookup.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { usePermission } from "#ui/session/permissions.ts";

type PickCustomer = (customer: CustomerWithBalanceResponse) => void;

interface StatementCustomerPickerProps {
  /**
   * Undefined while nobody is chosen; the chip then shows the prompt instead.
   */
  name: string | undefined;
  onPick: PickCustomer;
}

/** Whose statement it is. */
export function StatementCustomerPicker({ name, onPick }: StatementCustomerPickerProps) {
  const popover = usePopover();
  const title = translate("reports.stmt.chooseCustomer");
  return (
    <>
      <FilterChip {...popover.chip} icon="user" label={name ?? title} guide="reports.stmt.customer" />
      <PopoverPanel
        {...popover.panel}
        label={title}
        width={280}
        guide="reports.stmt.customer-menu"
        className="p-2"
      >
        <CustomerSearch
          onPick={(customer) => {
            // Wrapping the caller's `onPick` here means that CustomerSearch needs to know nothing
            // of the popover it sits in.
            onPick(customer);
            popover.close();
          }}
        />
      </PopoverPanel>
    </>
  );
}

/**
 * The button for a new customer leads to another route and needs the `customers.create`
 * permission; without it the search box has the row to itself.
 */
function CustomerSearch({ onPick }: { onPick: PickCustomer }) {
  const navigate = useNavigate();
  const canCreate = usePermission("customers.create");
  // The frame around icon and input, not the input alone, is what the dropdown is anchored to.
  const frameRef = useRef<HTMLDivElement>(null);
  // Joins the input's aria-controls to the dropdown's id. useId keeps it unique should two pickers
  // be on the page.
  const listId = useId();
  // Closing the dropdown sets this back to empty, which also empties the matches and turns
  // aria-expanded off.
  const [text, setText] = useState("");
  // The lookup owns the highlighted match: its key handler serves the input, and `current` and
  // `point` serve the dropdown, so both work on one highlight.
  const lookup = useEveryCustomerLookup(text.trim());
  // Blank text shows no matches, whatever rows the lookup holds. Spaces alone are trimmed away and
  // count as blank.
  const matches = text.trim() ? lookup.rows : [];
  const placeholder = translate("reports.stmt.searchCustomer");
  return (
    <div className="flex items-center gap-2">
      <div ref={frameRef} className="field-box flex h-7 min-w-0 flex-1 items-center gap-1.5">
        <Icon name="search" className="text-ink-3" />
        <input
          role="combobox"
          aria-expanded={matches.length > 0}
          aria-controls={listId}
          aria-autocomplete="list"
          aria-label={placeholder}
          placeholder={placeholder}
          autoComplete="off"
          className="field-bare h-full"
          value={text}
          onChange={(event) => setText(event.target.value)}
          onKeyDown={lookup.keyHandler(onPick)}
          {...guideId("billing.invoice.cust-search")}
        />
      </div>
      {canCreate && (
        <Button
          variant="ghost"
          size="sm"
          onClick={() => void navigate(CUSTOMER_PATHS.new)}
          guide="billing.invoice.cust-new"
        >
          {translate("reports.stmt.newCustomer")}
        </Button>
      )}
      <CustomerMatchDropdown
        anchorRef={frameRef}
        id={listId}
        matches={matches}
        highlight={lookup.current}
        onHighlight={lookup.point}
        onPick={onPick}
        onClose={() => setText("")}
        search={lookup.asked}
        guide="billing.invoice.cust-result"
      />
    </div>
  );
}
