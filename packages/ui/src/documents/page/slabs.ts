import type { TemplateBlock } from "#shared/templates/blocks.ts";
import { TEMPLATE_GRID_COLUMNS } from "#shared/templates/blocks.ts";
import { blockStyleCss, cssPt, styleAttribute } from "../css.ts";
import { blockHtml, type PageContext } from "./blocks.ts";

/**
 * A strip of the page from one items table's bottom edge to the next. A table that grows makes its slab higher
 * and so moves everything below it down.
 */
export interface Slab {
  top: number;
  /** Null for the last one. */
  bottom: number | null;
  blocks: TemplateBlock[];
}

const SAME_EDGE_PT = 0.001;

const isFlowing = (block: TemplateBlock) => block.type === "items-table";
const bottomOf = ({ geometry }: TemplateBlock) => geometry.y + (geometry.h ?? 0);

export function pageSlabs(blocks: readonly TemplateBlock[], start: number): Slab[] {
  const edges = blocks
    .filter(isFlowing)
    .map(bottomOf)
    .filter((edge) => edge > start);
  const tops = [start, ...[...new Set(edges)].sort((a, b) => a - b)];
  const slabs: Slab[] = tops.map((top, index) => ({ top, bottom: tops[index + 1] ?? null, blocks: [] }));
  for (const block of blocks) {
    let index = Math.max(
      tops.findLastIndex((top) => top <= block.geometry.y + SAME_EDGE_PT),
      0,
    );
    // A table belongs to the slab that its own bottom edge closes.
    if (isFlowing(block) && index > 0 && bottomOf(block) <= (tops[index] ?? 0)) index--;
    slabs[index]?.blocks.push(block);
  }
  return slabs;
}

const percent = (columns: number) => `${((columns / TEMPLATE_GRID_COLUMNS) * 100).toFixed(3)}%`;

function boxStyle(block: TemplateBlock): string[] {
  const { h } = block.geometry;
  const height = h === null ? "" : `${isFlowing(block) ? "min-height" : "height"}:${cssPt(h)}`;
  return [...blockStyleCss(block.style), height];
}

function wrapped(block: TemplateBlock, context: PageContext, position: string[]): string {
  if (!context.view.blockRenders(block)) return "";
  const html = blockHtml(block, context);
  if (html === "" && block.type !== "spacer") return "";
  return `<div class="pg-blk"${styleAttribute([...position, ...boxStyle(block)])}>${html}</div>`;
}

export function renderSlab(slab: Slab, context: PageContext): string {
  const height = slab.bottom === null ? null : slab.bottom - slab.top;
  const minHeight = height === null ? "" : `min-height:${cssPt(height)}`;
  const below = ({ geometry }: TemplateBlock, edge: number) => cssPt(Math.max(geometry.y - edge, 0));
  const container = (style: string[], boxes: string[]) =>
    `<div class="pg-slab"${styleAttribute([...style, minHeight])}>${boxes.join("")}</div>`;

  if (!slab.blocks.some(isFlowing)) {
    // All blocks share one grid cell: they lie where the layout puts them, and the highest gives the height.
    const boxes = slab.blocks.map((block) =>
      wrapped(block, context, [
        "grid-area:1/1",
        "align-self:start",
        `margin-top:${below(block, slab.top)}`,
        `margin-left:${percent(block.geometry.x)}`,
        `width:${percent(block.geometry.w)}`,
      ]),
    );
    if (height === null && boxes.every((box) => box === "")) return "";
    return container(["display:grid", "grid-template-columns:minmax(0,1fr)"], boxes);
  }

  const placed = slab.blocks
    .filter((block) => !isFlowing(block))
    .map((block) =>
      wrapped(block, context, [
        "position:absolute",
        `top:${below(block, slab.top)}`,
        `left:${percent(block.geometry.x)}`,
        `width:${percent(block.geometry.w)}`,
      ]),
    );
  const tables = slab.blocks.filter(isFlowing).toSorted((a, b) => a.geometry.y - b.geometry.y);
  const flowing = tables.map((block, index) => {
    const before = tables[index - 1];
    return wrapped(block, context, [
      `margin-top:${below(block, before ? bottomOf(before) : slab.top)}`,
      `margin-left:${percent(block.geometry.x)}`,
      `width:${percent(block.geometry.w)}`,
    ]);
  });
  return container(["position:relative", "display:flow-root"], [...placed, ...flowing]);
}
