/*
 * Turns a cash flow answer into an export table of two columns, name and amount, section by
 * section with net change, opening cash and closing cash last.
 */
import type { CashFlowResponse } from "#shared/reports/cash-statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { EXPORT_INDENT } from "../statements/lines.ts";

/**
 * Sections are written in this order, and the names index the answer.
 */
export const CASH_FLOW_ACTIVITIES = ["operating", "investing", "financing"] as const;

/** Every line, also those that the screen leaves out at zero. */
export const cashFlowExport = (answer: CashFlowResponse): ExportTable => ({
  columns: [
    { header: translate("reports.statement.colAccount"), type: "text" },
    { header: translate("reports.statement.colAmount"), type: "money" },
  ],
  rows: [
    ...CASH_FLOW_ACTIVITIES.flatMap((activity) => {
      const { lines, total } = answer[activity];
      // Used for operating alone. The non-cash line stays in at zero: with no account lines at
      // all, operating gives 4 rows and the other two sections 2 each, so 11 with the closing
      // three.
      const profit = [
        { name: translate("reports.cf.netProfit"), amount: answer.netProfit },
        { name: translate("reports.cf.nonCash"), amount: answer.nonCashCharges },
      ];
      // A heading row has a single cell and no amount. The indent is part of the name text and
      // sets the lines apart from headings and totals.
      return [
        [translate(`reports.cf.${activity}`)],
        ...[...(activity === "operating" ? profit : []), ...lines].map(({ name, amount }) => [
          EXPORT_INDENT + name,
          amount,
        ]),
        [translate(`reports.cf.${activity}Total`), total],
      ];
    }),
    [translate("reports.cf.netChange"), answer.netChange],
    [translate("reports.cf.openingCash"), answer.openingCash],
    [translate("reports.cf.closingCash"), answer.closingCash],
  ],
});
