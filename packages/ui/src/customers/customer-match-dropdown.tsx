import type { RefObject } from "react";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Matched } from "#ui/kit/popover/lookup.tsx";
import { MatchDropdown } from "#ui/kit/popover/match-dropdown.tsx";

interface CustomerMatchDropdownProps<Customer> {
  anchorRef: RefObject<Element | null>;
  matches: readonly Customer[];
  highlight: number;
  onHighlight: (position: number) => void;
  onPick: (customer: Customer) => void;
  onClose: () => void;
  guide: string;
  /** For `aria-controls` of the search box. */
  id?: string;
  /** Set off in the rows. */
  search?: string;
}

export function CustomerMatchDropdown<Customer extends Pick<CustomerResponse, "id" | "name" | "phone">>({
  search = "",
  ...list
}: CustomerMatchDropdownProps<Customer>) {
  return (
    <MatchDropdown
      {...list}
      label={translate("customers.picker.matches")}
      minWidth={280}
      getKey={({ id }) => id}
      renderRow={({ name, phone }) => (
        <>
          <span title={name} className="min-w-0 flex-1 truncate">
            <Matched text={name} search={search} />
          </span>
          {phone && (
            <span className="text-label text-ink-3">
              <Matched text={phone} search={search} />
            </span>
          )}
        </>
      )}
    />
  );
}
