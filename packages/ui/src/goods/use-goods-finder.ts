import type { RefObject } from "react";
import { matchCode } from "#shared/commerce/item-codes.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PutBack } from "#ui/kit/shortcuts/scanner-keys.ts";
import { isBlockedByModal } from "#ui/kit/shortcuts/use-shortcut.ts";
import { type GoodsSearchOptions, useGoodsSearch } from "./use-goods-search.ts";
import { useScanner } from "./use-scanner.ts";

export interface GoodsTaker {
  /** Answers whether the item, or this pack of it, was taken. */
  add: (item: ItemWithCostResponse, packId: string | null) => boolean | Promise<boolean>;
  /** Adds the first item that has one of these codes, or says that none has. */
  addByCode: (...codes: string[]) => Promise<void>;
  /** The same for a text that was entered in this field before its results were there. Answers whether there is one. */
  addTyped: (text: string, fieldRef: RefObject<HTMLInputElement | null>) => Promise<boolean>;
}

/** What is not offered in the list comes to `add` all the same when it is scanned. */
export interface FinderOptions extends GoodsSearchOptions {
  remember?: () => PutBack;
  /** What is typed right after an item, where that is not the next one. Its answer, which may be late, moves no cursor. */
  nextRef?: RefObject<HTMLInputElement | null> | undefined;
}

interface ScanTarget extends Pick<FinderOptions, "remember" | "nextRef"> {
  /** The search of the screen: after a scan it is empty and waits for the next item. */
  inputRef: RefObject<HTMLInputElement | null>;
  clear: () => void;
}

/** Takes what the shop's scanner reads, one after the other, whatever has the focus. */
export function useScannedGoods(
  addByCode: GoodsTaker["addByCode"],
  { inputRef, clear, remember, nextRef }: ScanTarget,
): void {
  function add(...codes: string[]) {
    // It asks where the code has landed, and what it takes the place of.
    void addByCode(...codes);
    clear();
    if (isBlockedByModal(inputRef.current)) return;
    inputRef.current?.focus();
    nextRef?.current?.focus();
  }
  useScanner(add, { remember, ownerRef: inputRef });
}

/** An item search that hands over what it finds: chosen from the list, typed as a code, or scanned. */
export function useGoodsFinder({ add, addByCode, addTyped }: GoodsTaker, options: FinderOptions) {
  const { remember, nextRef } = options;
  const search = useGoodsSearch(options);
  const { inputRef } = search;

  async function take(enter: () => boolean | Promise<boolean>) {
    const forget = search.hold();
    nextRef?.current?.focus();
    if (await enter()) forget();
  }

  useScannedGoods(addByCode, { inputRef, clear: search.clear, remember, nextRef });

  return {
    search,
    onPick: (item: ItemWithCostResponse) =>
      take(() => add(item, matchCode(item, search.typed)?.packId ?? null)),
    onEnter: (text: string) => take(() => addTyped(text, inputRef)),
  };
}
