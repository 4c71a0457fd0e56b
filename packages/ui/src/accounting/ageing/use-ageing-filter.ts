import { useLeftState } from "#ui/kit/list/left-state.ts";
import { useSought } from "#ui/kit/list/list-state.ts";

/** What a list of parties is narrowed to. */
export function useAgeingFilter<Band extends string>(book: "ar" | "ap") {
  const [search, setSearch] = useLeftState(`accounting.${book}.search`, "");
  const [band, setBand] = useLeftState<Band | "all">(`accounting.${book}.band`, "all");
  const sought = useSought(search);
  const filter = { ...(sought && { search: sought }), ...(band !== "all" && { band }) };
  const isNarrowed = sought !== "" || band !== "all";
  return { search, setSearch, band, setBand, filter, isNarrowed };
}
