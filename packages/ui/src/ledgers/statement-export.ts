import type {
  CustomerStatementResponse,
  StatementRow,
  SupplierStatementResponse,
  SupplierStatementRow,
} from "#shared/reports/party-statements.ts";
import type { LedgerLabels } from "#ui/export/ledger-table.ts";
import type { ExportSpec } from "#ui/export/table.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ledgerTypeLabel, ratePartsText } from "./statement.ts";

const word = (key: string) => translate(`common.exportFormat.ledger.${key}`);

/** The headings of a party's or an account's ledger; "Particulars" only where the rows know their account. */
export const ledgerExportLabels = (kind: "party" | "account", withAccount = false): LedgerLabels => ({
  date: word("date"),
  type: word(kind === "party" ? "type" : "particulars"),
  reference: word(kind === "party" ? "reference" : "voucher"),
  account: withAccount ? word("account") : undefined,
  debit: word("debit"),
  credit: word("credit"),
  balance: word("balance"),
  opening: word("opening"),
  closing: word("closing"),
});

/** The given rows between the opening and closing balance of their whole period. */
export const customerStatementExport = (
  statement: CustomerStatementResponse,
  rows: readonly StatementRow[] = statement.rows,
  showRates = false,
) =>
  statementExport(statement, rows, showRates, {
    fileBase: "ledger",
    title: word("statement"),
    party: statement.customer,
  });

export const supplierLedgerStatementExport = (
  statement: SupplierStatementResponse,
  rows: readonly SupplierStatementRow[] = statement.rows,
  showRates = false,
) =>
  statementExport(statement, rows, showRates, {
    fileBase: "supplier-ledger",
    title: word("supplierStatement"),
    party: statement.supplier,
  });

interface Heading {
  fileBase: string;
  title: string;
  party: { name: string; phone: string | null };
}

async function statementExport(
  statement: CustomerStatementResponse | SupplierStatementResponse,
  rows: readonly (StatementRow | SupplierStatementRow)[],
  showRates: boolean,
  { fileBase, title, party }: Heading,
): Promise<ExportSpec> {
  const { ledgerPeriodLine, ledgerTable } = await import("#ui/export/ledger-table.ts");
  const { period, openingBalance, totalDebit, totalCredit, closingBalance } = statement;
  return {
    fileBase: `${fileBase}-${party.name}`,
    title: `${title} — ${party.name}`,
    details: [...(party.phone ? [party.phone] : []), ledgerPeriodLine(period, word("allTime"))],
    omitGenerated: true,
    table: ledgerTable(
      {
        opening: { date: period.from ?? "", balance: openingBalance },
        rows: rows.map((row) => ({ ...row, type: ledgerTypeLabel(row.type), rate: ratePartsText(row.rates) })),
        closing: { debit: totalDebit, credit: totalCredit, balance: closingBalance },
      },
      { ...ledgerExportLabels("party", true), ...(showRates && { rate: word("rate") }) },
    ),
  };
}
