/*
 * Decides which Indian scripts an HTML text uses and loads, as strings, the regular and bold fonts
 * of just those. A table pairs the first code point of a script's block with two import functions,
 * so no font is fetched until its function is called. The text is tested against the blocks first,
 * then the chosen fonts load side by side.
 */
import type { FontFace } from "./document-fonts.ts";

type Load = () => Promise<{ default: string }>;

/** The scripts of India beside Devanagari: where their 128 characters begin, with their font in regular and bold. */
const SCRIPTS: readonly [first: number, regular: Load, bold: Load][] = [
  [
    0x0980,
    () => import("@fontsource/noto-sans-bengali/files/noto-sans-bengali-bengali-400-normal.woff2?inline"),
    () => import("@fontsource/noto-sans-bengali/files/noto-sans-bengali-bengali-700-normal.woff2?inline"),
  ],
  [
    0x0a00,
    () => import("@fontsource/noto-sans-gurmukhi/files/noto-sans-gurmukhi-gurmukhi-400-normal.woff2?inline"),
    () => import("@fontsource/noto-sans-gurmukhi/files/noto-sans-gurmukhi-gurmukhi-700-normal.woff2?inline"),
  ],
  [
    0x0a80,
    () => import("@fontsource/noto-sans-gujarati/files/noto-sans-gujarati-gujarati-400-normal.woff2?inline"),
    () => import("@fontsource/noto-sans-gujarati/files/noto-sans-gujarati-gujarati-700-normal.woff2?inline"),
  ],
  [
    0x0b00,
    () => import("@fontsource/noto-sans-oriya/files/noto-sans-oriya-oriya-400-normal.woff2?inline"),
    () => import("@fontsource/noto-sans-oriya/files/noto-sans-oriya-oriya-700-normal.woff2?inline"),
  ],
  [
    0x0b80,
    () => import("@fontsource/noto-sans-tamil/files/noto-sans-tamil-tamil-400-normal.woff2?inline"),
    () => import("@fontsource/noto-sans-tamil/files/noto-sans-tamil-tamil-700-normal.woff2?inline"),
  ],
  [
    0x0c00,
    () => import("@fontsource/noto-sans-telugu/files/noto-sans-telugu-telugu-400-normal.woff2?inline"),
    () => import("@fontsource/noto-sans-telugu/files/noto-sans-telugu-telugu-700-normal.woff2?inline"),
  ],
  [
    0x0c80,
    () => import("@fontsource/noto-sans-kannada/files/noto-sans-kannada-kannada-400-normal.woff2?inline"),
    () => import("@fontsource/noto-sans-kannada/files/noto-sans-kannada-kannada-700-normal.woff2?inline"),
  ],
  [
    0x0d00,
    () =>
      import("@fontsource/noto-sans-malayalam/files/noto-sans-malayalam-malayalam-400-normal.woff2?inline"),
    () =>
      import("@fontsource/noto-sans-malayalam/files/noto-sans-malayalam-malayalam-700-normal.woff2?inline"),
  ],
];

/** The fonts of the scripts that a document is written in; no other is loaded. */
export async function scriptFontFaces(html: string): Promise<FontFace[]> {
  const faces = SCRIPTS.flatMap(([first, regular, bold]) => {
    const [from, to] = [first, first + 0x7f].map((code) => code.toString(16).padStart(4, "0"));
    // One character of the block anywhere in the HTML is enough to bring in both weights; without
    // one, flatMap drops the script and its imports are never called.
    if (!new RegExp(`[\\u${from}-\\u${to}]`).test(html)) return [];
    const unicodeRange = `U+${from}-${to}`;
    return [
      { weight: 400, unicodeRange, load: regular },
      { weight: 700, unicodeRange, load: bold },
    ];
  });
  // The load function is swapped for the loaded string under source. The order stays that of
  // SCRIPTS, regular before bold, and a single failed import rejects the whole call.
  return Promise.all(faces.map(async ({ load, ...face }) => ({ ...face, source: (await load()).default })));
}
