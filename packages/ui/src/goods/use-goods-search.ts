import { type RefObject, useRef } from "react";
import { matchCode } from "#shared/commerce/item-codes.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useCounterItemSearch } from "#ui/data/items.ts";
import { useLookup } from "#ui/kit/popover/use-lookup.ts";
import { isSameName, normalizeName } from "#ui/lib/names.ts";

type Named = Parameters<typeof matchCode>[0] & { name: string };

/**
 * Whoever typed a whole name or code means that item, and Enter takes the first. Several words are the beginning of a name
 * sooner than pieces of it: "Toor dal 1 kg A" is not "Toor dal 1 kg".
 */
export function exactFirst<Item extends Named>(items: readonly Item[], asked: string): readonly Item[] {
  const begun = normalizeName(asked);
  function rank(item: Item): number {
    if (matchCode(item, asked)) return 0;
    if (isSameName(item.name, asked)) return 1;
    return begun.includes(" ") && normalizeName(item.name).startsWith(begun) ? 2 : 3;
  }
  const ranks = new Map(items.map((item) => [item, rank(item)]));
  return items.toSorted((a, b) => (ranks.get(a) ?? 0) - (ranks.get(b) ?? 0));
}

function useItems(asked: string) {
  const { data, isFetching, error } = useCounterItemSearch(asked);
  return { rows: data && exactFirst(data.data, asked), isFetching, error };
}

export interface GoodsSearchOptions {
  /** Which items are listed. */
  isOffered?: (item: ItemWithCostResponse) => boolean;
  /** For a screen that leads into the field. */
  inputRef?: RefObject<HTMLInputElement | null>;
}

/**
 * What is typed into an item search and what it finds. The field itself holds the text: a scanner types dozens of
 * keys a second, and none of them may draw the screen.
 */
export function useGoodsSearch({ isOffered, inputRef: givenRef }: GoodsSearchOptions) {
  const ownRef = useRef<HTMLInputElement>(null);
  const inputRef = givenRef ?? ownRef;
  const typed = () => inputRef.current?.value ?? "";
  const lookup = useLookup(useItems, typed, { isOffered });
  const changes = useRef(0);
  const clear = () => {
    if (inputRef.current) inputRef.current.value = "";
    lookup.hurry();
  };

  return {
    ...lookup,
    inputRef,
    get typed() {
      return typed();
    },
    clear,
    follow() {
      changes.current += 1;
      lookup.follow();
    },
    /** What is typed next is another item's. Answers how to empty the box, unless that has begun, be it the same text. */
    hold() {
      const before = changes.current;
      inputRef.current?.select();
      return () => {
        if (changes.current === before) clear();
      };
    },
  };
}

export type GoodsSearch = ReturnType<typeof useGoodsSearch>;
