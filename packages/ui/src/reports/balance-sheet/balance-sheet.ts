/*
 * Derives the capital, the debts to others and the table rows from a balance sheet answer. Amounts
 * stay strings from start to end and are added by sumAmountsExact, not as floating-point numbers.
 */
import { type BalanceSheetResponse, BS_SIDES } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { sumAmountsExact } from "#ui/lib/money-format.ts";
import { isNegative, withoutSign } from "../statements/amounts.ts";
import { type Amount, type StatementRow, sectionRows } from "../statements/lines.ts";

/** The section that this year's profit belongs to. */
export const capitalTotal = ({ sections }: Pick<BalanceSheetResponse, "sections">) =>
  sections.find(({ lines }) => lines.some(({ computed }) => computed === "profitCurrentYear"))?.total ?? "0";

/** What the shop owes to others than its owner. */
export function outsideLiabilities(
  answer: Pick<BalanceSheetResponse, "sections" | "totalLiabilities">,
): string {
  // Subtracts by adding the opposite. A total of 1000 with capital of 400 adds -400 and gives 600.
  // Capital of -150 would turn into "--150" with a bare minus, so its sign is taken off instead:
  // 1000 plus 150 gives 1150.
  const capital = capitalTotal(answer);
  return sumAmountsExact(answer.totalLiabilities, isNegative(capital) ? withoutSign(capital) : `-${capital}`);
}

/**
 * Each side gets a heading, its sections and a total. Only the total of the assets can be marked
 * bad, so a sheet that does not balance is flagged once.
 */
export const balanceSheetRows = (answer: BalanceSheetResponse) =>
  BS_SIDES.flatMap((side): StatementRow<Amount>[] => [
    { look: "part", label: translate(`reports.bs.side.${side}`) },
    ...answer.sections
      .filter((section) => section.side === side)
      .flatMap(({ name, total, lines }) =>
        sectionRows(name, { amount: total }, lines, ({ balance }) => ({ amount: balance })),
      ),
    {
      look: "total",
      label: translate(`reports.bs.total.${side}`),
      figures:
        side === "assets"
          ? { amount: answer.totalAssets, isBad: !answer.balanced }
          : { amount: answer.totalLiabilities },
    },
  ]);
