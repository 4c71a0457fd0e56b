/*
 * Turns a fully fetched account ledger into the description of a table for export or print.
 * Opening balance, movements and closing totals are copied from the response as they stand;
 * nothing is added up again here. The caller supplies the filter details and says whether rates
 * get a column.
 */
import type { AccountLedgerResponse } from "#shared/accounting/account-ledgers.ts";
import { rateTagLabel } from "#shared/accounting/rate-ledgers.ts";
import { ledgerTable } from "#ui/export/ledger-table.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { rateLedgerLabels } from "#ui/party-ledgers/statement.ts";
import { ledgerExportLabels } from "#ui/party-ledgers/statement-export.ts";

/** The ledger of a whole period, whatever columns the screen shows. */
export function accountLedgerExport(
  ledger: AccountLedgerResponse,
  showRates: boolean,
  details: readonly string[],
): ExportSpec {
  const { name } = ledger.account;
  // Fetched once and reused for the rate label of each row.
  const words = rateLedgerLabels();
  // Rows carry their rate either way, but its heading is added only with showRates. The party
  // falls back to the contra party when the row has none of its own, and the reference falls back
  // to the entry number when the source label is null or empty. The opening line has a balance but
  // no date.
  return {
    fileBase: `ledger-${name}`,
    title: `${translate("accounting.ledger.title")} — ${name}`,
    details,
    table: ledgerTable(
      {
        opening: { date: "", balance: ledger.openingBalance },
        rows: ledger.rows.map((row) => ({
          date: row.entryDate,
          type: row.narration ?? "",
          reference: row.sourceLabel || row.entryNumber,
          party: row.partyName ?? row.contraParty ?? null,
          account: row.contraAccount,
          rate: row.rate && rateTagLabel(row.rate, words),
          debit: row.debit,
          credit: row.credit,
          balance: row.runningBalance,
        })),
        closing: {
          debit: ledger.totalDebit,
          credit: ledger.totalCredit,
          balance: ledger.closingBalance,
        },
      },
      {
        ...ledgerExportLabels("account", true),
        party: translate("common.exportFormat.ledger.party"),
        ...(showRates && { rate: translate("common.exportFormat.ledger.rate") }),
      },
    ),
  };
}
