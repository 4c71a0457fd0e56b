import { type CSSProperties, memo } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { ModelNote } from "#ui/goods/model-note.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { formatQty, formatRupeesTrim } from "#ui/lib/money-format.ts";
import { cardColors } from "./card-colors.ts";
import { StepButton } from "./step-button.tsx";

interface ProductCardProps {
  item: ItemWithCostResponse;
  /** Of one, by the price list that holds for the bill. */
  price: string;
  /** How many are in the cart; "0" for none. */
  qty: string;
  /** Tab stops at the first card alone: the arrows lead to the others. */
  isFirst: boolean;
  onAdd: (item: ItemWithCostResponse) => void;
  onSetQty: (item: ItemWithCostResponse, quantity: string) => void;
}

/** "500 g" stays on one line. */
const wholeSizes = (name: string) => name.replace(/(?<=\d) (?=\p{L}{1,3}(?!\p{L}))/gu, "\u00a0");

/** Goods to tap. Drawn again only when their own quantity changes. */
export const ProductCard = memo(function ProductCard({
  item,
  price,
  qty,
  isFirst,
  onAdd,
  onSetQty,
}: ProductCardProps) {
  const isInCart = Number(qty) > 0;
  const steps = {
    of: item.name,
    quantity: qty,
    onQty: (quantity: string) => onSetQty(item, quantity),
    tabIndex: -1,
  };
  const [dark, light] = cardColors(item.id);
  const colors = { "--card-dark": dark, "--card-light": light } as CSSProperties;
  return (
    <article className="product-card" data-in-cart={isInCart || undefined}>
      <button
        type="button"
        title={[item.name, item.model].filter(Boolean).join(" · ")}
        className="product-card-add"
        tabIndex={isFirst ? undefined : -1}
        onClick={() => onAdd(item)}
        {...guideId("billing.quick-pos.product-card")}
      >
        <span aria-hidden="true" className="product-picture" style={colors}>
          {item.imageUrl ? (
            <img src={item.imageUrl} alt="" loading="lazy" />
          ) : (
            item.name.trim().charAt(0).toUpperCase()
          )}
        </span>
        <span className="product-name">{wholeSizes(item.name)}</span>
        <span className="flex flex-wrap items-baseline justify-between gap-x-2 px-2 pb-1.5 font-medium">
          {formatRupeesTrim(price)}
          <ModelNote model={item.model} />
        </span>
      </button>
      <span className="product-stepper">
        {isInCart && (
          <>
            <StepButton by={-1} {...steps} />
            <span className="step-count">{formatQty(qty)}</span>
          </>
        )}
        <StepButton by={1} {...steps} />
      </span>
    </article>
  );
});
