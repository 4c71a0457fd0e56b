import { sheetOf } from "#shared/printing/page-rule.ts";

const PIXELS_PER_MM = 96 / 25.4;
const SCROLLBAR_WIDTH = 16;

/** A document on a sheet of its own paper that fits into a frame of the given width. */
export function sheetPreviewHtml(html: string, frameWidth: number): string {
  const paper = sheetOf(html);
  if (!paper) return html;
  const { width, height, margins } = paper;
  const zoom = (frameWidth - SCROLLBAR_WIDTH) / (width * PIXELS_PER_MM);
  const sheet = `<style>@media screen{html{zoom:${zoom.toFixed(3)}}body{width:${width}mm;min-height:${height}mm;padding:${margins}}}</style>`;
  return html.replace(/<\/head>/i, (headEnd) => sheet + headEnd);
}
