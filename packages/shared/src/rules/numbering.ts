/*
 * Numbers are built here from settings in three steps: stored settings are validated or replaced
 * by defaults, an instant becomes a period key that says which count a document belongs to, and
 * the parts are joined into the printed number. The settings schema calls the same formatter with
 * the largest sequence, so a format is measured by what it would really print. Nothing is counted
 * or kept here; the sequence comes from the caller. A period key must come from `seriesPeriodKey`,
 * because the printed year is read back from its first characters.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import { businessDate, financialYearOf, type Instant } from "./business-date.ts";
import { recordOf } from "./record-of.ts";

/**
 * These print without a counter code, so the settings check measures a transfer with a code of
 * length 0.
 */
export const ONLINE_ONLY_DOCUMENTS = [
  "transfer",
  "receiptVoucher",
  "paymentVoucher",
  "contraVoucher",
  "journalVoucher",
  "gstSettlement",
] as const;
export const NUMBERED_DOCUMENTS = [
  "invoice",
  "estimate",
  "return",
  "purchaseOrder",
  "purchaseReceipt",
  "purchaseReturn",
  "expense",
  "draft",
  ...ONLINE_ONLY_DOCUMENTS,
] as const;
export type NumberedDocument = (typeof NUMBERED_DOCUMENTS)[number];

export const GST_LIMITED_DOCUMENTS = ["invoice", "return", "transfer"] as const;
/**
 * Drafts are numbered and have a format, but a start for them is refused by each schema built on
 * this one.
 */
const StartableDocumentSchema = z.enum(NUMBERED_DOCUMENTS).exclude(["draft"]);
export const STARTABLE_DOCUMENTS = StartableDocumentSchema.options;
export type StartableDocument = z.infer<typeof StartableDocumentSchema>;

export function isGstLimitedDocument(doc: NumberedDocument): boolean {
  return GST_LIMITED_DOCUMENTS.some((limited) => limited === doc);
}

export function isOnlineOnlyDocument(doc: NumberedDocument): boolean {
  return ONLINE_ONLY_DOCUMENTS.some((online) => online === doc);
}

export const GST_DOCUMENT_NUMBER_MAX_LENGTH = 16;
export const NUMBER_SEPARATORS = ["-", "/", "none"] as const;
export type NumberSeparator = (typeof NUMBER_SEPARATORS)[number];
export const PREFIX_MAX_LENGTH = 3;
export const PREFIX_PATTERN = /^[A-Z0-9]*$/;
export const SUFFIX_MAX_LENGTH = 5;
/**
 * Empty passes, as do "A" and "A-1"; "-A" and "A/" fail because both ends must be a letter or
 * digit.
 */
export const SUFFIX_PATTERN = /^([A-Z0-9]([A-Z0-9/-]*[A-Z0-9])?)?$/;
export const SEQUENCE_PADDING_NONE = 0;
export const SEQUENCE_PADDING_MIN = 4;
export const SEQUENCE_PADDING_MAX = 8;
export const DEFAULT_SEQUENCE_PADDING = 6;
/**
 * With padding 0 a number has no fixed width, so its largest sequence is taken as six digits:
 * 999999.
 */
export const VARIABLE_SEQUENCE_MAX_DIGITS = 6;
export const COUNTER_CODE_MAX_LENGTH = 2;
export const NUMBERING_RESETS = ["financialYear", "calendarYear", "never"] as const;
export type NumberingReset = (typeof NUMBERING_RESETS)[number];
/**
 * The readers below tell the kinds of period key apart by these beginnings alone. A key with none
 * of them is a financial year such as "2627", so a new beginning must not be a digit or start like
 * another one.
 */
export const CALENDAR_PERIOD_PREFIX = "CY";
export const NEVER_PERIOD_PREFIX = "N:";
export const HIDDEN_YEAR_PERIOD_PREFIX = "H";

export const BRANCH_NUMBER_MODES = ["counter_offline", "counter_always", "off"] as const;
export type BranchNumberMode = (typeof BRANCH_NUMBER_MODES)[number];
export const DEFAULT_BRANCH_NUMBER_MODE: BranchNumberMode = "counter_offline";

/**
 * Takes any string, so a mode outside the list counts as allowed; only "off" forbids.
 */
