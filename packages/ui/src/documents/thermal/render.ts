/*
 * Turns a template and a document's data into printer operations for a roll of 58 or 80 mm.
 * Visible blocks are grouped into bands from the top down; within a band the texts are merged into
 * lines first and the codes follow. Returns and settlement come after the last band, then the feed
 * and the optional cut. One set of skipped block types is passed down and filled along the way, so
 * the result can name what was left out.
 */
import type { DocumentData } from "#shared/documents/data.ts";
import type { ThermalWidth } from "#shared/printing/config.ts";
import { type ThermalOp, ThermalOpSchema, type ThermalRender } from "#shared/printing/payloads.ts";
import { THERMAL_COLUMNS } from "#shared/printing/roll-text.ts";
import {
  type BarcodeSymbology,
  type BlockOf,
  TEMPLATE_GRID_COLUMNS,
  type TemplateBlock,
  type TemplateBlockType,
} from "#shared/templates/blocks.ts";
import { type TemplateDefinition, visibleBlocks } from "#shared/templates/definition.ts";
import { encodeBarcode } from "../codes/barcode.ts";
import { encodeCode128 } from "../codes/code128.ts";
import { qrWidthAtH } from "../codes/qr.ts";
import { qrValue } from "../rows.ts";
import { type DocumentView, documentView } from "../view.ts";
import { thermalRowBands } from "./bands.ts";
import { thermalBlockLines } from "./block-lines.ts";
import { fitText } from "./fit-text.ts";
import { thermalReturnsLines } from "./returns.ts";

const ROLL_SKIPPED_BLOCK_TYPES: readonly TemplateBlockType[] = ["image", "signature"];
const MIN_BLOCK_CHARACTERS = 4;
const BOLD_FROM_WEIGHT = 600;
const DOUBLE_FROM_PT = 14;
/**
 * A roll of 32 characters is therefore 384 dots wide, the limit for both kinds of code.
 */
const DOTS_PER_CHARACTER = 12;
const DOTS_PER_MODULE = 2;
/** Printers draw the three wide elements of a Code 39 character in five dots each. */
const MORE_DOTS_IN_CODE39 = 3;

const clamp = (value: number, low: number, high: number) => Math.min(Math.max(Math.round(value), low), high);

const isCode = (block: TemplateBlock): block is BlockOf<"qr" | "barcode"> =>
  block.type === "qr" || block.type === "barcode";

/** Lays a document out for a receipt roll. What a roll cannot show is named in the result. */
export function renderThermalOps(
  definition: TemplateDefinition,
  data: DocumentData,
  width: ThermalWidth = "80mm",
): ThermalRender {
  const columns = THERMAL_COLUMNS[width];
  const view = documentView(data, definition);
  // A set keeps each type once, in the order in which it was first skipped.
  const skipped = new Set<string>();
  const ops: ThermalOp[] = [];
  for (const band of thermalRowBands(visibleBlocks(definition))) {
    const printed = band.filter(view.blockRenders);
    ops.push(
      ...textOps(
        printed.filter((block) => !isCode(block)),
        columns,
        view,
        skipped,
      ),
      ...printed.filter(isCode).flatMap((block) => codeOps(block, columns, view, skipped)),
    );
  }
  for (const { text, bold } of thermalReturnsLines(data, columns)) {
    ops.push(bold ? { kind: "line", text, bold } : { kind: "line", text });
  }
  ops.push({ kind: "feed", count: definition.thermal.feedLines });
  if (definition.thermal.cutAfter) ops.push({ kind: "cut" });
  return { ops, columns, dropped: view.dropped, skipped: [...skipped] };
}

interface PlacedText {
  block: TemplateBlock;
  start: number;
  width: number;
  lines: string[];
}

