import type { DocumentData } from "#shared/documents/data.ts";
import {
  type PageSetup,
  pageDimensionsMm,
  type TemplateDefinition,
  visibleBlocks,
} from "#shared/templates/definition.ts";
import { documentStylesheet, escapeHtml } from "../css.ts";
import { documentView } from "../view.ts";
import type { PageContext } from "./blocks.ts";
import { returnsSectionHtml } from "./returns.ts";
import { pageSlabs, renderSlab } from "./slabs.ts";

export interface PageOptions {
  /** A whole HTML document in place of a fragment. */
  standalone?: boolean;
  title?: string;
  /** Shows a fragment as a sheet of paper on the screen. */
  previewChrome?: boolean;
}

export function renderDocumentHtml(
  definition: TemplateDefinition,
  data: DocumentData,
  options: PageOptions = {},
): { html: string; dropped: string[] } {
  const view = documentView(data, definition);
  const frame = frameHtml(definition, { view, theme: definition.theme });
  const stylesheet = documentStylesheet(definition.theme, pageRule(definition.page));
  if (!options.standalone) {
    const preview = options.previewChrome ? previewCss(definition.page) : "";
    return {
      html: `<style>${stylesheet}${preview}</style><div class="pg-doc">${frame}</div>`,
      dropped: view.dropped,
    };
  }
  const title = escapeHtml(options.title ?? (view.get("doc.number").value || "Document"));
  const html = `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>${stylesheet}</style>
</head>
<body>${frame}</body>
</html>`;
  return { html, dropped: view.dropped };
}

/** The printing engine repeats a table's head on every page: the letterhead stands there. */
function frameHtml(definition: TemplateDefinition, context: PageContext): string {
  const blocks = visibleBlocks(definition);
  const repeatTop = definition.repeatTopPt ?? 0;
  const header = blocks.filter((block) => block.type !== "items-table" && block.geometry.y < repeatTop);
  const bodyStart = header.length > 0 ? repeatTop : 0;
  const headerHtml =
    header.length > 0 ? renderSlab({ top: 0, bottom: bodyStart, blocks: header }, context) : "";
  const bodyHtml = pageSlabs(
    blocks.filter((block) => !header.includes(block)),
    bodyStart,
  ).map((slab) => renderSlab(slab, context));
  const head = headerHtml && `<thead><tr><td>${headerHtml}</td></tr></thead>`;
  const body = bodyHtml.join("") + returnsSectionHtml(context.view.data);
  return `<table class="pg-frame">${head}<tbody><tr><td>${body}</td></tr></tbody></table>`;
}

const marginsOf = ({ marginsMm: { top, right, bottom, left } }: PageSetup) =>
  `${top}mm ${right}mm ${bottom}mm ${left}mm`;

function pageRule(page: PageSetup): string {
  const { width, height } = pageDimensionsMm(page);
  return `@page{size:${width}mm ${height}mm;margin:${marginsOf(page)}}`;
}

function previewCss(page: PageSetup): string {
  const { width, height } = pageDimensionsMm(page);
  return `
.pg-doc{width:${width}mm;min-height:${height}mm;padding:${marginsOf(page)};margin:0 auto;background:#fff;box-shadow:0 1px 2px rgb(16 24 40/6%),0 8px 24px rgb(16 24 40/10%)}
@media print{.pg-doc{width:auto;min-height:0;padding:0;margin:0;box-shadow:none}}`;
}
