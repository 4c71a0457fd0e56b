import type {
  AccountLedgerResponse,
  LedgerEntryKind,
  LedgerQuery,
  LedgerRow,
} from "#shared/accounting/account-ledgers.ts";
import type { JournalSourceType } from "#shared/accounting/journal-sources.ts";
import { rateTagValue } from "#shared/accounting/rate-ledgers.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { entriesOf } from "./account-sums.ts";
import { isCreditNormal } from "./books.ts";
import type { PostedLine } from "./journal.ts";

const KINDS: Partial<Record<JournalSourceType, LedgerEntryKind>> = {
  bill: "sale",
  payment: "receipt",
  receipt: "receipt",
  sales_return: "sales_return",
  purchase_receipt: "purchase",
  supplier_payment: "supplier_payment",
  purchase_return: "purchase_return",
  expense: "expense",
  voucher: "journal",
  voucher_void: "journal",
};

const moved = ({ debit, credit }: PostedLine) => toPaise(debit) - toPaise(credit);

/** The movements of one account, oldest first, as far as the window asks for them. */
export function accountLedger(
  call: Call,
  accountId: string,
  { dateFrom, dateTo, customerId, supplierId, kinds, rates }: LedgerQuery,
): Omit<AccountLedgerResponse, "nextCursor"> {
  const { shop } = call;
  const account = shop.accounts.find(accountId);
  const signed = (paise: bigint) => toRupees(isCreditNormal(account.type) ? -paise : paise);
  const nameOf = (line: PostedLine) =>
    (shop.customers.get(line.customerId ?? "") ?? shop.suppliers.get(line.supplierId ?? ""))?.name ?? null;

  const all = entriesOf(call)
    .flatMap((entry) => entry.lines.flatMap((own) => (own.accountId === accountId ? [{ entry, own }] : [])))
    .filter(
      ({ entry, own }) =>
        (!dateTo || entry.date <= dateTo) &&
        (!customerId || own.customerId === customerId) &&
        (!supplierId || own.supplierId === supplierId) &&
        (!rates?.length || rates.includes(rateTagValue(own.gstRate, own.supplyKind))) &&
        (!kinds?.length || kinds.includes(KINDS[entry.sourceType] ?? "other")),
    );
  const shown = all.filter(({ entry }) => !dateFrom || entry.date >= dateFrom);
  const sum = (rows: typeof all) => rows.reduce((total, { own }) => total + moved(own), 0n);
  const opening = sum(all) - sum(shown);

  let running = opening;
  const rows = shown.map(({ entry, own }): LedgerRow => {
    running += moved(own);
    const across = entry.lines.filter((other) => moved(other) > 0n !== moved(own) > 0n);
    // The documents put their main account first, and tax after it.
    const contra = across.find((other) => moved(other) === -moved(own)) ?? across[0];
    return {
      entryId: entry.id,
      entryNumber: entry.number,
      entryDate: entry.date,
      narration: entry.narration,
      sourceType: entry.sourceType,
      sourceId: entry.sourceId,
      sourceLabel: null,
      contraAccount: shop.accounts.get(contra?.accountId)?.name ?? null,
      contraParty: contra ? nameOf(contra) : null,
      partyName: nameOf(own),
      debit: own.debit,
      credit: own.credit,
      runningBalance: signed(running),
      rate: own.supplyKind
        ? { rate: own.gstRate ?? null, kind: own.supplyKind, returns: false, untagged: false }
        : null,
    };
  });
  const total = (side: "debit" | "credit") =>
    toRupees(shown.reduce((paise, { own }) => paise + toPaise(own[side]), 0n));
  return {
    account,
    openingBalance: signed(opening),
    closingBalance: signed(running),
    totalDebit: total("debit"),
    totalCredit: total("credit"),
    movementCount: rows.length,
    rows,
  };
}
