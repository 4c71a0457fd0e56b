import { type KeyboardEvent, type ReactNode, useRef } from "react";
import { useStore } from "zustand";
import { isPlainTab } from "#ui/kit/shortcuts/match.ts";
import { GoodsSearchField, type GoodsSearchLook } from "./goods-search-field.tsx";
import { lineOfBox } from "./quantity-box.ts";
import { QuantityField } from "./quantity-field.tsx";
import type { QuickAdd } from "./quick-add-row.tsx";
import type { GoodsEntryState, GoodsLine } from "./use-goods-entry.ts";
import { useGoodsFinder } from "./use-goods-finder.ts";
import type { GoodsSearchOptions } from "./use-goods-search.ts";

export interface GoodsEntryProps<Line> extends GoodsSearchLook, GoodsSearchOptions {
  entry: GoodsEntryState;
  lines: readonly Line[];
  /** What they come to, where somebody has to pay it. */
  total?: string;
  quantityGuide: string;
  /** Whether Tab leads from the quantity back to the search, not onwards. */
  returnsTab?: boolean;
  /** Why there cannot be so many of a line; null when there can. */
  problemOf?: (line: Line) => string | null;
  /** Whether each item is followed by its quantity: where goods are counted, not sold one by one. */
  asksQuantity?: boolean;
  /** What can be done when nothing is found. */
  actions?: readonly QuickAdd[];
  /** Where the arrows lead from the empty search: up to the party, down to the lines. */
  leave?: Readonly<Record<string, (() => void) | undefined>>;
  /** What is said of the line that was added last, beside its quantity. */
  children?: (line: Line) => ReactNode;
}

/** Where goods are entered: the search, which also hears the scanner, and how many. */
export function GoodsEntry<Line extends GoodsLine>(props: GoodsEntryProps<Line>) {
  const {
    entry,
    lines,
    total,
    inputRef,
    quantityGuide,
    isOffered,
    leave = {},
    returnsTab,
    problemOf,
    asksQuantity = false,
    children,
    ...look
  } = props;
  const quantityRef = useRef<HTMLInputElement>(null);
  const finder = useGoodsFinder(entry, {
    isOffered,
    inputRef,
    nextRef: asksQuantity ? quantityRef : undefined,
    remember: () => entry.remember(quantityRef.current),
  });
  const { search } = finder;

  function leaveSearch(event: KeyboardEvent) {
    const lead = search.typed === "" ? leave[event.key] : undefined;
    if (!lead && !isPlainTab(event)) return;
    event.preventDefault();
    if (lead) lead();
    else quantityRef.current?.select();
  }

  return (
    <>
      <GoodsSearchField
        {...look}
        {...finder}
        onType={(text) => {
          if (text) entry.startNext();
        }}
        onPress={entry.returnToSearch}
        onGiveUp={entry.giveUp}
        onKeyDown={leaveSearch}
      />
      {children && <LastAdded entry={entry} lines={lines} say={children} />}
      <QuantityField
        entry={entry}
        lines={lines}
        total={total}
        ref={quantityRef}
        onLeave={() => search.inputRef.current?.focus()}
        returnsTab={returnsTab}
        problemOf={problemOf}
        returnsEscape={asksQuantity}
        guide={quantityGuide}
      />
    </>
  );
}

interface LastAddedProps<Line> extends Pick<GoodsEntryProps<Line>, "entry" | "lines"> {
  say: (line: Line) => ReactNode;
}

/** By itself, so that a scan does not draw the search again. It stays until the next item is there: nothing jumps. */
function LastAdded<Line extends GoodsLine>({ entry, lines, say }: LastAddedProps<Line>) {
  const box = useStore(entry.box);
  const isComing = box.sought !== null && !box.sought.isInVain;
  const line = isComing ? lines.find(({ uid }) => uid === box.lastUid) : lineOfBox(box, lines);
  return line && say(line);
}
