import { parseRateRowKey, RATE_LEDGER_KEY_PREFIX, rateTagLabel } from "#shared/accounting/rate-ledgers.ts";
import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import type { ReportLabels } from "#ui/export/report-table.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { translateAny } from "#ui/i18n/translate-any.ts";
import { rateLedgerLabels } from "#ui/party-ledgers/statement.ts";
import { formatReportCell } from "../frame/cell-text.ts";

/** Whose tax return a GST report prepares. */
type Registration = { gstin: string | null; state: string | null } | undefined;

/** A column that the page has no name for shows its key. */
export function reportColumnLabel(key: string, registration?: Registration): string {
  const named = key === "sgst" && registration && isUnionTerritory(registration) ? "utgst" : key;
  return findText(`reports.col.${named}`) ?? findText(`words.${named}`) ?? key;
}

/** The text of a code; a code without one is shown itself. */
export function reportCodeLabel(labelKey: string, value: string): string {
  if (labelKey === RATE_LEDGER_KEY_PREFIX) {
    return rateTagLabel(parseRateRowKey(value), rateLedgerLabels());
  }
  const key = `${labelKey}.${value}`;
  const text = translateAny(key);
  return text === key ? value : text;
}

export const reportExportLabels = (registration: Registration): ReportLabels => ({
  column: (key) => reportColumnLabel(key, registration),
  nullLabel: (key) => translate(`reports.null.${key}`),
  code: reportCodeLabel,
  total: translate("common.exportFormat.total"),
});

const MAX_TOTAL_CARDS = 4;
const CARD_TYPES = ["money", "int", "qty"] as const;

/** The totals worth a headline: amounts before counts, counts before quantities. */
export const headlineTotals = ({ columns, totals }: Pick<ReportTable, "columns" | "totals">) =>
  CARD_TYPES.flatMap((type) => columns.filter((column) => column.type === type))
    .flatMap(({ key, type }) => {
      const value = formatReportCell(type, totals[key]);
      return value === null ? [] : [{ key, value }];
    })
    .slice(0, MAX_TOTAL_CARDS);
