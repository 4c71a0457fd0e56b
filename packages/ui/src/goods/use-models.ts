import { useItemLookup } from "#ui/data/items.ts";
import { useAnswer } from "#ui/data/last-answer.ts";

interface GoodsOfLine {
  itemId?: string | null | undefined;
  /** Undefined until it is known. */
  model?: string | null | undefined;
}

/** Where goods are counted, "XL · Blue" tells them apart. Orders, deliveries and invoices keep their names alone. */
export function useModels(lines: readonly GoodsOfLine[]): (line: GoodsOfLine) => string | null | undefined {
  const asked = lines.flatMap(({ itemId, model }) => (model === undefined && itemId) || []);
  const { data: items } = useAnswer(null, useItemLookup([...new Set(asked)]));
  return ({ itemId, model }) => model ?? items?.get(itemId ?? "")?.model;
}
