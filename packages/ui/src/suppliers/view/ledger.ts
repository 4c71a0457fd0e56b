import type { SupplierLedgerRow } from "#shared/commerce/supplier-summary.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { ExportSpec } from "#ui/export/table.ts";
import { translate } from "#ui/i18n/translate.ts";

export const SUPPLIER_LEDGER_FILTERS = ["all", "purchases", "payments"] as const;
export type SupplierLedgerFilter = (typeof SUPPLIER_LEDGER_FILTERS)[number];

const TYPE_OF_FILTER = { purchases: "receipt", payments: "payment" } as const;

/** Each row keeps the balance that stood after it. */
export const filterSupplierLedger = (rows: readonly SupplierLedgerRow[], filter: SupplierLedgerFilter) =>
  filter === "all" ? rows : rows.filter(({ type }) => type === TYPE_OF_FILTER[filter]);

/** Servers send them in either order. */
export const newestFirst = (rows: readonly SupplierLedgerRow[]) =>
  (rows[0]?.date ?? "") < (rows.at(-1)?.date ?? "") ? rows.toReversed() : rows;

/** The statement as a table of its own. */
export async function supplierStatementExport(
  { name, phone }: { name: string; phone: string | null },
  rows: readonly SupplierLedgerRow[],
): Promise<ExportSpec> {
  const { ledgerPeriodLine, ledgerTable } = await import("#ui/export/ledger-table.ts");
  const word = (key: string) => translate(`common.exportFormat.ledger.${key}`);
  return {
    fileBase: `supplier-ledger-${name}`,
    title: `${word("supplierStatement")} — ${name}`,
    details: [...(phone ? [phone] : []), ledgerPeriodLine({ to: businessToday() }, word("allTime"))],
    omitGenerated: true,
    table: ledgerTable(
      { rows: rows.map((row) => ({ ...row, type: word(`types.${row.type}`) })) },
      {
        date: word("date"),
        type: word("type"),
        reference: word("reference"),
        debit: word("debit"),
        credit: word("credit"),
        balance: word("balance"),
        opening: word("opening"),
        closing: word("closing"),
      },
    ),
  };
}
