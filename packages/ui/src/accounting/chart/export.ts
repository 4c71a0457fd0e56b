/*
 * Turns a list of accounts into the description of an export: a file name, a title, an optional
 * search detail, and a table of columns and rows. Rows keep the order of the list, and the search
 * text is recorded without filtering anything here.
 */
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportColumnType, ExportSpec } from "#ui/lib/export-table.ts";
import { ACCOUNT_TYPE_LABELS } from "../labels.ts";
import { sideText } from "./account-rows.tsx";

/**
 * The caller must pass the accounts already filtered to match the search text, or the detail line
 * will not describe the rows.
 */
export function chartExport(accounts: readonly AccountWithBalance[], sought: string): ExportSpec {
  // Cells are matched to columns by position, so both lists must keep the same order.
  const column = (header: string, type: ExportColumnType = "text") => ({ header, type });
  return {
    fileBase: "chart-of-accounts",
    title: translate("accounting.coa.title"),
    details: sought ? [`“${sought}”`] : [],
    table: {
      columns: [
        column(translate("accounting.coa.col.code")),
        column(translate("accounting.coa.col.account")),
        column(translate("accounting.coa.col.type")),
        column(translate("accounting.coa.col.balance"), "money"),
        column(translate("accounting.coa.col.side")),
        column(translate("accounting.coa.col.status")),
      ],
      rows: accounts.map(({ code, name, type, balance, direction, isActive }) => [
        code,
        name,
        ACCOUNT_TYPE_LABELS[type],
        balance,
        sideText(direction),
        translate(isActive ? "accounting.coa.col.active" : "accounting.coa.col.inactive"),
      ]),
    },
  };
}
