/*
 * Counts the account lines of a trial balance and lays the report out as a six-column export
 * table. Each section gives one row with its own totals, followed by its lines.
 */
import type { TrialBalanceResponse } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportColumn, ExportTable } from "#ui/lib/export-table.ts";
import { exportLineLabel, exportStatementLines } from "../statements/lines.ts";

/**
 * Lines of other kinds are left out, so a section with two accounts and one other line adds 2.
 */
export const accountCount = ({ sections }: TrialBalanceResponse) =>
  sections.flatMap(({ lines }) => lines).filter(({ kind }) => kind === "account").length;

export function trialBalanceExport(answer: TrialBalanceResponse, isDetailed: boolean): ExportTable {
  const money = (header: string): ExportColumn => ({ header, type: "money" });
  const { debit, credit } = answer.totals;
  // Cells match columns by position: code, label, opening, debit, credit, closing. A new column
  // needs a cell in the section row, the line row and the totals row, which fills debit and credit
  // alone.
  return {
    columns: [
      { header: translate("reports.tb.colCode"), type: "text" },
      { header: translate("reports.statement.colAccount"), type: "text" },
      money(translate("reports.tb.colOpeningSigned")),
      money(translate("reports.tb.colDebit")),
      money(translate("reports.tb.colCredit")),
      money(translate("reports.tb.colClosingSigned")),
    ],
    rows: answer.sections.flatMap(({ name, total, lines }) => [
      [null, name, total.opening, total.debit, total.credit, total.closing],
      ...exportStatementLines(lines, isDetailed).map((line) => [
        line.code,
        exportLineLabel(line),
        line.opening,
        line.debit,
        line.credit,
        line.closing,
      ]),
    ]),
    totals: [null, null, null, debit, credit, null],
    totalLabel: translate("reports.tb.total"),
  };
}
