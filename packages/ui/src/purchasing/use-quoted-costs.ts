import { useLayoutEffect } from "react";
import type { GstType } from "#shared/money/gst.ts";
import { type QuotedLine, quotedLine } from "./lines.ts";

/** Proposed costs follow the supplier, who may be chosen last. `change` is the same function for good. */
export function useQuotedCosts<Line extends QuotedLine>(
  lines: readonly Line[],
  gstType: GstType,
  change: (next: (lines: readonly Line[]) => readonly Line[]) => void,
): void {
  useLayoutEffect(() => {
    if (lines.every((line) => quotedLine(line, gstType) === line)) return;
    change((now) => now.map((line) => quotedLine(line, gstType)));
  }, [lines, gstType, change]);
}
