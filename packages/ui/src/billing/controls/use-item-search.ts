import { useEffect, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useCounterItemSearch } from "#ui/data/items.ts";
import { POS_SEARCH_DEBOUNCE_MS } from "../constants.ts";

const NO_ITEMS: readonly ItemWithCostResponse[] = [];

/**
 * What is typed into an item search and what it finds. The field itself holds the text: a scanner types dozens of
 * keys a second, and none of them may draw the screen.
 */
export function useItemSearch() {
  const inputRef = useRef<HTMLInputElement>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [asked, setAsked] = useState("");
  const { data, isFetching } = useCounterItemSearch(asked);
  useEffect(() => () => clearTimeout(timer.current), []);

  // What was found last stays in sight while the next answer is on its way.
  const [found, setFound] = useState(NO_ITEMS);
  const items = data?.data ?? (isFetching && asked ? found : NO_ITEMS);
  if (items !== found) setFound(items);

  const typed = () => inputRef.current?.value ?? "";
  /** Searches at once, without the pause after the last key. */
  const hurry = () => {
    clearTimeout(timer.current);
    setAsked(typed());
  };
  const clear = () => {
    if (inputRef.current) inputRef.current.value = "";
    hurry();
  };

  return {
    inputRef,
    get typed() {
      return typed();
    },
    /** The text that was searched for; "" when there is none. */
    asked,
    items,
    isSearching: isFetching,
    /** Whether the items answer what is in the box now: only then may a key choose one. */
    get isCurrent() {
      return asked === typed() && data !== undefined;
    },
    /** The text has changed: the search follows when the keys rest. */
    follow() {
      clearTimeout(timer.current);
      if (typed() === "") hurry();
      else timer.current = setTimeout(hurry, POS_SEARCH_DEBOUNCE_MS);
    },
    hurry,
    clear,
    /** Empties the box, unless something else is being typed by now. */
    forget(text: string) {
      if (typed() === text) clear();
    },
  };
}

export type ItemSearch = ReturnType<typeof useItemSearch>;
