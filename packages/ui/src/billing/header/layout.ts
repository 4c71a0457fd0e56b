import { type BillFieldSpec, isAddressBlock } from "../sale/field-specs.ts";

const SLOT_GAP = 20;
const SLOT_MIN = 160;
const SLOT_MAX = 224;
const LEAST_ROWS = 3;

/** How many slots stand side by side; widths are in px at 100 % scale. Two until the card was measured. */
export function headerColumns(width: number | null): number {
  if (width === null) return 2;
  const slot = Math.min(SLOT_MAX, Math.max(SLOT_MIN, width / 2 - SLOT_GAP / 2));
  return Math.max(1, Math.floor((width + SLOT_GAP) / (slot + SLOT_GAP)));
}

/** Which further fields still have room in the header; the others go to the dialog. */
export function splitHeaderFields(specs: readonly BillFieldSpec[], fixedSlots: number, columns: number) {
  const rows = Math.max(LEAST_ROWS, Math.ceil(fixedSlots / columns));
  const free = Math.max(0, columns * rows - fixedSlots);
  const inline: readonly BillFieldSpec[] = specs.filter((spec) => !isAddressBlock(spec)).slice(0, free);
  return { inline, overflow: specs.filter((spec) => !inline.includes(spec)) };
}
