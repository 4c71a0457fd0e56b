import { type KeyboardEvent, useEffect, useRef } from "react";
import { useStore } from "zustand";
import { GoodsSearchField } from "#ui/goods/goods-search-field.tsx";
import { boxText } from "#ui/goods/quantity-box.ts";
import { useGoodsFinder } from "#ui/goods/use-goods-finder.ts";
import { rememberField } from "#ui/goods/use-scanner.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import type { CartLine } from "../cart/line.ts";
import { focusCart, focusCustomer } from "../controls/cart-keys.ts";
import type { ItemEntry } from "./use-item-entry.ts";

/** With Ctrl it leads to the next bill, with Shift back. */
const isPlainTab = ({ key, shiftKey, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  key === "Tab" && !shiftKey && !ctrlKey && !metaKey && !altKey;

/** From the empty search up to the customer, and down to the goods. */
const LEAVING_KEYS: Readonly<Record<string, (() => void) | undefined>> = {
  ArrowUp: focusCustomer,
  ArrowDown: focusCart,
};

interface EntryRowProps {
  billId: string;
  entry: Pick<ItemEntry, "add" | "addByCode" | "box" | "typeQuantity" | "rememberQuantity" | "startNext">;
  lines: readonly CartLine[];
  /** Opens the form of a new item, with what was typed as its name. */
  onCreate: (name: string) => void;
}

/** Where goods come onto the bill: the search, which also hears the scanner, and how many. */
export function EntryRow({ billId, entry, lines, onCreate }: EntryRowProps) {
  const quantity = boxText(useStore(entry.box), lines);
  const quantityRef = useRef<HTMLInputElement>(null);
  const finder = useGoodsFinder(entry, {
    remember: () =>
      document.activeElement === quantityRef.current && quantityRef.current
        ? entry.rememberQuantity()
        : rememberField(),
  });
  const { search } = finder;
  const { inputRef } = search;

  // What is typed or scanned while the next bill comes into sight goes on.
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each bill.
  useEffect(() => {
    if (document.activeElement === inputRef.current) return;
    search.clear();
    inputRef.current?.focus();
  }, [billId]);

  return (
    <>
      <GoodsSearchField
        {...finder}
        className="min-w-0 flex-1"
        autoFocus
        onType={(text) => {
          if (text) entry.startNext();
        }}
        onKeyDown={(event) => {
          const leave = search.typed === "" ? LEAVING_KEYS[event.key] : undefined;
          if (!leave && !isPlainTab(event)) return;
          event.preventDefault();
          if (leave) leave();
          else quantityRef.current?.select();
        }}
        actions={[{ guide: "billing.pos.add-to-inventory-btn", onSelect: onCreate }]}
      />
      <label className="field-box flex h-9 w-24 items-center gap-1.5 text-read">
        <span className="text-body text-ink-3">{translate("billing.pos.qty")}</span>
        <FieldInput
          ref={quantityRef}
          inputMode="decimal"
          value={quantity}
          onChange={(event) => entry.typeQuantity(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== "Enter" && !isPlainTab(event)) return;
            event.preventDefault();
            inputRef.current?.focus();
          }}
          aria-label={translate("billing.pos.qty")}
          autoComplete="off"
          className="field-bare h-full text-right font-medium"
          {...guideId("billing.pos.add-qty")}
        />
      </label>
    </>
  );
}
