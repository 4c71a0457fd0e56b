/*
 * Puts the document fonts into an HTML text as a style element, so that these fonts need not be
 * fetched from elsewhere. The inline imports make each font file a part of the module as a data
 * address. Callers may add further faces, which follow the four built-in ones under the same
 * family name.
 */
import devanagari400 from "@fontsource/noto-sans/files/noto-sans-devanagari-400-normal.woff2?inline";
import devanagari700 from "@fontsource/noto-sans/files/noto-sans-devanagari-700-normal.woff2?inline";
import latin400 from "@fontsource/noto-sans/files/noto-sans-latin-400-normal.woff2?inline";
import latin700 from "@fontsource/noto-sans/files/noto-sans-latin-700-normal.woff2?inline";
import { DEFAULT_DOCUMENT_FONT } from "#shared/templates/styles.ts";

const LATIN =
  "U+0000-00FF,U+0131,U+0152-0153,U+02BB-02BC,U+02C6,U+02DA,U+02DC,U+0304,U+0308,U+0329,U+2000-206F,U+20AC,U+2122,U+2191,U+2193,U+2212,U+2215,U+FEFF,U+FFFD";
/** It holds the rupee sign too. */
const DEVANAGARI =
  "U+0900-097F,U+1CD0-1CF9,U+200C-200D,U+20A8,U+20B9,U+20F0,U+25CC,U+A830-A839,U+A8E0-A8FF,U+11B00-11B09";

/**
 * Faces share one family name, so the browser picks among them by weight and by the characters in
 * unicodeRange.
 */
export interface FontFace {
  weight: number;
  unicodeRange: string;
  source: string;
}

export const EMBEDDED_FONT_FACES: readonly FontFace[] = [
  { weight: 400, unicodeRange: LATIN, source: latin400 },
  { weight: 700, unicodeRange: LATIN, source: latin700 },
  { weight: 400, unicodeRange: DEVANAGARI, source: devanagari400 },
  { weight: 700, unicodeRange: DEVANAGARI, source: devanagari700 },
];

export const FONT_STYLE_MARKER = "data-tobrenk-fonts";

export const documentFontFaceCss = (further: readonly FontFace[] = []) =>
  [...EMBEDDED_FONT_FACES, ...further]
    .map(
      ({ weight, unicodeRange, source }) =>
        `@font-face{font-family:'${DEFAULT_DOCUMENT_FONT}';font-style:normal;font-weight:${weight};font-display:block;src:url(${source}) format('woff2');unicode-range:${unicodeRange}}`,
    )
    .join("\n");

/** The document with its fonts inside: what prints it has no others. */
export function withDocumentFonts(html: string, further: readonly FontFace[] = []): string {
  // The marker shows that the fonts are already inside, so a second call changes nothing, even
  // with other further faces.
  if (html.includes(FONT_STYLE_MARKER)) return html;
  const style = `<style ${FONT_STYLE_MARKER}>${documentFontFaceCss(further)}</style>`;
  // Gives -1 when the text has no closing head tag; the style then goes in front of everything.
  const headEnd = html.search(/<\/head>/i);
  return headEnd < 0 ? style + html : html.slice(0, headEnd) + style + html.slice(headEnd);
}
