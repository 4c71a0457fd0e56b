/*
 * Writes the closing section of a receipt: the credit notes with their lines, the net after
 * returns, and the rows that settle the document. With nothing to settle it yields no lines;
 * without returns just the payment title and the settlement rows remain.
 */
import {
  type DocumentData,
  hasReturns,
  RETURNS_TEXTS,
  settlementRows,
  showsSettlement,
} from "#shared/documents/data.ts";
import { rule, twoColumn } from "#shared/printing/roll-text.ts";

interface RollLine {
  text: string;
  bold: boolean;
}

/** The credit notes against the document and how it was settled, after the last block of any layout. */
export function thermalReturnsLines(data: DocumentData, columns: number): RollLine[] {
  if (!showsSettlement(data)) return [];
  const { totals, currencySymbol, returns } = data;
  const pair = (left: string, right: string, bold = false): RollLine[] =>
    twoColumn(left, right, columns).map((text) => ({ text, bold }));
  // The minus goes before the currency symbol, as in "-₹420.00".
  const taken = (amount: string | null | undefined) => `-${currencySymbol}${amount ?? ""}`;
  const ruled: RollLine = { text: rule(columns), bold: false };

  const notes = returns.flatMap(({ number, amount, lines }) => [
    ...pair(`${RETURNS_TEXTS.creditNote} ${number}`, taken(amount), true),
    ...lines.map((line) => {
      const [quantity, amount] = [` x${line.qty}`, taken(line.amount)];
      // A long name is cut, never how many came back.
      const room = Math.max(columns - amount.length - quantity.length - 1, 1);
      const left = ` ${line.name}`.slice(0, room).trimEnd() + quantity;
      return { text: left + amount.padStart(columns - left.length), bold: false };
    }),
  ]);
  const title = hasReturns(data) ? RETURNS_TEXTS.returns : RETURNS_TEXTS.payment;
  return [
    ruled,
    { text: title.toUpperCase(), bold: true },
    ...(hasReturns(data)
      ? [
          ...notes,
          ...pair(RETURNS_TEXTS.lessReturns, taken(totals.returned)),
          ...pair(RETURNS_TEXTS.netAfterReturns, currencySymbol + (totals.netAfterReturns ?? ""), true),
          ruled,
        ]
      : []),
    ...settlementRows(data).flatMap(({ label, amount, sign, bold }) =>
      pair(label, sign + currencySymbol + amount, bold),
    ),
  ];
}
