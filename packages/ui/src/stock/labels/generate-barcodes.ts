import { type GeneratedBarcodes, MOST_GENERATED_BARCODES } from "#shared/commerce/barcodes.ts";

/**
 * For any number of items: after an import the whole shop may be without. Whoever has a barcode by then keeps it, so a second
 * try goes on with the others.
 */
export async function generateBarcodes(
  itemIds: readonly string[],
  generate: (request: { itemIds: string[] }) => Promise<GeneratedBarcodes>,
): Promise<GeneratedBarcodes["items"]> {
  const made: GeneratedBarcodes["items"] = [];
  for (let start = 0; start < itemIds.length; start += MOST_GENERATED_BARCODES) {
    const { items } = await generate({ itemIds: itemIds.slice(start, start + MOST_GENERATED_BARCODES) });
    made.push(...items);
  }
  return made;
}
