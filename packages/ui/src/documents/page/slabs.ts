import {
  TEMPLATE_GRID_COLUMNS,
  type TemplateBlock,
  type TemplateBlockType,
} from "#shared/templates/blocks.ts";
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
/** A table belongs to the slab that its own bottom edge closes, also one without a height. */
const placeOf = (block: TemplateBlock) =>
  isFlowing(block) ? Math.min(block.geometry.y, bottomOf(block) - 2 * SAME_EDGE_PT) : block.geometry.y;

function cutAt(
  edges: readonly number[],
  blocks: readonly TemplateBlock[],
  start: number,
  end: number | null = null,
): Slab[] {
  const tops = [start, ...[...new Set(edges)].filter((edge) => edge > start).sort((a, b) => a - b)];
  const slabs: Slab[] = tops.map((top, index) => ({ top, bottom: tops[index + 1] ?? end, blocks: [] }));
  for (const block of blocks) {
    const index = tops.findLastIndex((top) => top <= placeOf(block) + SAME_EDGE_PT);
    slabs[Math.max(index, 0)]?.blocks.push(block);
  }
  return slabs;
}

export const pageSlabs = (blocks: readonly TemplateBlock[], start: number): Slab[] =>
  cutAt(blocks.filter(isFlowing).map(bottomOf), blocks, start);

const percent = (columns: number) => `${((columns / TEMPLATE_GRID_COLUMNS) * 100).toFixed(3)}%`;

/** What they say is as long as the document makes it: an address with a line more needs the room. */
const GROWING: readonly TemplateBlockType[] = [
  "text",
  "field-list",
  "totals",
  "amount-in-words",
  "tax-summary",
  "hsn-summary",
];

function boxStyle(block: TemplateBlock): string[] {
  const { h } = block.geometry;
  const grows = isFlowing(block) || (GROWING.includes(block.type) && block.style.overflow !== "clip");
  const height = h === null ? "" : `${grows ? "min-height" : "height"}:${cssPt(h)}`;
  return [...blockStyleCss(block.style), height];
}

function wrapped(block: TemplateBlock, context: PageContext, position: string[]): string {
  if (!context.view.blockRenders(block)) return "";
  const html = blockHtml(block, context);
  if (html === "" && block.type !== "spacer") return "";
  return `<div class="pg-blk"${styleAttribute([...position, ...boxStyle(block)])}>${html}</div>`;
}

const minHeight = ({ top, bottom }: Slab) => (bottom === null ? "" : `min-height:${cssPt(bottom - top)}`);

const container = (slab: Slab, style: string[], boxes: readonly string[]) =>
  `<div class="pg-slab"${styleAttribute([...style, minHeight(slab)])}>${boxes.join("")}</div>`;

const across = ({ geometry }: TemplateBlock) => [
  `margin-left:${percent(geometry.x)}`,
  `width:${percent(geometry.w)}`,
];

/**
 * Blocks lie where the layout puts them. One that spans the page begins a new row: a text above it that needs more
 * room than the layout left moves it down, in place of running into it.
 */
function renderRows({ top, bottom, blocks }: Slab, context: PageContext): string {
  const highest = Math.min(...blocks.map(({ geometry }) => geometry.y));
  const bars = blocks.filter(({ geometry }) => geometry.w >= TEMPLATE_GRID_COLUMNS && geometry.y > highest);
  const rows = cutAt(
    bars.map(({ geometry }) => geometry.y),
    blocks,
    top,
    bottom,
  ).map((row) => ({ row, boxes: row.blocks.map((block) => rowBox(block, row, context)).join("") }));
  // Without a table below them, nothing is kept free under the last block that prints.
  const last = bottom === null ? rows.findLastIndex(({ boxes }) => boxes !== "") : rows.length;
  return rows
    .slice(0, last + 1)
    .map(({ row, boxes }, index) =>
      container(
        index === last ? { ...row, bottom: null } : row,
        ["display:grid", "grid-template-columns:minmax(0,1fr)"],
        [boxes],
      ),
    )
    .join("");
}

/** All blocks of a row share one grid cell, and the highest gives the height. */
function rowBox(block: TemplateBlock, row: Slab, context: PageContext): string {
  const over = row.bottom === null ? 0 : bottomOf(block) - row.bottom;
  return wrapped(block, context, [
    "grid-area:1/1",
    "align-self:start",
    `margin-top:${cssPt(Math.max(block.geometry.y - row.top, 0))}`,
    // A block that is meant to reach behind the next row does not move it.
    over > 0 ? `margin-bottom:${cssPt(-over)}` : "",
    ...across(block),
  ]);
}

export function renderSlab(slab: Slab, context: PageContext): string {
  const tables = slab.blocks.filter(isFlowing).toSorted((a, b) => a.geometry.y - b.geometry.y);
  const [first] = tables;
  if (!first) return renderRows(slab, context);

  const { x, y, w } = first.geometry;
  const others = slab.blocks.filter((block) => !isFlowing(block));
  const above = others.filter(
    ({ geometry }) => geometry.y < y && geometry.x < x + w && x < geometry.x + geometry.w,
  );
  const top = above.length > 0 ? y : slab.top;
  const beside = others
    .filter((block) => !above.includes(block))
    .map((block) =>
      wrapped(block, context, [
        "position:absolute",
        `top:${cssPt(block.geometry.y - top)}`,
        `left:${percent(block.geometry.x)}`,
        `width:${percent(block.geometry.w)}`,
      ]),
    );
  const rows = above.length > 0 ? renderRows({ top: slab.top, bottom: y, blocks: above }, context) : "";
  const table = { ...slab, top };

  if (tables.length > 1) {
    const flowing = tables.map((block, index) => {
      const before = tables[index - 1];
      const gap = block.geometry.y - (before ? bottomOf(before) : top);
      return wrapped(block, context, [`margin-top:${cssPt(Math.max(gap, 0))}`, ...across(block)]);
    });
    return rows + container(table, ["position:relative", "display:flow-root"], [...beside, ...flowing]);
  }

  // The table fills its slab: what grows above it takes the room that few goods leave free, and not a second page.
  const filling = wrapped({ ...first, geometry: { ...first.geometry, h: null } }, context, [
    "flex:1 0 auto",
    `margin-top:${cssPt(y - top)}`,
    ...across(first),
  ]);
  const column = ["display:flex", "flex-direction:column"];
  if (rows === "") return container(table, ["position:relative", ...column], [...beside, filling]);
  const rest = container(
    { ...table, bottom: null },
    ["position:relative", "flex:1 0 auto", ...column],
    [...beside, filling],
  );
  return container(slab, column, [rows, rest]);
}
