/*
 * Works out the ledger of one account from the books in view: an opening balance, rows that each
 * carry the balance after them, and a closing balance. Entries up to the last day are split at the
 * first day into those that add to the opening and those that become rows. Sums stay in signed
 * paise, debits above zero, and are turned to the account's own direction only on the way out.
 */
import type {
  AccountLedgerResponse,
  LedgerEntryKind,
  LedgerQuery,
  LedgerRow,
} from "#shared/accounting/account-ledgers.ts";
import type { JournalSourceType } from "#shared/accounting/journal-sources.ts";
import { rateTagValue } from "#shared/accounting/rate-ledgers.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import type { Entry, Line } from "../books.ts";
import type { Call } from "../call.ts";
import { between, entriesOf, isCreditNormal, isResult, yearStartOf } from "./account-sums.ts";
import { entryHeader, sidesOf } from "./journal.ts";
import { contraOf, visible } from "./party-movements.ts";

/**
 * The first match wins, so "purchase_return" has to stand before /^purchase/, which matches it too
 * and would make it a purchase.
 */
const KINDS: [document: RegExp, kind: LedgerEntryKind][] = [
  [/^bill/, "sale"],
  [/^(payment|receipt|credit_used)/, "receipt"],
  [/^sales_return/, "sales_return"],
  [/^purchase_return/, "purchase_return"],
  [/^purchase/, "purchase"],
  [/^supplier_payment/, "supplier_payment"],
  [/^expense/, "expense"],
  [/^(voucher|manual)/, "journal"],
];

const kindOf = (source: JournalSourceType) =>
  KINDS.find(([document]) => document.test(source))?.[1] ?? "other";

/**
 * The movements of one account, oldest first, as far as the window asks for them. A party has balances of its own; chosen
 * kinds and rates leave rows out, and the account's balances as they are.
 */
export function accountLedger(
  call: Call,
  accountId: string,
  { dateFrom, dateTo, customerId, supplierId, kinds, rates }: LedgerQuery,
): Omit<AccountLedgerResponse, "nextCursor"> {
  const { shop } = call;
  const account = shop.accounts.find(accountId);
  const signed = (paise: bigint) => toRupees(isCreditNormal(account.type) ? -paise : paise);
  const nameOf = (line: Line) =>
    (shop.customers.get(line.customerId ?? "") ?? shop.suppliers.get(line.supplierId ?? ""))?.name ?? null;

  const isMeant = (own: Line) =>
    own.accountId === accountId &&
    (!customerId || own.customerId === customerId) &&
    (!supplierId || own.supplierId === supplierId);
  const isShown = (entry: Entry, own: Line) =>
    (!rates?.length || rates.includes(rateTagValue(own.gstRate, own.supplyKind))) &&
    (!kinds?.length || kinds.includes(kindOf(entry.source.type)));
  const linesIn = (entries: readonly Entry[]) =>
    entries.flatMap((entry) => entry.lines.filter(isMeant).map((own) => ({ entry, own })));
  // An empty string sorts before every date: without a first day nothing lies before the window,
  // and the opening is zero.
  const from = dateFrom ?? "";
  // The books of a year are closed at its end: what was earned and spent before is no account's any more.
  const firstDay = isResult(account) && from ? yearStartOf(from) : "";
  // For an income account and a window from 2025-06-10, the opening holds 2025-04-01 to 2025-06-09
  // only. "9999" sorts after the dates, so an absent last day leaves the end open.
  const entries = between(entriesOf(call), firstDay, dateTo ?? "9999");
  const moved = linesIn(visible(call, between(entries, from, "9999")));
  const before = linesIn(entries.filter(({ date }) => date < from));
  const opening = before.reduce((total, { own }) => total + own.paise, 0n);

  // Rows that are left out still count: from 100, a hidden 50 and a shown -30 give the shown row
  // 120. The closing balance is this sum after the last movement.
  let running = opening;
  const rows = moved.flatMap(({ entry, own }): LedgerRow | [] => {
    running += own.paise;
    if (!isShown(entry, own)) return [];
    const contra = contraOf(shop, entry, own.paise, accountId);
    return {
      entryId: entry.id,
      ...entryHeader(entry),
      contraAccount: shop.accounts.get(contra?.accountId)?.name ?? null,
      contraParty: contra ? nameOf(contra) : null,
      partyName: nameOf(own),
      ...sidesOf(own.paise),
      runningBalance: signed(running),
      rate: own.supplyKind
        ? {
            rate: own.gstRate ?? null,
            kind: own.supplyKind,
            returns: /^(sales|purchase)_return/.test(entry.source.type),
            untagged: false,
          }
        : null,
    };
  });
  // Adds up only the rows shown, so with kinds or rates chosen the opening and the totals needn't
  // lead to the closing balance.
  const total = (side: "debit" | "credit") =>
    toRupees(rows.reduce((sum, row) => sum + toPaise(row[side]), 0n));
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
