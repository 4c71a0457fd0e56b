/** The sheet that a document is laid out for; lengths in millimetres. */
export interface Sheet {
  width: number;
  height: number;
  /** As CSS has them: "12mm 10mm 12mm 10mm". */
  margins: string;
}

export const pageRule = ({ width, height, margins }: Sheet): string =>
  `@page{size:${width}mm ${height}mm;margin:${margins}}`;

/** Null when the document leaves the paper to the printer. */
export function sheetOf(html: string): Sheet | null {
  const [, rule = ""] = /@page[^{]*\{([^}]*)\}/i.exec(html) ?? [];
  const [width = 0, height = 0] = /size:\s*([\d.]+)mm\s+([\d.]+)mm/i.exec(rule)?.slice(1).map(Number) ?? [];
  const margins = /margin:\s*([^;]+)/i.exec(rule)?.[1]?.trim() ?? "0";
  return width > 0 && height > 0 ? { width, height, margins } : null;
}
