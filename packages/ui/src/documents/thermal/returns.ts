import {
  type DocumentData,
  hasReturns,
  RETURNS_TEXTS,
  settlementRows,
  showsSettlement,
} from "#shared/documents/data.ts";
import { rule } from "#shared/printing/roll-text.ts";

export interface RollLine {
  text: string;
  bold: boolean;
}

/** The credit notes against the document and how it was settled, after the last block of any layout. */
export function thermalReturnsLines(data: DocumentData, columns: number): RollLine[] {
  if (!showsSettlement(data)) return [];
  const { totals, currencySymbol, returns } = data;
  const pair = (left: string, right: string, bold = false): RollLine => {
    const cut = left.slice(0, Math.max(columns - right.length - 1, 1));
    return { text: cut + right.padStart(Math.max(columns - cut.length, right.length + 1)), bold };
  };
  const taken = (amount: string | null | undefined) => `-${currencySymbol}${amount ?? ""}`;
  const ruled: RollLine = { text: rule(columns), bold: false };

  const notes = returns.flatMap(({ number, amount, lines }) => [
    pair(`${RETURNS_TEXTS.creditNote} ${number}`, taken(amount), true),
    ...lines.map((line) => {
      const [quantity, amount] = [` x${line.qty}`, taken(line.amount)];
      // A long name is cut, never how many came back.
      const room = Math.max(columns - amount.length - quantity.length - 1, 1);
      return pair(` ${line.name}`.slice(0, room).trimEnd() + quantity, amount);
    }),
  ]);
  const title = hasReturns(data) ? RETURNS_TEXTS.returns : RETURNS_TEXTS.payment;
  return [
    ruled,
    { text: title.toUpperCase(), bold: true },
    ...(hasReturns(data)
      ? [
          ...notes,
          pair(RETURNS_TEXTS.lessReturns, taken(totals.returned)),
          pair(RETURNS_TEXTS.netAfterReturns, currencySymbol + (totals.netAfterReturns ?? ""), true),
          ruled,
        ]
      : []),
    ...settlementRows(data).map(({ label, amount, sign, bold }) =>
      pair(label, sign + currencySymbol + amount, bold),
    ),
  ];
}
