import { FramePrintError } from "./errors.ts";

export const FRAME_PRINT_LOAD_TIMEOUT_MS = 15_000;
export const FRAME_PRINT_SETTLE_MS = 60_000;

/** Prints through a hidden frame, where the computer offers nothing better: its own print dialog opens. */
export async function printHtmlInFrame(html: string, title?: string | null): Promise<void> {
  if (typeof document === "undefined") throw new FramePrintError("Printing needs a browser document.");
  const frame = document.createElement("iframe");
  frame.ariaHidden = "true";
  frame.tabIndex = -1;
  frame.title = title ?? "";
  frame.style.cssText = "position:fixed;right:0;bottom:0;width:0;height:0;border:0;visibility:hidden";
  try {
    await loadInto(frame, html);
    await printFrame(frame);
  } finally {
    frame.remove();
  }
}

function loadInto(frame: HTMLIFrameElement, html: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(
      () => reject(new FramePrintError("The document took too long to open for printing.")),
      FRAME_PRINT_LOAD_TIMEOUT_MS,
    );
    frame.onload = () => {
      clearTimeout(timer);
      resolve();
    };
    frame.srcdoc = html;
    document.body.append(frame);
  });
}

function printFrame(frame: HTMLIFrameElement): Promise<void> {
  const view = frame.contentWindow;
  if (!view) throw new FramePrintError("The document could not be opened for printing.");
  return new Promise((resolve, reject) => {
    // Not every browser tells when its print dialog is closed.
    const timer = setTimeout(resolve, FRAME_PRINT_SETTLE_MS);
    view.addEventListener("afterprint", () => {
      clearTimeout(timer);
      resolve();
    });
    try {
      view.focus();
      view.print();
    } catch (error) {
      clearTimeout(timer);
      reject(new FramePrintError(error instanceof Error ? error.message : String(error)));
    }
  });
}
