import { translate } from "#ui/i18n/translate.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesTrim, isZeroAmount } from "#ui/lib/money-format.ts";

/** Which side of the books a balance above zero stands on: what customers owe, or what the shop owes. */
export type BalanceSide = "dr" | "cr";

const OTHER_SIDE = { dr: "cr", cr: "dr" } as const;

/** A balance without its sign; its side says who owes. */
export function LedgerBalance({ balance, side }: { balance: string; side: BalanceSide }) {
  const shownSide = balance.startsWith("-") ? OTHER_SIDE[side] : side;
  return (
    <>
      {unsignedRupees(balance)}
      {/* Its room stays, so that all amounts of a column end on one line. */}
      <span className="inline-block w-5 text-label font-normal text-ink-3">
        {!isZeroAmount(balance) && translate(`ledger.${shownSide}`)}
      </span>
    </>
  );
}

export const unsignedRupees = (balance: string) => formatRupeesTrim(balance.replace("-", ""));

export const MovementCell = ({ amount }: { amount: string }) => (
  // A long amount reaches into the room beside it: a cut one would be read as another.
  <TableCell align="right" className={classList("overflow-visible!", isZeroAmount(amount) && "text-ink-3")}>
    {isZeroAmount(amount) ? "-" : formatRupeesTrim(amount)}
  </TableCell>
);
