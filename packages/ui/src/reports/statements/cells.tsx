import { translate } from "#ui/i18n/translate.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import { formatSignedRupees, isNegative, withoutSign } from "./amounts.ts";
import type { Amount } from "./lines.ts";

interface AmountCellProps extends Amount {
  /** Of the period before, or another figure that only accompanies. */
  quiet?: boolean;
}

/** A figure that may be negative; its row says how much it weighs. */
export const AmountCell = ({ amount, quiet, isBad }: AmountCellProps) => (
  <TableCell
    align="right"
    className={classList(isBad || isNegative(amount) ? "text-danger-ink" : quiet && "text-ink-3")}
  >
    {formatSignedRupees(amount)}
  </TableCell>
);

/** An amount that may be missing. */
export const PlainAmountCell = ({ amount }: { amount: string }) => (
  <TableCell align="right" className={classList(isZeroAmount(amount) && "text-ink-3")}>
    {isZeroAmount(amount) ? "-" : formatRupees(amount)}
  </TableCell>
);

/** A balance with its side: debit above zero. */
export const DrCrCell = ({ amount }: { amount: string }) => (
  <TableCell align="right" className={classList(Number(amount) === 0 && "text-ink-3")}>
    {Number(amount) === 0 ? (
      "-"
    ) : (
      <SidedAmount amount={withoutSign(amount)} side={isNegative(amount) ? "cr" : "dr"} />
    )}
  </TableCell>
);

/** The side is small, and the amounts of a column still end on one line. */
export const SidedAmount = ({ amount, side }: { amount: string; side: "dr" | "cr" | null }) => (
  <>
    {formatRupees(amount)}{" "}
    <span className="inline-block w-4 text-label font-normal text-ink-3">
      {side && translate(`reports.stmt.${side}`)}
    </span>
  </>
);

/** Against next to nothing every change is enormous, and its figure would not fit. */
const MOST_PCT = 9999;

function changeText(change: number, pct: string | null): string {
  if (Math.abs(change) > MOST_PCT) return change > 0 ? `> ${MOST_PCT}%` : `< -${MOST_PCT}%`;
  return `${change > 0 ? "+" : ""}${pct}%`;
}

/** "+12.5%", in red where it is bad news. */
export function ChangePctCell({ pct, riseIsGood }: { pct: string | null; riseIsGood: boolean }) {
  const change = Number(pct);
  const hasChanged = Number.isFinite(change) && change !== 0;
  const isBad = hasChanged && change > 0 !== riseIsGood;
  return (
    <TableCell
      align="right"
      className={classList("text-label", isBad && "text-danger-ink", !hasChanged && "text-ink-3")}
    >
      {hasChanged ? changeText(change, pct) : "-"}
    </TableCell>
  );
}
