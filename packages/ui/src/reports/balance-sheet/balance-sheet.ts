import { type BalanceSheetResponse, BS_SIDES } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { sumAmountsExact } from "#ui/lib/money-format.ts";
import { isNegative, withoutSign } from "../statements/amounts.ts";
import { exportLineLabel, exportStatementLines } from "../statements/lines.ts";

/** The section that this year's profit belongs to. */
export const capitalTotal = ({ sections }: Pick<BalanceSheetResponse, "sections">) =>
  sections.find(({ lines }) => lines.some(({ computed }) => computed === "profitCurrentYear"))?.total ?? "0";

/** What the shop owes to others than its owner. */
export function outsideLiabilities(
  answer: Pick<BalanceSheetResponse, "sections" | "totalLiabilities">,
): string {
  const capital = capitalTotal(answer);
  return sumAmountsExact(answer.totalLiabilities, isNegative(capital) ? withoutSign(capital) : `-${capital}`);
}

export const sideTotal = ({ totalLiabilities, totalAssets }: BalanceSheetResponse) => ({
  liabilities: totalLiabilities,
  assets: totalAssets,
});

export const balanceSheetExport = (answer: BalanceSheetResponse, isDetailed: boolean): ExportTable => ({
  columns: [
    { header: translate("reports.statement.colAccount"), type: "text" },
    { header: translate("reports.statement.colAmount"), type: "money" },
  ],
  rows: BS_SIDES.flatMap((side) => [
    [translate(`reports.bs.side.${side}`)],
    ...answer.sections
      .filter((section) => section.side === side)
      .flatMap(({ name, total, lines }) => [
        [name, total],
        ...exportStatementLines(lines, isDetailed).map((line) => [exportLineLabel(line), line.balance]),
      ]),
    [translate(`reports.bs.total.${side}`), sideTotal(answer)[side]],
  ]),
});
