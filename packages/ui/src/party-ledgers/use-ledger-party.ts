import { useState } from "react";
import { useSearchParams } from "react-router";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useSought } from "#ui/kit/list/list-state.ts";
import { type BalanceTone, formatRupeesTrim, isZeroAmount, sumAmountsExact } from "#ui/lib/money-format.ts";

/** Whose ledger the address names, how to open another, and what the list beside it is searched and sorted by. */
export function useLedgerParty<Sort extends string>(param: "customer" | "supplier", firstSort: Sort) {
  const [params, setParams] = useSearchParams();
  const [search, setSearch] = useState("");
  const [sort, setSort] = useState(firstSort);
  const sought = useSought(search);
  return {
    id: params.get(param),
    open: (id: string) => setParams({ [param]: id }),
    list: { search, onSearch: setSearch, sort, onSort: setSort },
    filter: { ...(sought && { search: sought }), sort },
  };
}

/** "₹12,500 total outstanding": what is owed, without what is held in advance. */
export const owedText = (balances: readonly string[], words: TextKey) =>
  `${formatRupeesTrim(sumAmountsExact(...balances.filter((balance) => !balance.startsWith("-"))))} ${translate(words)}`;

export function balanceTone(balance: string): BalanceTone {
  if (isZeroAmount(balance)) return "settled";
  return balance.startsWith("-") ? "advance" : "owed";
}
