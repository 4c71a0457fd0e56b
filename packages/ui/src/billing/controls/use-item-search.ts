import { useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useCounterItemSearch } from "#ui/data/items.ts";
import { useDebouncedValue } from "#ui/kit/list/debounced-value.ts";
import { POS_SEARCH_DEBOUNCE_MS } from "../constants.ts";

const NO_ITEMS: readonly ItemWithCostResponse[] = [];

/** What is typed into an item search and what it finds. */
export function useItemSearch() {
  const [typed, setTyped] = useState("");
  const settled = useDebouncedValue(typed, POS_SEARCH_DEBOUNCE_MS);
  const [hurried, setHurried] = useState(false);
  const asked = typed === "" || hurried ? typed : settled;
  const { data, isFetching } = useCounterItemSearch(asked);

  // What was found last stays in sight while the next answer is on its way.
  const [found, setFound] = useState(NO_ITEMS);
  const answer = data?.data ?? (isFetching && asked ? found : NO_ITEMS);
  if (answer !== found) setFound(answer);

  return {
    typed,
    /** The text that was searched for; "" when there is none. */
    asked,
    items: answer,
    isSearching: isFetching,
    /** The items answer what is in the box now: only then may a key choose one. */
    isCurrent: asked === typed && data !== undefined,
    type(text: string) {
      setTyped(text);
      setHurried(false);
    },
    /** Searches at once, without the pause after the last key. */
    hurry: () => setHurried(true),
    /** Empties the box, unless something else is being typed by now. */
    forget: (text: string) => setTyped((now) => (now === text ? "" : now)),
    clear() {
      setTyped("");
      setHurried(false);
    },
  };
}

export type ItemSearch = ReturnType<typeof useItemSearch>;
