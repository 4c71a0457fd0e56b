import type { ComponentProps } from "react";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Matched } from "#ui/kit/popover/lookup.tsx";
import { MatchDropdown } from "#ui/kit/popover/match-dropdown.tsx";

interface CustomerMatchDropdownProps
  extends Omit<
    ComponentProps<typeof MatchDropdown<CustomerWithBalanceResponse>>,
    "label" | "getKey" | "renderRow"
  > {
  /** Set off in the rows. */
  search: string;
}

export const CustomerMatchDropdown = ({ search, ...list }: CustomerMatchDropdownProps) => (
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
