/*
 * Renders one configurable cell of a ledger row, chosen by column id. The account column stacks up
 * to three lines, while the others show a single text with fallbacks.
 */
import type { LedgerRow } from "#shared/accounting/account-ledgers.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import type { LedgerColumnId } from "./constants.ts";

interface LedgerColumnCellProps {
  column: LedgerColumnId;
  row: LedgerRow;
  /** The GST rate of the row, under its account. */
  rate: string | null;
}

export function LedgerColumnCell({ column, row, rate }: LedgerColumnCellProps) {
  const { narration, sourceLabel, entryNumber, partyName, contraAccount, contraParty } = row;
  if (column === "account") {
    const name = contraParty ?? contraAccount ?? "-";
    // Where a party is known it takes the main line and the account moves below it, as a dash if
    // missing. Without a party, an account Sales at 18% gives the name Sales and the single note
    // 18%; filter drops the empty entries.
    const notes = [contraParty && (contraAccount ?? "-"), rate].filter(Boolean);
    return (
      <TableCell title={name}>
        <span className="block truncate">{name}</span>
        {notes.map((note) => (
          <span key={note} className="block truncate text-label leading-4 text-ink-3">
            {note}
          </span>
        ))}
      </TableCell>
    );
  }
  // The account column has already returned, so only these three ids can reach the lookup.
  const text = {
    particulars: narration || sourceLabel || entryNumber,
    party: partyName ?? "-",
    voucher: sourceLabel || entryNumber,
  }[column];
  return (
    <TableCell title={text} className={column === "voucher" ? "input-mono font-medium" : undefined}>
      {text}
    </TableCell>
  );
}
