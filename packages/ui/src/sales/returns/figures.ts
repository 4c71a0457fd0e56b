import type { ReturnableBill, ReturnableLine, ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { prorateReturnLine } from "#shared/documents/prorate.ts";
import { returnRoundOffShare, returnsWholeBill } from "#shared/documents/settlement.ts";
import {
  lesser,
  type MilliUnits,
  type Paise,
  toMilli,
  toPaise,
  toPaiseSigned,
  toRupees,
} from "#shared/money/paise.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";

/** What comes back of each line, by its id, in thousandths of a unit; a line that stays is not named. */
export type ReturningQuantities = Readonly<Record<string, MilliUnits>>;

/** What can still come back of a line; nothing when more was returned than the invoice now holds. */
export const returnableOf = ({ quantityReturnable }: ReturnableLine): MilliUnits =>
  quantityReturnable.startsWith("-") ? 0n : toMilli(quantityReturnable);

export function withQuantity(
  quantities: ReturningQuantities,
  line: ReturnableLine,
  wanted: MilliUnits,
): ReturningQuantities {
  const { [line.billItemId]: _, ...others } = quantities;
  const quantity = lesser(wanted, returnableOf(line));
  return quantity > 0n ? { ...others, [line.billItemId]: quantity } : others;
}

const quantitiesOf = (lines: readonly ReturnableLine[], wanted: (line: ReturnableLine) => MilliUnits) =>
  lines.reduce<ReturningQuantities>((all, line) => withQuantity(all, line, wanted(line)), {});

export const everythingBack = (lines: readonly ReturnableLine[]) => quantitiesOf(lines, returnableOf);

/** The chosen quantities, without what another counter has taken back since they were chosen. */
export const stillPossible = (lines: readonly ReturnableLine[], chosen: ReturningQuantities) =>
  quantitiesOf(lines, ({ billItemId }) => chosen[billItemId] ?? 0n);

export const isEverythingBack = (lines: readonly ReturnableLine[], quantities: ReturningQuantities) =>
  lines.every((line) => (quantities[line.billItemId] ?? 0n) === returnableOf(line));

export interface ReturningLine {
  line: ReturnableLine;
  quantity: string;
  value: Paise;
}

export interface ReturnFigures {
  /** In the invoice's order. */
  lines: readonly ReturningLine[];
  units: string;
  roundOff: Paise;
  /** The face value of the credit note. */
  value: Paise;
  /** What the invoice still owes before this return. */
  invoiceBalance: Paise;
  /** The invoice's own balance is relieved first; the rest is paid out or credited. */
  applied: Paise;
  toCustomer: Paise;
}

/** What a return comes to. `edited` is the return that is being changed: its share of the balance counts again. */
export function returnFigures(
  bill: ReturnableBill,
  quantities: ReturningQuantities,
  edited?: Pick<ReturnResponse, "appliedToInvoice">,
): ReturnFigures {
  const lines = bill.lines.flatMap((line): ReturningLine[] => {
    const returning = quantities[line.billItemId];
    if (!returning) return [];
    const quantity = quantityText(returning);
    const sold = {
      ...line,
      quantity: line.quantitySold,
      gstType: line.gstType === "exclusive" ? ("exclusive" as const) : ("inclusive" as const),
    };
    const { lineTotal } = prorateReturnLine(sold, quantity, bill.discountAfterTax);
    return [{ line, quantity, value: toPaise(lineTotal) }];
  });

  const isWholeBill =
    lines.length > 0 &&
    returnsWholeBill(
      bill.lines.map((line) => ({
        quantity: quantityText(quantities[line.billItemId] ?? 0n),
        returnable: quantityText(returnableOf(line)),
      })),
    );
  const goods = lines.reduce((sum, line) => sum + line.value, 0n);
  const roundOff = returnRoundOffShare(bill.roundOff ?? "0.00", isWholeBill, goods);
  const value = goods + roundOff;
  const invoiceBalance = toPaiseSigned(bill.balanceDue) + toPaiseSigned(edited?.appliedToInvoice ?? "0");
  const applied = lesser(value, invoiceBalance);
  return {
    lines,
    units: quantityText(Object.values(quantities).reduce((sum, quantity) => sum + quantity, 0n)),
    roundOff,
    value,
    invoiceBalance,
    applied,
    toCustomer: value - applied,
  };
}

/** "₹1,200", but "₹1,200.50" */
export const paiseText = (amount: Paise) => formatRupeesTrim(toRupees(amount));
