import { cdp } from "vitest/browser";

declare module "vitest/browser" {
  interface CDPSession {
    send(method: string, params: object): Promise<unknown>;
  }
}

/** Begins to write as an input method does, in the field with the focus: a new text takes the place of the one before. */
export const compose = (text: string) =>
  cdp().send("Input.imeSetComposition", { text, selectionStart: text.length, selectionEnd: text.length });

/** Ends a composition with what it came to. */
export const commit = (text: string) => cdp().send("Input.insertText", { text });
