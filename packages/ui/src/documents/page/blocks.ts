/*
 * Writes the HTML that stands inside one template block. A switch on the block's type picks the
 * writer, which reads its values from the document view and returns a string. Empty means that
 * there is nothing to print, so the writers check their rows or value before they add a heading,
 * which would otherwise stand over nothing. Field lists, totals and the two summaries become
 * tables, and a code that cannot be drawn is left out without stopping the document.
 */
import type { HsnSummaryRow, TaxSummaryRow } from "#shared/documents/data.ts";
import { fillTokens } from "#shared/templates/bindings.ts";
import type { BlockOf, TemplateBlock } from "#shared/templates/blocks.ts";
import type { FieldTextStyle, TemplateTheme } from "#shared/templates/styles.ts";
import { barcodeSvg } from "../codes/barcode.ts";
import { qrSvg } from "../codes/qr.ts";
import {
  blockStyleCss,
  checkedFontStack,
  cssPt,
  escapeHtml,
  escapeHtmlMultiline,
  styleAttribute,
} from "../css.ts";
import { expandCustomRows, isInterState, printedRows, qrValue, sgstLabel, totalRows } from "../rows.ts";
import type { DocumentView } from "../view.ts";
import { itemsTableHtml } from "./items-table.ts";

export interface PageContext {
  view: DocumentView;
  theme: TemplateTheme;
}

/** What a block prints inside its box; empty for nothing. */
export function blockHtml(block: TemplateBlock, context: PageContext): string {
  const { view, theme } = context;
  // There is no default case: under strict null checks a new block type does not compile until it
  // is handled here.
  switch (block.type) {
    case "text": {
      // Tokens are filled in before the text is escaped, so markup characters in the data are
      // escaped together with those of the template. Text that is blank once filled prints no
      // heading either.
      const text = fillTokens(block.content, (key) => view.get(key).value).trim();
      return text && `${headingHtml(block)}<div>${escapeHtmlMultiline(text)}</div>`;
    }
    case "field-list":
      return fieldListHtml(block, view);
    case "totals":
      return totalsHtml(block, view);
    case "items-table":
      return itemsTableHtml(block.table, view);
    case "tax-summary":
      return taxSummaryHtml(block, view);
    case "hsn-summary":
      return hsnSummaryHtml(block, view);
    case "amount-in-words": {
      const words = view.get("totals.amountInWords").value;
      const prefix =
        block.prefix && `<span style="color:${theme.mutedColor}">${escapeHtml(block.prefix)}</span> `;
      // Without words the prefix and the heading go too.
      return (
        words &&
        `${headingHtml(block)}<div>${prefix}<span style="font-weight:600">${escapeHtml(words)}</span></div>`
      );
    }
    case "qr":
      return qrHtml(block, view);
    case "barcode":
      return barcodeHtml(block, context);
    case "image": {
      // A picture cannot be justified, so that alignment falls back to the left.
      const position = {
        left: "left center",
        center: "center",
        right: "right center",
        justify: "left center",
      };
      // The element fills the whole box; fit and position then place the picture within it.
      const style = [
        `object-fit:${block.fit}`,
        `object-position:${position[block.align]}`,
        "width:100%",
        "height:100%",
      ];
      return imageHtml(block, view, style);
    }
    case "signature":
      return signatureHtml(block, view);
    case "divider":
      return dividerHtml(block, theme);
    case "spacer":
      return "";
  }
}

const headingHtml = ({ heading }: { heading: string }) =>
  heading && `<div class="pg-head">${escapeHtml(heading)}</div>`;

