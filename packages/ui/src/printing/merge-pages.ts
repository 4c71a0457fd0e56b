import { MAX_PDF_HTML_BYTES } from "#shared/printing/payloads.ts";

interface Parts {
  /** Up to the end of the opening body tag. */
  before: string;
  body: string;
  after: string;
}

function splitAtBody(html: string): Parts | null {
  const opening = /<body\b[^>]*>/i.exec(html);
  const closing = html.toLowerCase().lastIndexOf("</body>");
  if (!opening || closing < 0) return null;
  const start = opening.index + opening[0].length;
  return { before: html.slice(0, start), body: html.slice(start, closing), after: html.slice(closing) };
}

export const htmlBodyInner = (html: string) => splitAtBody(html)?.body ?? html;

const PAGE_BREAK = ' style="break-after:page;page-break-after:always"';

/** They would count through all documents of the job. */
const NO_PAGE_NUMBERS =
  "<style>@page{@bottom-right{content:none}}@page:first{@bottom-right{content:none}}</style>";

/** Several documents as one print job. The first one's styles hold for all of them. */
export function mergeHtmlPages(pages: readonly string[]): string {
  const [first = "", ...others] = pages;
  if (others.length === 0) return first;
  const frame = splitAtBody(first);
  if (!frame) return pages.join("");
  const blocks = pages.map(
    (page, index) => `<div${index < others.length ? PAGE_BREAK : ""}>${htmlBodyInner(page)}</div>`,
  );
  const before = frame.before.replace("</head>", `${NO_PAGE_NUMBERS}</head>`);
  return `${before}${blocks.join("")}${frame.after}`;
}

/** Leaves room for the fonts, which go into each job: all of them in a shop that writes in every script. */
const MAX_JOB_LENGTH = MAX_PDF_HTML_BYTES - 900_000;

/** A day's invoices are more than one print job may hold. */
export function printBatches(pages: readonly string[], maxLength = MAX_JOB_LENGTH): string[][] {
  const batches: string[][] = [];
  let length = 0;
  for (const page of pages) {
    const open = batches.at(-1);
    length += page.length;
    if (open && length <= maxLength) open.push(page);
    else {
      batches.push([page]);
      length = page.length;
    }
  }
  return batches;
}
