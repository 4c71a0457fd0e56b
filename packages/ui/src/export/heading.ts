import { businessDate, businessToday, type Instant } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { formatExportDate } from "./cells.ts";

/** Stands above a table. */
export interface ExportHeading {
  shopName: string | null;
  title: string;
  details: readonly string[];
}

export function exportHeading(spec: ExportSpec, shopName: string | null): ExportHeading {
  const { title, details = [], omitGenerated = false } = spec;
  const exportedOn = `${translate("common.exportFormat.exportedOn")} ${formatExportDate(businessToday())}`;
  return { shopName, title, details: omitGenerated ? details : [...details, exportedOn] };
}

export function exportHeadingLines(heading: ExportHeading | null | undefined): string[] {
  if (!heading) return [];
  const lines = [heading.shopName?.trim() ?? "", heading.title, ...heading.details];
  return lines.filter((line) => line.trim() !== "");
}

/** sales-summary-2026-12-23.csv */
export function exportFileName(fileBase: string, format: ExportFormat, now: Instant = new Date()): string {
  const words = fileBase.toLowerCase().match(/[a-z0-9]+/g) ?? ["export"];
  return `${words.join("-")}-${businessDate(now)}.${format}`;
}
