/*
 * Lays out a GST set-off as a grid in which a row is a tax owed and a column between owed and cash
 * is a credit that can pay it. The entries stay as typed text in the parent; on each render they
 * are turned into paise, and cash due, credit used and credit left are derived from that one
 * result, so the totals follow the typing. With a change handler the allowed cells are inputs,
 * without one they are plain amounts.
 */
import {
  creditLeftAfterSetoff,
  GST_HEADS,
  type GstHead,
  type GstHeadAmounts,
  type GstSetoffPair,
  gstPayableAfterSetoff,
  setoffUsedByCredit,
} from "#shared/documents/gst-setoff.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { headTotal, type SetoffEntries, setoffPair, setoffToPaise } from "./setoff.ts";

interface SetoffTableProps {
  liability: GstHeadAmounts;
  credit: GstHeadAmounts;
  /**
   * Keyed by pair, credit first and tax second, so igst_cgst is IGST credit that pays CGST.
   */
  entries: SetoffEntries;
  /** Only with it can the amounts be changed. */
  onChange?: ((pair: GstSetoffPair, typed: string) => void) | undefined;
  /** The registration stands in a union territory. */
  isUtgst: boolean;
}

const rupees = (paise: Paise) => formatRupees(toRupees(paise));

/** Which credit pays which tax, and what is left to pay in cash. */
export function SetoffTable({ liability, credit, entries, onChange, isUtgst }: SetoffTableProps) {
  // An empty field counts as zero here, so a half-filled table still gives totals. The raw text is
  // kept apart in entries, because the inputs must show what was typed and not a reformatted
  // amount.
  const setoff = setoffToPaise(entries);
  const cash = gstPayableAfterSetoff(liability, setoff);
  const used = setoffUsedByCredit(setoff);
  const left = creditLeftAfterSetoff(credit, setoff);
  // Only the label changes in a union territory; the key stays sgst in the amounts, the pairs and
  // the guide ids.
  const name = (head: GstHead) =>
    translate(`accounting.gstSettle.head.${head === "sgst" && isUtgst ? "utgst" : head}`);

  // The credit comes first and the tax second, the reverse of how the grid is walked, where the
  // row gives the tax. Swapping them would write to another pair: igst_cgst and cgst_igst both
  // exist.
  const cell = (from: GstHead, to: GstHead) => {
    const pair = setoffPair(from, to);
    // CGST credit against SGST, for example, looks for cgst_sgst, finds no such pair and gets a
    // dash instead of a field.
    if (!pair) {
      return (
        <span className="text-ink-3" title={translate("accounting.gstSettle.notAllowed")}>
          —
        </span>
      );
    }
    if (!onChange) return rupees(setoff[pair]);
    return (
      <TextInput
        inputMode="decimal"
        reads={readAmount}
        placeholder="0.00"
        aria-label={`${name(from)} → ${name(to)}`}
        className="h-7! w-full text-right"
        value={entries[pair]}
        onChange={(event) => onChange(pair, event.target.value)}
        guide={`accounting.gst-settle.setoff-${from}-${to}`}
      />
    );
  };

  // The last row spans the tax and owed columns with its label, so that each credit figure stands
  // under the column it is spent from.
  return (
    <Table className="table-fixed border-t border-line [--row-height:2.25rem]!">
      <TableHead>
        <tr>
          <TableHeadCell className="w-[14%]">{translate("accounting.gstSettle.colTax")}</TableHeadCell>
          <TableHeadCell align="right">{translate("accounting.gstSettle.colOwed")}</TableHeadCell>
          {GST_HEADS.map((head) => (
            <TableHeadCell key={head} align="right">
              {translate("accounting.gstSettle.colFromCredit", { head: name(head) })}
            </TableHeadCell>
          ))}
          <TableHeadCell align="right">{translate("accounting.gstSettle.colCash")}</TableHeadCell>
        </tr>
      </TableHead>
      <TableBody>
        {GST_HEADS.map((head) => (
          <TableRow key={head} guide="accounting.gst-settle.row">
            <TableCell className="font-medium">{name(head)}</TableCell>
            <TableCell align="right">{rupees(liability[head])}</TableCell>
            {GST_HEADS.map((from) => (
              <TableCell key={from} align="right">
                {cell(from, head)}
              </TableCell>
            ))}
            <TableCell align="right" className="font-semibold">
              {rupees(cash[head])}
            </TableCell>
          </TableRow>
        ))}
        <TableRow group className="[--row-height:2.75rem]">
          <TableCell colSpan={2}>{translate("accounting.gstSettle.creditAvailable")}</TableCell>
          {GST_HEADS.map((head) => (
            <TableCell key={head} align="right">
              {rupees(credit[head])}
              <span className="block whitespace-normal text-label font-normal text-ink-3">
                {translate("accounting.gstSettle.usedLeft", {
                  used: rupees(used[head]),
                  left: rupees(left[head]),
                })}
              </span>
            </TableCell>
          ))}
          <TableCell align="right">{rupees(headTotal(cash))}</TableCell>
        </TableRow>
      </TableBody>
    </Table>
  );
}
