import { useState } from "react";
import { GoodsSearchField, type GoodsSearchLook } from "./goods-search-field.tsx";
import { newLookups } from "./lookups.ts";
import { useAddByCode } from "./use-add-by-code.ts";
import { type GoodsTaker, useGoodsFinder } from "./use-goods-finder.ts";
import type { GoodsSearchOptions } from "./use-goods-search.ts";

interface GoodsPickerProps extends GoodsSearchLook, Pick<GoodsSearchOptions, "isOffered"> {
  /** Answers whether the item was taken. Several may come before the screen is drawn again. */
  add: GoodsTaker["add"];
}

/** Finds one item after the other, by search or scanner, where their quantity is entered elsewhere. */
export function GoodsPicker({ add, isOffered, ...look }: GoodsPickerProps) {
  const [lookups] = useState(newLookups);
  const byCode = useAddByCode(() => (found) => !!found && add(found.item, found.packId), lookups);
  const finder = useGoodsFinder({ add, ...byCode }, { isOffered });
  return <GoodsSearchField {...look} {...finder} />;
}
