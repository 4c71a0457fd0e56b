import { expect } from "vitest";
import { topDialog } from "./top-dialog.ts";

/** Waits until the question in front takes an answer. */
export const readQuestion = () =>
  expect
    .poll(() => topDialog()?.checkVisibility() && getComputedStyle(topDialog() as Element).pointerEvents)
    .toBe("auto");
