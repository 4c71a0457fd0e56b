import { type ReactNode, useState } from "react";
import type { PartySide } from "#ui/data/counterparty.ts";
import { useCustomerList } from "#ui/data/customers.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { useDebouncedValue } from "#ui/kit/list/debounced-value.ts";

const SEARCH_DEBOUNCE_MS = 250;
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

function SupplierMatches({ search, children }: MatchesProps) {
  const found = useSupplierList({ search }).data?.pages[0]?.items ?? [];
  return found.slice(0, MATCH_LIMIT).map(children);
}

function CustomerMatches({ search, children }: MatchesProps) {
  const found = useCustomerList({ search }).data?.pages[0]?.items ?? [];
  return found.slice(0, MATCH_LIMIT).map(children);
}
