/*
 * Turns the style settings of a template into CSS text and escapes text for markup. The small
 * helpers each give one value or a list of declarations, with nothing for a setting that has no
 * effect. blockStyleCss gathers them for a block or field, styleAttribute makes such a list into
 * an attribute, and documentStylesheet writes the rules that a whole page shares.
 */
import {
  type BlockStyle,
  type Border,
  DEFAULT_DOCUMENT_FONT,
  DOCUMENT_FONTS,
  documentFontStack,
  type EdgeBorders,
  type FieldTextStyle,
  type Spacing,
  type TemplateTheme,
} from "#shared/templates/styles.ts";

const ENTITIES: Readonly<Record<string, string>> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;",
};

/** For HTML and SVG alike. */
export function escapeHtml(text: string): string {
  // One pass over the text, so the "&" of an entity just written is not escaped again.
  return text.replace(/[&<>"']/g, (character) => ENTITIES[character] ?? character);
}

export function escapeHtmlMultiline(text: string): string {
  // Escaping comes first; the other way round, the <br> tags would be printed as text.
  return escapeHtml(text).replace(/\r?\n/g, "<br>");
}

export function cssPt(points: number): string {
  // Number drops the trailing zeros that toFixed leaves: 12 gives "12pt", and 0.1 + 0.2 gives
  // "0.3pt".
  return `${Number(points.toFixed(3))}pt`;
}

/** A font of a newer layout prints as the standard one. */
export function checkedFontStack(font: string): string {
  return documentFontStack(DOCUMENT_FONTS.find((known) => known === font) ?? DEFAULT_DOCUMENT_FONT);
}

/** Null for a border that draws nothing. */
export function borderCss(border: Border | undefined): string | null {
  if (!border || border.style === "none" || border.widthPt <= 0) return null;
  return `${cssPt(border.widthPt)} ${border.style} ${border.color}`;
}

export function edgeBordersCss(borders: EdgeBorders): string[] {
  // An edge without a visible border adds no declaration at all, so it does not reset a border set
  // elsewhere.
  return (["top", "right", "bottom", "left"] as const).flatMap((edge) => {
    const border = borderCss(borders[edge]);
    return border ? [`border-${edge}:${border}`] : [];
  });
}

export function paddingCss(spacing: Spacing | undefined): string[] {
  const { top = 0, right = 0, bottom = 0, left = 0 } = spacing ?? {};
  // The order is that of the CSS shorthand. One side that is not zero is enough to write out the
  // four: a top of 4 gives "padding:4pt 0pt 0pt 0pt".
  const sides = [top, right, bottom, left];
  return sides.some((side) => side !== 0) ? [`padding:${sides.map(cssPt).join(" ")}`] : [];
}

/** Empty declarations are left out, and the attribute with them when none is left. */
export function styleAttribute(declarations: readonly string[]): string {
  const css = declarations.filter(Boolean).join(";");
  // Escaped because a double quote in a value, such as one round a font name, would end the
  // attribute.
  return css ? ` style="${escapeHtml(css)}"` : "";
}

const JUSTIFY = { top: "flex-start", middle: "center", bottom: "flex-end" };

export function blockStyleCss(style: BlockStyle | FieldTextStyle = {}): string[] {
  // The annotation lets the settings that only a block has be read from a field's style too, where
  // they are undefined.
  const { lineHeight, background, radiusPt, padding, borders, overflow, verticalAlign }: BlockStyle = style;
  // Letter spacing and radius are compared with undefined, so that a 0 is written and can undo an
  // inherited or earlier value. A font size or line height of 0 is left out. The empty strings are
  // filtered away at the end.
  return [
    style.fontFamily ? `font-family:${checkedFontStack(style.fontFamily)}` : "",
    style.fontSizePt ? `font-size:${cssPt(style.fontSizePt)}` : "",
    style.fontWeight ? `font-weight:${style.fontWeight}` : "",
    style.italic ? "font-style:italic" : "",
    style.underline ? "text-decoration:underline" : "",
    lineHeight ? `line-height:${lineHeight}` : "",
    style.letterSpacingPt === undefined ? "" : `letter-spacing:${cssPt(style.letterSpacingPt)}`,
    style.uppercase ? "text-transform:uppercase" : "",
    style.color ? `color:${style.color}` : "",
    background ? `background:${background}` : "",
    style.align ? `text-align:${style.align}` : "",
    radiusPt === undefined ? "" : `border-radius:${cssPt(radiusPt)}`,
    ...paddingCss(padding),
    ...edgeBordersCss(borders ?? {}),
    overflow === "clip" ? "overflow:hidden" : "",
    overflow === "wrap" ? "overflow-wrap:anywhere" : "",
    ...(verticalAlign
      ? ["display:flex", "flex-direction:column", `justify-content:${JUSTIFY[verticalAlign]}`]
      : []),
  ].filter(Boolean);
}

/**
 * The style sheet of a printed page. `pageRule` sets the paper's size and margins. The sums of an items table stand
 * below its last row alone: a table's foot would repeat them on every page.
 */
export function documentStylesheet(theme: TemplateTheme, pageRule: string): string {
  // Headings, captions and emphasised totals take their size from the base: with 9pt they get
  // 8.5pt, 8pt and 10pt.
  const { baseFontSizePt: base, mutedColor: muted, borderColor: border } = theme;
  // The head and foot of .pg-frame are table groups, which is what lets a browser repeat them on
  // each page. A slab is kept whole unless it holds an items table, which may run over several
  // pages; there only the single rows are kept whole. In .nowrap, max-width:0 stops a long text
  // from widening its column, so that it ends in an ellipsis instead.
  return `${pageRule}
*,*::before,*::after{box-sizing:border-box;margin:0;padding:0}
html,body{background:#fff}
body{font-family:${checkedFontStack(theme.fontFamily)};font-size:${cssPt(base)};line-height:${theme.lineHeight};color:${theme.textColor};-webkit-print-color-adjust:exact;print-color-adjust:exact}
.pg-frame{width:100%;border-collapse:collapse}
.pg-frame>thead{display:table-header-group}
.pg-frame>tfoot{display:table-footer-group}
.pg-frame>tbody{display:table-row-group}
.pg-frame td{padding:0;vertical-align:top}
.pg-slab{width:100%}
.pg-slab:not(:has(.pg-items)){break-inside:avoid}
.pg-slab:last-of-type{break-before:avoid}
.pg-returns{position:relative;width:100%}
.pg-blk{position:relative;min-width:0}
.pg-head{font-size:${cssPt(base - 0.5)};font-weight:600;letter-spacing:.4pt;text-transform:uppercase;color:${muted};margin-bottom:2pt}
.pg-fl{width:100%;border-collapse:collapse}
.pg-fl td{padding:0.6pt 0;vertical-align:top}
.pg-fl .lbl{color:${muted};padding-right:4pt;white-space:nowrap}
.pg-fl .em .val{font-weight:600}
.pg-fl.stacked .lbl{display:block;white-space:normal}
.pg-tot{width:100%;border-collapse:collapse}
.pg-tot td{padding:1.4pt 0}
.pg-tot .lbl{color:${muted}}
.pg-tot .val{text-align:right;font-variant-numeric:tabular-nums}
.pg-tot tr.rule td{border-top:0.75pt solid ${border};padding-top:3pt}
.pg-tot tr.em td{font-weight:700;font-size:${cssPt(base + 1)}}
.pg-items{width:100%;border-collapse:collapse}
.pg-items th,.pg-items td{vertical-align:top;font-variant-numeric:tabular-nums}
.pg-items th{overflow-wrap:break-word}
.pg-items td{overflow-wrap:anywhere}
.pg-items tr{break-inside:avoid}
.pg-items tfoot{display:table-row-group;break-before:avoid}
.pg-items .figure{white-space:nowrap}
.pg-items .nowrap{white-space:nowrap;max-width:0;overflow:hidden;text-overflow:ellipsis}
.pg-items .ln-desc{font-size:${cssPt(base - 1)};color:${muted}}
.pg-sum{width:100%;border-collapse:collapse}
.pg-sum th,.pg-sum td{border:0.5pt solid ${border};padding:2.5pt 4pt;font-variant-numeric:tabular-nums}
.pg-sum th{background:${theme.surfaceColor};font-weight:600;text-align:left;font-size:${cssPt(base - 0.5)}}
.pg-sum .num{text-align:right}
.pg-sign{display:flex;flex-direction:column;justify-content:flex-end;height:100%}
.pg-sign .cap{margin-top:2pt;text-align:center;color:${muted}}
.pg-sign .line{border-top:0.75pt solid ${border}}
.pg-sign .box{border:0.75pt solid ${border}}
.pg-img{display:block;max-width:100%;max-height:100%}
.pg-qr,.pg-qr svg{display:block}
.pg-cap{text-align:center;color:${muted};font-size:${cssPt(base - 1)};margin-top:1.5pt}
.pg-div{width:100%}`.trim();
}
