/*
 * Explains in words why a number format or a first number cannot be used, and returns null where
 * it can. The format checks run from the characters of the prefix and suffix to the printed
 * length, and the first problem found is the one shown. Length is tested twice: for the format by
 * itself, then at the branches through a list of limits that the caller has computed from the same
 * settings. A text about length ends with a way out where there is one.
 */
import {
  type BranchNumberView,
  fittingPrefix,
  type NumberOverLimit,
  widestNumbersOverLimit,
} from "#shared/rules/number-limits.ts";
import { numberFormatFor } from "#shared/rules/number-preview.ts";
import {
  GST_DOCUMENT_NUMBER_MAX_LENGTH,
  isGstLimitedDocument,
  isOnlineOnlyDocument,
  maxSequenceOf,
  type NumberedDocument,
  type NumberingSettings,
  PREFIX_PATTERN,
  type StartableDocument,
  SUFFIX_PATTERN,
  widestDocumentNumber,
} from "#shared/rules/numbering.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";

/** Why documents cannot be numbered like this. */
export function checkNumberFormat(
  settings: NumberingSettings,
  doc: NumberedDocument,
  branches: readonly BranchNumberView[],
  overLimit: readonly NumberOverLimit[],
): string | null {
  const format = numberFormatFor(settings, doc);
  if (doc !== "invoice" && format.prefix === "") return translate("settings.numbering.prefixRequired");
  if (!PREFIX_PATTERN.test(format.prefix)) return translate("settings.numbering.prefixInvalid");
  if (!SUFFIX_PATTERN.test(format.suffix)) return translate("settings.numbering.suffixInvalid");
  // Without a separator the suffix would run into the sequence: 12 with the suffix "1A" prints the
  // same digits as 121 with "A".
  if (settings.separator === "none" && /^\d/.test(format.suffix)) {
    return translate("settings.numbering.suffixDigitNoSep");
  }
  if (!isGstLimitedDocument(doc)) return null;

  // A document made online only carries no counter code, so none is counted in its widest number.
  const widths = isOnlineOnlyDocument(doc) ? { counterCodeLength: 0 } : {};
  const widest = widestDocumentNumber(format, settings.separator, widths);
  if (widest.length > GST_DOCUMENT_NUMBER_MAX_LENGTH) {
    return lengthText(translate("settings.numbering.tooLong"), widest) + wayOut(settings, doc, []);
  }
  // Reached only when the format fits by itself, so what is found here comes from the branches.
  const over = overLimit.find((candidate) => candidate.doc === doc);
  if (!over) return null;
  const text = translate(
    over.branchCode ? "settings.numbering.tooLongAtBranch" : "settings.numbering.tooLong",
  );
  const problem = lengthText(text, over.widest, over.branchCode);
  return problem + wayOut(settings, doc, branches);
}

/** Why a series of a branch cannot number its invoices with this prefix. */
export function checkSeriesPrefix(
  settings: NumberingSettings,
  prefix: string,
  branch: BranchNumberView,
): string | null {
  // The prefix is tried in a copy of the settings. Where there is no separator the copy uses "-",
  // so the separators count towards the length.
  const numbering: NumberingSettings = {
    ...settings,
    separator: settings.separator === "none" ? "-" : settings.separator,
    formats: { ...settings.formats, invoice: { ...settings.formats.invoice, prefix } },
  };
  // The limits are computed anew from the copy; those of the unchanged settings would measure the
  // old prefix.
  return checkNumberFormat(numbering, "invoice", [branch], widestNumbersOverLimit(numbering, [branch]));
}

const lengthText = (text: string, example: string, code: string | null = null) =>
  fillPlaceholders(text, {
    code: code ?? "",
    example,
    length: example.length,
    max: GST_DOCUMENT_NUMBER_MAX_LENGTH,
  });

function wayOut(
  settings: NumberingSettings,
  doc: NumberedDocument,
  branches: readonly BranchNumberView[],
): string {
  // A shorter prefix is offered first. If none is found, the suffix is named, provided there is
  // one; otherwise nothing is added to the message.
  const prefix = fittingPrefix(settings, doc, branches);
  if (prefix) return ` ${translate("settings.numbering.tryPrefix", { prefix })}`;
  return settings.formats[doc].suffix ? ` ${translate("settings.numbering.trySuffix")}` : "";
}

/** Why a series cannot begin there; numbers below the floor are on paper already. */
export function checkSeriesStart(
  settings: NumberingSettings,
  doc: StartableDocument,
  typed: string,
  floor: number,
): string | null {
  // An empty field is no error: the series then simply goes on by itself.
  if (typed.trim() === "") return null;
  const start = startNumber(typed);
  if (start === null) return translate("settings.numbering.startWhole");
  if (start < floor) return translate("settings.numbering.startBelowFloor", { min: floor });
  const max = maxSequenceOf(numberFormatFor(settings, doc));
  return start > max ? translate("settings.numbering.startTooBig", { max }) : null;
}

/** What was typed as a whole number of 1 or more. */
export function startNumber(typed: string): number | null {
  // Spaces around the number are ignored: " 42 " gives 42, while "0", "-3", "1.5" and "abc" give
  // null.
  const start = Number(typed.trim());
  return typed.trim() !== "" && Number.isInteger(start) && start > 0 ? start : null;
}
