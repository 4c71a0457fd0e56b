import type { Branch } from "#shared/commerce/branches.ts";
import { fittingPrefix, widestNumbersOverLimit } from "#shared/rules/number-limits.ts";
import { DEFAULT_BRANCH_NUMBER_MODE, type NumberedDocument } from "#shared/rules/numbering.ts";
import { useInvoiceSeries } from "#ui/data/invoice-series.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { longestCode, useCounterCodes } from "../devices/queries.ts";

export const numberingDocLabel = (doc: NumberedDocument) => translate(`settings.numbering.doc.${doc}`);

/** The first document whose numbers would pass what GST allows at a branch, a new one or this, with this code. */
export function useBranchNumberOverflow(known: Branch | null, invoiceCode: string | null) {
  const { numbering } = useSettings();
  const series = useInvoiceSeries().data ?? [];
  // Series that are too long already keep nobody from changing the branch's name.
  const isRecoded = invoiceCode !== known?.invoiceCode;
  const branch = {
    invoiceCode,
    numberMode: known?.numberMode ?? DEFAULT_BRANCH_NUMBER_MODE,
    counterCodeLength: longestCode(useCounterCodes()),
    invoiceSeriesPrefixes: series
      .filter(({ branchId, retired }) => isRecoded && branchId === known?.id && !retired)
      .map(({ prefix }) => prefix),
  };
  const [over] = widestNumbersOverLimit(numbering, [branch]);
  if (!over) return null;
  return {
    ...over,
    prefix: numbering.formats[over.doc].prefix,
    suggestion: fittingPrefix(numbering, over.doc, [branch]),
  };
}
