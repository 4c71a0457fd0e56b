import { fittingPrefix, widestNumbersOverLimit } from "#shared/rules/number-limits.ts";
import type { BranchNumberMode, NumberedDocument } from "#shared/rules/numbering.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { longestCode, useTillCodes } from "../devices/queries.ts";

export const numberingDocLabel = (doc: NumberedDocument) => translate(`settings.numbering.doc.${doc}`);

/** The first document whose numbers would pass what GST allows at a branch with this code. */
export function useBranchNumberOverflow(invoiceCode: string | null, numberMode: BranchNumberMode) {
  const { numbering } = useSettings();
  const branch = { invoiceCode, numberMode, counterCodeLength: longestCode(useTillCodes()) };
  const [over] = widestNumbersOverLimit(numbering, [branch]);
  if (!over) return null;
  return {
    ...over,
    prefix: numbering.formats[over.doc].prefix,
    suggestion: fittingPrefix(numbering, over.doc, [branch]),
  };
}
