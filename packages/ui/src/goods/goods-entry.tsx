import { type KeyboardEvent, type ReactNode, useRef } from "react";
import { useStore } from "zustand";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { GoodsSearchField, type GoodsSearchLook } from "./goods-search-field.tsx";
import { boxText, lineOfBox } from "./quantity-box.ts";
import type { QuickAdd } from "./quick-add-row.tsx";
import type { GoodsEntryState, GoodsLine } from "./use-goods-entry.ts";
import { useGoodsFinder } from "./use-goods-finder.ts";
import type { GoodsSearchOptions } from "./use-goods-search.ts";
import { rememberField } from "./use-scanner.ts";

/** With Ctrl it leads to the next bill, with Shift back. */
const isPlainTab = ({ key, shiftKey, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  key === "Tab" && !shiftKey && !ctrlKey && !metaKey && !altKey;

interface GoodsEntryProps<Line> extends GoodsSearchLook, GoodsSearchOptions {
  entry: GoodsEntryState;
  lines: readonly Line[];
  quantityGuide: string;
  /** What can be done when nothing is found. */
  actions?: readonly QuickAdd[];
  /** Where the arrows lead from the empty search: up to the party, down to the lines. */
  leave?: Readonly<Record<string, (() => void) | undefined>>;
  /** What is said of the line that was added last, beside its quantity. */
  children?: (line: Line) => ReactNode;
}

/** Where goods are entered: the search, which also hears the scanner, and how many. */
export function GoodsEntry<Line extends GoodsLine>(props: GoodsEntryProps<Line>) {
  const { entry, lines, inputRef, quantityGuide, isOffered, leave = {}, children, ...look } = props;
  const quantityRef = useRef<HTMLInputElement>(null);
  const box = useStore(entry.box);
  const line = lineOfBox(box, lines);
  const finder = useGoodsFinder(entry, {
    isOffered,
    inputRef,
    remember: () =>
      document.activeElement === quantityRef.current ? entry.rememberQuantity() : rememberField(),
  });
  const { search } = finder;
  const label = translate("billing.pos.qty");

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
        onKeyDown={leaveSearch}
      />
      {line && children?.(line)}
      <label className="field-box flex h-9 w-44 flex-none items-center gap-1.5 text-read">
        <span className="max-w-20 truncate text-body text-ink-3">{line?.name ?? label}</span>
        <FieldInput
          ref={quantityRef}
          inputMode="decimal"
          value={boxText(box, lines)}
          onChange={({ target }) => entry.typeQuantity(target.value)}
          onFocus={({ target }) => target.select()}
          onKeyDown={(event) => {
            if (event.key !== "Enter" && !isPlainTab(event)) return;
            event.preventDefault();
            search.inputRef.current?.focus();
          }}
          aria-label={label}
          autoComplete="off"
          className="field-bare h-full text-right font-medium"
          {...guideId(quantityGuide)}
        />
        {line && <span className="text-body text-ink-3">{unitShortLabel(line.unit)}</span>}
      </label>
    </>
  );
}
