/*
 * Turns customer and supplier statements into the specification of an export. The entry functions
 * join the rows with the opening and closing figures and choose the column labels, and
 * `partyExport` adds file name, title and details before building the table. The rows may be a
 * selection, while the balances and totals of a full statement stay those of its whole period. A
 * negative closing balance gets a label of its own for each side.
 */
import type {
  CustomerStatementResponse,
  StatementRow,
  SupplierStatementResponse,
  SupplierStatementRow,
} from "#shared/reports/party-statements.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { ExportLedger, LedgerLabels } from "#ui/export/ledger-table.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { ledgerTypeLabel, ratePartsText } from "./statement.ts";
import { supplierRowLabel } from "./supplier-statement.ts";

/**
 * Keys passed here are relative to the ledger part of the export texts, including composed ones
 * such as `closingAhead.supplier`.
 */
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

/**
 * Taken from the customer's type but used for suppliers as well, since the heading needs nothing
 * beyond these two fields.
 */
type Party = Pick<CustomerStatementResponse["customer"], "name" | "phone">;

/** The given rows between the opening and closing balance of their whole period; `kind` says that they are not all. */
export const customerStatementExport = (
  statement: CustomerStatementResponse,
  rows: readonly StatementRow[] = statement.rows,
  showRates = false,
  kind?: string,
) =>
  partyExport("customer", statement.customer, statement.period, {
    ledger: periodLedger(statement, rows),
    labels: periodLabels("customer", statement, showRates),
    kind,
  });

/**
 * Unlike the customer's export, this one passes its own labelling function, because a supplier
 * row's label depends on its amounts as well as its type.
 */
export const supplierLedgerStatementExport = (
  statement: SupplierStatementResponse,
  rows: readonly SupplierStatementRow[] = statement.rows,
  showRates = false,
  kind?: string,
) =>
  partyExport("supplier", statement.supplier, statement.period, {
    ledger: periodLedger(statement, rows, supplierTypeLabel),
    labels: periodLabels("supplier", statement, showRates),
    kind,
  });

/** The rows of a supplier's summary, which know neither an opening balance nor their accounts. */
export const supplierStatementExport = (
  supplier: Party,
  rows: readonly Pick<SupplierStatementRow, "date" | "type" | "reference" | "debit" | "credit" | "balance">[],
  kind?: string,
) =>
  partyExport(
    "supplier",
    supplier,
    { from: null, to: businessToday() },
    {
      ledger: { rows: rows.map((row) => ({ ...row, type: supplierTypeLabel(row) })) },
      labels: ledgerExportLabels("party"),
      kind,
    },
  );

/**
 * The type alone does not tell a delivery from its correction. A "receipt" with a debit of 10.50
 * and no credit becomes "Goods received, corrected", while one with a credit of 105.00 stays
 * "Goods received".
 */
const supplierTypeLabel = (row: Pick<SupplierStatementRow, "type" | "debit" | "credit">) =>
  supplierRowLabel(ledgerTypeLabel(row.type), row);

/** Whoever reads "₹-1,109.50" on paper is told for whom it speaks. */
const periodLabels = (
  side: "customer" | "supplier",
  { closingBalance }: Pick<CustomerStatementResponse, "closingBalance">,
  showRates: boolean,
): LedgerLabels => ({
  ...ledgerExportLabels("party", true),
  ...(Number(closingBalance) < 0 && { closing: word(`closingAhead.${side}`) }),
  rate: showRates ? word("rate") : undefined,
});

/**
 * Opening and closing are read from the statement and never summed from `rows`, so a selection of
 * rows need not add up to the totals below it. A period without a start gives the opening row an
 * empty date. The translated label replaces each row's type, which must therefore be read before
 * the row is passed on.
 */
const periodLedger = <Row extends StatementRow | SupplierStatementRow>(
  statement: CustomerStatementResponse | SupplierStatementResponse,
  rows: readonly Row[],
  typeOf = ({ type }: Row) => ledgerTypeLabel(type),
): ExportLedger => ({
  opening: { date: statement.period.from ?? "", balance: statement.openingBalance },
  rows: rows.map((row) => ({ ...row, type: typeOf(row), rate: ratePartsText(row.rates) })),
  closing: {
    debit: statement.totalDebit,
    credit: statement.totalCredit,
    balance: statement.closingBalance,
  },
});

/**
 * `fileBase` goes into the file name as it stands, whereas `title` is a key that `word`
 * translates.
 */
const NAMES = {
  customer: { fileBase: "ledger", title: "statement" },
  supplier: { fileBase: "supplier-ledger", title: "supplierStatement" },
};

/**
 * The file name joins base, name and kind with hyphens and skips empty parts, as in
 * "supplier-ledger-Annavelu Mills". A given `kind` also closes the details, so that the reader
 * learns that rows were left out.
 */
async function partyExport(
  side: keyof typeof NAMES,
  { name, phone }: Party,
  period: CustomerStatementResponse["period"],
  { ledger, labels, kind }: { ledger: ExportLedger; labels: LedgerLabels; kind?: string | undefined },
): Promise<ExportSpec> {
  // Loaded when an export is asked for, which is why every export here is a promise. If loading
  // fails, the promise rejects and the caller has to deal with it.
  const { ledgerPeriodLine, ledgerTable } = await import("#ui/export/ledger-table.ts");
  const { fileBase, title } = NAMES[side];
  return {
    fileBase: [fileBase, name, kind].filter(Boolean).join("-"),
    title: `${word(title)} — ${name}`,
    details: [...(phone ? [phone] : []), ledgerPeriodLine(period, word("allTime")), ...(kind ? [kind] : [])],
    omitGenerated: true,
    isOfWholeShop: true,
    table: ledgerTable(ledger, labels),
  };
}