export function offlineBillingAllowed(mode: string): boolean {
  return mode !== "off";
}

export const PrefixSchema = z
  .string()
  .max(PREFIX_MAX_LENGTH)
  .regex(PREFIX_PATTERN, "Prefix may contain only A–Z and 0–9");

export const SuffixSchema = z
  .string()
  .max(SUFFIX_MAX_LENGTH)
  .regex(
    SUFFIX_PATTERN,
    "Suffix may contain A–Z, 0–9, - and /, and must start and end with a letter or digit",
  );

// The checks of the whole section lay out numbers of this width, so a width out of range ends the check.
const SequencePaddingSchema = z
  .int()
  .min(SEQUENCE_PADDING_NONE, { abort: true })
  .max(SEQUENCE_PADDING_MAX, { abort: true })
  .refine(
    (padding) => padding === SEQUENCE_PADDING_NONE || padding >= SEQUENCE_PADDING_MIN,
    "Padding must be 0 (no padding) or between 4 and 8",
  );

export const DocumentNumberFormatSchema = z.object({
  prefix: PrefixSchema,
  suffix: SuffixSchema.default(""),
  sequencePadding: SequencePaddingSchema,
});
export type DocumentNumberFormat = z.infer<typeof DocumentNumberFormatSchema>;

/**
 * Builds both the schema and the defaults from one list: a document added there gets its format
 * check by itself, while `DEFAULT_PREFIXES` does not compile until it has a prefix.
 */
const forEachDocument = <Value>(make: (doc: NumberedDocument) => Value) => recordOf(NUMBERED_DOCUMENTS, make);

export const NumberingSettingsSchema = z
  .object({
    separator: z.enum(NUMBER_SEPARATORS),
    reset: z.enum(NUMBERING_RESETS).default("financialYear"),
    showYear: z.boolean().default(true),
    formats: z.object(forEachDocument(() => DocumentNumberFormatSchema)),
  })
  .superRefine((settings, context) => {
    const refuse = (path: string[], message: string) => context.addIssue({ code: "custom", path, message });
    // A hidden year together with "never" passes: that count does not restart, and its key prints
    // no year in any case.
    if (!settings.showYear && settings.reset === "calendarYear") {
      refuse(
        ["showYear"],
        "The year can be left out only when numbering restarts each financial year — a January restart would repeat numbers inside one financial year.",
      );
    }
    for (const doc of NUMBERED_DOCUMENTS) {
      const format = settings.formats[doc];
      // Without a separator, sequence 000042 and suffix "1A" would print as "0000421A", where
      // nobody can tell the last digit of the count from the suffix.
      if (settings.separator === "none" && /^\d/.test(format.suffix)) {
        refuse(
          ["formats", doc, "suffix"],
          "With no separator, a suffix must start with a letter — otherwise it runs into the number",
        );
      }
      // An empty prefix is dropped from the number, so two kinds of document without one would
      // both print "A-26-000001".
      if (doc !== "invoice" && format.prefix === "") {
        refuse(["formats", doc, "prefix"], "Only invoices may have an empty prefix");
      }
      // Measured with no branch code and no forced separator; whoever numbers with either has to
      // ask `documentNumberFitsGstLimit` with those options.
      if (isGstLimitedDocument(doc)) {
        const widest = widestDocumentNumber(
          format,
          settings.separator,
          isOnlineOnlyDocument(doc) ? { counterCodeLength: 0 } : {},
        );
        if (widest.length > GST_DOCUMENT_NUMBER_MAX_LENGTH) {
          refuse(
            ["formats", doc, "prefix"],
            `"${widest}" is ${widest.length} characters; GST allows at most ${GST_DOCUMENT_NUMBER_MAX_LENGTH}.`,
          );
        }
      }
    }
  });
export type NumberingSettings = z.infer<typeof NumberingSettingsSchema>;

const DEFAULT_PREFIXES: Record<NumberedDocument, string> = {
  invoice: "I",
  estimate: "EST",
  return: "RET",
  purchaseOrder: "PO",
  purchaseReceipt: "GRN",
  purchaseReturn: "DN",
  expense: "EXP",
  draft: "D",
  transfer: "DC",
  receiptVoucher: "RCV",
  paymentVoucher: "PMT",
  contraVoucher: "CTR",
  journalVoucher: "JNL",
  gstSettlement: "GSP",
};

