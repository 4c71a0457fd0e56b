import { useEffect, useMemo, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice } from "#shared/commerce/units.ts";
import { rememberField, useScanner } from "#ui/goods/use-scanner.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { isBlockedByModal } from "#ui/kit/shortcuts/use-shortcut.ts";
import type { CartLine } from "../cart/line.ts";
import { type PriceTier, priceAtTier } from "../cart/prices.ts";
import { QuantityField } from "../controls/quantity-field.tsx";
import { useFreshSearch } from "../controls/use-fresh-search.ts";
import type { ItemEntry } from "../controls/use-item-entry.ts";
import { firstCardIn, moveInGrid } from "./grid-keys.ts";
import { ProductCard } from "./product-card.tsx";
import { ProductSearchBox } from "./product-search-box.tsx";
import { cardQuantities } from "./quantities.ts";
import { useProductSearch } from "./use-product-search.ts";

interface ProductGridProps {
  billId: string;
  categoryId: string | null;
  lines: readonly CartLine[];
  tier: PriceTier;
  onAdd: (item: ItemWithCostResponse) => void;
  onSetQty: (item: ItemWithCostResponse, quantity: string) => void;
  /** Null for who may not make items. */
  onQuickAdd: (() => void) | null;
  entry: ItemEntry;
}

/** The shop's goods as cards to tap. */
export function ProductGrid(props: ProductGridProps) {
  const { billId, categoryId, lines, tier, onAdd, onSetQty, onQuickAdd, entry } = props;
  const { addByCode, lookups } = entry;
  const search = useProductSearch(categoryId);
  const { items, isCurrent } = search;
  const quantities = useMemo(() => cardQuantities(lines), [lines]);
  const inputRef = useRef<HTMLInputElement>(null);
  const quantityRef = useRef<HTMLInputElement>(null);
  const gridRef = useRef<HTMLDivElement>(null);
  const focusSearch = () => inputRef.current?.select();
  useFreshSearch(billId, { inputRef, clear: () => search.setText("") });

  // A scan narrows the grid to its item; the cashier sees it before it is sold.
  useScanner(
    (code) => {
      search.setText(code);
      if (!isBlockedByModal(null)) inputRef.current?.focus();
    },
    {
      remember: () =>
        document.activeElement === quantityRef.current && quantityRef.current
          ? entry.rememberQuantity()
          : rememberField(),
    },
  );

  // Enter may come before the answer does, and the next scan before that: only the goods that were asked for count.
  const [wanted, setWanted] = useState<string | null>(null);
  const text = search.text.trim();
  useEffect(() => {
    if (wanted === null) return;
    if (wanted !== text) return setWanted(null);
    if (!isCurrent) return;
    setWanted(null);
    const [only, other] = items;
    if (!only || other) return firstCardIn(gridRef.current)?.focus();
    onAdd(only);
    inputRef.current?.select();
  }, [wanted, text, isCurrent, items, onAdd]);
  const isWaiting = wanted !== null;
  useEffect(() => {
    if (!isWaiting) return;
    const count = (by: 1 | -1) => lookups.setState(({ open }) => ({ open: open + by }));
    count(1);
    return () => count(-1);
  }, [isWaiting, lookups]);

  async function take() {
    if (!text) return;
    // A code means its item or pack, whatever the grid shows and whatever is scanned meanwhile.
    if (!(await addByCode(text))) return setWanted(text);
    if (inputRef.current?.value.trim() === text) inputRef.current.select();
  }

  return (
    <section className="flex min-w-0 flex-1 flex-col" aria-label={translate("billing.quickPos.allItems")}>
      <div className="flex flex-none gap-2 px-3 py-2">
        <ProductSearchBox
          text={search.text}
          onText={(typed) => {
            search.setText(typed);
            if (typed) entry.startNext();
          }}
          inputRef={inputRef}
          onTake={() => void take()}
          onLeaveDown={() => firstCardIn(gridRef.current)?.focus()}
          onLeaveTab={() => quantityRef.current?.select()}
        />
        <QuantityField
          entry={entry}
          lines={lines}
          ref={quantityRef}
          onLeave={focusSearch}
          guide="billing.quick-pos.add-qty"
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-3 pb-2">
        {search.isFirst ? (
          <div aria-busy="true" className="grid h-50 place-items-center">
            <Spinner />
          </div>
        ) : items.length === 0 ? (
          <p className="flex items-center gap-2 pt-8 text-ink-2">
            <Icon name="search" />
            {translate("billing.quickPos.noProducts")}
          </p>
        ) : (
          // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the cards inside.
          <div ref={gridRef} className="product-grid" onKeyDown={(event) => moveInGrid(event, focusSearch)}>
            {items.map((item) => (
              <ProductCard
                key={item.id}
                item={item}
                price={priceAtTier(item, tier) ?? effectiveSellingPrice(item)}
                qty={quantities.get(item.id) ?? "0"}
                onAdd={onAdd}
                onSetQty={onSetQty}
              />
            ))}
          </div>
        )}
        <div className="flex gap-2 pt-2">
          {search.hasMore && (
            <Button type="button" variant="ghost" disabled={search.isLoadingMore} onClick={search.loadMore}>
              {translate("common.loadMore")}
            </Button>
          )}
          {onQuickAdd && (
            <Button
              type="button"
              variant="subtle"
              leftIcon={<Icon name="plus" />}
              onClick={() => onQuickAdd()}
              {...guideId("billing.quick-pos.quick-add")}
            >
              {translate("billing.quickPos.quickAdd")}
            </Button>
          )}
        </div>
      </div>
    </section>
  );
}