function textOps(
  blocks: readonly TemplateBlock[],
  columns: number,
  view: DocumentView,
  skipped: Set<string>,
): ThermalOp[] {
  const characters = (gridColumns: number) => Math.round((gridColumns / TEMPLATE_GRID_COLUMNS) * columns);
  const placed: PlacedText[] = [];
  for (const block of blocks) {
    const start = characters(block.geometry.x);
    // Narrow blocks are raised to the minimum, but never past the right edge. A block at grid
    // column 11.9 of 12 starts at character 32 of 32, has no width left and is skipped.
    const width = Math.min(Math.max(characters(block.geometry.w), MIN_BLOCK_CHARACTERS), columns - start);
    if (width <= 0 || ROLL_SKIPPED_BLOCK_TYPES.includes(block.type)) {
      skipped.add(block.type);
      continue;
    }
    const lines = thermalBlockLines(block, width, view);
    if (lines.length > 0) placed.push({ block, start, width, lines });
  }

  const [only, ...others] = placed;
  if (!only) return [];
  // One character short still counts as the full width. Such a block goes out with its own style
  // and is aligned by the printer; as soon as blocks share lines, they are padded here and lose
  // bold and double size.
  if (others.length === 0 && only.start === 0 && only.width >= columns - 1) {
    const { fontWeight = 400, fontSizePt = 0 } = only.block.style;
    return only.lines.map((text) => ({
      kind: "line",
      text,
      bold: fontWeight >= BOLD_FROM_WEIGHT,
      double: fontSizePt >= DOUBLE_FROM_PT,
      align: blockAlign(only.block),
    }));
  }
  return sideBySide(placed, columns).map((text) => ({ kind: "line", text }));
}

function blockAlign({ style }: TemplateBlock): "left" | "center" | "right" {
  return style.align === "center" || style.align === "right" ? style.align : "left";
}

/** Later blocks print over earlier ones, as on paper. */
function sideBySide(placed: readonly PlacedText[], columns: number): string[] {
  const height = Math.max(...placed.map(({ lines }) => lines.length));
  return Array.from({ length: height }, (_, index) =>
    placed
      .reduce((row, { block, start, width, lines }) => {
        const text = fitText(lines[index] ?? "", width, blockAlign(block));
        return row.slice(0, start) + text + row.slice(start + width);
      }, " ".repeat(columns))
      .trimEnd(),
  );
}

/** A code that the printer would refuse costs the code, not the receipt. */
function codeOps(
  block: BlockOf<"qr" | "barcode">,
  columns: number,
  view: DocumentView,
  skipped: Set<string>,
): ThermalOp[] {
  const isQr = block.type === "qr";
  const value = isQr ? qrValue(block, view) : view.get(block.binding).value;
  if (value === "") return [];
  // Both helpers signal failure by value, null for a barcode and 0 for a QR code, and count on the
  // schema to reject it. The barcode's height is limited to 1 to 255: 400 pt becomes 560 and then
  // 255.
  const op = ThermalOpSchema.safeParse(
    isQr
      ? { kind: "qr", value, size: qrModuleDots(value, block.sizePt, columns) }
      : {
          kind: "barcode",
          value: barcodeText(block.symbology, value, columns),
          symbology: block.symbology,
          height: clamp(block.heightPt * 1.4, 1, 255),
        },
  );
  if (op.success) return [op.data];
  skipped.add(block.type);
  return [];
}

/** As the bars hold it; null for a value that they cannot hold, or only across more than the roll. */
function barcodeText(symbology: BarcodeSymbology, value: string, columns: number): string | null {
  try {
    // Printers give each character a symbol of its own.
    const { bits, text } =
      symbology === "code128" ? encodeCode128(value, { inPairs: false }) : encodeBarcode(symbology, value);
    // The start and stop asterisks are symbols too, so ABC-12 counts as eight and adds 24 dots.
    const more = symbology === "code39" ? MORE_DOTS_IN_CODE39 * `*${text}*`.length : 0;
    // In Code 128, 14 characters make 189 modules, or 378 dots, and fit into 384; a fifteenth
    // makes 400 and gives null.
    return bits.length * DOTS_PER_MODULE + more > columns * DOTS_PER_CHARACTER ? null : text;
  } catch {
    return null;
  }
}

/** Smaller than the layout wants it where the code would be wider than the roll; 0 for one that holds too much. */
function qrModuleDots(value: string, sizePt: number, columns: number): number {
  const width = qrWidthAtH(value);
  if (width === null) return 0;
  // The roll has the last word, even below the lower bound of 3: 72 pt asks for 6 dots, but a code
  // 90 modules wide gets 4 of the 384.
  return Math.min(clamp(sizePt / 12, 3, 10), Math.floor((columns * DOTS_PER_CHARACTER) / width));
}
