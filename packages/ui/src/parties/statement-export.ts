/*
 * Turns the statement of a customer or a supplier into the description of a file to export. Both
 * functions load the table code when called, so that it is fetched only once someone exports, and
 * then build title, details and table from the same labels. They differ in what they know: a
 * customer's statement brings its period, totals and balances, a supplier's only its rows.
 */
import type { SupplierLedgerRow } from "#shared/commerce/supplier-summary.ts";
import type { CustomerStatementResponse } from "#shared/reports/party-statements.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { LedgerLabels } from "#ui/export/ledger-table.ts";
import type { ExportSpec } from "#ui/export/table.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ledgerTypeLabel } from "#ui/ledgers/statement.ts";

const word = (key: string) => translate(`common.exportFormat.ledger.${key}`);

/** The headings of a party's ledger; "Particulars" only where the rows know their account. */
const partyLedgerLabels = (withAccount: boolean): LedgerLabels => ({
  date: word("date"),
  type: word("type"),
  reference: word("reference"),
  account: withAccount ? word("account") : undefined,
  debit: word("debit"),
  credit: word("credit"),
  balance: word("balance"),
  opening: word("opening"),
  closing: word("closing"),
});

/**
 * Nothing is summed here: opening, totals and closing are taken from the statement as they stand.
 * In each row the label is written after the spread, so it replaces the raw `type`. A customer
 * without a phone gets one detail line fewer, not a blank one.
 */
export async function customerStatementExport(statement: CustomerStatementResponse): Promise<ExportSpec> {
  const { ledgerPeriodLine, ledgerTable } = await import("#ui/export/ledger-table.ts");
  const { customer, period, rows, openingBalance, totalDebit, totalCredit, closingBalance } = statement;
  return {
    fileBase: `ledger-${customer.name}`,
    title: `${word("statement")} — ${customer.name}`,
    details: [...(customer.phone ? [customer.phone] : []), ledgerPeriodLine(period, word("allTime"))],
    omitGenerated: true,
    table: ledgerTable(
      {
        opening: { date: period.from ?? "", balance: openingBalance },
        rows: rows.map((row) => ({ ...row, type: ledgerTypeLabel(row.type) })),
        closing: { debit: totalDebit, credit: totalCredit, balance: closingBalance },
      },
      partyLedgerLabels(true),
    ),
  };
}

/**
 * Passes no opening or closing, so the table gets rows alone, without the account heading. The
 * period has an end, the business's today, but no start.
 */
export async function supplierStatementExport(
  { name, phone }: { name: string; phone: string | null },
  rows: readonly SupplierLedgerRow[],
): Promise<ExportSpec> {
  const { ledgerPeriodLine, ledgerTable } = await import("#ui/export/ledger-table.ts");
  return {
    fileBase: `supplier-ledger-${name}`,
    title: `${word("supplierStatement")} — ${name}`,
    details: [...(phone ? [phone] : []), ledgerPeriodLine({ to: businessToday() }, word("allTime"))],
    omitGenerated: true,
    table: ledgerTable(
      { rows: rows.map((row) => ({ ...row, type: ledgerTypeLabel(row.type) })) },
      partyLedgerLabels(false),
    ),
  };
}
