import type { PlLine, PlSection, ProfitLossResponse } from "#shared/reports/statements.ts";
import { findSection, riseIsGood } from "#ui/reports/profit-loss/profit-loss.ts";

const LARGEST_COSTS = 6;

const totalOf = (answer: ProfitLossResponse, key: PlSection) =>
  Number(findSection(answer, key)?.total.current ?? 0);

/** How much of the income went into the goods and into everything else. */
export const costsOf = (answer: ProfitLossResponse) => ({
  goods: totalOf(answer, "cogs"),
  other: totalOf(answer, "direct_expense") + totalOf(answer, "indirect_expense"),
});

/** The accounts that cost most, as far as a rupee can be seen. */
export const largestCosts = ({ sections }: ProfitLossResponse): PlLine[] =>
  sections
    .filter(({ key }) => !riseIsGood(key))
    .flatMap(({ lines }) => lines)
    .filter((line) => line.kind === "account" && Math.round(Number(line.current)) > 0)
    .toSorted((one, other) => Number(other.current) - Number(one.current))
    .slice(0, LARGEST_COSTS);

/** The lines of a section that say something. */
export const spokenLines = (lines: readonly PlLine[]) =>
  lines.filter(
    ({ kind, current, previous }) => kind !== "group" && (Number(current) !== 0 || Number(previous) !== 0),
  );

/** "+1.2" */
export const signedPoints = (points: string) =>
  `${Number(points) > 0 ? "+" : ""}${Number(points).toFixed(1)}`;
