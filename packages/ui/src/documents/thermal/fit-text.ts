import type { TextAlign } from "#shared/templates/styles.ts";

/** Cuts or fills a text to exactly so many characters; several lines become one. */
export function fitText(text: string, width: number, align: TextAlign): string {
  const cut = text.replace(/\s*\n\s*/g, " ").slice(0, width);
  if (align === "right") return cut.padStart(width);
  if (align === "center") return cut.padStart(cut.length + ((width - cut.length) >> 1)).padEnd(width);
  return cut.padEnd(width);
}