function fieldListHtml(block: BlockOf<"field-list">, view: DocumentView): string {
  const rows = expandCustomRows(printedRows(block.rows, view), view);
  if (rows.length === 0) return "";
  // The width is kept as a fraction of the table: 0.35 becomes 35.00%.
  const labelWidth = `width:${(block.labelWidth * 100).toFixed(2)}%`;

  if (block.layout === "stacked") {
    // An alignment has no effect on the text of an inline span, so a style that sets one makes the
    // span a block.
    const part = (name: string, style: FieldTextStyle | undefined, html: string) =>
      `<span class="${name}"${styleAttribute([...blockStyleCss(style), style?.align ? "display:block" : ""])}>${html}</span>`;
    const lines = rows.map(({ row, label, value }) => {
      const labelHtml = label && part("lbl", row.labelStyle, escapeHtml(label));
      const valueHtml = part("val", row.style, escapeHtmlMultiline(value));
      return `<tr class="${row.emphasise ? "em" : ""}"><td>${labelHtml}${valueHtml}</td></tr>`;
    });
    return `${headingHtml(block)}<table class="pg-fl stacked">${lines.join("")}</table>`;
  }

  // Each entry holds both cells of a pair, so the grouping below cannot part a label from its
  // value.
  const cells = rows.map(
    ({ row, label, value }) =>
      `<td class="lbl"${styleAttribute([labelWidth, ...blockStyleCss(row.labelStyle)])}>${escapeHtml(label)}</td>` +
      `<td class="val"${styleAttribute(blockStyleCss(row.style))}>${escapeHtmlMultiline(value)}</td>`,
  );
  // Emphasis is a class of the whole table row. It is set where a row holds a single pair, and not
  // in the grid, where several pairs can share a row.
  const lines =
    block.layout === "inline"
      ? cells.map((pair, index) => `<tr class="${rows[index]?.row.emphasise ? "em" : ""}">${pair}</tr>`)
      : inGroups(cells, block.columns).map((pairs) => `<tr>${pairs.join("")}</tr>`);
  return `${headingHtml(block)}<table class="pg-fl">${lines.join("")}</table>`;
}

/**
 * Five cells in groups of 2 give ceil(5 / 2) = 3 rows, holding 2, 2 and 1; the last is not filled
 * up. The size is a divisor and must be at least 1.
 */
function inGroups(cells: readonly string[], size: number): string[][] {
  return Array.from({ length: Math.ceil(cells.length / size) }, (_, index) =>
    cells.slice(index * size, (index + 1) * size),
  );
}

function totalsHtml(block: BlockOf<"totals">, view: DocumentView): string {
  const rows = totalRows(block.rows, view);
  if (rows.length === 0) return "";
  const labelWidth = `width:${(block.labelWidth * 100).toFixed(2)}%`;
  const lines = rows.map(({ row, label, value }) => {
    // Both flags give "rule em"; with neither, the class attribute is left out.
    const names = [row.ruleAbove ? "rule" : "", row.emphasise ? "em" : ""].filter(Boolean).join(" ");
    return (
      `<tr${names && ` class="${names}"`}>` +
      `<td class="lbl"${styleAttribute([labelWidth, ...blockStyleCss(row.labelStyle)])}>${escapeHtml(label)}</td>` +
      `<td class="val"${styleAttribute(blockStyleCss(row.style))}>${escapeHtml(value)}</td></tr>`
    );
  });
  return `${headingHtml(block)}<table class="pg-tot">${lines.join("")}</table>`;
}

/**
 * Head and cell reader stay together, so leaving out a column removes both and the table keeps its
 * shape.
 */
type SummaryColumn<Row> = [head: string, cell: (row: Row) => string];

function summaryHtml<Row>(rows: readonly Row[], columns: readonly SummaryColumn<Row>[]): string {
  // Head and body go through the same function, so a column has the number class in both. The
  // first column is the label and goes without it.
  const line = (tag: string, texts: string[]) =>
    `<tr>${texts.map((text, index) => `<${tag}${index > 0 ? ' class="num"' : ""}>${escapeHtml(text)}</${tag}>`).join("")}</tr>`;
  const head = line(
    "th",
    columns.map(([name]) => name),
  );
  const body = rows.map((row) =>
    line(
      "td",
      columns.map(([, cell]) => cell(row)),
    ),
  );
  return `<table class="pg-sum"><thead>${head}</thead><tbody>${body.join("")}</tbody></table>`;
}

/** A document charges either IGST or the two halves, never both. */
function taxColumns(
  rows: readonly TaxSummaryRow[],
  view: DocumentView,
  showCess: boolean,
): SummaryColumn<TaxSummaryRow>[] {
  // The rows themselves decide which heads appear, not a setting of the block. The name of the
  // second half depends on the view.
  const heads: SummaryColumn<TaxSummaryRow>[] = isInterState(rows)
    ? [["IGST", (row) => row.igst]]
    : [
        ["CGST", (row) => row.cgst],
        [sgstLabel(view), (row) => row.sgst],
      ];
  return showCess ? [...heads, ["Cess", (row) => row.cess]] : heads;
}

