import type { TemplateBlock } from "#shared/templates/blocks.ts";

/** A block that begins less than this above the band's bottom edge still stands beside the others. */
const TOUCHING_PT = 0.5;

/** Blocks that stand side by side on paper, from the top down. Text beside an items table goes before it. */
export function thermalRowBands(blocks: readonly TemplateBlock[]): TemplateBlock[][] {
  const sorted = blocks.toSorted((a, b) => a.geometry.y - b.geometry.y || a.geometry.x - b.geometry.x);
  const bands: TemplateBlock[][] = [];
  let bottom = 0;
  for (const block of sorted) {
    const { y, h } = block.geometry;
    const open = bands.at(-1);
    const ends = y + Math.max(h ?? 1, 1);
    if (open && y < bottom - TOUCHING_PT) {
      open.push(block);
      bottom = Math.max(bottom, ends);
    } else {
      bands.push([block]);
      bottom = ends;
    }
  }
  return bands.flatMap((band) => {
    const tables = band.filter((block) => block.type === "items-table");
    const others = band.filter((block) => block.type !== "items-table");
    return [others, tables].filter((part) => part.length > 0);
  });
}
