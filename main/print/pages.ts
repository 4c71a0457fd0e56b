import type { Desktop, Paper, PrintQueue, SaveFile } from "#shell/types.ts";
import { describeFailure, messageOf, PrintFailure } from "./failure.ts";
import { type PagePrint, printOptions, safeFileName } from "./page-options.ts";
import { withTemporaryFile } from "./temporary-file.ts";

const PAGE_LOAD_TIMEOUT_MS = 15_000;

/** What print queues say when the person stopped the job there. */
const CANCELLED = new Set(["cancelled", "Print job canceled"]);

export function renderHtmlToPdf(html: string, paper: Paper): Promise<Uint8Array> {
  return withTemporaryFile("document.html", html, (file) =>
    paper.toPdf(file, { timeoutMs: PAGE_LOAD_TIMEOUT_MS }),
  );
}

/** Prints without asking anything. */
export async function printHtmlPage(
  html: string,
  options: PagePrint,
  { paper, printQueue }: { paper: Paper; printQueue: PrintQueue },
) {
  const pdf = await renderHtmlToPdf(html, paper);
  const job = printOptions(html, options);
  await withTemporaryFile("document.pdf", pdf, async (file) => {
    try {
      await printQueue.print(file, job);
    } catch (error) {
      const reason = messageOf(error);
      if (!CANCELLED.has(reason)) throw new PrintFailure("os-error", describeFailure(reason));
    }
  });
}

/** The path of the saved file, or null when the person cancelled. */
export async function savePdfAs(
  html: string,
  suggestedName: string,
  { paper, desktop, saveFile }: { paper: Paper; desktop: Desktop; saveFile: SaveFile },
): Promise<string | null> {
  // Rendered first: a document that can't be drawn must not ask for a place.
  const pdf = await renderHtmlToPdf(html, paper);
  const path = await saveFile(pdf, safeFileName(suggestedName));
  if (!path) return null;
  try {
    desktop.revealFile(path);
  } catch {
    // The file is saved; a desktop that can't show it changes nothing.
  }
  return path;
}
