/*
 * Finds the documents whose longest possible number would exceed the GST length limit, and
 * proposes a shorter prefix. For each limited document it builds the widest number at every
 * branch, and for invoices also one for each series prefix, and keeps the longest. `fittingPrefix`
 * repeats that whole check with ever shorter prefixes, so both agree on what fits.
 */
import {
  type BranchNumberMode,
  DEFAULT_BRANCH_NUMBER_MODE,
  GST_DOCUMENT_NUMBER_MAX_LENGTH,
  GST_LIMITED_DOCUMENTS,
  isOnlineOnlyDocument,
  type NumberedDocument,
  type NumberingSettings,
  type WidestNumberOptions,
  widestDocumentNumber,
} from "./numbering.ts";

/** What of a branch takes room in a number. */
export interface BranchNumberView {
  invoiceCode: string | null;
  numberMode: BranchNumberMode;
  /**
   * Undefined means unknown, which is not the same as 0.
   */
  counterCodeLength?: number | undefined;
  invoiceSeriesPrefixes?: readonly string[] | undefined;
}

export interface NumberOverLimit {
  doc: NumberedDocument;
  widest: string;
  branchCode: string | null;
}

/** The documents whose number could grow past what GST allows, at some branch. */
export function widestNumbersOverLimit(
  settings: NumberingSettings,
  branches: readonly BranchNumberView[],
): NumberOverLimit[] {
  // A shop without branches is still checked, as one branch without a code; `reduce` below would
  // throw on an empty list.
  const views = branches.length
    ? branches
    : [{ invoiceCode: null, numberMode: DEFAULT_BRANCH_NUMBER_MODE } satisfies BranchNumberView];
  return GST_LIMITED_DOCUMENTS.flatMap((doc) => {
    // On equal length the earlier branch stays, so the reported `branchCode` follows the order of
    // `branches`.
    const widest = views
      .flatMap((view) => widestNumbersAt(settings, doc, view))
      .reduce((best, candidate) => (candidate.widest.length > best.widest.length ? candidate : best));
    return widest.widest.length > GST_DOCUMENT_NUMBER_MAX_LENGTH ? [widest] : [];
  });
}

/** Nothing where the codes of the branch's counters are not known. */
function counterCodeLengthAt(doc: NumberedDocument, view: BranchNumberView): number | undefined {
  if (view.numberMode === "off" || isOnlineOnlyDocument(doc)) return 0;
  // Where counters number for themselves, room for at least one character is kept, even if the
  // known length is 0.
  return view.counterCodeLength === undefined ? undefined : Math.max(1, view.counterCodeLength);
}

function widestNumbersAt(
  settings: NumberingSettings,
  doc: NumberedDocument,
  view: BranchNumberView,
): NumberOverLimit[] {
  const format = settings.formats[doc];
  const options: WidestNumberOptions = {
    branchCode: view.invoiceCode,
    counterCodeLength: counterCodeLengthAt(doc, view),
  };
  // Only invoices have further series, and each is measured with its own prefix in place of the
  // format's.
  const series = doc === "invoice" ? (view.invoiceSeriesPrefixes ?? []) : [];
  return [
    widestDocumentNumber(format, settings.separator, options),
    ...series.map((prefix) =>
      widestDocumentNumber({ ...format, prefix }, settings.separator, { ...options, forceSeparator: true }),
    ),
  ].map((widest) => ({ doc, widest, branchCode: view.invoiceCode }));
}

/** The longest cut of a document's prefix that brings its numbers within the limit, where one is needed. */
export function fittingPrefix(
  settings: NumberingSettings,
  doc: NumberedDocument,
  branches: readonly BranchNumberView[],
): string | null {
  // Other documents may be over the limit as well; only `doc` counts here.
  const isOver = (prefix: string) => {
    const formats = { ...settings.formats, [doc]: { ...settings.formats[doc], prefix } };
    return widestNumbersOverLimit({ ...settings, formats }, branches).some((over) => over.doc === doc);
  };
  const { prefix } = settings.formats[doc];
  if (!isOver(prefix)) return null;
  // Tries the longest cut first and never the empty prefix. With "ABC-K-A-26-999999" at 17
  // characters, "AB" gives 16 and is returned.
  for (let length = prefix.length - 1; length > 0; length--) {
    if (!isOver(prefix.slice(0, length))) return prefix.slice(0, length);
  }
  // Null again, now because no cut is enough, for instance when a series prefix of a branch is
  // itself too long.
  return null;
}
