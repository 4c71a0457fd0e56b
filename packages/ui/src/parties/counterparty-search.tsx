import { type ReactNode, useState } from "react";
import type { PartySide } from "#ui/data/counterparty.ts";
import { useCustomerList } from "#ui/data/customers.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { SEARCH_DEBOUNCE_MS } from "#ui/kit/list/list-state.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import type { PartySection } from "./sections.ts";

const MATCH_LIMIT = 5;

interface Match {
  id: string;
  name: string;
  phone: string | null;
}

interface CounterpartySearchProps {
  /** Whose record this is: the other side is searched. */
  side: PartySide;
  guide: string;
  /** One match. */
  children: (party: Match) => ReactNode;
}

export function CounterpartySearch({ side, guide, children }: CounterpartySearchProps) {
  const [typed, setTyped] = useState("");
  const search = useDebouncedValue(typed.trim(), SEARCH_DEBOUNCE_MS);
  const Matches = side === "customer" ? SupplierMatches : CustomerMatches;
  const label = translate(
    side === "customer" ? "counterparty.searchSupplier" : "counterparty.searchCustomer",
  );
  return (
    <>
      <TextInput
        className="mt-1 max-w-90"
        aria-label={label}
        placeholder={label}
        autoComplete="off"
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
        {...guideId(guide)}
      />
      {search && <Matches search={search}>{children}</Matches>}
    </>
  );
}

interface MatchesProps {
  search: string;
  children: (party: Match) => ReactNode;
}

const SupplierMatches = ({ search, children }: MatchesProps) => (
  <Found section="suppliers" pages={useSupplierList({ search, status: "active" }).data?.pages}>
    {children}
  </Found>
);

const CustomerMatches = ({ search, children }: MatchesProps) => (
  <Found section="customers" pages={useCustomerList({ search, status: "active" }).data?.pages}>
    {children}
  </Found>
);

interface FoundProps extends Pick<MatchesProps, "children"> {
  section: PartySection;
  /** None while they are read. */
  pages: readonly { items: readonly Match[] }[] | undefined;
}

function Found({ section, pages, children }: FoundProps) {
  const matches = pages?.[0]?.items;
  if (matches?.length === 0)
    return <p className="py-1 text-ink-3">{translate(`${section}.list.noResults`)}</p>;
  return matches?.slice(0, MATCH_LIMIT).map(children);
}
