import { useCounterCustomerSearch } from "#ui/data/customers.ts";
import { useLookup } from "#ui/kit/popover/use-lookup.ts";

const CUSTOMER_SEARCH_MATCH_LIMIT = 6;
/** None is marked before an arrow key asks for one: the text may be a walk-in's. */
const OPTIONS = { first: -1, limit: CUSTOMER_SEARCH_MATCH_LIMIT };

const foundOf = ({ data, isFetching, error }: ReturnType<typeof useCounterCustomerSearch>) => ({
  rows: data?.data,
  isFetching,
  isStale: data?.stale,
  error,
});
const useActive = (search: string) => foundOf(useCounterCustomerSearch(search));
const useEveryone = (search: string) => foundOf(useCounterCustomerSearch(search, null));

/** Customers by name or number. */
export const useCustomerLookup = (text: string) => useLookup(useActive, text, OPTIONS);

/** Archived ones too: they have a past. */
export const useEveryCustomerLookup = (text: string) => useLookup(useEveryone, text, OPTIONS);
