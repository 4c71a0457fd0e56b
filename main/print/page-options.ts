/*
 * Derives print settings from a document's HTML, makes file names for saved PDFs and builds the
 * test sheet. Page sizes are in microns, and null stands for a document that names no sheet.
 */
import type { PrinterEntry, PrinterPaper } from "#shared/printing/config.ts";
import { sheetOf } from "#shared/printing/page-rule.ts";

const MICRONS_PER_MM = 1000;

const inMicrons = (length: number) => Math.round(length * MICRONS_PER_MM);

/** In microns; null when the document leaves the paper to the printer. */
export function pageSizeFromHtml(html: string): { width: number; height: number } | null {
  const sheet = sheetOf(html);
  return sheet && { width: inMicrons(sheet.width), height: inMicrons(sheet.height) };
}

export interface PagePrint {
  deviceName: string;
  copies?: number;
  /** What lies in the printer, as the shop has set it up. */
  paper?: PrinterPaper | undefined;
}

const A5 = { short: 148_000, long: 210_000 };

export function printOptions(html: string, { deviceName, copies = 1, paper }: PagePrint) {
  const pageSize = pageSizeFromHtml(html);
  // Without a page size both sides count as 0, so the next line returns early and passes the null
  // on.
  const { width, height } = pageSize ?? { width: 0, height: 0 };
  // Compares the longer side: A4 gives 297000, above 210000, and is shrunk, while A5 lying on its
  // side gives exactly 210000 and stays as it is.
  if (paper !== "a5" || Math.max(width, height) <= A5.long) return { deviceName, copies, pageSize };
  const small = width > height ? { width: A5.long, height: A5.short } : { width: A5.short, height: A5.long };
  return { deviceName, copies, pageSize: small, shrinks: true };
}

export function safeFileName(name: string): string {
  // "Bill #12/A" becomes "Bill -12-A.pdf". A name like "???" shrinks to "-", is trimmed to nothing
  // and ends as "document.pdf".
  const safe = name
    .replace(/[^A-Za-z0-9_.\- ]+/g, "-")
    .replace(/-+/g, "-")
    .replace(/^[-.\s]+|[-.\s]+$/g, "")
    .slice(0, 120);
  const named = safe || "document";
  return /\.pdf$/i.test(named) ? named : `${named}.pdf`;
}

/**
 * One pass over the text, so "&" becomes "&#38;" and the new ampersand is not escaped again.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);

export function testSheetHtml({ label, paper }: Pick<PrinterEntry, "label" | "paper">): string {
  const size = paper === "a5" ? "A5" : "A4";
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>Tobrenk test page</title>
<style>
@page { size: ${size}; margin: 10mm; }
html, body { height: 100%; margin: 0; }
body { font-family: system-ui, sans-serif; }
.box { box-sizing: border-box; height: 100%; border: 1px solid #000; display: flex; flex-direction: column; align-items: center; justify-content: center; text-align: center; }
h1 { font-size: 22px; margin: 0; }
p { font-size: 13px; margin: 8px 0 0; }
</style>
</head>
<body><div class="box">
<h1>Tobrenk test page</h1>
<p>${escapeHtml(label)} · ${size}</p>
<p>The border should sit inside every edge of the paper.</p>
</div></body>
</html>`;
}
