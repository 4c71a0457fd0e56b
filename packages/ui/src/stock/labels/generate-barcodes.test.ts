/*
 * Runs 1,201 random ids through generateBarcodes, with a fake generator that parses each request
 * by the shared schema, and expects them back complete and in order.
 */
import { expect, test } from "vitest";
import { GenerateBarcodesSchema } from "#shared/commerce/barcodes.ts";
import { generateBarcodes } from "./generate-barcodes.ts";

test("every item of a large import gets its barcode", async () => {
  const ids = Array.from({ length: 1_201 }, () => crypto.randomUUID());
  const made = await generateBarcodes(ids, async (request) => ({
    items: GenerateBarcodesSchema.parse(request).itemIds.map((id) => ({ id, barcode: "1", generated: true })),
    format: "ean13",
  }));
  expect(made.map(({ id }) => id)).toEqual(ids);
});
