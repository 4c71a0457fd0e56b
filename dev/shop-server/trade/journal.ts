import { isManualJournalSource } from "#shared/accounting/journal-sources.ts";
import type { JournalEntryResponse } from "#shared/accounting/journals.ts";
import { type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import type { JournalEntrySummary } from "#shared/reports/accounting-overview.ts";
import type { Entry } from "../books.ts";
import { seededId } from "../seed/ids.ts";
import type { Shop } from "../store.ts";
import { accountFor } from "./postings.ts";

/** A line as it is read: its amount on one of the two sides. */
export const sidesOf = (paise: Paise) => ({
  debit: toRupees(paise > 0n ? paise : 0n),
  credit: toRupees(paise < 0n ? -paise : 0n),
});

export const entryAmount = ({ lines }: Pick<Entry, "lines">) =>
  toRupees(lines.reduce((sum, { paise }) => (paise > 0n ? sum + paise : sum), 0n));

/** What an entry is about in money: a sale also moves its goods at their cost, which nobody paid or was asked for. */
export function documentAmount(shop: Shop, { lines }: Entry): string {
  // What was rounded or let off stands beside what the party owes or gets.
  const adjusting = [accountFor(shop, "rounding_off"), accountFor(shop, "discount_allowed")];
  const parties = [accountFor(shop, "accounts_receivable"), accountFor(shop, "accounts_payable")];
  const owed = lines.reduce((sum, line) => (parties.includes(line.accountId) ? sum + line.paise : sum), 0n);
  if (owed !== 0n && lines.some(({ accountId }) => adjusting.includes(accountId)))
    return toRupees(owed < 0n ? -owed : owed);
  const atCost = [accountFor(shop, "inventory"), accountFor(shop, "cogs")];
  const others = lines.filter(({ accountId }) => !atCost.includes(accountId));
  if (others.length === 0) return entryAmount({ lines });
  // The side that the cost does not fill up.
  const debit = toPaise(entryAmount({ lines: others }));
  const over = others.reduce((sum, { paise }) => sum + paise, 0n);
  return toRupees(over < 0n ? debit - over : debit);
}

export const entryHeader = ({ number, date, source, narration }: Entry) => ({
  entryNumber: number,
  entryDate: date,
  sourceType: source.type,
  sourceId: source.id,
  sourceLabel: source.number,
  narration,
});

export const entrySummary = (entry: Entry): JournalEntrySummary => ({
  id: entry.id,
  ...entryHeader(entry),
  amount: entryAmount(entry),
  isManual: isManualJournalSource(entry.source.type),
});

export function entryResponse(shop: Shop, entry: Entry): JournalEntryResponse {
  const { amount: total, isManual: _, ...header } = entrySummary(entry);
  return {
    ...header,
    reversesEntryId: entry.reverses,
    totalDebit: total,
    totalCredit: total,
    lines: entry.lines.map((line, position) => {
      const { accountId, paise, memo = null, customerId = null, supplierId = null } = line;
      const { code: accountCode, name: accountName } = shop.accounts.find(accountId);
      const account = { accountId, accountCode, accountName };
      const id = seededId(entry.id, position);
      return { ...account, ...sidesOf(paise), id, memo, customerId, supplierId, position };
    }),
    createdAt: entry.createdAt,
  };
}