/**
 * Returned unchecked when stored settings fail, so these must pass the schema themselves. The
 * return format has no room left: "RET-AA-26-999999" is exactly 16 characters.
 */
export const NUMBERING_SETTINGS_DEFAULTS: NumberingSettings = {
  separator: "-",
  reset: "financialYear",
  showYear: true,
  formats: forEachDocument((doc) => ({
    prefix: DEFAULT_PREFIXES[doc],
    suffix: "",
    sequencePadding: DEFAULT_SEQUENCE_PADDING,
  })),
};

/**
 * Two fallbacks: unusable `formats` become empty and leave the other fields alone, while a stored
 * value that is no object at all becomes an empty set of settings.
 */
const StoredNumbering = z.looseObject({ formats: z.looseObject({}).catch({}) }).catch({ formats: {} });

/** The settings to number by, whatever is stored: a value that fails any check counts for nothing. */
export function numberingSettingsFrom(stored: unknown): NumberingSettings {
  const { formats, ...fields } = StoredNumbering.parse(stored);
  // Stored formats replace the default of a document whole, not field by field: an invoice format
  // stored without its padding fails, and then the defaults apply to every document.
  const settings = NumberingSettingsSchema.safeParse({
    ...NUMBERING_SETTINGS_DEFAULTS,
    ...fields,
    formats: { ...NUMBERING_SETTINGS_DEFAULTS.formats, ...formats },
  });
  return settings.success ? settings.data : NUMBERING_SETTINGS_DEFAULTS;
}

/** The key that a series counts by. It differs from the year that is printed. */
export function seriesPeriodKey(reset: NumberingReset, at: Instant, prefix: string, showYear = true): string {
  if (reset === "never") return NEVER_PERIOD_PREFIX + prefix;
  if (reset === "calendarYear") return CALENDAR_PERIOD_PREFIX + businessDate(at).slice(0, 4);
  return (showYear ? "" : HIDDEN_YEAR_PERIOD_PREFIX) + financialYearOf(at);
}

export function isPermanentPeriodKey(periodKey: string): boolean {
  return periodKey.startsWith(NEVER_PERIOD_PREFIX);
}

export function hiddenYearFinancialYear(periodKey: string): string | null {
  return periodKey.startsWith(HIDDEN_YEAR_PERIOD_PREFIX)
    ? periodKey.slice(HIDDEN_YEAR_PERIOD_PREFIX.length)
    : null;
}

/**
 * "2627" and "CY2026" both print "26"; "H2627" and "N:I" print nothing. Those last two must be
 * ruled out first, or the slice would print "H2" or "N:".
 */
export function printedPeriodYear(periodKey: string): string {
  if (isPermanentPeriodKey(periodKey) || hiddenYearFinancialYear(periodKey) !== null) return "";
  return periodKey.startsWith(CALENDAR_PERIOD_PREFIX) ? periodKey.slice(-2) : periodKey.slice(0, 2);
}

/** Codes of several characters run into their neighbours when nothing stands between the parts. */
export function separatorRequiredFor(counterCode: string, branchCode: string | null = null): boolean {
  return counterCode.length > 1 || Boolean(branchCode);
}

/**
 * Only "none" is ever changed: counter "A" without a branch code keeps it, while counter "AB" or
 * any branch code turns it into "-".
 */
export function effectiveSeparator(
  separator: NumberSeparator,
  counterCode: string,
  branchCode: string | null = null,
): NumberSeparator {
  return separator === "none" && separatorRequiredFor(counterCode, branchCode) ? "-" : separator;
}

export interface DocumentNumberParts {
  prefix: string;
  branchCode?: string | null | undefined;
  counterCode: string;
  periodKey: string;
  seq: number;
  sequencePadding: number;
  separator: NumberSeparator;
  suffix?: string | undefined;
  /** Set for an invoice of a named series. */
  forceSeparator?: boolean | undefined;
}

/**
 * Prefix "I", counter "A", key "2627", sequence 42, padding 6 and separator "-" give
 * "I-A-26-000042"; with "none" they give "IA26000042". Empty and absent parts are filtered out
 * before joining, so they leave no doubled separator. Padding only lengthens: a sequence wider
 * than the padding is printed in full.
 */
