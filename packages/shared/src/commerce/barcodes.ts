import { z } from "zod";
import { Uuid } from "./fields.ts";

export const BARCODE_FORMATS = ["ean13", "code128"] as const;
export const BarcodeFormatSchema = z.enum(BARCODE_FORMATS);

/** So many items get theirs with one request. */
export const MOST_GENERATED_BARCODES = 500;

export const GenerateBarcodesSchema = z.object({
  itemIds: z.array(Uuid).min(1).max(MOST_GENERATED_BARCODES),
});

export const GeneratedBarcodesSchema = z.object({
  items: z.array(z.object({ id: Uuid, barcode: z.string(), generated: z.boolean() })),
  format: BarcodeFormatSchema,
});
export type GeneratedBarcodes = z.infer<typeof GeneratedBarcodesSchema>;

/** The check digit that belongs behind the first twelve digits. */
export function ean13CheckDigit(digits: string): number {
  let sum = 0;
  for (let index = 0; index < 12; index++) sum += Number(digits[index]) * (index % 2 === 0 ? 1 : 3);
  return (10 - (sum % 10)) % 10;
}

export const isValidEan13 = (barcode: string) =>
  /^[0-9]{13}$/.test(barcode) && ean13CheckDigit(barcode) === Number(barcode[12]);

/** With its check digit: a number on papers has it by chance alone. */
export function isGoodsCode(code: string): boolean {
  if (!/^[0-9]{12,14}$/.test(code)) return false;
  const sum = [...code]
    .reverse()
    .reduce((all, digit, place) => all + Number(digit) * (place % 2 === 0 ? 1 : 3), 0);
  return sum % 10 === 0;
}
