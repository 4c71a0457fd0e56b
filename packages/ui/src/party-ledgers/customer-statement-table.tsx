/*
 * Draws a customer's statement as a table and opens the documents behind its rows.
 * CustomerStatementTable describes each possible column and hands StatementTable those named in
 * `columns`, in that order. Opening a reference puts its target into state, from which
 * StatementDocument picks the dialog for a bill or a return; closing sets it back to null. Badge
 * and description look at a row's amounts as well as its type, since an invoice or an edit can go
 * either way.
 */
import { useState } from "react";
import { toPaise } from "#shared/money/paise.ts";
import type { CustomerStatementResponse, StatementRow } from "#shared/reports/party-statements.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import type { CustomerLedgerColumn } from "./constants.ts";
import {
  ledgerRowNote,
  paymentMethodText,
  type StatementTarget,
  statementRowTarget,
  statementTimeText,
} from "./statement.ts";
import {
  accountColumn,
  type LedgerColumn,
  NotedCell,
  referenceColumn,
  StatementTable,
} from "./statement-table.tsx";

interface CustomerStatementTableProps {
  statement: CustomerStatementResponse;
  columns: readonly CustomerLedgerColumn[];
  showRates: boolean;
  isFiltered: boolean;
}

/** A customer's bills, payments and returns. A reference opens its document. */
export function CustomerStatementTable(props: CustomerStatementTableProps) {
  const { columns, showRates } = props;
  const [opened, open] = useState<StatementTarget | null>(null);
  // Being a Record over the column names, this does not compile until a newly added column is
  // described too. The id is left out here and joined on when `columns` is mapped.
  const known: Record<CustomerLedgerColumn, Omit<LedgerColumn<StatementRow>, "id">> = {
    reference: referenceColumn({
      label: translate("reports.stmt.col.reference"),
      targetOf: statementRowTarget,
      onOpen: open,
      guide: "ledger.row.open-document",
    }),
    description: {
      label: translate("reports.stmt.col.description"),
      cell: (row) => (
        <NotedCell note={ledgerRowNote(row)}>
          <StatementTypeBadge row={row} />
          <span className="truncate">{statementRowDescription(row)}</span>
        </NotedCell>
      ),
    },
    account: accountColumn(showRates),
  };
  // The props come first, so that the full column descriptions replace the bare names in
  // `columns`. Side "dr" means that a balance above zero is owed by the customer.
  return (
    <>
      <StatementTable
        {...props}
        columns={columns.map((id) => ({ id, ...known[id] }))}
        timeOf={({ at }) => statementTimeText(at)}
        side="dr"
      />
      <StatementDocument opened={opened} onClose={() => open(null)} />
    </>
  );
}

/** Green for what lowers the customer's debt. */
export function StatementTypeBadge({ row: { type, debit } }: { row: Pick<StatementRow, "type" | "debit"> }) {
  // A refund raises the debt, and so does an invoice or edit with a debit above zero; these stay
  // neutral. An edit with debit 0 and credit 50 lowers it and turns green, as payments and returns
  // do whatever their amount. The comparison is with `0n` because paise are bigints.
  const isOwed = type === "refund" || (["invoice", "edit"].includes(type) && toPaise(debit) > 0n);
  return <ToneBadge tone={isOwed ? "neutral" : "success"}>{translate(`ledger.types.${type}`)}</ToneBadge>;
}

/** "6 items", "UPI" or "Against INV-7". */
export function statementRowDescription(row: StatementRow): string {
  // There is no default case, so a new row type leaves a path without a return, which the declared
  // `string` turns into a compile error.
  const { type, itemCount, paymentMethod, paymentReference } = row;
  switch (type) {
    case "invoice":
      // An invoice raises the debt; only taking it back lowers it.
      if (toPaise(row.credit) > 0n) return translate("words.voided");
      // Null means that the count is not known, and the note takes its place; a count of 0 is
      // still written out as items. A voided invoice has returned before this and shows neither.
      if (itemCount === null) return row.note ?? "";
      return pluralize(itemCount, translate("reports.stmt.item"), translate("reports.stmt.items"));
    case "edit":
      return translate("ledger.row.invoiceEdited");
    case "payment":
      return paymentMethodText(paymentMethod);
    case "return":
      return paymentReference ? translate("ledger.row.againstInvoice", { ref: paymentReference }) : "";
    case "refund":
      return translate("ledger.row.refundedCash");
  }
}

// Statements also open over the counter, which has no need of them.
const BillDetailHost = onDemand(
  async () => (await import("#ui/sales/bills/detail/bill-detail-host.tsx")).BillDetailHost,
);
const ReturnDetailModal = onDemand(
  async () => (await import("#ui/sales/returns/detail.tsx")).ReturnDetailModal,
);

/** The document that was opened from a customer's statement. */
const StatementDocument = ({ opened, onClose }: { opened: StatementTarget | null; onClose: () => void }) => (
  <>
    {opened?.kind === "bill" && <BillDetailHost id={opened.id} onClose={onClose} />}
    {opened?.kind === "return" && <ReturnDetailModal returnId={opened.id} onClose={onClose} />}
  </>
);
