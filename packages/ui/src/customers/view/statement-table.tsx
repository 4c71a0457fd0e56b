/*
 * Draws the rows of a customer's statement and opens the document behind a row without leaving the
 * table. The only state is the target that is open. A row works out its own target and hands it up
 * on a click; the table passes it to `StatementDocument`, and closing sets it back to null.
 */
import { useState } from "react";
import type { StatementRow } from "#shared/reports/party-statements.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { LedgerBalance, MovementCell } from "#ui/ledgers/amounts.tsx";
import { StatementTypeBadge } from "#ui/ledgers/customer-statement-table.tsx";
import {
  ledgerRowNote,
  type StatementTarget,
  statementRowTarget,
  statementTimeText,
} from "#ui/ledgers/statement.ts";
import { StatementDocument } from "#ui/ledgers/statement-document.tsx";
import { formatIsoDateSlashed } from "#ui/lib/date-format.ts";

/** A customer's statement; the reference of a row leads to its document. */
export function CustomerStatementTable({ rows }: { rows: readonly StatementRow[] }) {
  // Null means that no document is open. The setter itself goes to the rows as `onOpen`.
  const [opened, open] = useState<StatementTarget | null>(null);
  // Row keys join type and id, so that entries of different types stay apart even if they share an
  // id. The document sits beside the scroll area, not inside a row, so one instance serves the
  // whole table.
  return (
    <>
      <TableScroll className="flex-1">
        <Table rows="list" className="table-fixed">
          <TableHead>
            <tr>
              <TableHeadCell className="w-40">{translate("reports.stmt.col.date")}</TableHeadCell>
              <TableHeadCell className="w-28">{translate("reports.stmt.col.type")}</TableHeadCell>
              <TableHeadCell>{translate("reports.stmt.col.reference")}</TableHeadCell>
              {(["debit", "credit", "balance"] as const).map((column) => (
                <TableHeadCell key={column} align="right" className="w-28">
                  {translate(`reports.stmt.col.${column}`)}
                </TableHeadCell>
              ))}
            </tr>
          </TableHead>
          <TableBody>
            {rows.map((row) => (
              <StatementTableRow key={`${row.type}:${row.id}`} row={row} onOpen={open} />
            ))}
          </TableBody>
        </Table>
      </TableScroll>
      <StatementDocument opened={opened} onClose={() => open(null)} />
    </>
  );
}

interface StatementTableRowProps {
  row: StatementRow;
  onOpen: (target: StatementTarget) => void;
}

/**
 * The reference is a button only when the row has both a reference and a target. A reference
 * without a target stays plain text, and a missing one becomes "-".
 */
function StatementTableRow({ row, onOpen }: StatementTableRowProps) {
  const { date, at, reference, debit, credit, balance } = row;
  const target = statementRowTarget(row);
  // Shown after the reference and again as the cell's title, because the fixed table layout gives
  // the column a set width however long the text is. An empty note leaves the title out.
  const note = ledgerRowNote(row);
  return (
    <TableRow>
      <TableCell>
        {formatIsoDateSlashed(date)} <span className="text-label text-ink-3">{statementTimeText(at)}</span>
      </TableCell>
      <TableCell>
        <StatementTypeBadge row={row} />
      </TableCell>
      <TableCell title={note || undefined}>
        {reference && target ? (
          <button
            type="button"
            className="text-accent-ink hover:underline"
            onClick={() => onOpen(target)}
            {...guideId("ledger.row.open-document")}
          >
            {reference}
          </button>
        ) : (
          (reference ?? "-")
        )}
        {note && <span className="ml-2 text-label text-ink-3">{note}</span>}
      </TableCell>
      <MovementCell amount={debit} />
      <MovementCell amount={credit} />
      <TableCell align="right" className="font-medium">
        <LedgerBalance balance={balance} side="dr" />
      </TableCell>
    </TableRow>
  );
}
