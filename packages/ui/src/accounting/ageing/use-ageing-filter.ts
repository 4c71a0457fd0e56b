import { ACCOUNTING_SEARCH_DEBOUNCE_MS } from "#ui/data/accounting.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";

/** What a list of parties is narrowed to. */
export function useAgeingFilter<Band extends string>(book: "ar" | "ap", all: Band) {
  const [search, setSearch] = useLeftState(`accounting.${book}.search`, "");
  const [band, setBand] = useLeftState(`accounting.${book}.band`, all);
  const sought = useDebouncedValue(soughtText(search), ACCOUNTING_SEARCH_DEBOUNCE_MS);
  const filter = { ...(sought && { search: sought }), ...(band !== all && { band }) };
  const isNarrowed = sought !== "" || band !== all;
  return { search, setSearch, band, setBand, filter, isNarrowed };
}