function taxSummaryHtml(block: BlockOf<"tax-summary">, view: DocumentView): string {
  // An invoice leaves this empty when it is not taxed or the rate of a taxed charge is unknown,
  // and the block then vanishes with its heading.
  const rows = view.data.taxSummary;
  if (rows.length === 0) return "";
  // The order of the pushes is the order on paper: rate, taxable value if wanted, tax heads, cess.
  const columns: SummaryColumn<TaxSummaryRow>[] = [["GST %", (row) => row.gstRate]];
  if (block.showTaxableValue) columns.push(["Taxable", (row) => row.taxableValue]);
  columns.push(...taxColumns(rows, view, block.showCess));
  return headingHtml(block) + summaryHtml(rows, columns);
}

function hsnSummaryHtml(block: BlockOf<"hsn-summary">, view: DocumentView): string {
  const rows = view.data.hsnSummary;
  if (rows.length === 0) return "";
  // The unit follows the quantity where there is one, as in "12 kg".
  const columns: SummaryColumn<HsnSummaryRow>[] = [
    ["HSN/SAC", (row) => row.hsn],
    ["Qty", (row) => (row.uom ? `${row.qty} ${row.uom}` : row.qty)],
    ["Taxable", (row) => row.taxableValue],
    ["Rate", (row) => row.gstRate],
    ...taxColumns(rows, view, block.showCess),
  ];
  return headingHtml(block) + summaryHtml(rows, columns);
}

function qrHtml(block: BlockOf<"qr">, view: DocumentView): string {
  // Keeps letters and digits alone: INV/24-25/017 becomes INV2425017.
  const reference = view.get("doc.number").value.replace(/[^a-z\d]/gi, "");
  const value = qrValue(block, view, reference);
  if (value === "") return "";
  const caption = block.caption && `<div class="pg-cap">${escapeHtml(block.caption)}</div>`;
  try {
    // Level H survives more damage than M, but needs more modules for the same value, so they get
    // smaller within the given size.
    const svg = qrSvg({ value, sizePt: block.sizePt, errorCorrection: block.source === "upi" ? "H" : "M" });
    return `${headingHtml(block)}<div class="pg-qr">${svg}</div>${caption}`;
  } catch {
    // A value that no code can hold costs the code, not the document.
    return "";
  }
}

function barcodeHtml(block: BlockOf<"barcode">, { view, theme }: PageContext): string {
  const { symbology, moduleWidthPt, heightPt, showValue, style } = block;
  const value = view.get(block.binding).value;
  if (value === "") return "";
  // A colour set on the block goes before that of the theme.
  const color = style.color ?? theme.textColor;
  const fontFamily = checkedFontStack(theme.fontFamily);
  try {
    return barcodeSvg({ symbology, value, moduleWidthPt, heightPt, showValue, color, fontFamily });
  } catch {
    // A value that the symbology cannot hold costs the barcode, not the document.
    return "";
  }
}

function imageHtml(
  { dataUrl, binding }: BlockOf<"image" | "signature">,
  view: DocumentView,
  style: string[],
): string {
  // An image stored in the block goes before a bound one. The source is escaped because it stands
  // inside a quoted attribute.
  const source = dataUrl || (binding && view.get(binding).value);
  return source ? `<img class="pg-img" src="${escapeHtml(source)}" alt=""${styleAttribute(style)}>` : "";
}

function signatureHtml(block: BlockOf<"signature">, view: DocumentView): string {
  const space = cssPt(block.spaceHeightPt);
  // Without an image, an empty box of the same height keeps the room to sign by hand. The height
  // is an upper limit for an image, which may be lower.
  const signature = imageHtml(block, view, [`max-height:${space}`]) || `<div style="height:${space}"></div>`;
  // The name of the style serves as the class, so the stylesheet has to use the same names.
  const line = block.lineStyle === "none" ? "" : `<div class="${block.lineStyle}"></div>`;
  const caption = block.caption && `<div class="cap">${escapeHtml(block.caption)}</div>`;
  return `<div class="pg-sign">${signature}${line}${caption}</div>`;
}

function dividerHtml(block: BlockOf<"divider">, theme: TemplateTheme): string {
  const line = block.dashed ? "dashed" : "solid";
  // A line without a rotation gets no transform, and one without a colour takes the theme's border
  // colour.
  const style = [
    `border-top:${cssPt(block.thicknessPt)} ${line} ${block.color ?? theme.borderColor}`,
    block.rotationDeg === 0 ? "" : `transform:rotate(${block.rotationDeg}deg)`,
  ];
  return `<div class="pg-div"${styleAttribute(style)}></div>`;
}
