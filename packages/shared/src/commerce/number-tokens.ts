/*
 * Splits the preview of a document number into labelled parts in printed order and returns them
 * with the text that joins them. The format, period and separator come from the numbering rules;
 * the year depends on the shop's present time, so equal arguments can give another year later.
 */
import { shopTime } from "#shared/rules/business-date.ts";
import { numberFormatFor, numberShowsYear } from "#shared/rules/number-preview.ts";
import {
  effectiveSeparator,
  type NumberedDocument,
  type NumberingSettings,
  printedPeriodYear,
  seriesPeriodKey,
} from "#shared/rules/numbering.ts";

export interface NumberPreviewToken {
  kind: "prefix" | "branch" | "counter" | "year" | "seq" | "suffix";
  text: string;
}

/** The parts of a document number, to show what each stands for; joined they are the number itself. */
export function numberPreviewTokens(
  settings: NumberingSettings,
  doc: NumberedDocument,
  context: { seq: number; branchCode?: string | null | undefined; counterCode?: string | undefined },
): { tokens: NumberPreviewToken[]; separator: string } {
  const format = numberFormatFor(settings, doc);
  const counterCode = context.counterCode ?? "";
  const branchCode = context.branchCode ?? "";
  // May differ from the setting: `none` with the counter code `AB` yields a dash.
  const separator = effectiveSeparator(settings.separator, counterCode, branchCode);
  const periodKey = seriesPeriodKey(settings.reset, shopTime(), format.prefix, numberShowsYear(settings));
  // Padding only lengthens: with a width of 6, 42 becomes 000042 and 1234567 stays whole.
  const tokens: NumberPreviewToken[] = [
    { kind: "prefix", text: format.prefix },
    { kind: "branch", text: branchCode },
    { kind: "counter", text: counterCode },
    { kind: "year", text: printedPeriodYear(periodKey) },
    { kind: "seq", text: String(context.seq).padStart(format.sequencePadding, "0") },
    { kind: "suffix", text: format.suffix ?? "" },
  ];
  // Empty parts are dropped so that joining leaves no doubled separator, and the word `none` must
  // become an empty text or it would be printed.
  return {
    tokens: tokens.filter((token) => token.text !== ""),
    separator: separator === "none" ? "" : separator,
  };
}