export function formatDocumentNumber(parts: DocumentNumberParts): string {
  const separator = effectiveSeparator(
    parts.forceSeparator && parts.separator === "none" ? "-" : parts.separator,
    parts.counterCode,
    parts.branchCode,
  );
  return [
    parts.prefix,
    parts.branchCode,
    parts.counterCode,
    printedPeriodYear(parts.periodKey),
    String(parts.seq).padStart(parts.sequencePadding, "0"),
    parts.suffix,
  ]
    .filter(Boolean)
    .join(separator === "none" ? "" : separator);
}

type NumberWidths = Pick<DocumentNumberFormat, "prefix" | "sequencePadding"> & { suffix?: string };

/**
 * A given `branchCode` wins over `branchCodeLength`, which measures a code not yet known; with
 * neither, the number has no branch part. A `counterCodeLength` of 0 leaves out the counter.
 */
export interface WidestNumberOptions {
  branchCode?: string | null | undefined;
  branchCodeLength?: number | undefined;
  counterCodeLength?: number | undefined;
  forceSeparator?: boolean | undefined;
}

/** The longest number that a format can print. */
export function widestDocumentNumber(
  format: NumberWidths,
  separator: NumberSeparator,
  options: WidestNumberOptions = {},
): string {
  // Both counter widths are tried unless one is given, because the wider one also brings in
  // separators: with "none", "IA26999999" has 10 characters but "I-AA-26-999999" has 14. The fixed
  // key prints two digits of year, so a format that hides its year is measured with them too.
  const candidates = (
    options.counterCodeLength === undefined ? [1, COUNTER_CODE_MAX_LENGTH] : [options.counterCodeLength]
  ).map((width) =>
    formatDocumentNumber({
      prefix: format.prefix,
      branchCode: options.branchCode ?? "K".repeat(options.branchCodeLength ?? 0),
      counterCode: "A".repeat(width),
      periodKey: "2627",
      seq: maxSequenceOf(format),
      sequencePadding: format.sequencePadding,
      separator,
      suffix: format.suffix,
      forceSeparator: options.forceSeparator,
    }),
  );
  return candidates.reduce((widest, number) => (number.length > widest.length ? number : widest), "");
}

export function documentNumberFitsGstLimit(
  format: NumberWidths,
  separator: NumberSeparator,
  options: WidestNumberOptions = {},
): boolean {
  return widestDocumentNumber(format, separator, options).length <= GST_DOCUMENT_NUMBER_MAX_LENGTH;
}

/**
 * Padding 4 gives 9999. Padding 0 is falsy and falls back to six digits, 999999, instead of 10 **
 * 0 - 1, which would be 0.
 */
export function maxSequenceOf(format: Pick<DocumentNumberFormat, "sequencePadding">): number {
  return 10 ** (format.sequencePadding || VARIABLE_SEQUENCE_MAX_DIGITS) - 1;
}

export const SeriesStateSchema = z.object({
  docType: StartableDocumentSchema,
  nextSeq: z.int(),
  nextNumber: z.string(),
  /** A start can be set only while the series has issued nothing in the period. */
  issued: z.boolean(),
  minStart: z.int(),
  maxStart: z.int(),
});
export type SeriesState = z.infer<typeof SeriesStateSchema>;

export const NumberingSeriesListSchema = z.object({ branchId: Uuid, items: z.array(SeriesStateSchema) });
export type NumberingSeriesList = z.infer<typeof NumberingSeriesListSchema>;

/**
 * The upper bound, 99999999, belongs to the widest padding. This schema knows no format, so the
 * lower end of a narrower one, such as 999999 for padding 6, has to be checked against
 * `maxSequenceOf`.
 */
export const StartNumberingSeriesSchema = z.object({
  docType: StartableDocumentSchema,
  startAt: z
    .int()
    .min(1)
    .max(10 ** SEQUENCE_PADDING_MAX - 1),
});
export type StartNumberingSeries = z.infer<typeof StartNumberingSeriesSchema>;

export const NextDocumentNumberSchema = z.object({ number: z.string() });
export type NextDocumentNumber = z.infer<typeof NextDocumentNumberSchema>;
