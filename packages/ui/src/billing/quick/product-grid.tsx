import { useCallback, useLayoutEffect, useMemo, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { QuantityField } from "#ui/goods/quantity-field.tsx";
import { useEnteredOnce } from "#ui/goods/use-entered-once.ts";
import { useScannedGoods } from "#ui/goods/use-goods-finder.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { soldNone } from "../entry/entry-row.tsx";
import type { BillGoods } from "../entry/use-bill-goods.tsx";
import { useFreshSearch } from "../hand-over/use-fresh-search.ts";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { firstCardIn, moveInGrid } from "./grid-keys.ts";
import { ProductCard } from "./product-card.tsx";
import { ProductSearchBox } from "./product-search-box.tsx";
import { cardQuantities } from "./quantities.ts";
import { useCardQuantity } from "./use-card-quantity.ts";
import { useProductSearch } from "./use-product-search.ts";

interface ProductGridProps {
  bill: OpenBillState;
  work: BillWork;
  goods: BillGoods;
  categoryId: string | null;
  onQty: (uid: string, quantity: string) => void;
}

/** The shop's goods as cards to tap. */
export function ProductGrid({ bill, work, goods, categoryId, onQty }: ProductGridProps) {
  const { lines } = bill;
  const { entry, createItem } = goods;
  const { add, addByCode, addTyped } = entry;
  const addOne = useCallback((item: ItemWithCostResponse) => void add(item), [add]);
  const setCardQuantity = useCardQuantity(bill, entry.allowsStock, addOne, onQty);
  const search = useProductSearch(categoryId);
  const { items, isCurrent } = search;
  const quantities = useMemo(() => cardQuantities(lines), [lines]);
  const inputRef = useRef<HTMLInputElement>(null);
  const quantityRef = useRef<HTMLInputElement>(null);
  const gridRef = useRef<HTMLDivElement>(null);
  const focusSearch = () => inputRef.current?.select();
  useFreshSearch(bill.id, inputRef);
  useScannedGoods(addByCode, {
    inputRef,
    clear: () => search.setText(""),
    remember: () => entry.remember(quantityRef.current),
  });

  // Several goods answer what was entered: the cards take over, as soon as they show them.
  const [wanted, setWanted] = useState<string | null>(null);
  const text = search.text.trim();
  const once = useEnteredOnce();
  useLayoutEffect(() => {
    if (wanted === null) return;
    if (wanted === text && !isCurrent) return;
    setWanted(null);
    // Whoever has gone elsewhere meanwhile stays there.
    const isHere = document.activeElement === inputRef.current;
    if (wanted === text && isHere) firstCardIn(gridRef.current)?.focus();
  }, [wanted, text, isCurrent]);

  async function take() {
    if (!text) return;
    // What is typed next is another item's.
    focusSearch();
    // What was entered counts, whatever the grid shows and whatever is scanned meanwhile.
    if (!(await addTyped(text, inputRef))) setWanted(text);
    // One Enter too many must not bill the goods again.
    else if (once.isRunning()) search.setText("");
  }

  return (
    <section className="flex min-w-0 flex-1 flex-col" aria-label={translate("billing.quickPos.allItems")}>
      <div className="flex flex-none gap-2 px-3 py-2">
        <ProductSearchBox
          text={search.text}
          onText={(typed) => {
            search.setText(typed);
            once.reset();
            if (typed) entry.startNext();
          }}
          onGiveUp={() => {
            search.setText("");
            once.reset();
            entry.giveUp();
          }}
          inputRef={inputRef}
          onTake={() => once.enter(take)}
          onLeaveDown={() => firstCardIn(gridRef.current)?.focus()}
          onLeaveTab={() => quantityRef.current?.select()}
        />
        <QuantityField
          entry={entry}
          lines={lines}
          total={work.totals.total}
          problemOf={soldNone}
          ref={quantityRef}
          onLeave={focusSearch}
          guide="billing.quick-pos.add-qty"
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-3 pb-2">
        {search.isUnread ? (
          <RowsPending error={search.error} refetch={search.refetch} />
        ) : items.length === 0 ? (
          <p className="flex items-center gap-2 pt-8 text-ink-2">
            <Icon name="search" />
            {translate("billing.quickPos.noProducts")}
          </p>
        ) : (
          // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the cards inside.
          <div ref={gridRef} className="product-grid" onKeyDown={(event) => moveInGrid(event, focusSearch)}>
            {items.map((item, index) => (
              <ProductCard
                key={item.id}
                item={item}
                price={entry.priceOf(item)}
                isFirst={index === 0}
                qty={quantities.get(item.id) ?? "0"}
                onAdd={addOne}
                onSetQty={setCardQuantity}
              />
            ))}
          </div>
        )}
        <div className="flex gap-2 pt-2">
          {search.hasMore && (
            <Button variant="ghost" disabled={search.isLoadingMore} onClick={search.loadMore}>
              {translate("common.loadMore")}
            </Button>
          )}
          {createItem && (
            <Button
              variant="subtle"
              icon="plus"
              onClick={() => createItem()}
              guide="billing.quick-pos.quick-add"
            >
              {translate("billing.quickPos.quickAdd")}
            </Button>
          )}
        </div>
      </div>
    </section>
  );
}
