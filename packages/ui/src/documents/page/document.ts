/*
 * Builds a complete HTML page from a template definition and the data of a document. One view of
 * the data feeds the whole frame: a table whose head takes the blocks to be repeated and whose
 * body takes the rest, followed by the returns. Paper size, margins and page numbers are print
 * rules inside the stylesheet.
 */
import type { DocumentData } from "#shared/documents/data.ts";
import { pageRule, type Sheet } from "#shared/printing/page-rule.ts";
import {
  type PageSetup,
  pageDimensionsMm,
  type TemplateDefinition,
  visibleBlocks,
} from "#shared/templates/definition.ts";
import { checkedFontStack, documentStylesheet, escapeHtml } from "../css.ts";
import { documentView } from "../view.ts";
import type { PageContext } from "./blocks.ts";
import { returnsSectionHtml } from "./returns.ts";
import { pageSlabs, renderSlab } from "./slabs.ts";

export function renderDocumentHtml(
  definition: TemplateDefinition,
  data: DocumentData,
): { html: string; dropped: string[] } {
  const view = documentView(data, definition);
  const frame = frameHtml(definition, { view, theme: definition.theme });
  const stylesheet = documentStylesheet(definition.theme, pageRules(definition));
  const title = escapeHtml(view.get("doc.number").value || "Document");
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
  // The top edge decides: with a repeat height of 120, a block at 119 goes into the head and one
  // at 120 into the body. The items table stays in the body wherever it starts, since a repeated
  // head would print its rows on every page.
  const header = blocks.filter((block) => block.type !== "items-table" && block.geometry.y < repeatTop);
  // Without header blocks the body starts at the top, so no empty strip is left.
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

/** Less of a lower margin would put the page numbers onto the document. */
const NUMBERED_MARGIN_MM = 5;

/** These write the words before a page number and the number of pages; both write nothing where there is one page. */
const NUMBERS_OF_SEVERAL = `@counter-style no-words{system:cyclic;symbols:""}
@counter-style page-words{system:cyclic;symbols:"Page 1 of ";range:2 infinite;fallback:no-words}
@counter-style page-count{system:extends decimal;range:2 infinite;fallback:no-words}`;

/** A document of one page has no page number. */
function pageRules({ page, theme }: TemplateDefinition): string {
  const sheet = pageRule(sheetFor(page));
  if (page.marginsMm.bottom < NUMBERED_MARGIN_MM) return sheet;
  const look = `font:7pt ${checkedFontStack(theme.fontFamily)};color:${theme.mutedColor}`;
  // The first page writes the total through two styles: three pages give "Page 1 of 3", while a
  // total of 1 lies outside their range and falls back. Later pages need no such test, as a second
  // page proves that there are several.
  return `${sheet}
${NUMBERS_OF_SEVERAL}
@page{@bottom-right{content:"Page " counter(page) " of " counter(pages);${look}}}
@page:first{@bottom-right{content:counter(pages,page-words) counter(pages,page-count)}}`;
}

function sheetFor(page: PageSetup): Sheet {
  const { top, right, bottom, left } = page.marginsMm;
  // The margins follow the CSS order: top, right, bottom, left.
  return { ...pageDimensionsMm(page), margins: `${top}mm ${right}mm ${bottom}mm ${left}mm` };
}
