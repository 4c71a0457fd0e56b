/*
 * Lays out sample numbers for given settings: the next one as it would look now, and the widest an
 * invoice can get. Both take their format from `numberFormatFor`, so a draft's sample has the
 * invoice's padding.
 */
import { shopTime } from "#shared/rules/business-date.ts";
import {
  type BranchNumberMode,
  type DocumentNumberFormat,
  formatDocumentNumber,
  type NumberedDocument,
  type NumberingSettings,
  seriesPeriodKey,
  widestDocumentNumber,
} from "./numbering.ts";

/** A draft is padded like the invoice that it will become. */
export function numberFormatFor(settings: NumberingSettings, doc: NumberedDocument): DocumentNumberFormat {
  const format = settings.formats[doc];
  return doc === "draft" ? { ...format, sequencePadding: settings.formats.invoice.sequencePadding } : format;
}

/**
 * A restart each calendar year shows the year whatever `showYear` says, and numbers that never
 * restart show none. Otherwise a missing `showYear` counts as shown.
 */
export function numberShowsYear(
  settings: Pick<NumberingSettings, "reset"> & { showYear?: boolean },
): boolean {
  if (settings.reset === "calendarYear") return true;
  return settings.reset !== "never" && settings.showYear !== false;
}

export function previewDocumentNumber(
  settings: NumberingSettings,
  doc: NumberedDocument,
  context: { seq: number; branchCode?: string | null; counterCode?: string },
): string {
  const format = numberFormatFor(settings, doc);
  // The period comes from the shop's present time, so the same `seq` can print differently after a
  // new period begins.
  return formatDocumentNumber({
    ...format,
    branchCode: context.branchCode,
    counterCode: context.counterCode ?? "",
    periodKey: seriesPeriodKey(settings.reset, shopTime(), format.prefix, numberShowsYear(settings)),
    seq: context.seq,
    separator: settings.separator,
  });
}

export function widestInvoiceNumber(
  settings: NumberingSettings,
  branch?: { invoiceCode: string | null; numberMode: BranchNumberMode; counterCodeLength?: number },
): string {
  // An unknown counter code counts as one character, and so does a missing branch; mode "off"
  // leaves the part out.
  return widestDocumentNumber(numberFormatFor(settings, "invoice"), settings.separator, {
    branchCode: branch?.invoiceCode,
    counterCodeLength: branch?.numberMode === "off" ? 0 : (branch?.counterCodeLength ?? 1),
  });
}
