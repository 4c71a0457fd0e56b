import { findText } from "#ui/i18n/translate.ts";

/** "Kg" for "kg"; a unit of the shop's own keeps its code. */
export const unitShortLabel = (code: string | null | undefined) =>
  code ? (findText(`inventory.form.uomShort.${code}`) ?? code) : "";

/** " / Kg" after the price of goods that are counted in another unit, as sugar in bags. */
export const priceUnitNote = ({ uom, priceUom }: { uom: string; priceUom?: string | null }) =>
  priceUom && priceUom !== uom ? ` / ${unitShortLabel(priceUom)}` : "";

/** The unit before " · " in short, with the note after it. */
export function unitLabelWithNote(label: string): string {
  const [code = "", ...note] = label.split(" · ");
  return [unitShortLabel(code), ...note].join(" · ");
}
