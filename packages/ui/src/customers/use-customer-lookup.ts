import { CUSTOMER_SEARCH_MATCH_LIMIT } from "#ui/billing/constants.ts";
import { useCounterCustomerSearch } from "#ui/data/customers.ts";
import { useLookup } from "#ui/kit/popover/use-lookup.ts";

const foundOf = ({ data, isFetching, error }: ReturnType<typeof useCounterCustomerSearch>) => ({
  rows: data?.data,
  isFetching,
  isStale: data?.stale,
  error,
});
const useActive = (search: string) => foundOf(useCounterCustomerSearch(search));
const useEveryone = (search: string) => foundOf(useCounterCustomerSearch(search, null));

/** Customers by name or number. None is marked before an arrow key asks for one: the text may be a walk-in's. */
export const useCustomerLookup = (text: string) =>
  useLookup(useActive, text, { first: -1, limit: CUSTOMER_SEARCH_MATCH_LIMIT });

/** Archived ones too: they have a past. */
export const useEveryCustomerLookup = (text: string) =>
  useLookup(useEveryone, text, { first: -1, limit: CUSTOMER_SEARCH_MATCH_LIMIT });
